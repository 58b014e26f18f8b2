#pragma once
#include "engine/Scene.h"

// Turns a flying object so that its top points back along its way.  One that stands still stays as it is turned.
class RotateToFaceDirectionOfMovement : public Component {
public:
    void Started() override { lastPosition = Object().Position(); }
    void Update(float) override;

private:
    Vec2 lastPosition;
};
