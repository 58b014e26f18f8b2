#pragma once
#include "engine/Scene.h"

// Tells the animator of a button which of its states the button is in:  <Clip when="IdleAnimation=2" ...>
class ButtonAnimationStateSwapper : public Component {
public:
    void SetState(int state);
};
