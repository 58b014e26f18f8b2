#pragma once
#include "game/framework/AbstractPopupController.h"

class Label;

// Sound, and the way out of a level.  Its switches do their work by themselves.
class InGameOptionsPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/InGameOptionsPopup";
    Event<> OnQuitButtonPressed;

    void Setup(int level);
    void InitWithSpoofData() override { Setup(128); }
    void Describe(Fields& fields) override;

private:
    void QuitButtonPressed();
    Ref<Label> title, QuitButtonText;
};
