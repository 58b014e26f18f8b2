#pragma once
#include "base/Base.h"

// The ad for another game that may open at home.
struct CrossPromo : Tracked {
    bool ShowOnQuitLevelWhenOutOfLives = false, ShowOnQuitLevelWhenNotOutOfLives = false;
    bool ShouldTryAutoOpenCrossPromo = false;
};
