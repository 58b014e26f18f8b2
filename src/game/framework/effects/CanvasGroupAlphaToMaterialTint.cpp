/*
 * Writes the object's alpha to the image's tint only when it has changed. The initial -1 differs
 * from any normal alpha, so the first value is copied too; 0.5 becomes 128.
 */
#include "CanvasGroupAlphaToMaterialTint.h"

void CanvasGroupAlphaToMaterialTint::LateUpdate(float) {
    if (!material || std::exchange(canvasGroupAlpha, Object().alpha) == Object().alpha) return;
    material->color.alpha = std::uint8_t(std::lround(std::clamp(canvasGroupAlpha, 0.0f, 1.0f) * 255));
}

void CanvasGroupAlphaToMaterialTint::Describe(Fields& fields) { fields("material", material).Required(); }
