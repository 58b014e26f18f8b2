#include "MatchGameSceneController.h"

#include "DifficultyTheme.h"
#include "LevelContent.h"
#include "LevelEnd.h"
#include "Match3UIController.h"
#include "ObjectiveInfoPopup.h"
#include "ToastViewController.h"
#include "engine/Screen.h"
#include "game/audio/AudioDispatcher.h"
#include "game/framework/PopupManager.h"
#include "game/framework/TimeUtils.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/playback/GridInputListener.h"

#include <fstream>

RawLevelData ReadLevelFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw DataError("there is no level file " + path);
    return ParseLevelData(std::string(std::istreambuf_iterator<char>(file), {}));
}

// In levels against the clock the bar decides what was reached.
struct MatchGameSceneController::Playback : BoardPlayback {
    Playback(const PlaybackContent& content, SceneObject& room, Match3UIController& match3UI)
        : BoardPlayback(content, room, match3UI),
          bar(match3UI.TimeAttackProgress()) {}
    const TimeAttackProgressBar& bar;
    bool IsTimeAttackTargetMet() const override { return bar.IsMet(); }
    bool IsBronzeTargetMet() const override { return bar.IsBronzeTargetMet(); }
};

MatchGameSceneController::MatchGameSceneController() = default;
MatchGameSceneController::~MatchGameSceneController() = default;

GridView& MatchGameSceneController::Board() { return playback->View(); }

bool MatchGameSceneController::IsIdle() const {
    return !controller->IsResolving() && !playback->HasIncompleteActions();
}

// ---- The beginning ----

void MatchGameSceneController::Started() {
    if (!controller) PlayNextLevel();
    Fire(MatchGameEnteredSignal{});
    Fire(LevelStartedSignal{std::string(ToJson(CurrentProgression)), Services().levels.LevelIndex()});
}

void MatchGameSceneController::PlayNextLevel() {
    LevelConfigurationDataProvider& levels = Services().levels;
    if (levels.LevelFileName().empty()) levels.SetDebugLevelFileName(sampleLevel);
    Begin({.data = levels.Data(),
           .selectedPreGameBoosts = levels.SelectedPreGameBoosts,
           .advertPreGameBoosts = levels.AdvertPreGameBoosts,
           .activeInfinitePreGameBoosts = levels.ActiveInfinitePreGameBoosts});
    levels.ClearPreGameBoosts();  // they are for one attempt
    ApplyDifficultyTheme(match3UI->Object(), levels.GetLevelSelectionUI());
    StartRoutine(ShowIntro());
}

void MatchGameSceneController::Play(LevelSetup setup) {
    Begin(std::move(setup));
    controller->OnIntroHeraldFinished();
}

void MatchGameSceneController::Begin(LevelSetup setup) {
    LevelServices& services = Services();
    const LevelContent& content = services.Content();
    StopAllRoutines();
    if (intro) intro->Close(true);
    levelEnd.reset();
    controller.reset();
    if (Ref<AudioDispatcher> audio = Project().AudioDispatcher)
        audio->PreloadClips(LoadStrategy::LoadOnLevelLoad, AudioDispatcher::LevelMechanics2AudioMechanics(
                                                               setup.data.gameplay.data.grids, setup.data.hasTutorial));
    playback = std::make_unique<Playback>(content.playback, boardArea->Object(), *match3UI);
    playback->director.onPlaybackComplete.Add(this, &MatchGameSceneController::OnPlaybackComplete);
    controller = std::make_unique<MatchGameController>(content.match, std::move(setup), *playback);
    LevelAccountData& account = controller->level.account;
    account.LevelId = services.levels.LevelIndex();
    account.Mode = "main_progression";
    account.MovesStarting = controller->level.lossCondition.MovesRemaining().value_or(0);

    LevelEvents& events = controller->level.events;
    events.OnGameCanBeStarted.Add(this, &MatchGameSceneController::OnGameCanBeStarted);
    events.OnMovesDecremented.Add(this, &MatchGameSceneController::OnMovesDecremented);
    events.OnHeroMoveExecuted.Add(match3UI.Get(), &Match3UIController::RefreshMovesUI);
    events.OnBoostCharged.Add(this, &MatchGameSceneController::OnBoostCharged);
    events.OnPlayerSuccessfulMove.Add(this, &MatchGameSceneController::OnPlayerSuccessfulMove);

    events.OnAboutToWinLevel.Add(match3UI.Get(), &Match3UIController::HaltGameCountdown);

    boardArea->Initialize(playback->View());
    boardArea->onTappedDelegate = [this](GridIndex cell) { return controller->OnTapped(cell); };
    match3UI->SetUp(*controller, content);
    services.playOns.ResetPlayOns();
    if (!controller->level.IsTimeAttackMode()) services.lives->TrySetLifeDeductionPromise();
    if (services.metaGame) services.metaGame->LevelEntered(CurrentProgression);
    levelEnd = std::make_unique<LevelEnd>(*this);
}

Routine MatchGameSceneController::ShowIntro() {
    co_await NextFrame();
    while (Project().TransitionService && Project().TransitionService->IsTransitioning()) co_await NextFrame();
    if (Ref<PopupManager> popups = CurrentScene().PopupManager) {
        const Level& level = controller->level;
        intro = LoadScreen<ObjectiveInfoPopup>(level.IsTimeAttackMode() ? ObjectiveInfoPopup::TimeAttackPopupPath
                                                                        : ObjectiveInfoPopup::PopupPath);
        if (level.IsTimeAttackMode())
            intro->Setup(level.setup.data.timeAttackObjectiveDescriptionLoc);
        else
            intro->Setup(level.resolver->CurrentResolutionStage().objectives, Services().Content());
        ApplyDifficultyTheme(intro->Object(), level.setup.data.levelSelectionUI);
        popups->LaunchPopup(intro);
        co_await intro->WhenClosed();
    }
    controller->OnIntroHeraldFinished();
}

void MatchGameSceneController::OnGameCanBeStarted() {
    controller->level.account.setLevelStartTime(TimeUtils::GetDateTimeUtcNow());
    levelEnd->AllowOptions();
    match3UI->OnGamePlayable();
}

// ---- Every frame ----

void MatchGameSceneController::Update(float seconds) {
    if (!controller) return;
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    controller->InputEnabled = !popups || !popups->HasPopupQueued();
    controller->Update();
    controller->CheckLevelEnd();
    playback->director.Paused = !controller->IsIntroFinished();  // boosts come to the board after the goals
    playback->Update(seconds);
}

void MatchGameSceneController::OnMovesDecremented() {
    match3UI->RefreshMovesUI();
    if (movesLeftWarning) movesLeftWarning->SetSkipToast();
    if (controller->level.lossCondition.MovesRemaining() == MovesLeftWarningToast) ShowMovesLeftWarning();
}

void MatchGameSceneController::ShowMovesLeftWarning() {
    if (controller->level.HeroModeRequested) return;
    movesLeftWarning =
        LoadScreen<ToastViewController>("Prefabs/UI/Match/MovesLeftToast", &match3UI->ToastPlaceholder());
    movesLeftWarning->Object().GetInChildren<Label>()->Localise({MovesLeftWarningToast});
}

void MatchGameSceneController::OnBoostCharged(const std::string& boost, int quantity) {
    Services().inventory->TryTake(boost, quantity);
}

void MatchGameSceneController::OnPlaybackComplete() {
    if (std::exchange(hasPlayerMoved, false)) OnPlayerMadeMoveEvent.Raise();
}

// ---- The end ----

void MatchGameSceneController::Destroyed() {
    Fire(MatchGameExitingSignal{});
    if (controller) controller->Shutdown();
}

void MatchGameSceneController::Describe(Fields& fields) {
    fields("sampleLevel", sampleLevel);
    fields("MovesLeftWarningToast", MovesLeftWarningToast);
    fields("boardArea", boardArea).Required();
    fields("match3UI", match3UI).Required();
}
