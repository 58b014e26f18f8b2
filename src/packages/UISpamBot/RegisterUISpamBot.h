/*
 * Declares the call that enters the spam bot's component type.
 */
#pragma once
#include "base/Base.h"

void RegisterUISpamBot(Types& types);
