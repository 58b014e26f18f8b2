#pragma once
#include "engine/Scene.h"

class Button;

// One tab of a TabButtonGroup. While it is selected it shows its active look and its page, the `contentObjects`.
class TabButton : public Component {
public:
    Event<Ref<TabButton>> OnPressed;

    void SetStateSelected(bool selected);
    void SetInteractable(bool interactable);
    void InvokeOnPressed() { OnPressed.Raise(this); }

    void Created() override;
    void Describe(Fields& fields) override;

private:
    Ref<Button> BaseButton() const;

    Ref<SceneObject> activeStateObject, disabledStateObject;
    std::vector<Ref<SceneObject>> contentObjects;
};
