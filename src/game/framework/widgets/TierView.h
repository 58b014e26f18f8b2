#pragma once
#include "engine/Widgets.h"

// The component of Frames/Tier: one step of a reward track. It only shows; its owner pays, and then calls Show again.
class TierView : public Component {
public:
    enum class State { Locked, Ready, Claimed };

    Ref<Button> claimButton;  // shown while the tier is ready

    void Show(int number, State state, int needs = 0);  // `needs` stands beside the padlock
    SceneObject& Rewards() const { return *rewards; }   // the parent of its payouts
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> locked, ready, claimed, rail, rewards;
    Ref<Label> needsText;
};
