/*
 * Draws effects that lie over the rest of the screen: a mask with holes, and a pulsing outline
 * round chosen images; a small controller switches a dark layer through animator triggers. Mask
 * and outline both paint into a layer of their own and erase parts of it before it is merged, so
 * what lies beneath shows through undamaged. Both change the painter's transform to place their
 * shapes and put it back at the end.
 */
#include "ScreenEffects.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"

#include <numbers>

// ---- Dark layers ----

void DarkenLayerController::Change(const std::string& trigger, const std::string& other) {
    // A trigger still pending from the opposite change would otherwise play after this one and
    // reverse it.
    animator->ResetTrigger(other);
    animator->SetTrigger(trigger);
}

void DarkenLayerController::Describe(Fields& fields) {
    fields("animator", animator).Required();
    fields("appearTrigger", appearTrigger);
    fields("disappearTrigger", disappearTrigger);
    fields.Operation("Show", &DarkenLayerController::Show);
    fields.Operation("Hide", &DarkenLayerController::Hide);
}

// ---- Masks ----

std::vector<ScreenMask::Hole> ScreenMask::AllHoles() const {
    std::vector<Hole> all = holes;
    if (highlighted && highlighted->IsActive()) {
        Rect where = highlighted->Bounds();
        // The margin is added on both sides: with a margin of 10, bounds at x 50 and 100 wide
        // become a hole at x 40 and 120 wide. The empty shape makes Draw use the default picture.
        all.push_back({{where.x - margin, where.y - margin, where.width + 2 * margin, where.height + 2 * margin}, {}});
    }
    return all;
}

void ScreenMask::Draw(Painter& painter, const Rect& rect) {
    Transform own = painter.transform;
    // The alpha moves from the painter to the layer, so that it applies once to the finished mask
    // and does not weaken the erasing of the holes.
    painter.BeginLayer({.alpha = std::exchange(painter.alpha, 1)});
    painter.Fill(rect, color);
    // The mask's own rectangle is filled in local coordinates, but the holes are given in those of
    // the canvas.
    painter.transform = {};
    for (const Hole& hole : AllHoles())
        painter.Draw(*Engine::Current().pictures.Find(hole.shape.empty() ? "mask-hole" : hole.shape), hole.where, {},
                     Blend::Erase);
    painter.EndLayer();
    painter.transform = own;
}

bool ScreenMask::Covers(Vec2 point) const {
    if (!Object().LocalRect().Contains(point)) return false;
    // The point comes in local coordinates and is converted before it meets the holes. Their
    // rectangles decide, not their pictures, so the corner of a round hole counts as open too.
    Vec2 onCanvas = Object().ToScreen() * point;
    return std::ranges::none_of(AllHoles(), [&](const Hole& hole) { return hole.where.Contains(onCanvas); });
}

void ScreenMask::Describe(Fields& fields) {
    fields("highlighted", highlighted);
    fields("margin", margin);
    fields("color", color);
}

// ---- Outlines ----

void OutlinePostProcess::RegisterImageToCanvas(std::vector<Ref<Image>> images,
                                               std::vector<std::string> overrideSprites) {
    outlinedImages = std::move(images);
    this->overrideSprites = std::move(overrideSprites);
    // The pulse starts from its invisible end.
    timer = 0;
}

void OutlinePostProcess::DrawShapes(Painter& painter, Blend blend) const {
    for (std::size_t i = 0; i < outlinedImages.size(); ++i) {
        Ref<Image> image = outlinedImages[i];
        if (!image || !image->IsActive()) continue;
        // Overrides match images by index. The list may be shorter, and an empty entry keeps the
        // picture the image shows now.
        bool isOverridden = i < overrideSprites.size() && !overrideSprites[i].empty();
        auto shape = isOverridden ? Engine::Current().pictures.Find(overrideSprites[i]) : image->Shown();
        // Leaves the painter at the transform of the last image drawn; Draw restores it.
        painter.transform = image->Object().ToScreen();
        painter.Draw(*shape, image->Object().LocalRect(), {}, blend);
    }
}

// The shapes with a white border and a glow round that, less the shapes: so it shows on light and dark alike.
void OutlinePostProcess::Draw(Painter& painter, const Rect&) {
    if (outlinedImages.empty()) return;
    Transform own = painter.transform;
    // Runs smoothly from 0 to 1 and back: 0 at the start, 1 at half of PulseTime, 0 again at the
    // full time.
    float phase = (1 - std::cos(2 * std::numbers::pi_v<float> * timer / PulseTime)) / 2;
    painter.BeginLayer({.alpha = std::exchange(painter.alpha, 1) * phase});
    painter.BeginLayer({.outline = 1.5f * OutlineDistance, .outlineColor = color});
    // The layers nest from the inside out: this one borders the shapes, and the one around it adds
    // the glow to shapes and border together.
    painter.BeginLayer({.outline = OutlineDistance, .outlineColor = {}});
    DrawShapes(painter, Blend::Normal);
    painter.EndLayer();
    painter.EndLayer();
    // Erases after both inner layers have ended but inside the outermost, so that only the ring is
    // left and the images themselves stay visible.
    DrawShapes(painter, Blend::Erase);
    painter.EndLayer();
    painter.transform = own;
}

void OutlinePostProcess::Describe(Fields& fields) {
    fields("outlinedImages", outlinedImages);
    fields("overrideSprites", overrideSprites);
    fields("OutlineDistance", OutlineDistance);
    fields("PulseTime", PulseTime);
    fields("color", color);
}
