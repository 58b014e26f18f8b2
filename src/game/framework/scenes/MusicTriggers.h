/*
 * Maps moments of the game to sound events through one table that is filled by data. Fixed moments
 * have a method each, while transitions build their key from the scene left and the scene entered.
 */
#pragma once
#include "engine/Scene.h"

// Starts the music of named moments of the game.  A moment without a cue does nothing.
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
    // The key need not match the method's name, here and for the side map below. Entries in cues
    // must use the string.
    void TriggerEnterProductPlacementPopup() { TryTrigger("EnterProductPlacement"); }
    void TriggerExitProductPlacementPopup() { TryTrigger("ExitProductPlacement"); }
    void TriggerEnterDirtyKitchenPanning() { TryTrigger("EnterDirtyKitchenPanning"); }
    void TriggerExitDirtyKitchenPanning() { TryTrigger("ExitDirtyKitchenPanning"); }
    void TriggerEnterSideMap() { TryTrigger("EnterSideMapFrance"); }
    void TriggerExitSideMap() { TryTrigger("ExitSideMapFrance"); }

    void Created() override;
    void Describe(Fields& fields) override { fields("cues", cues); }

private:
    std::map<std::string, std::string> cues;  // the sound events, by moment
    // Written at the start of a transition and read again at its end. It is empty before the first
    // start, so an end alone would look for a key like "TransitionEndToMainMenuScene".
    std::string previousSceneName;
};
