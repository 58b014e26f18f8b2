/*
 * Holds the choices and the index of the current one, which a click moves on by one before it
 * updates the label and tells the listener.
 */
#include "ButtonWithStringClanValue.h"

void ButtonWithStringClanValue::Init(const std::string& property, std::vector<std::string> choices,
                                     const std::string& initialValue) {
    values = std::move(choices);
    auto initial = std::ranges::find(values, initialValue);
    // An initial value that is not in the list counts as the first.
    selectedIndex = initial == values.end() ? 0 : initial - values.begin();
    propertyLabel->text = property;
    selectedLabel->text = initialValue.empty() && !values.empty() ? values[0] : initialValue;
}

void ButtonWithStringClanValue::OnClick() {
    // With no choices the modulo below would divide by zero.
    if (values.empty()) return;
    selectedIndex = (selectedIndex + 1) % values.size();
    selectedLabel->text = values[selectedIndex];
    if (onChanged) onChanged(values[selectedIndex]);
}

void ButtonWithStringClanValue::Describe(Fields& fields) {
    fields("propertyLabel", propertyLabel).Required();
    fields("selectedLabel", selectedLabel).Required();
    fields.Operation("OnClick", &ButtonWithStringClanValue::OnClick).Required();
}
