#pragma once
#include "engine/Scene.h"

// Starts and stops music at named moments of the game.  Each child object is the cue for the moment of its name, and is
// activated briefly when that moment comes.  A moment without a cue does nothing.
class MusicTriggers : public Component {
public:
    void TryTrigger(const std::string& name);
    void TriggerTransitionStart(const std::string& newScene);  // by name or path
    void TriggerTransitionEnd(const std::string& newScene);

    void TriggerAppStart() { TryTrigger("AppStart"); }
    void TriggerLevelWonPreHeroMode() { TryTrigger("LevelWonPreHeroMode"); }
    void TriggerHeroModeStart() { TryTrigger("HeroModeStart"); }
    void TriggerHeroModeEnd() { TryTrigger("HeroModeEnd"); }
    void TriggerLevelWonPostHeroModeCelebrationStart() { TryTrigger("LevelWonPostHeroModeCelebrationStart"); }
    void TriggerLevelLost() { TryTrigger("LevelLost"); }
    void TriggerEnterProductPlacementPopup() { TryTrigger("EnterProductPlacement"); }
    void TriggerExitProductPlacementPopup() { TryTrigger("ExitProductPlacement"); }
    void TriggerEnterDirtyKitchenPanning() { TryTrigger("EnterDirtyKitchenPanning"); }
    void TriggerExitDirtyKitchenPanning() { TryTrigger("ExitDirtyKitchenPanning"); }
    void TriggerEnterSideMap() { TryTrigger("EnterSideMapFrance"); }
    void TriggerExitSideMap() { TryTrigger("ExitSideMapFrance"); }

    void Created() override;

private:
    std::map<std::string, Ref<SceneObject>> triggers;
    std::string previousSceneName;
};

// Plays a sound whenever its object is switched on.
class SoundCue : public Component {
public:
    void Enabled() override;
    void Describe(Fields& fields) override { fields("event", event); }

private:
    std::string event;
};
