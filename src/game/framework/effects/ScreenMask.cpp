#include "ScreenMask.h"

#include "engine/Engine.h"
#include "engine/Painter.h"
#include "engine/Widgets.h"

std::vector<ScreenMask::Hole> ScreenMask::AllHoles() const {
    std::vector<Hole> all = holes;
    if (highlighted && highlighted->IsActive()) {
        Rect where = highlighted->Bounds();
        all.push_back({{where.x - margin, where.y - margin, where.width + 2 * margin, where.height + 2 * margin}, {}});
    }
    return all;
}

void ScreenMask::Draw(Painter& painter, const Rect& rect) {
    Transform own = painter.transform;
    painter.BeginLayer({.alpha = std::exchange(painter.alpha, 1)});
    painter.Fill(rect, color);
    painter.transform = {};
    for (const Hole& hole : AllHoles())
        painter.Draw(*Engine::Current().pictures.Find(hole.shape.empty() ? "mask-hole" : hole.shape), hole.where, {},
                     Blend::Erase);
    painter.EndLayer();
    painter.transform = own;
}

bool ScreenMask::Covers(Vec2 point) const {
    if (!Object().LocalRect().Contains(point)) return false;
    Vec2 onCanvas = Object().ToScreen() * point;
    return std::ranges::none_of(AllHoles(), [&](const Hole& hole) { return hole.where.Contains(onCanvas); });
}

void ScreenMask::Describe(Fields& fields) {
    fields("highlighted", highlighted);
    fields("margin", margin);
    fields("color", color);
}
