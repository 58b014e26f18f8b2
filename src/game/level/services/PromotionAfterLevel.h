#pragma once
#include "base/Base.h"

// The ad for another game that may open at home after a lost level.
struct PromotionAfterLevel : Tracked {
    virtual void OnLevelGivenUp(bool /*isOutOfLives*/) {}
    bool ShouldTryAutoOpenCrossPromo = false;  // with the next visit to the home screen
};
