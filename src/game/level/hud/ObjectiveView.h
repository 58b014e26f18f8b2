#pragma once
#include "engine/Widgets.h"
#include "game/framework/effects/AnimatedGameComponent.h"

// A goal: its picture and how many are still missing.  The number falls with each that arrives.
class ObjectiveView : public AnimatedGameComponent {
public:
    int Amount = 0;

    void Initialise(int count, const std::string& picture, bool isCompleteWhenNoneLeft = true);  // "": no picture
    void DecrementObjectiveCounter() { SetObjectiveCounter(Amount - 1); }
    void IncrementObjectiveCounter() { SetObjectiveCounter(Amount + 1); }
    void SetObjectiveCounter(int count);
    void UpdateView(int count);                                      // unless it has that many
    void SetObjectiveText(int count);                                // at once
    Vec2 IconPosition() const { return icon->Object().Position(); }  // on the canvas

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void OnPunched();
    Ref<Image> icon;
    Ref<Label> objectiveCounter;
    bool isPunching = false;  // meanwhile the number stays; then it takes the newest amount
    bool isComplete = false;
};
