/*
 * Runs the scene in which a level is played. StartScene ends what was there, settles the way of
 * playing and has TryGetLevel build a setup, which Begin turns into playback, rules, interface and
 * level end, in that order. ShowIntro shows the goals and then lets the game start. Update drives
 * the rules first and the playback after them, while the level's events refresh the interface and
 * take used boosts from the inventory. End takes the level down and may be followed by another
 * start; whether controller is set tells if there is a level.
 */
#include "MatchGameSceneController.h"

#include "LevelAccounts.h"
#include "LevelContent.h"
#include "LevelPlayback.h"
#include "LevelSounds.h"
#include "LevelTutorials.h"
#include "Match3UIController.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/ending/LevelEnd.h"
#include "game/level/hud/MatchGameEnvironmentController.h"
#include "game/level/hud/ToastViewController.h"
#include "game/level/popups/ObjectiveInfoPopup.h"
#include "game/match/AutoPlayController.h"
#include "game/playback/GridInputListener.h"
#include "packages/crashlogging/CrashLoggingService.h"

#include <fstream>

std::string ReadLevelText(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    // On some platforms a directory can be opened like a file and would then read as an empty
    // level, hence the second test.
    if (!file || std::filesystem::is_directory(path)) throw DataError("there is no level file " + path);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

RawLevelData ReadLevelFile(const std::string& path) { return ParseLevelData(ReadLevelText(path)); }

MatchGameSceneController::MatchGameSceneController() = default;
MatchGameSceneController::~MatchGameSceneController() = default;

// End leaves the playback in place until the next Begin replaces it, so the view can still be
// reached after a level has ended, but not before the first one.
GridView& MatchGameSceneController::Board() { return playback->View(); }

BoardPlayback& MatchGameSceneController::BoardsPlayback() { return *playback; }

bool MatchGameSceneController::IsIdle() const {
    // Both are asked because the rules finish a move before the playback has shown it. There must
    // be a level.
    return !controller->IsResolving() && !playback->HasIncompleteActions();
}

Ref<IPlayerLivesController> MatchGameSceneController::LivesAtStake() const {
    // Nothing is at stake in a timed level, and the side map has lives of its own. Callers have to
    // expect an empty result.
    if (controller->level.IsTimeAttackMode()) return nullptr;
    if (way != WayOfPlaying::SideMap) return MenuServices::Current().lives;
    return LevelServices::Current().sideMap ? &LevelServices::Current().sideMap->Lives() : nullptr;
}

// ---- Which level it is ----

static WayOfPlaying WayOf(GameProgressionMode progression) {
    // The order matters: the side map comes before the mini-game, and only when it is neither does
    // the progression decide between the main levels and the end of content.
    if (progression == GameProgressionMode::SideMap) return WayOfPlaying::SideMap;
    if (LevelServices::Current().IsPlayingMiniGame()) return WayOfPlaying::MiniGame;
    return progression == GameProgressionMode::Standard ? WayOfPlaying::MainProgression : WayOfPlaying::EndOfContent;
}

// Returns nullopt itself, so that TryGetLevel can log the reason and give up in one statement.
static std::nullopt_t Refuse(const std::string& why) {
    Log(LogLevel::Error, why);
    return std::nullopt;
}

// Another device may have spent a boost since it was chosen.
static void DropBoostsNoLongerOwned(LevelSetup& setup) {
    // After a retry the boosts are already paid for, so an empty inventory says nothing about
    // them.
    if (setup.arePreGameBoostsPaid) return;
    // A boost stays if it is infinite at the moment or at least one is owned; with a quantity of 0
    // and no infinite time it goes.
    std::erase_if(setup.selectedPreGameBoosts, [&](const std::string& boost) {
        return !setup.activeInfinitePreGameBoosts.contains(boost)
               && MenuServices::Current().inventory->GetQuantity(boost) < 1;
    });
}

// Takes the chosen boosts out of the level source, because they are for one attempt only.
static LevelSetup TakeSetupFor(const RawLevelData& data) {
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    // All of this, the retry context included, has to be read before ClearPreGameBoosts below.
    LevelSetup setup = {.data = data,
                        .selectedPreGameBoosts = levels.SelectedPreGameBoosts,
                        .advertPreGameBoosts = levels.AdvertPreGameBoosts,
                        .activeInfinitePreGameBoosts = levels.ActiveInfinitePreGameBoosts,
                        .arePreGameBoostsPaid = levels.PreGameBoostsContext == PreGameBoostsContext::Retry};
    DropBoostsNoLongerOwned(setup);
    levels.ClearPreGameBoosts();
    return setup;
}

// Goes by way, which must be settled before. An empty result means that the level can't be played
// and that the reason is in the log. Mini-games return early and leave the chosen boosts where
// they are.
std::optional<LevelSetup> MatchGameSceneController::TryGetLevel() {
    LevelServices& services = LevelServices::Current();
    if (way == WayOfPlaying::MiniGame) {
        auto miniGame = services.miniGames->TryGetMiniGameData(services.miniGames->CurrentLevelId());
        if (!miniGame) return Refuse("[MatchGameSceneController] Cannot get MiniGameData");
        return LevelSetup{
            .data = services.miniGames->LevelData(), .levelID = miniGame->LevelId, .fileName = miniGame->Filename};
    }
    if (way == WayOfPlaying::SideMap) {
        if (!services.sideMap) return Refuse("Cannot get SideMapEventController feature");
        if (!services.sideMap->IsActive()) return Refuse("Side map event isn't active");
        if (!services.sideMap->IsPlayingSideMap()) return Refuse("Side map mode isn't active");
        return TakeSetupFor(services.sideMap->LevelData());
    }
    // With no level chosen, the scene falls back on the sample level from its own fields.
    if (services.levels.LevelFileName().empty()) services.levels.SetDebugLevelFileName(sampleLevel);
    LevelSetup setup = TakeSetupFor(services.levels.Data());
    // The lessons go by these two.  Levels of the side map have neither.
    setup.levelID = services.levels.LevelID();
    setup.fileName = services.levels.LevelFileName();
    const bool isTimed = setup.data.mode.LossCondition() == LossConditionType::TimeLimit;
    if (services.metaGame && !isTimed) setup.activeWinStreakBoosts = services.metaGame->WinStreakBoosts();
    // Comes last, so that the events find the setup already filled in.
    if (services.events) services.events->AddToLevel(setup);
    return setup;
}

// ---- The beginning ----

void MatchGameSceneController::Created() {
    LevelServices::Current().matchGame.MatchGameSceneController = this;
    LevelServices::Current().matchGame.Match3UIController = match3UI;
    Engine::Current().device.KeepScreenOn(true);
    if (auto transitions = Project().TransitionService)
        transitions->LoadTimeEvent.Add(this, &MatchGameSceneController::OnLoaded);
}

void MatchGameSceneController::OnLoaded(float seconds) {
    // The load time may be reported when no level could be started, and there is no account to
    // note it in.
    if (!controller) return;
    controller->level.account.LoadTime = seconds;
    if (way == WayOfPlaying::MiniGame) LevelServices::Current().matchGame.MinigameLevelAccountData->LoadTime = seconds;
}

void MatchGameSceneController::Started() {
    // A level that was begun through Play before this point is kept.
    if (!controller) StartScene();
}

static void TellDiagnostics(int level) {
    if (auto tuner = ServiceManager::Get<PerformanceTunerService>()) {
        tuner->SetCurrentAnnotation(TunerScene::MatchGame);
        tuner->SetCurrentParameters(level);
    }
    if (auto crashes = ServiceManager::Get<CrashLoggingService>())
        crashes->SetCustomMetadataItem(CrashLoggingService::KCurrentLevelNumber, std::to_string(level));
}

void MatchGameSceneController::StartScene() {
    End();
    TellDiagnostics(LevelServices::Current().levels.LevelIndex());
    CurrentProgression = LevelServices::Current().CurrentProgression();
    way = WayOf(CurrentProgression);
    // Success is judged by levelEnd below, not by a result: Begin creates it near its end, so a
    // start that was refused or broke off earlier leaves it empty.
    Guard("the start of a level", [&] {
        if (auto setup = TryGetLevel()) Begin(std::move(*setup));
    });
    if (levelEnd) return (void)StartRoutine(ShowIntro());
    // Clears away a level that got as far as its controller; if there is none, this does nothing.
    End();
    match3UI->Object().SetActive(false);  // it has no level to show
    StartRoutine(GoHome());
}

// Starts a given setup at once, without the goals popup and without looking for a level. The way
// of playing and CurrentProgression stay what they were.
void MatchGameSceneController::Play(LevelSetup setup) {
    End();
    Begin(std::move(setup));
    controller->OnIntroHeraldFinished();
}

static Routine UntilSceneIsShown() {
    return Until([] { return !Project().TransitionService || !Project().TransitionService->IsTransitioning(); });
}

Routine MatchGameSceneController::GoHome() {
    // The transition into this scene has to be over before the next one is asked for.
    co_await UntilSceneIsShown();
    if (auto transitions = Project().TransitionService)
        transitions->StartTransition({.target = Project().SceneSettings->mainMenuScene});
}

void MatchGameSceneController::Begin(LevelSetup setup) {
    LevelServices& services = LevelServices::Current();
    // Comes before Content() is read, so that this level is already built with the new settings.
    services.TakeUpdatedSettings();
    const LevelContent& content = services.Content();
    if (Ref<AudioDispatcher> audio = Project().AudioDispatcher)
        audio->PreloadClips(LoadStrategy::LoadOnLevelLoad,
                            LevelMechanics2AudioMechanics(setup.data.gameplay.data.grids, setup.data.hasTutorial));
    bool isTimeAttack = setup.data.mode.LossCondition() == LossConditionType::TimeLimit;
    environment->LoadEnvironmentOfLevel(services.levels.LevelIndex(), isTimeAttack, CurrentProgression);
    boardArea->Object().SetParent(match3UI->GetGridBounds(isTimeAttack));
    // The playback has to exist before the controller, which is given a reference to it.
    playback = std::make_unique<LevelPlayback>(content.playback, boardArea->Object(), *match3UI);
    const bool isBalancing = services.autobot == AutobotMode::Balancing;  // no frame is spent on waiting for a move
    playback->director.minimiseTimings = isBalancing;
    playback->View().collectibleCurrencyPicture = setup.collectibleCurrencyPicture;
    // Writes the highlighted tiles into the setup, so it has to run before the setup is moved into
    // the controller. From then on the data is read from controller->level.setup.
    LoadTutorialsOf(setup);
    setup.provider = &services.matchGame.MatchGameControllerProvider;
    controller = std::make_unique<MatchGameController>(content.match, std::move(setup), *playback,
                                                       /*isResolvedBesideTheGame=*/!isBalancing);
    autoPlayController = std::make_unique<AutoPlayController>(*controller);
    // Must come before SetUpInterface, which in a mini-game takes the address of that game's
    // account.
    OpenLevelAccount(controller->level, way);
    ListenToLevel();
    SetUpInterface();
    services.playOns.ResetPlayOns();
    ListenToPopups();
    levelEnd = LevelEnd::Create(*this);
    if (services.metaGame) services.metaGame->LevelEntered(CurrentProgression);
    // LivesAtStake reads the level from the controller, so it can't be asked any earlier.
    if (auto lives = LivesAtStake()) lives->TrySetLifeDeductionPromise();

    // Listeners are told only now, when the interface, the popups and the level end are ready for
    // them.
    OnMatchGameControllerCreated.Raise(controller.get());
    Fire(MatchGameEnteredSignal{});
    const LevelAccountData& account = controller->level.account;
    int winStreakLevel = services.metaGame ? services.metaGame->WinStreakLevel() : 0;
    Fire(LevelStartedSignal{std::string(ToJson(CurrentProgression)), account.LevelId, winStreakLevel});
}

// Called once for each new controller and playback. The listeners hang on those two objects, so
// the next level starts with a fresh set.
void MatchGameSceneController::ListenToLevel() {
    LevelEvents& events = controller->level.events;
    events.OnGameCanBeStarted.Add(this, &MatchGameSceneController::OnGameCanBeStarted);
    events.OnMovesDecremented.Add(this, &MatchGameSceneController::OnMovesDecremented);
    events.OnHeroMoveExecuted.Add(match3UI.Get(), &Match3UIController::RefreshMovesUI);
    events.OnBoostCharged.Add(this, &MatchGameSceneController::OnBoostCharged);
    events.OnAboutToWinLevel.Add(match3UI.Get(), &Match3UIController::HaltGameCountdown);
    events.OnPlayerSuccessfulMove.Add(this, [this] {
        hasPlayerMoved = true;
        OnPlayerSuccessfulMove.Raise();
    });
    playback->director.onPlaybackComplete.Add(this, &MatchGameSceneController::OnPlaybackComplete);
    boardArea->Initialize(playback->View());
    boardArea->onTappedDelegate = [this](GridIndex cell) {
        // The board area stays when the level ends, so a tap may find no controller; that test has
        // to come first.
        return controller && !IsBoardBlockedByTutorial() && controller->OnTapped(cell);
    };
}

// The board takes no taps while a popup is shown or waits.
void MatchGameSceneController::ListenToPopups() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    if (!popups) return;
    auto follow = [this] {
        // The popup manager outlasts the level too, and End doesn't take this listener away.
        if (controller) SetInputEnabled(!CurrentScene().PopupManager->HasPopupQueued());
    };
    popups->OnPopupLaunchedEvent.Remove(this, follow);  // of the level before this one
    popups->OnPopupClosedEvent.Remove(this, follow);
    popups->OnPopupLaunchedEvent.Add(this, follow);
    popups->OnPopupClosedEvent.Add(this, follow);
}

void MatchGameSceneController::SetUpInterface() {
    LevelServices& services = LevelServices::Current();
    // Stays null outside mini-games, and the interface takes that as the sign of a normal level.
    auto* miniGame = way == WayOfPlaying::MiniGame ? &*services.matchGame.MinigameLevelAccountData : nullptr;
    match3UI->SetUp(*controller, services.Content(), miniGame);
    if (CurrentProgression == GameProgressionMode::Standard)
        match3UI->ApplyDifficultyLevelSkin(controller->level.setup.data.levelSelectionUI);
    if (way == WayOfPlaying::SideMap) match3UI->EnableSideMapElements(services.sideMap.Get());
}

// Waits several times and uses the controller after each wait, which is why End stops the routines
// before it lets the controller go.
Routine MatchGameSceneController::ShowIntro() {
    const bool isTimeAttack = controller->level.IsTimeAttackMode();
    if (!isTimeAttack) SetInputEnabled(false);
    co_await UntilSceneIsShown();
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // The autobot skips the popup, except in timed levels, which show it in either case.
    if (popups && (isTimeAttack || LevelServices::Current().autobot == AutobotMode::Off)) {
        co_await Until([this] { return !controller->IsResolving(); });  // the goals are read from the board
        auto intro = CreateIntroPopup(controller->level);
        popups->Open(intro);
        co_await intro->WhenClosed();
    }
    // Enabled only after the goals popup has closed, so that a lesson doesn't begin beneath it.
    if (!isTimeAttack && LevelServices::Current().tutorials) LevelServices::Current().tutorials->EnableTutorials();
    // Another popup may have queued up meanwhile; then the board stays closed until the listener
    // from ListenToPopups opens it.
    SetInputEnabled(!popups || !popups->HasPopupQueued());
    controller->OnIntroHeraldFinished();
}

void MatchGameSceneController::OnGameCanBeStarted() {
    // Play time counts from here, so loading and reading the goals are not part of it.
    controller->level.account.setLevelStartTime(TimeUtils::GetDateTimeUtcNow());
    if (way != WayOfPlaying::MiniGame) levelEnd->AllowOptions();
    match3UI->SetInGameBoostButtonsEnabled(true);
    match3UI->OnGamePlayable();
    // SetUp had put the canvas in front of the popups for the intro; from here on they may cover
    // it again.
    match3UI->BringMinigameCanvasBackward();
}

// ---- Every frame ----

void MatchGameSceneController::Update(float seconds) {
    // The request is cleared before the restart, so it is served once. The restart may fail to
    // find a level, hence the test on the next line.
    if (std::exchange(isReInitRequested, false)) StartScene();
    if (!controller) return;
    autoPlayController->Update(seconds);
    // In a timed level the progress bar may still be filling when the player gives up: it must not win the level.
    if (!levelEnd->IsLeft()) controller->Update();
    TryShowMovesLeftWarning();
    levelEnd->Update();
    playback->director.Paused = !controller->IsIntroFinished();  // boosts come to the board after the goals
    playback->Update(seconds);
}

void MatchGameSceneController::OnMovesDecremented() {
    match3UI->RefreshMovesUI();
    // A warning from an earlier move no longer fits the count.
    if (movesLeftWarning) movesLeftWarning->SetSkipToast();
    triggerMovesRemainingToast = true;
}

// Only the end of the move tells whether it wins the level.
void MatchGameSceneController::TryShowMovesLeftWarning() {
    // While the move is still resolving, the flag isn't touched and waits for a later frame. Once
    // the board is settled it is cleared, so each move is judged once.
    if (controller->IsResolving() || !std::exchange(triggerMovesRemainingToast, false)) return;
    const Level& level = controller->level;
    const ToastViewFactory& toasts = LevelServices::Current().Content().toastViewFactory;
    // Must be equal, not merely lower: with a warning at 5, it shows at 5 left but not at 4.
    if (level.lossCondition.MovesRemaining() != toasts.GetMovesRemainingForWarning()) return;
    if (level.resolver->CurrentResolutionStage().objectives.AllObjectivesMet()) return;
    movesLeftWarning = toasts.LaunchMovesLeftWarning(match3UI->Object());
}

void MatchGameSceneController::OnBoostCharged(const std::string& boost, int quantity) {
    // The boost has already done its work, so a failed payment is only logged and the tutorials
    // hear of the use all the same.
    if (!MenuServices::Current().inventory->TryTake(boost, quantity))
        Log(LogLevel::Warn, fmt::format("{} was used, but the player no longer owns it", boost));
    if (auto& tutorials = LevelServices::Current().tutorials) tutorials->OnItemUsed(boost);
}

void MatchGameSceneController::OnPlaybackComplete() {
    // Tells of the move once it has been shown, whereas OnPlayerSuccessfulMove is raised as soon
    // as it is made. A playback that no player's move set off raises nothing.
    if (std::exchange(hasPlayerMoved, false)) OnPlayerMadeMoveEvent.Raise();
}

// ---- For testers ----

void MatchGameSceneController::ForceLevelWin(int stars, bool skipHeroMode) {
    // Set first, so that it already holds when the win is dealt with.
    levelEnd->skipsHeroMode = skipHeroMode;
    controller->ForceLevelWin(stars);
}

void MatchGameSceneController::ForceLevelLose() { controller->ForceLevelLose(); }

void MatchGameSceneController::DebugAddMoves(int movesToAdd) {
    controller->level.lossCondition.AddMoves(movesToAdd);
    // The listeners refresh the counter for moves that are used up, so added ones are shown from
    // here.
    match3UI->RefreshMovesUI();
}

// ---- The end ----

// Ends the level; the scene may go on to another.
void MatchGameSceneController::End() {
    // Makes it harmless to call this twice, or with no level begun, as StartScene and Destroyed
    // may do.
    if (!controller) return;
    StopAllRoutines();
    controller->Shutdown();  // until then a move may still be counted
    if (way != WayOfPlaying::MiniGame)
        LevelServices::Current().matchGame.lastLevelAccountData = controller->level.account;
    levelEnd.reset();
    if (Ref<PopupManager> popups = IsActive() ? CurrentScene().PopupManager : Ref<PopupManager>()) {
        // The queue is emptied first, so that closing the current popup doesn't bring up the next.
        popups->ClearQueue(false);
        if (auto popup = popups->CurrentPopup()) popup->Close(true);
    }
    // The auto player holds a reference to the controller and so has to go before it.
    autoPlayController.reset();
    controller.reset();
    // Left set, these would carry over: the next level would report a move that nobody made in it.
    ShowingLevelCompletePopup = hasPlayerMoved = triggerMovesRemainingToast = false;
}

void MatchGameSceneController::Destroyed() {
    // Sent before End, while listeners can still reach the level and its account.
    Fire(MatchGameExitingSignal{});
    End();
    Engine::Current().device.KeepScreenOn(false);
}

void MatchGameSceneController::Describe(Fields& fields) {
    fields("sampleLevel", sampleLevel);
    fields("environment", environment).Required();
    fields("boardArea", boardArea).Required();
    fields("match3UI", match3UI).Required();
}
