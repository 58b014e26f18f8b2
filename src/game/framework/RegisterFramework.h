/*
 * Declares the call that enters the framework's component types in a registry by name.
 */
#pragma once

void RegisterFramework(Types& types);
