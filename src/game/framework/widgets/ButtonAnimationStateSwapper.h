#pragma once
#include "engine/Scene.h"

// Passes a button's state to its animator as a parameter:  <Clip when="IdleAnimation=2" ...>
class ButtonAnimationStateSwapper : public Component {
public:
    void SetState(int state);
    void Describe(Fields& fields) override { fields.Operation("SetState", &ButtonAnimationStateSwapper::SetState); }
};
