/*
 * Sends slider moves, typed text and the initial value through UpdateValue, which bounds the
 * number, refreshes the title and both controls, and reports it to the callback.
 */
#include "SettingPanel.h"

#include <charconv>

void SettingPanel::Init(std::string key, std::function<void(float)> callback, bool isWhole, float initial, float min,
                        float max) {
    Object().name = titleKey = std::move(key);
    onUpdate = std::move(callback);
    forceAsInt = isWhole;
    minValue = min;
    // std::clamp needs a lower bound that is not above the upper one, so a smaller maximum is
    // raised to the minimum.
    maxValue = std::max(min, max);
    if (inputField) {
        inputField->content = forceAsInt ? EntryContent::Integer : EntryContent::Decimal;
        inputField->changed.Add(this, &SettingPanel::OnTyped);
        // On leaving the field the typed text gives way to the value in force: with a minimum of
        // 10, a typed "5" turns into 10.
        inputField->deselected.Add(this, &SettingPanel::ShowValueInField);
    }
    if (slider) {
        slider->SetRange(minValue, maxValue);
        slider->changed.Add(this, &SettingPanel::UpdateValue);
    }
    // Comes last, since it uses the bounds, the callback and the controls set up above.
    UpdateValue(initial);
}

void SettingPanel::UpdateValue(float newValue) {
    value = std::clamp(newValue, minValue, maxValue);
    if (forceAsInt) value = std::trunc(value);
    title->text = fmt::format("{}: {}", titleKey, RoundedValue());
    if (slider) slider->SetValue(value);
    // What is being typed stays: with a minimum of 10, nobody could get past the "5" of "50".
    if (inputField && !inputField->IsFocused()) ShowValueInField();
    onUpdate(value);
}

void SettingPanel::OnTyped(std::string text) {
    float typed = 0;  // also where the text is no number
    // Reads a leading number without regard to locale or exponents, so "1e5" counts as 1.
    std::from_chars(text.data(), text.data() + text.size(), typed, std::chars_format::fixed);
    UpdateValue(typed);
}

void SettingPanel::ShowValueInField() { inputField->SetText(RoundedValue()); }

// Rounds the text only: the callback gets 2.46 where the title says 2.5.
std::string SettingPanel::RoundedValue() const { return fmt::format("{:.{}f}", value, forceAsInt ? 0 : 1); }

void SettingPanel::Describe(Fields& fields) {
    fields("title", title).Required();
    fields("inputField", inputField);
    fields("slider", slider);
}
