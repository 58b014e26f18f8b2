/*
 * Names the progression modes; the win streak leaves out SideMap.
 */
#pragma once
#include "base/Base.h"

ENUM(GameProgressionMode, Standard, EndOfContent, SideMap);
