#pragma once
#include "game/framework/popups/AbstractPopupController.h"

class Label;
class Level;
class ObjectivesDisplay;

// Whoever presses the back key in a level sees once more what it asks for.
class QuitLevelPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/QuitLevelPopup";

    void Setup(const Level& level, bool costsLife);
    QuitLevelPopup& SetQuitButtonAction(std::function<void()> action);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void QuitActionCallback();
    Ref<ObjectivesDisplay> objectivesDisplay;
    Ref<Label> messageText, quitButtonText;
    std::function<void()> quitAction;
};
