#include "MusicTriggers.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

static std::string CleanSceneName(std::string scene) {
    scene.erase(0, scene.rfind('/') + 1);
    if (scene.ends_with(".kavon")) scene.erase(scene.size() - 6);
    return scene;
}

void MusicTriggers::Created() {
    Project().MusicTriggers = this;
    for (SceneObject* cue : Object().Children()) {
        if (!triggers.emplace(cue->name, cue).second) Log(LogLevel::Error, "There are two cues called " + cue->name);
        cue->SetActive(false);
    }
}

void MusicTriggers::TryTrigger(const std::string& name) {
    auto found = triggers.find(name);
    if (found == triggers.end()) return;
    found->second->SetActive(true);
    found->second->SetActive(false);
}

void MusicTriggers::TriggerTransitionStart(const std::string& newScene) {
    previousSceneName = Engine::Current().scenes.ActiveName();
    TryTrigger("TransitionStart" + previousSceneName + "To" + CleanSceneName(newScene));
}

void MusicTriggers::TriggerTransitionEnd(const std::string& newScene) {
    if (!std::exchange(overrideSceneSwitchMusic, false))
        TryTrigger("TransitionEnd" + previousSceneName + "To" + CleanSceneName(newScene));
    for (const std::string& cue : std::exchange(additionalMusic, {})) TryTrigger(cue);
}

void MusicTriggers::TriggerSound(const std::string& name, bool overrideSceneSwitchMusic, bool workWithMusic) {
    if (overrideSceneSwitchMusic) TryTrigger(name);
    this->overrideSceneSwitchMusic = overrideSceneSwitchMusic;
    if (workWithMusic) additionalMusic.push_back(name);
}

void SoundCue::Enabled() { Engine::Current().sounds.Play(event); }
