/*
 * Declares the function that registers the hamper components and models.
 */
#pragma once
#include "base/Base.h"

void RegisterHampers(Types& types);
