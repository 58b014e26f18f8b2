#pragma once
#include "game/framework/AbstractPopupController.h"

class ObjectivesDisplay;
struct GameObjectiveModel;

// Whoever presses the back key in a level sees once more what it asks for.
class QuitLevelPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/QuitLevelPopup";
    Event<> OnQuitButtonPressed;

    void Setup(const GameObjectiveModel& objectives);
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void QuitActionCallback();
    Ref<ObjectivesDisplay> objectivesDisplay;
};
