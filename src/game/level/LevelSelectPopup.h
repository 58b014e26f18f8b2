#pragma once
#include "game/framework/AbstractPopupController.h"

class Label;

// What the next level asks for, and the boosters to take along.
class LevelSelectPopup : public AbstractPopupController {
public:
    Event<> OnPlayPressed;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnPlayButtonPressed() { OnPlayPressed.Raise(); }
    Ref<Label> title;
};
