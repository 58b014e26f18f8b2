#pragma once
#include "engine/Scene.h"

// Switches a button between two looks.
class ButtonWithTextureState : public Component {
public:
    enum class State { Active, Inactive };
    void SetState(State state);
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> InactiveSprite, ActiveSprite;
};
