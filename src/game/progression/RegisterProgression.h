/*
 * Declares one function that works on a Types, forward-declared to spare the include.
 */
#pragma once

class Types;
void RegisterProgression(Types& types);
