#pragma once
#include "engine/Scene.h"

// For a bar at the bottom of the screen: while it is there, the panel above stands so much higher that nothing of it is
// covered.
class MakesRoom : public Component {
public:
    void Arrange() override;
    void Disabled() override { Raise(0); }
    void Describe(Fields& fields) override;

private:
    void Raise(float height);
    Ref<SceneObject> panel;
    float gap = 12;
    float raised = 0;
};
