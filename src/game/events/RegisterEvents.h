/*
 * Declares RegisterEvents for callers that need nothing else of the events.
 */
#pragma once
#include "base/Base.h"

void RegisterEvents(Types& types);
