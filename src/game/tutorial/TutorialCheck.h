#pragma once
#include "base/Base.h"

class Resources;

// What is wrong with the shipped tutorials: unknown steps and parameters, texts that no table has, queries for what
// stands in no screen, levels without their tutorial.  Each complaint names the file and the place.
std::vector<std::string> CheckTutorials(const Resources& resources);
