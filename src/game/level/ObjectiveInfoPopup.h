#pragma once
#include "game/framework/AbstractPopupController.h"

class ObjectivesDisplay;
struct GameObjectiveModel;
struct LevelContent;

// Shows the goals for a moment before the level begins.  A tap sends it away.
class ObjectiveInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ObjectiveInfoPopup";

    void Setup(const GameObjectiveModel& objectives, const LevelContent& content);
    void DismissPopupEarly();
    void AllowEarlySkip();  // a tap before that counts from then on

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    Routine Disappear();
    Ref<ObjectivesDisplay> objectivesDisplay;
    float duration = 1;
    bool allowEarlySkip = false, scheduledSkip = false;
};
