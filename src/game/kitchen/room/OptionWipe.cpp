/*
 * Draws both pictures at full size and clips each to its side of a moving line, then adds light
 * around that line.
 */
#include "OptionWipe.h"

#include "engine/Painter.h"

static void DrawPart(Painter& painter, const std::shared_ptr<const Picture>& picture, const Rect& rect,
                     const Rect& part, Color color = {}, Blend blend = Blend::Normal) {
    if (!picture || !(part.Area() > 0)) return;
    painter.BeginClip(part);
    painter.Draw(*picture, rect, color, blend);
    painter.EndClip();
}

// Between two distances from its beginning.
Rect OptionWipe::Part(const Rect& rect, float from, float to) const {
    Rect part = isVertical ? Rect{rect.x, rect.y + from, rect.width, to - from}
                           : Rect{rect.x + from, rect.y, to - from, rect.height};
    return part.Intersection(rect);
}

void OptionWipe::Draw(Painter& painter, const Rect& rect) {
    constexpr int bands = 6;  // within each other, so that the light has soft edges
    // The line starts and ends one thickness outside, so no light is left at either end: with
    // thickness 120 and length 600 it runs from -120 to 720.
    float length = isVertical ? rect.height : rect.width, middle = std::lerp(-thickness, length + thickness, front);
    DrawPart(painter, oldOption, rect, Part(rect, middle, length));
    DrawPart(painter, newOption, rect, Part(rect, 0, middle));
    for (int i = 1; i <= bands; ++i) {
        // The widest band reaches 120 back but only 40 ahead; where all six overlap the light is
        // strongest.
        float reach = thickness * float(i) / bands;
        DrawPart(painter, newOption, rect, Part(rect, middle - reach, middle + reach / 3), {255, 255, 255, 30},
                 Blend::Add);
    }
}
