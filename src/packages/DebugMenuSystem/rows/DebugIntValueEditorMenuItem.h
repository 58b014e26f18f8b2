#pragma once
#include "engine/TextEntry.h"

// Edits a whole number by steps or by typing, and passes it on when "Set" is pressed.  Steps down stop at the minimum;
// a number above the maximum is allowed, and shown in red.
class DebugIntValueEditorMenuItem : public Component {
public:
    void Initialise(const std::string& caption, int current, int min, int max, std::function<void(int)> onSet);
    void Describe(Fields& fields) override;

private:
    void PropertyIncrease(int step) { Show(std::int64_t(Shown()) + step); }
    void PropertyDecrease(int step) { Show(std::max<std::int64_t>(minValue, std::int64_t(Shown()) - step)); }
    void PropertySetMax() { Show(maxValue); }
    void PropertySetMin() { Show(minValue); }
    void SetValue();

    int Shown() const;
    void Show(std::int64_t value);
    void Colour();
    int minValue = 0, maxValue = 0;
    std::function<void(int)> onSet;
    Ref<Label> propertyNameLabel;
    Ref<TextEntry> propertyValue;
};
