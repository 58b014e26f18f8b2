/*
 * Hides and shows the marked parts of a screen, by switching them off or by fading them. The
 * fading kind keeps its own delays and remembers its touch settings.
 */
#include "HideableUIElement.h"

#include "engine/Particles.h"

void HideableUIElement::ShowAll(SceneObject& screen, bool areShown) {
    // Inactive ones are included because HideElement may have switched them off, and they must be
    // found again to be shown.
    for (auto& element : screen.GetAll<HideableUIElement>(/*inactiveToo=*/true))
        if (element) areShown ? element->ShowElement() : element->HideElement();
}

void HideableUICanvasAlpha::Created() {
    // Remembered before any hiding clears them, so that showing does not make an element take
    // touches that it never took.
    wasInteractable = Object().isInteractable;
    tookTouches = Object().takesTouches;
}

void HideableUICanvasAlpha::ShowElement() {
    Object().isInteractable = wasInteractable;
    Object().takesTouches = tookTouches;
    FadeTo(1, delayToFadeIn);
}

void HideableUICanvasAlpha::HideElement() {
    Object().isInteractable = Object().takesTouches = false;
    // Particles go before the fade out begins and return only when a fade in has ended.
    ShowParticles(false);
    FadeTo(0, delayToFadeOut);
}

void HideableUICanvasAlpha::OnFadeEnded(bool isIn) {
    if (isIn) ShowParticles(true);
}

void HideableUICanvasAlpha::ShowParticles(bool areShown) {
    if (!checkForParticleSystems) return;
    for (auto& particles : Object().GetAll<Particles>(/*inactiveToo=*/true)) particles->SetEnabled(areShown);
}

void HideableUICanvasAlpha::Describe(Fields& fields) {
    HideableUIElement::Describe(fields);
    fields("delayToFadeOut", delayToFadeOut);
    fields("delayToFadeIn", delayToFadeIn);
    fields("checkForParticleSystems", checkForParticleSystems);
}
