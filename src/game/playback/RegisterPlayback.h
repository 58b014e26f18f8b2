/*
 * Declares the call that registers the playback components by name.
 */
#pragma once

void RegisterPlayback(Types& types);
