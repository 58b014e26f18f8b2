/*
 * Declares the call that adds the audio components to a registry.
 */
#pragma once

void RegisterAudio(Types& types);
