#pragma once
#include "base/Base.h"

class SceneObject;

ENUM(CustomizationMode, eNone, eCustomization, eViewing);

// The mode in which the player furnishes the kitchen.  The pager then pans over the three middle pages' backdrop.
class IFurnishingMode {
public:
    virtual ~IFurnishingMode() = default;
    virtual CustomizationMode Mode() const = 0;
    virtual bool ScrollBlocked() const { return false; }
    virtual bool IsBehindDrawer(const SceneObject& /*hit*/) const { return false; }  // it only keeps taps from the menu
    virtual bool PopupQueued() const { return false; }

    virtual void TryNudgeCarouselDown() {}  // a drag has begun
    virtual void MainMenuTabChanged(int /*index*/) {}
    virtual void OnSnapBegan() {}  // the time to show the category buttons and to block the back button
    virtual void OnSnapEnded() {}

    virtual void ResetCategoryButtonsCollection() {}
    virtual void RegisterButtons(const std::vector<Ref<SceneObject>>& /*categoryButtons*/) {}  // of one layer
    virtual void RegisterHubButton() {}  // after the buttons of both layers
};

// A page that changes with the mode.
class IKitchenCustomizationModeResponder {
public:
    virtual ~IKitchenCustomizationModeResponder() = default;
    virtual void OnKitchenCustomizationModeChanged(CustomizationMode mode) = 0;
};
