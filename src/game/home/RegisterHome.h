/*
 * Declares the call that registers the home screen's types by name.
 */
#pragma once

void RegisterHome(Types& types);
