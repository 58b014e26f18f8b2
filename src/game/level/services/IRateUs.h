#pragma once
#include "base/Base.h"

// Asks the player to rate the game, at home after certain levels.
class IRateUs : public Tracked {
public:
    virtual bool IsAFixedLevelToShow() const = 0;  // of the current level
    virtual void SetShouldShowRating() = 0;        // the prompt is due at the next chance
};
