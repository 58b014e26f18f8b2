/*
 * Fills the invitation from a mini-game and passes presses of its two buttons to the delegates of
 * whoever opened it. Setup has to come before a press, because Call works with the delegates and
 * the mini-game stored there.
 */
#include "TimeAttackStartPopup.h"

#include "TimeAttackProgressBar.h"
#include "engine/Screen.h"

void TimeAttackStartPopup::Setup(MiniGameData miniGame, const RawLevelData& levelData,
                                 TimeAttackStartPopupDelegate onStart, TimeAttackStartPopupDelegate onSkip) {
    miniGameData = std::move(miniGame);
    onStartMinigame = std::move(onStart);
    onSkipMinigame = std::move(onSkip);
    // From here on the member is read, since the parameter has been moved from.
    titleText->text = miniGameData.MinigameTitleLocalizationKey;
    LoadObject(miniGameData.StartPopupHeraldPrefab, heraldRoot.Get());
    rewardLabelText->text = HasMedals(levelData) ? topPrizeLabel : rewardLabel;
    // The last entry of Rewards is the one shown. With no entries the view is hidden, and back(),
    // which is undefined on an empty list, is not reached.
    rewardView->Object().SetActive(!miniGameData.Rewards.empty());
    if (!miniGameData.Rewards.empty())
        rewardView->Setup({miniGameData.Rewards.back().name, miniGameData.Rewards.back().quantity});
}

// An empty delegate or a popup that is already closing makes the press do nothing. The popup goes
// along as an argument so that the delegate can close it.
void TimeAttackStartPopup::Call(const TimeAttackStartPopupDelegate& delegate) {
    if (delegate && !IsClosing()) delegate(*this, miniGameData);
}

void TimeAttackStartPopup::InitWithSpoofData() {
    // The null delegates leave both buttons without effect here.
    Setup({.MinigameTitleLocalizationKey = "Info[MiniGame_TrifleTime]",
           .Rewards = {{"InfiniteLives", 1800}},
           .StartPopupHeraldPrefab = "Prefabs/UI/MiniGame_TimeAttack/TrifleHerald"},
          {.objectives = {{.type = ObjectiveType::TimeAttackScore}}}, nullptr, nullptr);
}

void TimeAttackStartPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("titleText", titleText).Required();
    fields("rewardLabel", rewardLabel).Required();
    fields("topPrizeLabel", topPrizeLabel).Required();
    fields("rewardLabelText", rewardLabelText).Required();
    fields("rewardView", rewardView).Required();
    fields("heraldRoot", heraldRoot).Required();
    fields.Operation("OnStartMinigame", &TimeAttackStartPopup::OnStartMinigame).Required();
    fields.Operation("OnSkipMinigame", &TimeAttackStartPopup::OnSkipMinigame).Required();
}
