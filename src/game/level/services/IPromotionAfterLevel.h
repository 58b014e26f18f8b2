#pragma once
#include "base/Base.h"

// The ad for another game that may open at home after a lost level.
class IPromotionAfterLevel : public Tracked {
public:
    virtual void OnLevelGivenUp(bool isOutOfLives) = 0;
};
