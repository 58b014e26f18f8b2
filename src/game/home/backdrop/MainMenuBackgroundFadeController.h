#pragma once
#include "engine/Scene.h"

// Fades the background of a page by how much of the window it covers, so that the kitchen shows through while the page
// slides in over it.
class MainMenuBackgroundFadeController : public Component {
public:
    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    float AlphaAt(float coverage) const;

    float minAlphaPositionRatio = 0, maxAlphaPositionRatio = 1, minAlpha = 0, maxAlpha = 1;
    bool comesFromRight = false;
};
