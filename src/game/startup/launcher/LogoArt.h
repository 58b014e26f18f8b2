#pragma once
#include "engine/Scene.h"

// Marks the logo in the launcher's art, or in a season's, so that the launcher can hide it.
class LogoArt : public Component {
public:
    Ref<SceneObject> Logo;
    void Describe(Fields& fields) override { fields("logo", Logo).Required(); }
};
