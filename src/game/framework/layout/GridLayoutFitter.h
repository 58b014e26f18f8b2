#pragma once
#include "engine/Layout.h"

// Chooses the cell size of the grid on its object by the number of children: the first size for one child, and the last
// for as many as there are sizes, or more.
class GridLayoutFitter : public Component {
public:
    std::vector<Vec2> cellSizePerChildren;

    void Refresh() {
        std::size_t count = std::min(cellSizePerChildren.size(), LaidOut(Object()).size());
        if (count > 0) Object().Get<Grid>()->cell = cellSizePerChildren[count - 1];
    }
    void LateUpdate(float) override { Refresh(); }
    void Describe(Fields& fields) override { fields("cellSizePerChildren", cellSizePerChildren); }
};
