#pragma once
#include "HoldDownButton.h"
#include "engine/Widgets.h"

// The component of Frames/NumberPicker: a number between two buttons.  A press is one step; while a button is held, the
// steps come faster and faster.
class NumberPicker : public Component {
public:
    void Setup(int number, int lowest, int highest);
    int Value() const { return value; }

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void SetHeld(int direction, bool isHeld);
    void Step(int by) { Setup(value + by, lowest, highest); }

    int value = 0, lowest = 0, highest = 0;
    int heldDirection = 0;
    float heldFor = 0, steps = 0;  // since a button is held; the steps that are due
    Ref<Label> pickedNumber;
    Ref<HoldDownButton> pickLess, pickMore;
};
