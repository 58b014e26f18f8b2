#pragma once
#include "engine/Animator.h"
#include "game/level/boosts/InGameBoostDarkenLayer.h"

// Above Zorbel in a level's screen: what he needs of it.
class ZorbelInGameReferenceHelper : public Component {
public:
    Ref<SceneObject> ZorbelPortraitCanvas;  // is drawn in front of popups, or behind them
    Ref<::InGameBoostDarkenLayer> InGameBoostDarkenLayer;
    Ref<Animator>
        BackgroundAnimator;  // joins in with some reactions when he is spicy; none: the kitchen keeps out of it

    void Describe(Fields& fields) override {
        fields("ZorbelPortraitCanvas", ZorbelPortraitCanvas).Required();
        fields("InGameBoostDarkenLayer", InGameBoostDarkenLayer);
        fields("BackgroundAnimator", BackgroundAnimator);
    }
};
