#pragma once
#include "EventTiers.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"

class EventMedallion;
class RewardTrackEvent;
class RewardView;

// The bar of the tier that is being filled, with its reward at the end.
class RewardTrackProgressBar : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Events/RewardTrackProgressBar";
    // Comes out of the event's medallion, runs through all that is new, and goes.
    static Routine RunBeside(Ref<EventMedallion> medallion, Ref<RewardTrackEvent> event);

    void Show(const EventTiers& tiers, const TierFill& fill);  // as it stands before that
    void Describe(Fields& fields) override;

private:
    Routine Run(EventTiers tiers, std::vector<TierFill> fills);
    Routine AnimateProgress(TierFill fill);
    Routine HighlightReward();
    void SetProgressBar(float collected, int objective);

    float fillSpeed = 0.33f;  // tiers a second
    float pace = 1;
    std::string fillSound;
    Ref<Image> fillImage;
    Ref<SceneObject> sparks;
    Ref<Label> progressText;
    Ref<RewardView> rewardPreview;
    Ref<Animator> rewardAnimator;
};
