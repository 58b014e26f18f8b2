/*
 * Sizes and places the children of an object, in a line or in cells. PreferredSize says how much
 * room they would like, and Arrange puts them into the size that the object has. Both pick
 * children with LaidOut, and positions are set by MoveTo, counted from the middle of the parent
 * with y upwards. Stack reaches x and y through `along` and `across`, so one piece of code serves
 * rows and columns.
 */
#include "Layout.h"

std::vector<SceneObject*> LaidOut(const SceneObject& object) {
    std::vector<SceneObject*> laid;
    for (auto* child : object.Children())
        if (child->IsActiveSelf() && child->isLaidOut) laid.push_back(child);
    return laid;
}

// Moves the middle of a child to a point, counted from the middle of its parent.
static void MoveTo(SceneObject& child, Vec2 middle) {
    child.anchor = {};
    Vec2 size = child.Size() * Vec2{child.scale, child.scale};
    // Position refers to the pivot, not the middle. A child 100 wide with its pivot at 0 lies 50
    // to the left of its middle.
    child.x = middle.x + (child.pivot.x - 0.5f) * size.x;
    child.y = middle.y + (child.pivot.y - 0.5f) * size.y;
}

// Room is negative when things don't fit: at -20, Center lets 10 stick out on both sides. Stretch
// counts as Center.
static float Offset(Place place, float room) {  // of something in the room that it leaves, from its start
    return place == Place::Start ? 0 : place == Place::End ? room : room / 2;
}

// ---- Rows and columns ----

std::optional<Vec2> Stack::PreferredSize(float) {
    auto children = LaidOut(Object());
    Vec2 size;
    for (auto* child : children) {
        Vec2 each = child->Size() * child->scale;
        size.*along += each.*along;
        size.*across = std::max(size.*across, each.*across);
    }
    if (!children.empty()) size.*along += spacing * float(children.size() - 1);
    return size + padding * 2;
}

void Stack::Arrange() {
    auto children = LaidOut(Object());
    if (isReversed) std::ranges::reverse(children);
    Vec2 room = Object().Size() - padding * 2;
    // One spacing is added because the loop subtracts one for each child, though there is one
    // fewer between them. In a room of 300 with spacing 10, two children of 50 leave 180 to a
    // third that grows.
    float left = room.*along + spacing, grow = 0;
    for (auto* child : children) {
        grow += child->grow;
        left -= spacing + (child->grow > 0 ? 0 : (child->Size() * child->scale).*along);
    }
    // Growing children use up what is left, so `justify` has nothing to share out then.
    float place = grow > 0 ? 0 : Offset(justify, left);
    for (auto* child : children) {
        Vec2 size = child->Size();
        if (child->grow > 0) size.*along = std::max(0.0f, left * child->grow / grow);
        if (align == Place::Stretch) size.*across = room.*across;
        if (child->grow > 0 || align == Place::Stretch) child->Resize(size);
        size = size * child->scale;
        Vec2 middle;
        middle.*along = place + size.*along / 2 - room.*along / 2;
        middle.*across = Offset(align, room.*across - size.*across) + size.*across / 2 - room.*across / 2;
        middle.y = -middle.y;  // Start is at the top
        MoveTo(*child, middle);
        place += size.*along + spacing;
    }
}

void Stack::Describe(Fields& fields) {
    fields("spacing", spacing);
    fields("padding", padding);
    fields("align", align);
    fields("justify", justify);
    fields("isReversed", isReversed);
}

// ---- Grids ----

int Grid::Columns(float width) const {
    if (columns > 0) return columns;
    // The extra spacing makes up for the last cell, which needs none after it: three cells of 100
    // with spacing 10 fit exactly into 320. At least 1, as callers divide by it.
    return std::max(1, int((width - padding.x * 2 + spacing.x) / (cell.x + spacing.x)));
}

std::optional<Vec2> Grid::PreferredSize(float width) {
    // Without a known width or a fixed number of columns, all go into one row.
    int count = int(LaidOut(Object()).size()), inRow = width > 0     ? Columns(width)
                                                       : columns > 0 ? columns
                                                                     : std::max(1, count);
    if (count == 0) return padding * 2;
    int rows = (count + inRow - 1) / inRow;
    return Vec2{float(inRow), float(rows)} * (cell + spacing) - spacing + padding * 2;
}

void Grid::Arrange() {
    auto children = LaidOut(Object());
    Vec2 size = Object().Size();
    int inRow = Columns(size.x), count = int(children.size());
    for (int i = 0; i < count; ++i) {
        // The last row may be shorter: with 7 children in rows of 3, row 2 has one, and `align`
        // places it in the room left.
        int row = i / inRow, used = std::min(inRow, count - row * inRow);
        float room = size.x - padding.x * 2 - (float(used) * (cell.x + spacing.x) - spacing.x);
        children[i]->Resize(cell);
        MoveTo(*children[i],
               {padding.x + Offset(align, room) + float(i % inRow) * (cell.x + spacing.x) + cell.x / 2 - size.x / 2,
                size.y / 2 - padding.y - float(row) * (cell.y + spacing.y) - cell.y / 2});
    }
}

void Grid::Describe(Fields& fields) {
    fields("columns", columns);
    fields("cell", cell);
    fields("spacing", spacing);
    fields("padding", padding);
    fields("align", align);
}
