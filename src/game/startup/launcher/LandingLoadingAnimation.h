#pragma once
#include "engine/Scene.h"

// Says in the label on its object that the game is loading, with dots that come one by one.  It says nothing until the
// player's language is known.
class LandingLoadingAnimation : public Component {
public:
    void Enabled() override { StartRoutine(ShowDots()); }

private:
    Routine ShowDots();
};
