#pragma once
#include "base/Base.h"

// What analytics are told of features that are not built, or that do not run: every name, with the value that says so.
const Json& AbsentUserProperties();
