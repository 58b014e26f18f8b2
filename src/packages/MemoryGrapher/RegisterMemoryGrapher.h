/*
 * Declares the function that adds the memory graph's component to Types.
 */
#pragma once
#include "base/Base.h"

void RegisterMemoryGrapher(Types& types);
