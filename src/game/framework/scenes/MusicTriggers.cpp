/*
 * Turns moments and scene changes into cue names and plays the sound found under them.
 * TriggerTransitionStart must come first, since it stores the scene being left, which is no longer
 * the active one at the end.
 */
#include "MusicTriggers.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

// "Assets/Scenes/MainMenuScene.kavon" becomes "MainMenuScene". Without a slash, rfind gives npos,
// which plus one wraps to 0, so nothing is cut off in front.
static std::string CleanSceneName(std::string scene) {
    scene.erase(0, scene.rfind('/') + 1);
    if (scene.ends_with(".kavon")) scene.erase(scene.size() - 6);
    return scene;
}

void MusicTriggers::Created() { Project().MusicTriggers = this; }

void MusicTriggers::TryTrigger(const std::string& name) {
    if (auto cue = cues.find(name); cue != cues.end()) Engine::Current().sounds.Play(cue->second);
}

void MusicTriggers::TriggerTransitionStart(const std::string& newScene) {
    previousSceneName = Engine::Current().scenes.ActiveName();
    TryTrigger("TransitionStart" + previousSceneName + "To" + CleanSceneName(newScene));
}

void MusicTriggers::TriggerTransitionEnd(const std::string& newScene) {
    TryTrigger("TransitionEnd" + previousSceneName + "To" + CleanSceneName(newScene));
}
