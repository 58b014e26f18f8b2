#pragma once
#include "engine/Widgets.h"

// Swaps an image's picture according to the state of the toggle on the same object.
class SwapSpriteToggle : public Component {
public:
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    std::string uncheckedSprite, checkedSprite;
    Ref<Image> image;
};
