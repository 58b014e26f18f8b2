#pragma once
#include "engine/Scene.h"

// The space for a side column of medallions.  The column, its only child, moves down while the middle column holds
// anything.  Its medallions move closer together, and then shrink, where they would not fit.
class MedallionContainerVerticalAdjustment : public Component {
public:
    void Arrange() override;
    void Describe(Fields& fields) override;

private:
    float verticalShift = 0, smallestGap = 0, largestGap = 0;
    Ref<SceneObject> middleMedallionContainer;
};
