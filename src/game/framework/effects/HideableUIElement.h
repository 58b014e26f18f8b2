#pragma once
#include "FadeableUIElement.h"

// A part of a screen that makes room while a mode has the screen for itself, such as the furnishing of the kitchen or
// an event's side map.  Whoever begins the mode hides all of them, and shows them again.
class HideableUIElement : public FadeableUIElement {
public:
    virtual void ShowElement() { Object().SetActive(true); }
    virtual void HideElement() { Object().SetActive(false); }

    static void ShowAll(SceneObject& screen, bool areShown);  // those below that object
};

// It fades instead, and stays where it is.
class HideableUICanvasAlpha : public HideableUIElement {
public:
    HideableUICanvasAlpha() { FadeDuration = 0.2f; }
    void Created() override;
    void ShowElement() override;
    void HideElement() override;
    void Describe(Fields& fields) override;

protected:
    void OnFadeEnded(bool isIn) override;

private:
    void ShowParticles(bool areShown);
    float delayToFadeOut = 0, delayToFadeIn = 0;
    bool checkForParticleSystems = false;  // they do not fade, so they are left out meanwhile
    bool wasInteractable = true, tookTouches = true;
};
