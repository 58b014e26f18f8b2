#pragma once
#include "MatchContent.h"

// Complains of names in a data file that nothing has: kinds of entities, properties, colours, area patterns and so on.
void CheckNames(const std::string& file, const Json& json, const MatchContent& content, Complaints& complaints);
