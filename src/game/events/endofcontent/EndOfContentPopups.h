#pragma once
#include "EndOfContentGMCEvent.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/events/leagues/RankedEventPopup.h"
#include "game/menu/AdPlacements.h"

class EndOfContentEvent;
class GoalBar;

// Welcomes the player to the Chef League.
class EndOfContentStartPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/EndOfContentStartPopup";
    static Ref<EndOfContentStartPopup> Create();  // he counts as welcomed
    static Ref<EndOfContentStartPopup> Open();
    void InitWithSpoofData() override;
    void Update(float seconds) override;  // closes at the league's end
    void Describe(Fields& fields) override;

private:
    void Setup(Ref<const EndOfContentEvent> event);
    std::function<Duration()> timeLeft;
    Ref<AnimatedTimerLabel> countdown;
};

// The league's table, and the way to the next hamper; after the end the first three and the player's prize.
class EndOfContentLeaderboardPopup : public RankedEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/EndOfContentLeaderboardPopup";
    void InitWithSpoofData() override { SetupSample<EndOfContentGMCEvent>(); }
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return ""; }
    void OnSetup() override;
    void Report() override;
    void ShowProgress();
    Ref<GoalBar> rewardProgress;
};

// What the trophies have brought: a step of the league's ring.
class EndOfContentRewardHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/EOCProgressionRewardHamperPopup";
    EndOfContentRewardHamperPopup()
        : RewardHamperPopup({.type = RewardType::eLevelReward,
                             .adPlacement = AdPlacements::EndOfContentEventReward,
                             .analyticsContext = "end of content reward",
                             .funnelStep = "ZorbelGiftTapOpen",
                             .paidAs = RewardType::eEocProgressReward}) {}
};
