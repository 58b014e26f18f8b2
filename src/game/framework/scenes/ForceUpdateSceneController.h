#pragma once
#include "engine/Scene.h"

// The scene of a version that is too old to play: nothing but the popup that says so.
class ForceUpdateSceneController : public Component {
public:
    void Started() override;
};
