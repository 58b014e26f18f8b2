#include "TabButton.h"

#include "engine/Widgets.h"

Ref<Button> TabButton::BaseButton() const { return Object().Get<Button>(); }

void TabButton::Created() { BaseButton()->click.Add(this, &TabButton::InvokeOnPressed); }

void TabButton::SetInteractable(bool interactable) { BaseButton()->interactable = interactable; }

void TabButton::SetStateSelected(bool selected) {
    activeStateObject->SetActive(selected);
    disabledStateObject->SetActive(!selected);
    for (const Ref<SceneObject>& content : contentObjects)
        if (content) content->SetActive(selected);
}

void TabButton::Describe(Fields& fields) {
    fields("activeStateObject", activeStateObject).Required();
    fields("disabledStateObject", disabledStateObject).Required();
    fields("contentObjects", contentObjects);
}
