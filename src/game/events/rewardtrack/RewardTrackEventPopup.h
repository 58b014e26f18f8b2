#pragma once
#include "RewardTrackEvent.h"
#include "engine/Template.h"
#include "game/events/popups/EventPopup.h"

class ListView;
class RewardTrackProgressBar;
class RewardView;
class TierView;

ENUM(MainPopupMode, EventStarted, LiveEvent, EventCompleted);

// Tells what to collect, how far the present tier is, and what all tiers pay.
class RewardTrackEventPopup : public PopupOf<RewardTrackEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RewardTrackEventPopup";
    void SetMode(MainPopupMode mode);  // of a live event, unless this is called
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    void AddTier(int tier);
    void ScrollToPresentTier();

    Ref<RewardTrackProgressBar> progressBar;
    Ref<Label> objectiveDescription, grandPrizeValue;
    Ref<Image> zorbelPose;
    Ref<SceneObject> newLabel, liveContent, wonLabel;
    Ref<ListView> tiers;
    Template<TierView> tierTemplate;
    Template<RewardView> payoutTemplate;
};
