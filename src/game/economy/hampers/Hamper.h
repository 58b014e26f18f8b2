#pragma once
#include "CollectionTargets.h"
#include "HamperContents.h"
#include "RewardConfig.h"

// The box of every reward popup (Frames/Hamper).  A popup calls, in this order: Setup, PlayAppearAnimation,
// RevealRewards, perhaps WatchAdForExtraRewards, and CollectReward.  Whenever the hamper is destroyed, the counters go
// on to show all that it has paid.
class Hamper : public Component {
public:
    Event<> OnComplete;  // once after CollectReward: when the last item has landed, or at once if nothing flies

    void Setup(Reward baseReward, std::optional<Reward> adReward, HamperContents::Receipts receipts = {});
    // The base reward was granted elsewhere, and held back: the hamper only shows and flies it.
    void SetupPaid(Reward baseReward, std::optional<Reward> adReward = {}, HamperContents::Receipts receipts = {});
    void SetupToShow(Reward reward);  // it is paid and flown elsewhere
    void PlayAppearAnimation();
    // `claim` belongs to whoever offers the reward: it pays, marks and saves, all in one frame.  False: it is not paid.
    bool RevealRewards(const std::function<bool()>& claim = {});
    Task<bool> WatchAdForExtraRewards(std::string adPlacement);  // true: watched, and the extra rewards are paid
    void CollectReward(bool isInBulk = false);  // in few pieces, which start at once: for what was bought

    bool HasExtraRewards() const { return contents && !contents->AdPayouts().empty(); }
    bool ExtraRewardsUnlocked() const { return contents && contents->ExtraRewardsUnlocked(); }
    int NumberOfPayouts() const { return numberOfPayouts; }  // that were revealed, padlocked or not

    void PlayPadlockShakeAnimation();
    void FadeOutBonusText();
    void FadeOutConfetti() { StartRoutine(FadeHamperPart(confettiCanvasGroup, 0)); }
    void PlayHamperFallSFX() { PlaySound(audioEventNameHamperFall); }
    void PlayHamperOpenSFX() { PlaySound(audioEventNameHamperOpen); }
    void PlayHamperOpenLoopSFX();
    void StopHamperOpenLoopSFX();

    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    bool Open();  // fills the slots and opens the box; false without a reward
    void FillNextSlot(const RewardPayout& payout, bool isPadlocked);
    void PlayForPayouts(const std::vector<std::string>& clips);
    void EndCollection();
    static void PlaySound(const std::string& event);

    std::vector<Ref<RewardConfig>> configs;
    Ref<Animator> animator;
    std::string appearAnimation;
    std::vector<std::string> boxAnimations;                   // all play when it opens
    std::vector<std::string> openAnimations, fadeAnimations;  // by the number of payouts; the last serves for more
    Ref<SceneObject> confettiCanvasGroup;
    std::string padlockReleaseAnimation, padlockShakeAnimation = "Shake";
    std::string audioEventNameHamperFall, audioEventNameHamperOpen, audioEventNameHamperOpenLoop;
    std::string audioEventNamePadlockRelease;

    std::shared_ptr<HamperContents> contents;  // shared with an ad that may outlast the hamper
    std::unique_ptr<ICollectionTargetProvider> targets;
    int numberOfPayouts = 0;
    bool isCollecting = false, isLoopPlaying = false, isOnlyShown = false;
};
