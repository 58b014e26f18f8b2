#pragma once
#include "HotStreakTower.h"
#include "game/events/leagues/RankedEventPopup.h"

// Tells how the streak works, and leads into the next level.
class HotStreakEventStartPopup : public PopupOf<HotStreakEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/HotStreakEventStartPopup";
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;

    Ref<Image> body, ribbon;
    Ref<SceneObject> towerRoot;
    Ref<Label> description, infoText;
};

// The league.  Above it the streak stands as a tower that grows with each win and falls with a loss, in an oven that
// shows what each tier counts.
class HotStreakEventPopup : public RankedEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/HotStreakEvent/HotStreakEventPopup";
    void InitWithSpoofData() override { SetupSample<HotStreakEvent>(); }
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    const char* ClaimOutcome() const override { return "RewardClaimed"; }
    void Report() override;
    void ShowTower(HotStreakEvent& streak);
    Routine MoveTower(int from, int to);

    Ref<Image> body, ribbon;
    Ref<SceneObject> towerRoot, ovenRoot;
    HotStreakTower tower;
    float towerAnimationDelaySeconds = 0.8f;
    std::string towerCollapseAudioEvent;
};
