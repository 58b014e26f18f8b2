#pragma once
#include "game/framework/AbstractPopupController.h"

class Label;
class ObjectivesDisplay;
struct GameObjectiveModel;
struct LevelContent;

// Shows the goals for a moment before the level begins.  A tap sends it away.
class ObjectiveInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ObjectiveInfoPopup";
    static constexpr auto TimeAttackPopupPath = "Prefabs/UI/Popups/TimeAttackObjectiveInfoPopup";

    void Setup(const GameObjectiveModel& objectives, const LevelContent& content);
    void Setup(const std::string& description);  // of a level against the clock
    void DismissPopupEarly();
    void AllowEarlySkip();  // a tap before that counts from then on

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    Routine Disappear();
    Ref<ObjectivesDisplay> objectivesDisplay;  // either this or the other
    Ref<Label> descriptionText;
    float duration = 1;
    bool allowEarlySkip = false, scheduledSkip = false;
};
