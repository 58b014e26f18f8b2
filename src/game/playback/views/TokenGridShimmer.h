#pragma once
#include "game/playback/grid/GridEntityView.h"

// Now and then a glint runs over the board, from the upper left to the lower right.
class TokenGridShimmer : public Component {
public:
    struct Settings : ViewComponentSettings<TokenGridShimmer> {
        ClipRef shimmerAnimation;
        float offsetTime = 0.1f, timeBetweenShimmers = 5;  // from cell to cell, from glint to glint
        void Describe(Fields& fields) override;
    };
    TokenGridShimmer(GridEntityView& view, const Settings& settings) : view(view), settings(settings) {}
    void Started() override { Schedule(); }
    void Animate(float seconds) override;

private:
    void Schedule();
    GridEntityView& view;
    const Settings& settings;
    float nextShimmer = 0;
};
