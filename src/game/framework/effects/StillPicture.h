#pragma once
#include "engine/Painter.h"
#include "engine/Scene.h"

// Caches its children: they are drawn once into a texture, which is shown until they change.
struct StillPicture : Component {
    void Draw(Painter& painter, const Rect&) override { painter.BeginLayer({}); }
    void EndDraw(Painter& painter, const Rect&) override { painter.EndLayer(); }
};
