#pragma once
#include "engine/Scene.h"

class KitchenCustomizationController;
class Label;

// The button of the home page that opens the whole kitchen to be furnished, and leads back.  It counts the looks that
// the player has not seen yet, and glitters while there are some.
class CustomizationModeButton : public Component {
public:
    void StartBlock(float duration);  // it ignores presses for so long

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnCustomizationButtonPressed();
    bool IsHeldBack() const;

    Ref<KitchenCustomizationController> kitchen;
    Ref<SceneObject> view;  // hidden while there is nothing to choose
    Ref<SceneObject> newOptionsBadge, lightBeams, sparkles;
    Ref<Label> newOptionsLabel;
    Routine block;
};
