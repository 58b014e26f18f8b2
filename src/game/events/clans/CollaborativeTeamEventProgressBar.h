#pragma once
#include "CollaborativeTeamEvent.h"
#include "engine/Animator.h"
#include "game/events/rewards/BaseEventRewardContainer.h"

// One of the three chests of a clan's goal.  A press claims it, or shows what is in it while it is closed.
class CollaborativeTeamEventRewardChestView : public Component {
public:
    Event<const std::string&> OnClaim;  // the id of its reward

    void Setup(const CollaborativeTeamEvent& event, int index);
    void OnProgressBarUpdated(int stars);  // it can be claimed once the bar has come so far
    void Describe(Fields& fields) override;

private:
    void SetClaimable(bool isNowClaimable);
    void OnPressed();

    std::string rewardId;
    int goal = 0;
    bool isReached = false, isClaimable = false;
    Ref<Animator> animator;
    Ref<Image> chestImage;
    Ref<Label> goalText;
    Ref<SceneObject> goalLabel, claimLabel, claimedTick;
    Ref<AdjustableRewardContainer> rewardTooltip;
};

// The way of a clan to its chests.  Each has a third of the bar, however many stars it asks for.
class CollaborativeTeamEventProgressBar : public Component {
public:
    std::vector<Ref<CollaborativeTeamEventRewardChestView>> chests;

    // Runs from what the player has seen last to where the clan now is.
    void Show(Ref<CollaborativeTeamEvent> shown);
    void Describe(Fields& fields) override;

private:
    Routine AnimateProgress(int from, int to);
    void SetFill(int stars);

    Ref<CollaborativeTeamEvent> event;
    Ref<Image> fillImage;
    Ref<SceneObject> fillParticles;
    Ref<Label> clanStars;
};
