#pragma once
#include "base/Base.h"

ENUM(HapticEffectType, Selection, ImpactLight, ImpactMedium, ImpactHard);  // short vibrations, by how they feel
