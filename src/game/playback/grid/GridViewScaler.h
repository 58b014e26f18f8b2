#pragma once
#include "GridView.h"

// Fits boards into the room that the interface leaves them.  Cells are equally large on all boards up to the largest
// one of the settings.
class GridViewScaler {
public:
    explicit GridViewScaler(const GridView::Settings& settings) : viewBounds(settings) {}

    // The view's parent is the room.
    void ScaleAndCenterGridView(GridView& view, const GridLayout& layout, Vec2 roomSize) const;

private:
    GridView::Settings viewBounds;
};
