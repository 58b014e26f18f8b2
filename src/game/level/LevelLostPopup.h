#pragma once
#include "game/framework/AbstractPopupController.h"

class Button;
class Label;

// The last screen of a lost level: try again, or leave.
class LevelLostPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelLostPopup";
    Event<> OnRetry, OnLeave;

    void Setup(int level, bool shouldShowBrokenHeartAnim, bool hasRetryAd);
    void Show() override;
    void InitWithSpoofData() override { Setup(128, true, true); }
    void Describe(Fields& fields) override;

private:
    void PrimaryButtonCallback();
    void SecondaryButtonCallback();
    void OnWatchAdButtonPressed();
    Routine WatchAd();

    Ref<Label> title;
    Ref<::Animator> heart;
    Ref<Button> advertButton;
    bool shouldShowBrokenHeartAnim = true, isWatchingAd = false;
};
