#pragma once
#include "engine/Layout.h"

ENUM(Axis, X, Y);
ENUM(RatioMode, Free, Fixed);

// Makes the cells of the grid on its object as large as they can be: all columns together as wide as the object, or all
// rows as high.
class AdjustGridLayoutCellSize : public Component {
public:
    void UpdateCellSize() {
        auto grid = Object().Get<Grid>();
        const Vec2 size = useParentDimensions && Object().Parent() ? Object().Parent()->Size() : Object().Size();
        const int columns = std::max(grid->columns, 1), children = std::max(int(LaidOut(Object()).size()), 1);
        const bool isWide = expand == Axis::X;
        const auto count = float(isWide ? columns : (children + columns - 1) / columns);
        const Vec2 cell = (size - grid->padding * 2 - grid->spacing * (count - 1)) * (1 / count);
        (isWide ? grid->cell.x : grid->cell.y) = isWide ? cell.x : cell.y;
        if (ratioMode == RatioMode::Free) return;
        (isWide ? grid->cell.y : grid->cell.x) = (isWide ? cell.x : cell.y) * cellRatio;
    }
    void LateUpdate(float) override { UpdateCellSize(); }
    void Describe(Fields& fields) override {
        fields("useParentDimensions", useParentDimensions);
        fields("expand", expand);
        fields("ratioMode", ratioMode);
        fields("cellRatio", cellRatio);
    }

private:
    bool useParentDimensions = false;  // those of the object above it, in place of its own
    Axis expand = Axis::X;
    RatioMode ratioMode = RatioMode::Free;  // Fixed: the other side of a cell is `cellRatio` times as long
    float cellRatio = 1;
};
