/*
 * Draws a pulsing border around the shapes of registered images. Registering replaces the whole
 * set and restarts the pulse, Update moves the timer on, and Draw stacks layers: the shapes go in
 * once to be outlined and once more to be cut out, which leaves only the border.
 */
#include "OutlinePostProcess.h"

#include "engine/Engine.h"
#include "engine/Painter.h"
#include "engine/Widgets.h"

void OutlinePostProcess::RegisterImageToCanvas(std::vector<Ref<Image>> images, float alphaCutoff,
                                               std::vector<std::string> overrideSprites) {
    outlinedImages = std::move(images);
    this->overrideSprites = std::move(overrideSprites);
    this->alphaCutoff = alphaCutoff;
    // At timer 0 the phase is 0, so a new outline fades in from nothing.
    timer = 0;
}

void OutlinePostProcess::DrawShapes(Painter& painter, Blend blend) const {
    painter.BeginLayer({.alphaCutoff = alphaCutoff, .blend = blend});
    for (std::size_t i = 0; i < outlinedImages.size(); ++i) {
        Ref<Image> image = outlinedImages[i];
        if (!image || !image->IsActive()) continue;
        // The list of overrides may be shorter than that of the images.
        bool isOverridden = i < overrideSprites.size() && !overrideSprites[i].empty();
        auto shape = isOverridden ? Engine::Current().pictures.Find(overrideSprites[i]) : image->Shown();
        // Replaces the painter's transform for each image, so Draw has to put its own back.
        painter.transform = image->Object().ToScreen();
        painter.Draw(*shape, image->Object().LocalRect());
    }
    painter.EndLayer();
}

// The shapes with a white border and a glow round that, less the shapes: so it shows on light and dark alike.
void OutlinePostProcess::Draw(Painter& painter, const Rect&) {
    if (outlinedImages.empty()) return;
    Transform own = painter.transform;
    // With PulseTime 1: 0 at 0 s, 1 at 0.5 s and 0 again at 1 s.
    float phase = (1 - std::cos(2 * std::numbers::pi_v<float> * timer / PulseTime)) / 2;
    // The alpha moves from the painter to the layer, so the finished outline fades as one and its
    // parts are not faded separately.
    painter.BeginLayer({.alpha = std::exchange(painter.alpha, 1) * phase});
    // Surrounds the result of the inner layer, border included: at OutlineDistance 8, 12 more
    // beyond the 8.
    painter.BeginLayer({.outline = 1.5f * OutlineDistance, .outlineColor = color});
    painter.BeginLayer({.outline = OutlineDistance, .outlineColor = {}});
    DrawShapes(painter, Blend::Normal);
    painter.EndLayer();
    painter.EndLayer();
    DrawShapes(painter, Blend::Erase);
    painter.EndLayer();
    painter.transform = own;
}

void OutlinePostProcess::Describe(Fields& fields) {
    fields("outlinedImages", outlinedImages);
    fields("overrideSprites", overrideSprites);
    fields("alphaCutoff", alphaCutoff);
    fields("OutlineDistance", OutlineDistance);
    fields("PulseTime", PulseTime);
    fields("color", color);
}
