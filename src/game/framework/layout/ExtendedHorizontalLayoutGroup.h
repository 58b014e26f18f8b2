#pragma once
#include "engine/Layout.h"

// A row whose spacing and scale depend on the number of its children.  The last entry of each table serves all larger
// numbers.
class ExtendedHorizontalLayoutGroup : public Row {
public:
    std::optional<Vec2> PreferredSize(float width) override;
    void Arrange() override;
    void Describe(Fields& fields) override;

private:
    void Adapt();
    std::vector<float> SpacingPerNumOfChildren, ScalingPerNumOfChildren;
};
