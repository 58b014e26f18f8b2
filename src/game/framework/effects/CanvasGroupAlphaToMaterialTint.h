#pragma once
#include "engine/Widgets.h"

// Copies its object's alpha into the tint of an image that is not among its children, so that both fade together.
class CanvasGroupAlphaToMaterialTint : public Component {
public:
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<Image> material;
    float canvasGroupAlpha = -1;  // as last copied
};
