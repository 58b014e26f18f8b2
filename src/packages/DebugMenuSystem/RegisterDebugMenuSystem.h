/*
 * Declares the registration; callers need no definition of Types to include it.
 */
#pragma once

class Types;

void RegisterDebugMenuSystem(Types& types);
