#pragma once
#include "FeaturedDishController.h"
#include "engine/Scene.h"

// The featured dish on its plate, at its place on a worktop.  It follows the schedule, and comes as soon as its pack is
// installed.
class FeaturedDishView : public Component {
public:
    void Setup(FeaturedDishController& controller);
    void Update(float) override;

private:
    void Outdate() { isUpToDate = false; }
    void Show();
    Ref<FeaturedDishController> controller;
    Ref<SceneObject> dish;
    bool isUpToDate = true;
};
