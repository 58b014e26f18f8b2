#pragma once
#include "base/Base.h"

// A folder of what the local game server serves, which may be another server's than the one that ships.
std::string ServerContentFolder(const std::string& name);
