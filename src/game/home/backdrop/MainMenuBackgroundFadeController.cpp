/*
 * Sets a page background's opacity from its position in the window. LateUpdate() measures the
 * strip of window that is still uncovered on the side the page moves towards, and AlphaAt() turns
 * the covered share into an opacity.
 */
#include "MainMenuBackgroundFadeController.h"

#include "engine/Engine.h"

void MainMenuBackgroundFadeController::LateUpdate(float) {
    Rect window = Engine::Current().Root().Bounds(), background = Object().Bounds();
    float gap = comesFromRight ? background.x - window.x : window.Max().x - background.Max().x;
    // With a window 1000 wide and a gap of 250, the coverage is 0.75, which gives an alpha of 0.75
    // with the default settings. A gap wider than the window makes the coverage negative, and the
    // clamp in AlphaAt() then holds it at `minAlpha`.
    Object().alpha = gap <= 0 ? maxAlpha : AlphaAt(1 - gap / window.width);
}

float MainMenuBackgroundFadeController::AlphaAt(float coverage) const {
    if (coverage >= maxAlphaPositionRatio) return maxAlpha;
    float part = (coverage - minAlphaPositionRatio) / maxAlphaPositionRatio;
    return std::lerp(minAlpha, maxAlpha, std::clamp(part, 0.0f, 1.0f));
}

void MainMenuBackgroundFadeController::Describe(Fields& fields) {
    fields("minAlphaPositionRatio", minAlphaPositionRatio);
    fields("maxAlphaPositionRatio", maxAlphaPositionRatio);
    fields("minAlpha", minAlpha);
    fields("maxAlpha", maxAlpha);
    fields("comesFromRight", comesFromRight);
}
