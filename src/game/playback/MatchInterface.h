#pragma once
// What the board needs of the interface around it.  As it stands here there is none, which suits tools and tests.
#include "engine/Geometry.h"
#include "game/board/GridEntity.h"

struct Match3UI {
    virtual ~Match3UI() = default;

    virtual void ClaimObjective(NumericID /*objective*/, int /*score*/, float /*timeToAdd*/) {}
    virtual void UnclaimObjective(NumericID /*objective*/) {}
    virtual std::optional<Vec2> GetLocationOfObjectiveView(NumericID /*objective*/) const { return {}; }  // canvas
    virtual void onScoreIncrease(int /*scoreToAdd*/) {}  // of the star bar
};
