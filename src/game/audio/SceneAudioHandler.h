#pragma once
// What screens, and the clips in them, call to be heard:  operation="audio.PlaySound('ui/popup')"
#include "engine/Scene.h"

class SceneAudioHandler : public Component {
public:
    void PlaySound(std::string event);
    void Describe(Fields& fields) override { fields.Operation("PlaySound", &SceneAudioHandler::PlaySound); }
};
