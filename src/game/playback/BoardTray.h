#pragma once
#include "engine/Painter.h"
#include "engine/Scene.h"
#include "game/board/GridIndex.h"

// What lies in it is drawn once and then shown as one picture, until it changes.
struct StillPicture : Component {
    void Draw(Painter& painter, const Rect&) override { painter.BeginLayer({}); }
    void EndDraw(Painter& painter, const Rect&) override { painter.EndLayer(); }
};

// The tray that the board lies in.  It is as if cut out for these cells: any outline and any hole has its rim.
class BoardTray : public Component {
public:
    void Show(std::vector<GridIndex> cells);
    void Draw(Painter& painter, const Rect& rect) override;

private:
    std::vector<GridIndex> cells;
    std::vector<Vec2> stamps;  // the middles of what is rounded off: cells, and where cells meet
};
