#pragma once
// What screens, and the clips in them, call to be heard:  operation="audio.PlaySound('ui/popup')"
#include "engine/Scene.h"

class SceneAudioHandler : public Component {
public:
    void PlaySound(std::string event);
    void Describe(Fields& fields) override { fields.Operation("PlaySound", &SceneAudioHandler::PlaySound); }
};

// Plays nothing while the scene changes.
class AudioTriggerHelper : public Component {
public:
    void PlaySound(std::string event);
    void StopSound(std::string event);
    void Describe(Fields& fields) override;
};

class AudioEventTrigger : public Component {
public:
    void Play();
    void Describe(Fields& fields) override;

private:
    std::string audioEvent;
};
