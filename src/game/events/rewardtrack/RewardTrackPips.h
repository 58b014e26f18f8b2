#pragma once
#include "RewardTrackEvent.h"
#include "engine/Scene.h"

class GoalBar;
class RewardView;

// What the medallion of a reward track says besides: the next reward, and how much of it is collected.  With the
// player's portrait, the medallion makes way for what the mascot says.
class RewardTrackPips : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Events/RewardTrackPips";
    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void PlayOnMedallion(const char* clip);
    Ref<RewardTrackEvent> event;
    Ref<GoalBar> amount;
    Ref<RewardView> nextReward;
    TierFill shown;
};
