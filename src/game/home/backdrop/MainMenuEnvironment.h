#pragma once
#include "MenuEnvironment.h"

// A layer of the default kitchen.  It moves what belongs to the neighbouring pages outwards in windows that are wider
// than a phone.
class MainMenuEnvironment : public MenuEnvironment {
public:
    void Init() override { FitToWindow(); }
    void RegisterButtons(IFurnishingMode& furnishing) override;
    void Update(float) override { FitToWindow(); }
    void Describe(Fields& fields) override;

private:
    void FitToWindow();

    std::vector<Ref<SceneObject>> objectsToAdjustPosition, kitchenCustomizationButtons;
    float shift = 0;  // how far outwards they have been moved
};
