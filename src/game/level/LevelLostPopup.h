/*
 * Declares one popup class for two prefabs, the ordinary loss and the loss in time attack. The
 * owner listens to its events and decides what retrying and leaving mean.
 */
#pragma once
#include "game/framework/AbstractPopupController.h"

class Button;
class Label;

// The last screen of a lost level: try again, or leave.
class LevelLostPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelLostPopup";
    static constexpr auto TimeAttackPopupPath = "Prefabs/UI/Popups/TimeAttackLosePopup";  // costs no life
    Event<> OnRetry, OnLeave;

    void Setup(int level, bool hasRetryAd);
    void Show() override;
    void InitWithSpoofData() override {
        // Setup uses the ad button without a check, so a prefab that has none is left as it is.
        if (advertButton) Setup(128, true);
    }
    void Describe(Fields& fields) override;

private:
    void PrimaryButtonCallback();
    void SecondaryButtonCallback();
    void OnWatchAdButtonPressed();
    Routine WatchAd();

    Ref<Label> title;
    Ref<::Animator> heart;
    Ref<Button> advertButton;
    // True from the press until the ad returns.
    bool isWatchingAd = false;
};
