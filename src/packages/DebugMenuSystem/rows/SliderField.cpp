/*
 * Sets up a slider that reports its changes, and rewrites the number beside it on each late
 * update.
 */
#include "SliderField.h"

void SliderField::Initialise(const std::string& caption, float current, float min, float max,
                             std::function<void(float)> callback) {
    label->text = caption;
    slider->SetRange(min, max);
    slider->SetValue(current);
    onChanged = std::move(callback);
    // Added after SetValue above, so setting the initial value does not reach the callback.
    slider->changed.Add(this, [this](float now) { onChanged(now); });
}

void SliderField::LateUpdate(float) { value->text = fmt::format("{:.2f}", slider->value); }

void SliderField::Describe(Fields& fields) {
    fields("slider", slider).Required();
    fields("label", label).Required();
    fields("value", value).Required();
}
