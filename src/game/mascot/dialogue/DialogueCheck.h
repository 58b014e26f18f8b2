#pragma once
#include "base/Base.h"

class Resources;

// What is wrong with the shipped dialogues: broken files, unknown conditions, variables, texts and animations.  Each
// complaint names the file and the place.
std::vector<std::string> CheckDialogues(const Resources& resources, const std::set<std::string>& variables);
