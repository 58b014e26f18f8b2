#pragma once
#include "engine/Scene.h"

// The scene that a version too old to play ends in.  It holds only the popup that asks for an update.
class ForceUpdateSceneController : public Component {
public:
    void Started() override;
};
