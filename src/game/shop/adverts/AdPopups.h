#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Waits for an ad that is still loading.  The player may leave, though not at once.
class AdCachePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/AdCachePopUp";
    void Setup(float secondsUntilCloseButton) { StartRoutine(ShowCloseButtonAfter(secondsUntilCloseButton)); }
    void InitWithSpoofData() override { Setup(0); }
    void Describe(Fields& fields) override;

private:
    Routine ShowCloseButtonAfter(float seconds);
    Ref<SceneObject> closeButton;
};

// Covers the screen while an ad is asked for, until whoever asked closes it.
class RequestingAdPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RequestingAdPopup";
    void ClosePopup() { Close(/*instant=*/true); }
    void InitWithSpoofData() override {}
};

// No ad could be shown.
class AdErrorPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/AdErrorPopup";
    void InitWithSpoofData() override {}
};

// An ad was asked for without a connection.
class AdNoConnectionPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/AdNoConnectionPopup";
    void InitWithSpoofData() override {}
};
