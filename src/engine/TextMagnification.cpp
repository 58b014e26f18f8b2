#include "TextMagnification.h"

void TextMagnification::Follow(float scale) {
    constexpr float smallest = 0.25f, largest = 4;
    constexpr float noise = 1e-5f;        // of the transforms' arithmetic
    constexpr float mostStretch = 1.15f;  // lets a popup overshoot and a button pulse without new glyphs
    scale = std::clamp(scale, smallest, largest);
    bool isAtRest = std::abs(scale - std::exchange(lastScale, scale)) < noise;
    if (isAtRest && std::abs(scale - value) > noise) {
        value = scale;
    } else if (scale > value * mostStretch || (value > 1 && scale < value / 2)) {
        float halfOctaves = std::ceil(2 * std::log2(scale));
        value = std::max(1.0f, std::exp2(halfOctaves / 2));
    }
}
