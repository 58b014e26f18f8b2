/*
 * Fits a board into its room by one scale, the smaller of those that width and height allow.
 */
#include "GridViewScaler.h"

void GridViewScaler::ScaleAndCenterGridView(GridView& view, const GridLayout& layout, Vec2 roomSize) const {
    SceneObject& object = view.Object();
    object.scale = std::min(roomSize.x / float(std::max(viewBounds.maximumWidth, layout.Width)),
                            roomSize.y / float(std::max(viewBounds.maximumHeight, layout.Height)));
    // The middle of cell (0, 0) is the origin, so 9 columns move left by 4 cells.
    object.x = object.scale * float(1 - layout.Width) / 2;
    object.y = object.scale * float(1 - layout.Height) / 2;
    view.NotifyDimensionsChanged();
}
