#pragma once
#include "Widgets.h"

// Keeps at most one of the toggles below its object on: <Row ToggleGroup.allowSwitchOff="false">.  A toggle belongs to
// the nearest group above it, unless its `joinsGroup` is false.
class ToggleGroup : public Component {
public:
    bool allowSwitchOff = false;  // whether the player may switch off the one that is on

    static Ref<ToggleGroup> Of(const Toggle& toggle);
    Ref<Toggle> Selected() const;  // the one that is on, if any
    void SwitchOffAllBut(const Toggle& chosen);
    void Describe(Fields& fields) override { fields("allowSwitchOff", allowSwitchOff); }

private:
    std::vector<Ref<Toggle>> Members() const;
};
