#pragma once
#include "engine/Painter.h"
#include "engine/Scene.h"

// What lies in it is drawn once and then shown as one picture, until it changes.
struct StillPicture : Component {
    void Draw(Painter& painter, const Rect&) override { painter.BeginLayer({}); }
    void EndDraw(Painter& painter, const Rect&) override { painter.EndLayer(); }
};
