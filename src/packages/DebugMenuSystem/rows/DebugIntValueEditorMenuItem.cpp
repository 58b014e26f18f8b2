/*
 * Keeps the edited number only as the text of the entry: the step operations parse it, change it
 * and write it back through Show. The callback hears nothing of this until SetValue runs.
 */
#include "DebugIntValueEditorMenuItem.h"

// Callers add in 64 bits and narrow here, so a step up from 2147483647 stays there instead of
// overflowing.
static int Saturated(std::int64_t value) {
    return int(std::clamp<std::int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

void DebugIntValueEditorMenuItem::Initialise(const std::string& caption, int current, int min, int max,
                                             std::function<void(int)> callback) {
    propertyNameLabel->text = caption;
    minValue = min;
    maxValue = max;
    onSet = std::move(callback);
    Show(current);
}

int DebugIntValueEditorMenuItem::Shown() const {
    // Text that does not start with a number counts as 0, and one too long for 64 bits ends at the
    // limit of int.
    return Saturated(std::strtoll(propertyValue->text.c_str(), nullptr, 10));
}

void DebugIntValueEditorMenuItem::Show(std::int64_t value) {
    propertyValue->SetText(std::to_string(Saturated(value)));
    Colour();
}

void DebugIntValueEditorMenuItem::Colour() {
    propertyValue->label->color = Shown() > maxValue ? Color{255, 0, 0, 255} : Color{0, 0, 0, 255};
}

void DebugIntValueEditorMenuItem::SetValue() {
    // Writes the parsed number back first, so the entry shows exactly what the callback receives.
    Show(Shown());
    onSet(Shown());
}

void DebugIntValueEditorMenuItem::Describe(Fields& fields) {
    using Editor = DebugIntValueEditorMenuItem;
    fields("propertyNameLabel", propertyNameLabel).Required();
    fields("propertyValue", propertyValue).Required();
    fields.Operation("PropertyIncrease", &Editor::PropertyIncrease).Required();
    fields.Operation("PropertyDecrease", &Editor::PropertyDecrease).Required();
    fields.Operation("PropertySetMax", &Editor::PropertySetMax).Required();
    fields.Operation("PropertySetMin", &Editor::PropertySetMin).Required();
    fields.Operation("SetValue", &Editor::SetValue).Required();
    fields.Operation("Colour", &Editor::Colour).Required();
}
