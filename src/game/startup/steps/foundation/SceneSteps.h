#pragma once
#include "base/Base.h"

// Throws for a scene whose file is missing or no XML.  The engine would show an empty one, which leads nowhere.
void RequireReadableScene(const std::string& scene);
