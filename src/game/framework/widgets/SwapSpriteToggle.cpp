#include "SwapSpriteToggle.h"

void SwapSpriteToggle::LateUpdate(float) {
    image->picture = Object().Get<Toggle>()->isOn ? checkedSprite : uncheckedSprite;
}

void SwapSpriteToggle::Describe(Fields& fields) {
    fields("uncheckedSprite", uncheckedSprite);
    fields("checkedSprite", checkedSprite);
    fields("image", image).Required();
}
