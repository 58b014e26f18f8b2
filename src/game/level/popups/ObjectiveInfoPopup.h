#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/DifficultyTheme.h"

class Label;
class Level;
class ObjectivesDisplay;
struct GameObjectiveModel;

// Stands for a moment before the level begins.  A tap sends it away.
class IntroPopup : public AbstractPopupController {
public:
    void DismissPopupEarly();
    void AllowEarlySkip();  // a tap before that counts from then on
    void Show() override;
    void Describe(Fields& fields) override;

private:
    Routine Disappear();
    float duration = 1;
    bool allowEarlySkip = false, scheduledSkip = false;
};

// With the goals.
class ObjectiveInfoPopup : public IntroPopup, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ObjectiveInfoPopup";
    void Setup(const GameObjectiveModel& objectives);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<ObjectivesDisplay> objectivesDisplay;
};

// With what to do against the clock.
class TimeAttackObjectiveInfoPopup : public IntroPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TimeAttackObjectiveInfoPopup";
    void Setup(const std::string& descriptionKey);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> descriptionText;
};

Ref<IntroPopup> CreateIntroPopup(const Level& level);  // the one that suits it
