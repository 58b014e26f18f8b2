#pragma once
#include "engine/Scene.h"

// The space for the medallions of one side.  Their grid, its only child, moves down while the middle column holds
// anything.  The medallions stand in one column, or in two where they would be smaller in one.
class MedallionContainerVerticalAdjustment : public Component {
public:
    void Arrange() override;
    void Describe(Fields& fields) override;

private:
    float verticalShift = 0, smallestGap = 0, largestGap = 0;
    Ref<SceneObject> middleMedallionContainer;
};
