#pragma once
#include "engine/Scene.h"
#include "game/kitchen/customization/KitchenSceneElements.h"

class Animator;
class KitchenCustomizationController;

// The button at a slot of the kitchen, which opens the drawer with its looks.  It shows while the kitchen is furnished,
// on its own page alone, with a padlock until the player has a look for the slot.
class CustomizeCategoryButton : public Component, public ICustomizeCategoryButton {
public:
    KitchenCustomizationCategoriesEnum CustomizationCategory = {};

    void RegisterButtonInController(KitchenCustomizationController& kitchenCustomizationController);
    KitchenCustomizationCategoriesEnum Category() const override { return CustomizationCategory; }
    int NavigationIndex() const override { return navigationIndex; }
    void UpdateState() override;
    void ShowButton() override;
    void HideButton() override;
    void ClearRoutine() { deactivation.Stop(); }  // it stays

    void Destroyed() override;
    void Describe(Fields& fields) override;

protected:
    virtual void OnClick();
    virtual bool IsOnOpenPage() const;
    Ref<KitchenCustomizationController> controller;
    bool isLocked = true;
    Ref<SceneObject> lockedView, unlockedView, newOptionDot;
    Ref<Animator> animator;

private:
    Routine Deactivate();
    void OpenLockedSlotPopup() const;

    int navigationIndex = 2;  // of the menu's page
    Routine deactivation;
};
