#include "MatchGameSceneController.h"

#include "LevelContent.h"
#include "LevelEnd.h"
#include "LevelSignals.h"
#include "Match3UIController.h"
#include "ObjectiveInfoPopup.h"
#include "ToastViewController.h"
#include "engine/Screen.h"
#include "game/audio/AudioDispatcher.h"
#include "game/framework/PopupManager.h"
#include "game/framework/TimeUtils.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/playback/GridInputListener.h"

#include <fstream>

MatchGameSceneController::MatchGameSceneController() = default;
MatchGameSceneController::~MatchGameSceneController() = default;

RawLevelData ReadLevelFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw DataError("there is no level file " + path);
    return ParseLevelData(std::string(std::istreambuf_iterator<char>(file), {}));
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
    Play({.data = levels.Data(),
          .selectedPreGameBoosts = levels.SelectedPreGameBoosts,
          .advertPreGameBoosts = levels.AdvertPreGameBoosts,
          .activeInfinitePreGameBoosts = levels.ActiveInfinitePreGameBoosts});
    levels.ClearPreGameBoosts();  // they are for one attempt
}

void MatchGameSceneController::Play(LevelSetup setup) {
    LevelServices& services = Services();
    const LevelContent& content = services.Content();
    levelEnd.reset();
    controller.reset();
    if (Ref<AudioDispatcher> audio = Project().AudioDispatcher)
        audio->PreloadClips(LoadStrategy::LoadOnLevelLoad, AudioDispatcher::LevelMechanics2AudioMechanics(
                                                               setup.data.gameplay.data.grids, setup.data.hasTutorial));
    playback = std::make_unique<BoardPlayback>(content.playback, boardArea->Object(), *match3UI);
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

    boardArea->ListenTo(playback->View());
    boardArea->onTapped = [this](GridIndex cell) { return controller->OnTapped(cell); };
    match3UI->SetUp(*controller, content);
    services.playOns.ResetPlayOns();
    services.lives->TrySetLifeDeductionPromise();
    if (services.metaGame) services.metaGame->LevelEntered(CurrentProgression);
    levelEnd = std::make_unique<LevelEnd>(*this);
    StopAllRoutines();
    StartRoutine(ShowIntro());
}

Routine MatchGameSceneController::ShowIntro() {
    co_await NextFrame();
    while (Project().TransitionService && Project().TransitionService->IsTransitioning()) co_await NextFrame();
    if (Ref<PopupManager> popups = CurrentScene().PopupManager) {
        auto intro = LoadScreen<ObjectiveInfoPopup>(ObjectiveInfoPopup::PopupPath);
        intro->Setup(controller->level.resolver->CurrentResolutionStage().objectives, Services().Content());
        popups->LaunchPopup(intro);
        co_await intro->WhenClosed();
    }
    controller->OnIntroHeraldFinished();
}

void MatchGameSceneController::OnGameCanBeStarted() {
    controller->level.account.LevelStartTime = TimeUtils::GetDateTimeUtcNow();
    levelEnd->AllowOptions();
}

// ---- Every frame ----

void MatchGameSceneController::Update(float seconds) {
    if (!controller) return;
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    controller->InputEnabled = !popups || !popups->HasPopupQueued();
    controller->Update();
    controller->CheckLevelEnd();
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
