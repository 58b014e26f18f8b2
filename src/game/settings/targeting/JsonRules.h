#pragma once
#include "SharedValidationCriteria.h"

// Each leaf of the object becomes a rule whose key is its path, joined with ":".  A text is a GUID or a time span if it
// reads as one.  Throws DataError for a key that occurs twice, and for an integer that needs more than 32 bits.
SharedValidationCriteria::Properties FlattenJsonRules(const Json& rules);
