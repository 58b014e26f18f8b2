#pragma once
#include "RewardTrackEvent.h"
#include "game/economy/hampers/RewardHamperPopup.h"

// Shows in one hamper what all the tiers that home has just filled have paid, and offers one more item for an advert.
class RewardTrackEventRewardHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RewardTrackEventRewardHamperPopup";
    RewardTrackEventRewardHamperPopup();

    void Setup(Ref<RewardTrackEvent> shown, const std::vector<RewardCredit>& paid);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnCollected() override;
    Ref<RewardTrackEvent> event;
    Ref<Label> title;
};
