/*
 * Declares the function that enters the bot's types in a registry.
 */
#pragma once
#include "base/Base.h"

void RegisterAutobot(Types& types);
