#pragma once
#include "engine/Widgets.h"

// A caption and a button that steps through a list of values, back to the first after the last.
class ButtonWithStringClanValue : public Component {
public:
    std::function<void(std::string)> onChanged;

    void Init(const std::string& property, std::vector<std::string> values, const std::string& initialValue = "");
    const std::string& GetSelectedValue() const { return selectedLabel->text; }
    void Describe(Fields& fields) override;

private:
    void OnClick();
    std::vector<std::string> values;
    std::size_t selectedIndex = 0;
    Ref<Label> propertyLabel, selectedLabel;
};
