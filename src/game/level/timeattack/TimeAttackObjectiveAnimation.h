#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

// The dish of a level against the clock.  A plate slides in, the layers that the player has earned drop onto it, and
// the full one is served and makes way for the next.  It hurries when it falls behind.
class TimeAttackObjectiveAnimation : public AnimatedGameComponent {
public:
    static constexpr int layersOfDish = 5;
    Event<> OnSlideEnd;  // an empty plate stands ready

    int State = 0;          // layers on this plate
    int Target = 0;         // layers that were earned since it came: more than it takes go to the next ones
    bool Complete = false;  // no more will be earned: the last dish stays

    void Begin() { StartRoutine(Cook()); }
    void PlayFireworks();
    void Describe(Fields& fields) override;

private:
    Routine Cook();
    Routine AddLayers();
    Routine Play(std::string clip);
    float Haste() const;

    std::vector<Ref<SceneObject>> layers;  // from the bottom; each has a clip with which it appears
    float layerInterval = 0.1f;
};
