#pragma once
// What the board needs of the interface around it.  As it stands here there is none, which suits tools and tests.
#include "engine/Scene.h"
#include "game/board/model/GridEntity.h"

struct Match3UI {
    virtual ~Match3UI() = default;

    virtual void ClaimObjective(NumericID /*objective*/, int /*score*/, float /*timeToAdd*/) {}
    virtual void UnclaimObjective(NumericID /*objective*/) {}
    virtual void onScoreIncrease(int /*scoreToAdd*/) {}  // of the star bar
    virtual void AddBonusTime(float /*seconds*/) {}      // in levels against the clock
    virtual void ShowDarkenLayer(bool /*isShown*/) {}    // over the board, below what flies
    virtual void OnHeroMoveShown() {}                    // after a win, one of the moves that are left is used

    // ---- Icons that pop up over the board and end by themselves.  Empty if no feature shows one. ----
    virtual Ref<SceneObject> TryCreateInGameCollectedIcon(Name /*newEntity*/) { return {}; }  // the daily event's
    virtual Ref<SceneObject> TryCreateBonusTimeIcon() { return {}; }                          // the mini-game's

    // ---- Places on the canvas, from where and to where things fly ----
    // In levels against the clock it is the same for all goals.
    virtual std::optional<Vec2> GetLocationOfObjectiveView(NumericID /*objective*/) const { return {}; }
    virtual std::optional<Vec2> GetLocationOfMoveCounter() const { return {}; }
};
