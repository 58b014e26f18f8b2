#pragma once
#include "engine/Scene.h"

// The marker of one page: lit while that page shows.
class SlideshowDot : public Component {
public:
    void SetActiveImage(bool isLit) {
        lit->SetActive(isLit);
        unlit->SetActive(!isLit);
    }
    void Describe(Fields& fields) override {
        fields("lit", lit).Required();
        fields("unlit", unlit).Required();
    }

private:
    Ref<SceneObject> lit, unlit;
};

// A marker that leads to its page.
class SlideshowDotWithButton : public SlideshowDot {
public:
    Event<int> ButtonPressed;
    void Setup(int index) { chosenIndex = index; }
    void Describe(Fields& fields) override {
        SlideshowDot::Describe(fields);
        fields.Operation("OpenPlacement", &SlideshowDotWithButton::OpenPlacement).Required();
    }

private:
    void OpenPlacement() { ButtonPressed.Raise(chosenIndex); }
    int chosenIndex = 0;
};
