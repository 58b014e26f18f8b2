#pragma once
#include "engine/TextEntry.h"

// A number within bounds, which a tester slides or types; the screen may leave out either control.  A debug page adds
// one with AddScreen<SettingPanel>(SettingPanel::path).
class SettingPanel : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Popups/Debug/SettingPanel";

    // Applies the initial value at once, so `onUpdate` hears of it, within the bounds.
    void Init(std::string titleKey, std::function<void(float)> onUpdate, bool forceAsInt, float initial, float min,
              float max);
    void UpdateValue(float value);

    void Describe(Fields& fields) override;

private:
    void OnTyped(std::string text);
    void ShowValueInField();
    std::string RoundedValue() const;

    Ref<Label> title;
    Ref<TextEntry> inputField;
    Ref<Slider> slider;
    std::string titleKey;
    std::function<void(float)> onUpdate;
    bool forceAsInt = false;
    float value = 0, minValue = 0, maxValue = 0;
};
