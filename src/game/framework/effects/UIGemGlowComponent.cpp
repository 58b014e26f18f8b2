/*
 * Lays an additive copy of the target image over it and fades that in and out in a routine, then
 * destroys it.
 */
#include "UIGemGlowComponent.h"

#include "engine/Widgets.h"
#include "game/framework/utilities/CoroutineUtils.h"

void UIGemGlowComponent::StartShowUIGlow() {
    // The flag is never reset, so later calls do nothing.
    if (!std::exchange(playingAnimation, true)) StartRoutine(Glow());
}

Routine UIGemGlowComponent::Glow() {
    glowSprite = &SceneObject::Create("glow", &targetSprite->Object());
    // Stretches the copy over the whole target, its parent.
    glowSprite->anchor = {{0, 0}, {1, 1}};
    glowSprite->alpha = startEndAlpha;
    Image& copy = glowSprite->Add<Image>();
    copy.sprite = targetSprite->Shown();
    copy.color = targetSprite->color;
    copy.blend = Blend::Add;
    co_await CoroutineUtils::NormalisedTimeFunction(duration, [this](float part) {
        // Rises to the peak at half time and falls again: with 0 and 0.5, a part of 0.25 gives
        // 0.25, and 0.5 gives 0.5.
        glowSprite->alpha = std::lerp(startEndAlpha, peakAlpha, 1 - std::abs(1 - 2 * part));
    });
    glowSprite->Destroy();
}

void UIGemGlowComponent::Disabled() {
    if (glowSprite) glowSprite->alpha = 0;  // its routine has ended half way
}

void UIGemGlowComponent::Describe(Fields& fields) {
    fields("targetSprite", targetSprite).Required();
    fields("duration", duration);
    fields("startEndAlpha", startEndAlpha);
    fields("peakAlpha", peakAlpha);
    fields.Operation("StartShowUIGlow", &UIGemGlowComponent::StartShowUIGlow);
}
