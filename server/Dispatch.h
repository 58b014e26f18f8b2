#pragma once
#include "World.h"

// Finds the route of a call, checks who is calling, and runs the route in one transaction.  It never throws: a call
// that is wrong gets a 4xx, and a route that fails is logged and gives a 500.
Answer Dispatch(World& world, Call call);
