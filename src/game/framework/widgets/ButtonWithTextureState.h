#pragma once
#include "engine/Scene.h"

ENUM(ButtonTextureState, Active, Inactive);

// Switches a button between two looks.
class ButtonWithTextureState : public Component {
public:
    void SetState(ButtonTextureState state);
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> InactiveSprite, ActiveSprite;
};
