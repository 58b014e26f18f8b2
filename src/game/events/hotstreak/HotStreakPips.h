#pragma once
#include "HotStreakEvent.h"
#include "engine/Widgets.h"

class AnimatedTextUpdater;

// What the medallion of a hot streak says besides: that it is new, or the player's place and what the next win counts.
class HotStreakPips : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Events/HotStreakPips";
    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void ShowMultiplier(int multiplier);

    Ref<HotStreakEvent> event;
    Ref<SceneObject> newLabel, rankPip, multiplierPip;
    Ref<Label> rankText, multiplierText;
    Ref<AnimatedTextUpdater> multiplierUpdater;
    int shownMultiplier = 0;
};
