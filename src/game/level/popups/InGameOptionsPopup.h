#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/DifficultyTheme.h"

class Label;
class Toggle;

// Sound, and the way out of a level.  Its switches do their work by themselves; voices follow the one for sounds.
class InGameOptionsPopup : public AbstractPopupController, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/InGameOptionsPopup";
    Event<> onQuitButtonPressed;

    void Setup(bool costsLife);  // to leave
    void InitWithSpoofData() override { Setup(true); }
    void Describe(Fields& fields) override;

private:
    void OnSFXButtonPressed(bool isOn);
    void OnQuitButtonPressed();
    Ref<Label> TitleText, QuitButtonText;
    Ref<Toggle> sound;
    std::string titleTextLocKey, QuitButtonRegularLoc, QuitButtonInfiniteLivesLoc;
};
