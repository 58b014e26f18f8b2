#include "NumberPicker.h"

void NumberPicker::Created() {
    pickLess->OnButtonHeldEvent.Add(this, [this](bool isHeld) { SetHeld(-1, isHeld); });
    pickMore->OnButtonHeldEvent.Add(this, [this](bool isHeld) { SetHeld(1, isHeld); });
}

void NumberPicker::Setup(int number, int least, int most) {
    lowest = least;
    highest = std::max(least, most);
    value = std::clamp(number, lowest, highest);
    pickedNumber->text = std::to_string(value);
}

void NumberPicker::SetHeld(int direction, bool isHeld) {
    heldDirection = isHeld ? direction : 0;
    heldFor = steps = 0;
    if (isHeld) Step(direction);
}

void NumberPicker::Update(float seconds) {
    constexpr float pause = 0.35f, stepsAtFirst = 6, stepsMorePerSecond = 30;
    if (heldDirection == 0 || (heldFor += seconds) < pause) return;
    steps += seconds * (stepsAtFirst + stepsMorePerSecond * (heldFor - pause));
    const int due = int(steps);
    steps -= float(due);
    if (due > 0) Step(heldDirection * due);
}

void NumberPicker::Describe(Fields& fields) {
    fields("pickedNumber", pickedNumber).Required();
    fields("pickLess", pickLess).Required();
    fields("pickMore", pickMore).Required();
}
