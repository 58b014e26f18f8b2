/*
 * Sets up one run of a level and steers it to its end. LoadLevel refuses what cannot be played,
 * then builds playback and controller, subscribes to the level's events and starts the game. From
 * there Update drives the controller first and the playback after it, while the event handlers
 * keep the outcome text, the move counter and the buttons up to date. After a loss the run may go
 * on in a second phase, marked by `countAdditionalMoves`, in which moves are counted up instead of
 * down.
 */
#include "MatchThreeTestRunner.h"

#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"
#include "game/level/LevelTutorials.h"
#include "game/level/hud/GameLostToastMessage.h"
#include "game/level/hud/MatchGameEnvironmentController.h"
#include "game/playback/GridInputListener.h"
#include "game/tutorial/TutorialController.h"

static constexpr int movesAfterLoss = 100;

// The tutorials belong to the shared level services, not to the run, so a run must leave them when
// it is won or destroyed.
static TutorialController& Tutorials() { return *LevelServices::Current().tutorials.As<TutorialController>(); }

// What the match controller itself would not refuse.
static void RequirePlayable(const RawLevelData& level, const LevelContent& content) {
    if (level.gameplay.data.grids.at(0).tiles.empty()) throw DataError("the board is empty");
    if (level.objectives.empty()) throw DataError("there is no goal");
    if (level.mode.LossCondition() != LossConditionType::TimeLimit) return;
    // With medals each of the three needs its target: a level with two is refused with "needs 3
    // targets, and has 2". Without medals one is enough.
    if (std::size_t needed = HasMedals(level) ? 3 : 1; level.timeAttackDishObjectives.size() < needed)
        throw DataError(fmt::format("this level against the clock needs {} targets, and has {}", needed,
                                    level.timeAttackDishObjectives.size()));
    if (!content.objectiveViewSettings.FindTimeAttackView(level.timeAttackViewId))
        throw DataError("a level against the clock needs a dish");
}

void MatchThreeTestRunner::LoadLevel(RawLevelData level, const std::string& levelName,
                                     const LevelEditorSettings& editorSettings, int winStreakLevel) {
    const LevelContent& content = LevelServices::Current().Content();
    RequirePlayable(level, content);
    settings = &editorSettings;
    // Read now, because `level` is moved into the setup below; later code has to go through the
    // controller's copy.
    bool isTimeAttack = level.mode.LossCondition() == LossConditionType::TimeLimit;
    environment->LoadEnvironmentOfLevel(1, isTimeAttack, GameProgressionMode::Standard);
    boardArea->Object().SetParent(match3UI->GetGridBounds(isTimeAttack));
    playback = std::make_unique<LevelPlayback>(content.playback, boardArea->Object(), *match3UI);
    // The setup must be complete, lessons included, before it is moved into the controller.
    // Completed lessons are not saved, so a test leaves no mark on the player's progress.
    LevelSetup setup = {.data = std::move(level),
                        .activeWinStreakBoosts = settings->GetLevelEditorWinStreakBoostsForLevel(winStreakLevel),
                        .provider = &LevelServices::Current().matchGame.MatchGameControllerProvider,
                        .shouldSaveCompleteTutorials = false,
                        .fileName = levelName};
    Tutorials().stage = &Object();
    LoadTutorialsOf(setup);
    controller = std::make_unique<MatchGameController>(content.match, std::move(setup), *playback);
    ListenToLevel();
    match3UI->SetUp(*controller, content);
    match3UI->ApplyDifficultyLevelSkin(controller->level.setup.data.levelSelectionUI);
    if (!isTimeAttack) Tutorials().EnableTutorials();
    // The runner waits for no herald and reports it finished at once. This stays last, since the
    // events it sets off need the listeners and the interface in place.
    controller->OnIntroHeraldFinished();
}

void MatchThreeTestRunner::ListenToLevel() {
    LevelEvents& events = controller->level.events;
    events.OnGameCanBeStarted.Add(this, &MatchThreeTestRunner::OnGameCanBeStarted);
    events.OnPlayerSuccessfulMove.Add(this, &MatchThreeTestRunner::OnPlayerMoveEvent);
    events.OnMovesDecremented.Add(this, &MatchThreeTestRunner::RefreshMovesUI);
    events.OnHeroMoveExecuted.Add(this, &MatchThreeTestRunner::RefreshMovesUI);
    events.OnAboutToWinLevel.Add(match3UI.Get(), &Match3UIController::HaltGameCountdown);
    events.OnLevelWonEvent.Add(this, &MatchThreeTestRunner::OnLevelWon);
    events.OnLevelLostEvent.Add(this, &MatchThreeTestRunner::OnLevelLost);
    events.OnLevelCompleteEvent.Add(this, [this] { match3UI->ShowDarkenLayer(false); });
    match3UI->TimeAttackProgress().OnFinalRankAchieved.Add(this,
                                                           [this] { controller->OnFinalTimeAttackRankAchieved(); });
    match3UI->OnOptionsPressedAction.Add(this, [this] { OnStopRequested.Raise(); });
    boardArea->Initialize(playback->View());
    // A tap reaches the controller only if there is one and no lesson blocks the board; otherwise
    // it counts as not handled.
    boardArea->onTappedDelegate = [this](GridIndex cell) {
        return controller && !IsBoardBlockedByTutorial() && controller->OnTapped(cell);
    };
}

void MatchThreeTestRunner::Update(float seconds) {
    if (!controller) return;
    // A win found in these calls sets `isHeroModeDue` through OnLevelWon, and the request follows
    // in the same Update, after the event is over.
    controller->Update();
    controller->CheckLevelEnd();
    // Not while the win is announced: the controller would then resolve hero mode on the spot, and show none of it.
    if (std::exchange(isHeroModeDue, false)) controller->RequestHeroMode();
    playback->Update(seconds);
}

void MatchThreeTestRunner::OnGameCanBeStarted() {
    match3UI->SetInGameBoostButtonsEnabled(true);
    match3UI->OnGamePlayable();
    match3UI->BringMinigameCanvasBackward();
}

void MatchThreeTestRunner::OnPlayerMoveEvent() {
    // Only a successful move counts here. RefreshMovesUI also runs for other events and must
    // therefore not count.
    if (countAdditionalMoves) ++numExtraMovesUsed;
    RefreshMovesUI();
}

void MatchThreeTestRunner::RefreshMovesUI() {
    if (countAdditionalMoves)
        match3UI->ObjectiveWindow().SetDebugMoveCounter(-numExtraMovesUsed);
    else
        match3UI->RefreshMovesUI();
}

void MatchThreeTestRunner::OnLevelWon() {
    Tutorials().LeaveScene();
    Level& level = controller->level;
    // Takes away what is left of the granted moves before hero mode is requested. They were a loan
    // for counting, not moves the player saved.
    if (countAdditionalMoves) level.SetMoveCount(0);
    // For example "Won with 4 extra moves" after a loss, "Won with 7 moves left" before one, and
    // plain "Won" where the level has no move count.
    outcome = countAdditionalMoves           ? fmt::format("Won with {} extra moves", numExtraMovesUsed)
              : level.TryGetRemainingMoves() ? fmt::format("Won with {} moves left", *level.TryGetRemainingMoves())
                                             : "Won";
    match3UI->SetInGameBoostButtonsEnabled(false);
    controller->DisableAnySelectedInGameBoost();
    isHeroModeDue = !level.IsTimeAttackMode();
}

void MatchThreeTestRunner::OnLevelLost() {
    Level& level = controller->level;
    outcome = "Lost";
    // The toast belongs to the first loss; running out of the granted moves as well shows none.
    if (!countAdditionalMoves)
        GameLostToastMessage{match3UI->Object(), settings->lossToast,
                             LevelServices::Current().Content().toastViewFactory}
            .StartToast(level.lossCondition.Type);
    bool countsMoves = level.lossCondition.Type == LossConditionType::MoveCount;
    // Playing on needs the setting, a level lost by its move count, and a controller that allows
    // it. Otherwise the outcome stays "Lost".
    if (!settings->AllowMovesAfterLevelLost || !countsMoves || !controller->CanPlayOn()) return;
    outcome = "Out of moves. Play on to see how many more it takes";
    // Set before the game continues, so the next move already counts as extra. A further loss may
    // grant another hundred, and the count of used moves runs on.
    countAdditionalMoves = level.account.ContinueUsed = true;
    controller->ContinueGameWithMoves(movesAfterLoss, {});
    RefreshMovesUI();
}

void MatchThreeTestRunner::Destroyed() {
    if (!controller) return;
    Tutorials().LeaveScene();
    // Ended here by hand, after the tutorials have left; the empty pointer then stops Update and
    // taps.
    controller.reset();
}

// Needs a run that LoadLevel has started, as it reads the controller without asking.
std::string MatchThreeTestRunner::Summary() const {
    const ScoreController& score = controller->level.scoreController;
    return fmt::format("{}.\nScore: {}   Stars: {}", outcome, score.score.load(), score.GetNumberOfStars());
}

void MatchThreeTestRunner::Describe(Fields& fields) {
    fields("match3UI", match3UI).Required();
    fields("boardArea", boardArea).Required();
    fields("environment", environment).Required();
}
