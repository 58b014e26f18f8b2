/*
 * Draws the tray under the board from overlapping stamps of a few pictures. Show works out once
 * where the stamps go; Draw lays them down picture by picture and then puts the light and dark
 * cells on top.
 */
#include "BoardTray.h"

#include "GridEntityView.h"
#include "engine/Engine.h"

void BoardTray::Show(std::vector<GridIndex> shown) {
    cells = std::move(shown);
    // The binary search in has needs this order.
    std::ranges::sort(cells);
    auto has = [&](int x, int y) { return std::ranges::binary_search(cells, GridIndex{x, y}); };
    stamps.clear();
    for (auto [x, y] : cells) {
        Vec2 middle = {float(x), float(y)};
        stamps.push_back(middle);
        // Looking only right and up finds each joint once. A block of 2 by 2 cells gives 4
        // middles, 4 joints and 1 centre, 9 stamps in all.
        bool right = has(x + 1, y), up = has(x, y + 1);
        if (right) stamps.push_back(middle + Vec2(0.5f, 0));
        if (up) stamps.push_back(middle + Vec2(0, 0.5f));
        if (right && up && has(x + 1, y + 1)) stamps.push_back(middle + Vec2(0.5f, 0.5f));
    }
}

void BoardTray::Draw(Painter& painter, const Rect&) {
    Pictures& pictures = Engine::Current().pictures;
    Transform board = painter.transform;
    float pixel = 1 / GridEntityView::cellPixels;
    auto stamp = [&](const Picture& picture, Vec2 middle, float lower = 0) {
        // Scales from picture pixels to cells, so lower counts in pixels too.
        painter.transform = board * Transform::Of(middle, 0, {pixel, pixel});
        painter.Draw(picture, {-picture.size.x / 2, -picture.size.y / 2 - lower, picture.size.x, picture.size.y});
    };
    painter.BeginLayer({});
    // Each one under all of the next, so that only the outline shows.
    for (auto [name, lower] :
         {std::pair("board-rim", 8.0f), {"board-frame", 0.0f}, {"board-line", 0.0f}, {"board-plate", 0.0f}}) {
        auto picture = pictures.Find(name);
        for (Vec2 middle : stamps) stamp(*picture, middle, lower);
    }
    auto light = pictures.Find("cell-light"), dark = pictures.Find("cell-dark");
    for (auto [x, y] : cells) stamp((x + y) % 2 == 0 ? *light : *dark, {float(x), float(y)});
    painter.EndLayer();
}
