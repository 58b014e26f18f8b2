/*
 * Flips a switch on a tap and reports the change, with all drawing done in Show.
 */
#include "ToggleItem.h"

void ToggleItem::Initialise(const std::string& caption, bool current, std::function<void(bool)> callback) {
    display->text = caption;
    // Goes past SetValue, so the initial state is not reported.
    Show(current);
    onChanged = std::move(callback);
}

void ToggleItem::SetValue(bool value) {
    if (value == isOn) return;
    Show(value);
    if (onChanged) onChanged(value);
}

void ToggleItem::Show(bool value) {
    isOn = value;
    track->picture = isOn ? "toggle-on" : "toggle-off";
    // Keeps the knob's distance from the middle and changes only the side: 20 when on, -20 when
    // off.
    knob->x = isOn ? std::abs(knob->x) : -std::abs(knob->x);
}

void ToggleItem::TouchEnded(Vec2 point) {
    if (Covers(point)) SetValue(!isOn);
}

void ToggleItem::Describe(Fields& fields) {
    fields("display", display).Required();
    fields("track", track).Required();
    fields("knob", knob).Required();
}
