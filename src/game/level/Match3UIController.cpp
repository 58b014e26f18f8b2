/*
 * Sets up the interface around the board for each level and keeps it in step with the play. SetUp
 * stores the match, the content and the mini-game account first, because the later steps read
 * them, and then chooses between the goal window and the timed layout. That choice stays in
 * isTimeAttackMode, which later sends claims and flying icons either to the goal window or to the
 * progress bar and clock. Scores arrive in portions, and scoreShown adds them up for the star bar.
 */
#include "Match3UIController.h"

#include "LevelContent.h"
#include "LevelServices.h"
#include "engine/Screen.h"
#include "game/framework/effects/DarkenLayerController.h"
#include "game/level/hud/LevelSkin.h"
#include "game/level/services/ISideMapEvent.h"

static constexpr int minigamesCanvasSortingOrder = 101;  // popups and their overlay have 100

// ---- A new level ----

void Match3UIController::SetUp(MatchGameController& newMatch, const LevelContent& newContent,
                               MinigameLevelAccountData* newMiniGame) {
    // Only the addresses are kept, so all three objects must live for as long as this level is
    // shown.
    match = &newMatch;
    content = &newContent;
    miniGame = newMiniGame;
    // The same controller may be set up again for a next level, which has to count from zero.
    scoreShown = 0;
    Level& level = match->level;
    if (level.IsTimeAttackMode())
        SetUpTimedObjectives(level.setup.data);
    else
        SetUpObjectives(level.lossCondition.Type, level.resolver->CurrentResolutionStage().objectives);
    for (auto& button : inGameBoostButtons) button->SetUp(*match);
    SetUnlimitedBoosts(level.setup.data);
    SetInGameBoostButtonsEnabled(false);  // until the game has started
    SetupStarBar(level);
    RefreshMovesUI();
    inGameOptionsButton->SetActive(!miniGame);
    quitButton->SetActive(miniGame != nullptr);
}

void Match3UIController::SetUpObjectives(LossConditionType lossCondition, const GameObjectiveModel& objectives) {
    LossCondition = lossCondition;
    EnableTimeAttackUI(false);
    objectiveWindow->SetUpObjectives(objectives, *content);
}

void Match3UIController::SetUpTimedObjectives(const RawLevelData& level) {
    std::vector<int> dishes = level.timeAttackDishObjectives;
    // Makes the three reads below valid whatever the level data holds: {500, 900} becomes 500,
    // 900, 0, and a fourth entry is dropped. Without medals only the first one is used, as the
    // number of dishes to collect.
    dishes.resize(3);
    if (HasMedals(level))
        SetUpTimedScoreObjectives(level.timeAttackViewId, dishes[0], dishes[1], dishes[2],
                                  level.timeAttackObjectivesForLayer);
    else
        SetUpTimedCollectionObjectives(level.timeAttackViewId, dishes[0], level.timeAttackObjectivesForLayer);
}

void Match3UIController::SetUpTimedScoreObjectives(const std::string& timeAttackViewId, int bronzeTargetScore,
                                                   int silverTargetScore, int goldTargetScore, int objectivesForLayer) {
    SetUpCountdown();
    timeAttackProgress->SetupScoreMode(bronzeTargetScore, silverTargetScore, goldTargetScore, timeAttackViewId,
                                       objectivesForLayer);
}

void Match3UIController::SetUpTimedCollectionObjectives(const std::string& timeAttackViewId, int dishCollectionTarget,
                                                        int objectivesForLayer) {
    SetUpCountdown();
    timeAttackProgress->SetupCollectMode(timeAttackViewId, dishCollectionTarget, objectivesForLayer);
}

// The part that both kinds of timed level share. It needs match, miniGame and content, so SetUp
// must have stored them; each caller then chooses the mode of the progress bar.
void Match3UIController::SetUpCountdown() {
    LossCondition = LossConditionType::TimeLimit;
    EnableTimeAttackUI(true);
    timeRemaining->Setup(*match, miniGame);
    timeAttackProgress->SetupRefs(content->objectiveViewSettings, *timeAttackObjectiveRoot);
}

void Match3UIController::SetUnlimitedBoosts(const RawLevelData& level) {
    const RawModeData& mode = level.mode;
    // The order has to be that of inGameBoostButtons, since flags and buttons are paired by index.
    // A fifth button would make at() throw.
    std::array isUnlimited = {mode.hasUnlimitedHammers, mode.hasUnlimitedPeelers, mode.hasUnlimitedKnifes,
                              mode.hasUnlimitedWhiskers};
    for (std::size_t i = 0; i < inGameBoostButtons.size(); ++i) {
        inGameBoostButtons[i]->IsUnlimited = isUnlimited.at(i);
        // The picture is redrawn after the flag has changed, as it would otherwise still show the
        // old state.
        inGameBoostButtons[i]->UpdateQuantityVisual();
    }
}

void Match3UIController::ApplyDifficultyLevelSkin(LevelSelectionUI difficulty) {
    for (auto& skin : Object().GetAll<LevelSkin>(true)) skin->Apply(difficulty);
}

void Match3UIController::EnableSideMapElements(const ISideMapEvent* sideMap) {
    // Nothing here turns the elements back, so the change lasts for as long as the scene's objects
    // do.
    if (!sideMap || !sideMap->IsActive()) return;
    for (auto& object : sideMapElementsToDisable) object->SetActive(false);
    for (auto& object : sideMapElementsToEnable) object->SetActive(true);
    // The side map may come without a proxy; then the elements are switched but the skins stay as
    // they are.
    if (auto* proxy = sideMap->ComponentProxy())
        for (auto& skin : Object().GetAll<LevelSkin>(true)) skin->Apply(*proxy);
}

// ---- While it is played ----

void Match3UIController::RefreshMovesUI() {
    // A level that does not count its moves has no value here, and the counter gets the agreed
    // number for that instead.
    SetMoveCounter(
        match->level.lossCondition.MovesRemaining().value_or(ObjectiveWindowController::kNumberOfMovesForInfinite));
}

void Match3UIController::SetInGameBoostButtonsEnabled(bool enabled) {
    for (auto& button : inGameBoostButtons) button->SetInteractable(enabled);
}

void Match3UIController::ClaimObjective(NumericID objective, int scoreToAdd, float timeToAdd) {
    // In a normal level the score and time are ignored here, and in a timed one the objective is:
    // there each claim fills the one progress bar and adds to the clock.
    if (!isTimeAttackMode) return objectiveWindow->ClaimObjective(objective);
    timeAttackProgress->OnScoreIncrease(scoreToAdd);
    timeRemaining->AddBonusTime(timeToAdd);
}

void Match3UIController::onScoreIncrease(int scoreToAdd) {
    // Passes the new total and the step: after portions of 300 and 200, the second call gives 500
    // and 200.
    GetStarBarController().onScoreIncrease(scoreShown += scoreToAdd, scoreToAdd);
}

void Match3UIController::ShowDarkenLayer(bool isShown) {
    isShown ? boardDarkenLayer->Show() : boardDarkenLayer->Hide();
}

Ref<SceneObject> Match3UIController::TryCreateInGameCollectedIcon(Name newEntity) {
    // The function that makes the icon may be unset, and then callers get an empty reference.
    const auto& create = LevelServices::Current().createCollectedIcon;
    return create ? create(newEntity.ToText(), Object()) : nullptr;
}

Ref<SceneObject> Match3UIController::TryCreateBonusTimeIcon() {
    if (!miniGame) return {};
    return LoadObject("Prefabs/UI/MiniGame_TimeAttack/TimeAttack_InGame_Collected", &Object());
}

// ---- Timed levels ----

void Match3UIController::EnableTimeAttackUI(bool isOn) {
    isTimeAttackMode = isOn;
    normalGameElementsRoot->SetActive(!isOn);
    timeAttackElementsRoot->SetActive(isOn);
    BringMinigameCanvasForward();
}

void Match3UIController::BringMinigameCanvasForward() {
    if (timeAttackCanvas) timeAttackCanvas->order = minigamesCanvasSortingOrder;
}

void Match3UIController::BringMinigameCanvasBackward() {
    // Takes the order of its own away again, which undoes BringMinigameCanvasForward.
    if (timeAttackCanvas) timeAttackCanvas->order.reset();
}

void Match3UIController::OnGamePlayable() {
    if (!isTimeAttackMode) return;
    // Listens before the slide is started, so that its end can't be missed.
    timeAttackProgress->OnDishSlideEnd.Add(this, &Match3UIController::StartShine);
    timeAttackProgress->OnGamePlayable();
}

void Match3UIController::StartShine() {
    // Listens for one slide only; otherwise the shine would be played again after each later dish.
    timeAttackProgress->OnDishSlideEnd.Remove(this, &Match3UIController::StartShine);
    timeAttackProgress->PlayShineAnimation();
    timeRemaining->PlayShineAnimation();
}

// ---- Where things are ----

SceneObject& Match3UIController::GetGridBounds(bool isTimeAttackLayout) const {
    return isTimeAttackLayout ? *gridBoundsTimeAttack : *gridBounds;
}

std::optional<Vec2> Match3UIController::GetLocationOfObjectiveView(NumericID objective) const {
    // Timed levels have one target for all objectives, the icon on the progress bar. In a normal
    // level the window may have no view for the objective, and the result may be empty.
    if (isTimeAttackMode) return GetObjectiveTargetFlyUpPosition();
    return objectiveWindow->GetLocationOfObjectiveView(objective);
}

void Match3UIController::Describe(Fields& fields) {
    fields("objectiveWindow", objectiveWindow).Required();
    fields("inGameBoostButtons", inGameBoostButtons).Required();
    fields("boardDarkenLayer", boardDarkenLayer).Required();
    fields("normalGameElementsRoot", normalGameElementsRoot).Required();
    fields("timeAttackElementsRoot", timeAttackElementsRoot).Required();
    // Not required, as the two methods that change its order check for it first. The side map
    // lists may likewise stay empty, because they are only looped over.
    fields("timeAttackCanvas", timeAttackCanvas);
    fields("timeAttackObjectiveRoot", timeAttackObjectiveRoot).Required();
    fields("gridBounds", gridBounds).Required();
    fields("gridBoundsTimeAttack", gridBoundsTimeAttack).Required();
    fields("inGameOptionsButton", inGameOptionsButton).Required();
    fields("quitButton", quitButton).Required();
    fields("timeRemaining", timeRemaining).Required();
    fields("timeAttackProgress", timeAttackProgress).Required();
    fields("sideMapElementsToEnable", sideMapElementsToEnable);
    fields("sideMapElementsToDisable", sideMapElementsToDisable);
    fields.Operation("OnOptionsButtonPressed", &Match3UIController::OnOptionsButtonPressed);
    fields.Operation("TryToQuitLevel", &Match3UIController::TryToQuitLevel);
}
