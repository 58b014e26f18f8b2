/*
 * Fills a rectangle with a colour and erases holes from it, all in a layer of its own. Drawing and
 * touch both take their holes from AllHoles, so the highlighted object's hole follows it in both.
 */
#include "ScreenMask.h"

#include "engine/Engine.h"
#include "engine/Painter.h"
#include "engine/Widgets.h"

std::vector<ScreenMask::Hole> ScreenMask::AllHoles() const {
    std::vector<Hole> all = holes;
    if (highlighted && highlighted->IsActive()) all.push_back({highlighted->Bounds().Grown(margin), {}});
    return all;
}

void ScreenMask::DrawHoles(Painter& painter, Blend blend) const {
    for (const Hole& hole : AllHoles())
        painter.Draw(*Engine::Current().pictures.Find(hole.shape.empty() ? "mask-hole" : hole.shape),
                     hole.where.Grown(hole.rim), {}, blend);
}

void ScreenMask::Draw(Painter& painter, const Rect& rect) {
    Transform own = painter.transform;
    painter.BeginLayer({.alpha = std::exchange(painter.alpha, 1)});
    painter.Fill(rect, color);
    // Holes are given on the canvas, unlike the rectangle just filled.
    painter.transform = {};
    if (glow.alpha > 0) {
        // The outline goes around the hole shapes; the erasing below then clears their inside and
        // leaves the glowing edge.
        painter.BeginLayer({.outline = 7, .outlineColor = glow});
        DrawHoles(painter, Blend::Normal);
        painter.EndLayer();
    }
    // Erases only within the layer, so what was drawn before it shows through.
    DrawHoles(painter, Blend::Erase);
    painter.EndLayer();
    painter.transform = own;
}

bool ScreenMask::Covers(Vec2 point) const {
    if (!Object().LocalRect().Contains(point)) return false;
    if (!areHolesOpen) return true;
    // The point comes in the object's coordinates, the holes are on the canvas.
    Vec2 onCanvas = Object().ToScreen() * point;
    return std::ranges::none_of(AllHoles(), [&](const Hole& hole) { return hole.where.Contains(onCanvas); });
}

void ScreenMask::Describe(Fields& fields) {
    fields("highlighted", highlighted);
    fields("margin", margin);
    fields("color", color);
    fields("glow", glow);
}
