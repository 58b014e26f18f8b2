#include "Match3UIController.h"

#include "LevelContent.h"
#include "game/framework/ScreenEffects.h"

void Match3UIController::SetUp(MatchGameController& newMatch, const LevelContent& content) {
    match = &newMatch;
    bool isTimeAttack = match->level.IsTimeAttackMode();
    normalGameElementsRoot->SetActive(!isTimeAttack);
    timeAttackElementsRoot->SetActive(isTimeAttack);
    if (isTimeAttack) {
        timeRemaining->Setup(*match);
        timeAttackProgress->Setup(match->level.setup.data);
    } else {
        objectivesDisplay->SetUpObjectives(match->level.resolver->CurrentResolutionStage().objectives, content);
        starBar->Initialize(match->level);
    }
    for (auto& button : Object().GetAll<InGameBoostButton>(true)) button->SetUp(*match);
    SetInGameBoostButtonsEnabled(true);
    mostMoves = 0;
    RefreshMovesUI();
}

void Match3UIController::RefreshMovesUI() {
    auto moves = match->level.lossCondition.MovesRemaining();
    moveCounter->Object().SetActive(moves.has_value());
    infinitySymbol->SetActive(!moves);
    moveCounter->text = std::to_string(moves.value_or(0));
    mostMoves = std::max(mostMoves, moves.value_or(0));
    moveRing->fill = moves && mostMoves > 0 ? float(*moves) / float(mostMoves) : 1;
}

void Match3UIController::SetInGameBoostButtonsEnabled(bool enabled) {
    for (auto& button : Object().GetAll<InGameBoostButton>(true)) button->SetInteractable(enabled);
}

void Match3UIController::OnGamePlayable() {
    if (match->level.IsTimeAttackMode()) timeRemaining->StartCountdown();
}

void Match3UIController::ClaimObjective(NumericID objective, int score, float timeToAdd) {
    if (match->level.IsTimeAttackMode()) {
        timeAttackProgress->OnScoreIncrease(score);
        timeRemaining->AddBonusTime(timeToAdd);
    } else if (auto* view = objectivesDisplay->Find(objective))
        view->DecrementObjectiveCounter();
}

void Match3UIController::ShowDarkenLayer(bool isShown) {
    isShown ? boardDarkenLayer->Show() : boardDarkenLayer->Hide();
}

void Match3UIController::UnclaimObjective(NumericID objective) {
    if (auto* view = objectivesDisplay->Find(objective)) view->IncrementObjectiveCounter();
}

std::optional<Vec2> Match3UIController::GetLocationOfObjectiveView(NumericID objective) const {
    if (match->level.IsTimeAttackMode()) return timeAttackProgress->CollectTarget();
    auto* view = objectivesDisplay->Find(objective);
    return view ? std::optional(view->IconPosition()) : std::nullopt;
}

void Match3UIController::Describe(Fields& fields) {
    fields("moveCounter", moveCounter).Required();
    fields("infinitySymbol", infinitySymbol).Required();
    fields("boardDarkenLayer", boardDarkenLayer).Required();
    fields("moveRing", moveRing).Required();
    fields("objectivesDisplay", objectivesDisplay).Required();
    fields("starBar", starBar).Required();
    fields("normalGameElementsRoot", normalGameElementsRoot).Required();
    fields("timeAttackElementsRoot", timeAttackElementsRoot).Required();
    fields("timeRemaining", timeRemaining).Required();
    fields("timeAttackProgress", timeAttackProgress).Required();
    fields("MovesRemainingToastPlaceholder", MovesRemainingToastPlaceholder).Required();
    fields.Operation("OnOptionsButtonPressed", &Match3UIController::OnOptionsButtonPressed);
    fields.Operation("TryToQuitLevel", &Match3UIController::TryToQuitLevel);
}
