#pragma once
#include "WelcomeBackGiftSettingsModel.h"
#include "engine/Template.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/RewardView.h"

// Shows a welcome-back gift that has been paid already: its rewards come up one by one, and fly to their counters.
class WelcomeBackGiftPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/WelcomeBackGift/WelcomeBackGiftHamperPopup";
    static constexpr auto analyticsContext = "welcome_back_gift";

    void Setup(WelcomeBackGiftModel gift);
    void Escape() override { OnCollectPressed(); }
    bool RequiresOverlay() const override { return false; }
    void InitWithSpoofData() override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void FillRows();
    Routine EnterRewards();
    void OnCollectPressed();

    Ref<Label> titleLabel, descriptionText;
    std::vector<Ref<SceneObject>> rewardRows;
    Template<SceneObject> rewardTemplate;  // a place that keeps its width, with a RewardView
    float rewardsEntryTimeSpacing = 0.05f, rewardCollectionTimeSpacing = 0.05f;

    WelcomeBackGiftModel gift;
    std::vector<Ref<RewardView>> rewards;  // one for each payout
    bool isCollected = false;
};
