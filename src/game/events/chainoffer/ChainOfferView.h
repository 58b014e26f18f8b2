#pragma once
#include "game/events/rewards/BaseEventRewardContainer.h"

class ChainOfferEvent;

// One offer in the popup of a chain.  It shows what the offer gives, and how it is opened, taken and gone; the event
// takes the payment.
class ChainOfferView : public Component {
public:
    void Setup(ChainOfferEvent& chain, int position);
    void Unlock();
    void PlayClaim();

    Event<> OnWanted;              // the player has pressed it while it was open
    Event<> OnShrink, OnShrunken;  // after it was taken
    void Describe(Fields& fields) override;

private:
    void WearSkin();
    void ShowRewards(const std::string& chestKey);
    std::string PriceOf(const struct ChainOfferData& offer) const;
    void OnButtonPressed();
    Routine PopInSight();
    Routine OpenChest();  // shows what was in it
    void OnPanelFadeOutEnded();
    void OnPanelSwap() { WearSkin(); }
    void OnShrinkStarted() { OnShrink.Raise(); }
    void OnShrinkEnded() { OnShrunken.Raise(); }

    Ref<ChainOfferEvent> event;
    bool isLocked = true, isClaimed = false;
    std::vector<RewardPayout> payouts;
    bool isInChest = false;  // else they lie open
    Ref<Image> background, inset, highlight, arrow;
    Ref<Label> buttonText, tip;
    Ref<SceneObject> rewards, payoutRow, upperChestCeremonyRoot, lowerChestCeremonyRoot;
    float initialCeremonyDelay = 0.1f, ceremonyGap = 0.09f;  // seconds
    Ref<Animator> panelAnimator, padlockAnimator, notAvailableAnimator;
    Template<RewardView> rewardVisual;
    Template<BaseRewardChest> rewardChestVisual;
};
