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
    TryTrigger("TransitionEnd" + previousSceneName + "To" + CleanSceneName(newScene));
}

void SoundCue::Enabled() { Engine::Current().sounds.Play(event); }
