/*
 * Each late update maps a point of the slider's bar, shifted by the offset, to the screen for its
 * object.
 */
#include "ClampToSlider.h"

void ClampToSlider::LateUpdate(float) {
    if (!slider) return;
    Rect bar = slider->Object().LocalRect();
    Object().SetPosition(slider->Object().ToScreen()
                         * (Vec2{bar.x + slider->NormalizedValue() * bar.width, bar.Center().y} + offset));
}

void ClampToSlider::Describe(Fields& fields) {
    fields("slider", slider);
    fields("offset", offset);
}
