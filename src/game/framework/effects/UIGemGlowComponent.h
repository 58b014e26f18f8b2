#pragma once
#include "engine/Scene.h"

class Image;

// Lets an image flare up, once in its life.
class UIGemGlowComponent : public Component {
public:
    void StartShowUIGlow();
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    Routine Glow();
    Ref<Image> targetSprite;
    float duration = 0.25f, startEndAlpha = 0, peakAlpha = 0.5f;
    Ref<SceneObject> glowSprite;
    bool playingAnimation = false;
};
