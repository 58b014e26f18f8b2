#pragma once
#include "DailyEventController.h"
#include "engine/Template.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/framework/widgets/RewardView.h"

// The dish of a day, in stages: an ingredient for each, and with the last one it is done.
class DailyEventDish : public Component {
public:
    void Setup(const DailyEventSettings& day, float completionRatio);
    void ShowStage(float completionRatio);  // what is new drops in
    static int StageOf(float completionRatio) { return int(completionRatio / 0.2f); }
    void Describe(Fields& fields) override { fields("dishStages", stages).Required(); }

private:
    std::vector<Ref<Image>> stages;
};

enum class DailyEventLook { Running, Lost, Won };

// Today's dish: how far it is, what it takes and what it brings.  At its end it leads to the serving.
class DailyEventPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DailyEventPopup";
    Event<> OnContinue;  // and not the close button

    void Setup(DailyEventController& shown, DailyEventLook look, const std::string& context);
    void InitWithSpoofData() override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    Routine ShowExample();
    void ShowRewards();
    void OnContinueButtonPressed();
    void ShowProgress();
    void Report();

    Ref<DailyEventController> event;
    std::string context, outcome = "PopupClosed";
    Ref<SceneObject> dishContainer, newTag, rewards, rewardsPanel;
    Ref<Label> title, description, continueButtonText;
    Ref<Image> collectible, finishedDish, recipeMedal;
    Ref<Image> promisedDish;  // faint, until the first ingredient is there
    Ref<GoalBar> progressBar;
    Ref<AnimatedTimerLabel> timer;
    Ref<DailyEventDish> dish;
    Template<RewardView> rewardTemplate;
};

// Between two days: tomorrow's dish, and when it begins.  Then it closes by itself.
class DailyEventInactivePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DailyEventInactivePopup";
    void Setup(DailyEventController& shown);
    void InitWithSpoofData() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    Ref<DailyEventController> event;
    Ref<SceneObject> dishContainer;
    Ref<Label> title;
    Ref<TimerLabel> timer;
};
