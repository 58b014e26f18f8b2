/*
 * Takes the player from entering the main menu into a level. Created must find the tab menu before
 * Started listens to it and Initialise sets it up. A press of the play button goes through
 * ChooseWhatToPlay to a popup, to nothing or straight to TryStartLevel. The level popups lead to
 * TryStartLevel or TryStartSideMapLevel, which check the lives and end in StartLevel. Mini-games
 * take their own path, with offeredMiniGame shared between the start popup and the skip.
 */
#include "MainMenuSceneController.h"

#include "EntryAnalytics.h"
#include "HomeScreen.h"
#include "PlayChoice.h"
#include "game/content/QJContentSystem.h"
#include "game/economy/lives/LivesPopup.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/home/popups/CheckForUpdatesPopup.h"
#include "game/level/LevelAccounts.h"
#include "game/level/LevelServices.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/level/timeattack/TimeAttackSkipConfirmationPopup.h"
#include "game/level/timeattack/TimeAttackStartPopup.h"
#include "game/menu/ISideMapTickets.h"
#include "game/menu/services/IHomeWidgets.h"
#include "game/menu/topmenu/TopMenuView.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/save/models/player/PlayerBehaviour.h"

// ---- Entering ----

// For a new player, who may choose otherwise in the recipe book.
static void ChooseUnitOfRecipes(PlayerBehaviour& behaviour) {
    if (behaviour.FirstBootDate == 0 && LocalisationUtils::IsMetric()) behaviour.PreferredUnit = IngredientUnit::Metric;
}

void MainMenuSceneController::Created() {
    tabMenuScreen = Object().GetInChildren<TabMenuScreen>();
    LevelServices& services = LevelServices::Current();
    services.levels.SetLevelIndex(services.player->LevelToPlay());
}

void MainMenuSceneController::Started() {
    tabMenuScreen->OnPlayLevelSelected.Add(this, &MainMenuSceneController::OnMatch3ButtonClicked);
    if (auto tuner = ServiceManager::Get<PerformanceTunerService>()) tuner->SetCurrentAnnotation(TunerScene::MainMenu);
    HomeServices::Current().Tell(&IHomeListener::OnMenuStarted);
    // Has to come before RecordEntryAnalytics, which fills in FirstBootDate; after that a new
    // player would no longer be recognised and wouldn't get metric units.
    ChooseUnitOfRecipes(*Project().Player->Model<PlayerBehaviour>());
    RecordEntryAnalytics(*Project().Player, *Project().CurrentAppVersion);
    Project().ContentSystem->BackgroundContentPrioritizer.CheckAndUpdate();
}

void MainMenuSceneController::Destroyed() {
    LevelServices::Current().levels.LastPlayedLevelNumStarsWon = 0;  // were shown
}

void MainMenuSceneController::Initialise() {
    tabMenuScreen->Setup();
    if (HomeScreen::Current()->DialogueFocused) ShowElementsForFTUE(false);
    HomeServices::Current().Tell(&IHomeListener::OnPagesSetUp);
}

void MainMenuSceneController::ShowElementsForFTUE(bool areShown) {
    tabMenuScreen->SetTabBarIconsState(areShown);
    TopMenuController::GetTopMenu().SetCurrencyItemsState(areShown);
    HomeScreen::Current()->SetPlayerProfileStatus(areShown);
}

// ---- From the play button into a level ----

void MainMenuSceneController::OnMatch3ButtonClicked() {
    if (Project().TransitionService->IsTransitioning()) return;
    LevelServices& services = LevelServices::Current();
    switch (ChooseWhatToPlay(services, HomeServices::Current())) {
    case PlayChoice::Nothing: return;
    case PlayChoice::SideMapLevelPopup: return void(LaunchSideMapLevelSelectPopup());
    case PlayChoice::ComingSoonPopup: return void(CurrentScene().PopupManager->Open<CheckForUpdatesPopup>());
    case PlayChoice::MiniGamePopup: return OfferMiniGame(*services.miniGames->AvailableMiniGame());
    case PlayChoice::LevelPopup: return void(LaunchLevelSelectPopup());
    case PlayChoice::Level: return TryStartLevel();
    }
}

Ref<LevelSelectPopup> MainMenuSceneController::LaunchLevelSelectPopup(bool getLocalisedName) {
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::PopupPath);
    popup->Setup({.getLocalisedName = getLocalisedName});
    // The popup's play action comes back to this class, so transition and lives are checked at the
    // moment of the press, which may be long after the popup was opened.
    popup->OnPlayAction.Add(this, &MainMenuSceneController::TryStartLevel);
    CurrentScene().PopupManager->Open(popup);
    return popup;
}

void MainMenuSceneController::TryStartLevel() {
    if (Project().TransitionService->IsTransitioning()) return;
    if (MenuServices::Current().lives->GetLivesState() == PlayerLivesMode::Empty) return LaunchOutOfLivesPopup();
    if (auto tuner = ServiceManager::Get<PerformanceTunerService>()) tuner->StartRecordingMatchGameSceneLoading();
    // The tuner is looked up again once the next scene has loaded, so the callback holds no
    // reference to it across the change of scene.
    StartLevel([] {
        if (auto tuner = ServiceManager::Get<PerformanceTunerService>()) tuner->StopRecordingLauncherSceneLoading();
    });
}

void MainMenuSceneController::LaunchOutOfLivesPopup() {
    auto popup = MenuServices::Current().lives->CreateLivesPopup().As<LivesPopup>();
    if (!popup) return;
    popup->isInTheWay = true;
    // New lives lead back to the level popup rather than straight into the level, so the player
    // presses play again and TryStartLevel repeats its checks.
    popup->OnLivesBecomeNotEmptyAction.Add(this, [this] { LaunchLevelSelectPopup(); });
    CurrentScene().PopupManager->Open(popup);
}

void MainMenuSceneController::StartLevel(std::function<void()> onLoaded) {
    // Listeners hear of the departure before the transition is started. Levels of the side map
    // come through here too and load the same scene.
    HomeServices::Current().Tell(&IHomeListener::OnLeavingForLevel);
    Project().TransitionService->StartTransition(
        {.target = Project().SceneSettings->matchGameScene, .onNextSceneLoaded = std::move(onLoaded)});
}

// ---- The side map ----

Ref<LevelSelectPopup> MainMenuSceneController::LaunchSideMapLevelSelectPopup() {
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::SideMapPopupPath);
    popup->Setup({});
    popup->OnPlayAction.Add(this, &MainMenuSceneController::TryStartSideMapLevel);
    CurrentScene().PopupManager->Open(popup);
    return popup;
}

void MainMenuSceneController::TryStartSideMapLevel() {
    Ref<ISideMapTickets> tickets = MenuServices::Current().sideMapTickets;
    // The tickets may have become inactive while the popup was open; a press on play then does
    // nothing.
    if (!tickets || !tickets->IsActive() || Project().TransitionService->IsTransitioning()) return;
    if (tickets->GetSideMapLivesState() == SideMapLivesState::Empty) return LaunchSideMapOutOfLivesPopup();
    StartLevel(nullptr);
}

void MainMenuSceneController::LaunchSideMapOutOfLivesPopup() {
    Ref<ISideMapTickets> tickets = MenuServices::Current().sideMapTickets;
    Ref<AbstractPopupController> popup = tickets->CreateShopPopup();
    if (!popup) return;
    // The state is read anew once the shop has closed. Whoever leaves it with the lives still
    // empty, or finds the tickets gone (Unknown), stays on the home page; any other state brings
    // the level popup back.
    popup->OnPopupClosed.Add(this, [this, tickets] {
        auto state = tickets ? tickets->GetSideMapLivesState() : SideMapLivesState::Unknown;
        if (state != SideMapLivesState::Empty && state != SideMapLivesState::Unknown) LaunchSideMapLevelSelectPopup();
    });
    CurrentScene().PopupManager->Open(popup);
}

// ---- Mini-games ----

void MainMenuSceneController::OfferMiniGame(const MiniGameData& miniGame) {
    // Kept as a member because the start popup may be built again after the question about
    // skipping, and SkipMiniGame needs the id.
    offeredMiniGame = miniGame;
    Player& player = *Project().Player;
    // The post-increment gives the old count: the first offer of a level finds 0, makes it 1 and
    // raises MinigamesSeen; the second makes it 2 and leaves MinigamesSeen alone. So MinigamesSeen
    // counts different mini-games, not offers.
    if (player.Model<MiniGamesProgressModel>()->GetOrCreate(miniGame.LevelId).MinigameSeen++ == 0)
        ++player.Model<PlayerBehaviour>()->MinigamesSeen;
    player.RequestWriteProgressSaveDataToExternal("MiniGame");
    // The start popup and SkipMiniGame read LevelData, so the configuration has to be loaded
    // before the popup is made.
    LevelServices::Current().miniGames->LoadLevelConfigurationData(miniGame);
    LaunchTimeAttackStartPopup();
}

void MainMenuSceneController::LaunchTimeAttackStartPopup() {
    Ref<IMiniGames> miniGames = LevelServices::Current().miniGames;
    auto start = [miniGames](TimeAttackStartPopup& popup, const MiniGameData& miniGame) {
        miniGames->TryStartMiniGame(miniGame);
        popup.Close(false);
    };
    auto skip = [self = Ref(this)](TimeAttackStartPopup& popup, const MiniGameData&) {
        popup.Close(false);
        self->AskToSkipMiniGame();
    };
    CurrentScene().PopupManager->Open<TimeAttackStartPopup>(offeredMiniGame, miniGames->LevelData(), start, skip);
}

void MainMenuSceneController::AskToSkipMiniGame() {
    auto popup = LoadScreen<TimeAttackSkipConfirmationPopup>(TimeAttackSkipConfirmationPopup::PopupPath);
    popup->AcceptButtonPressed.Add(this, [this, popup] {
        SkipMiniGame();
        // Closing after an accepted skip must not bring the start popup back, so the listener that
        // does this is taken off first. Dismissing the question leaves it on and returns to the
        // offer.
        popup->OnPopupCloseButtonPressed.Remove(this, &MainMenuSceneController::LaunchTimeAttackStartPopup);
        popup->Close(false);
    });
    popup->OnPopupCloseButtonPressed.Add(this, &MainMenuSceneController::LaunchTimeAttackStartPopup);
    CurrentScene().PopupManager->Open(popup);
}

void MainMenuSceneController::SkipMiniGame() {
    IMiniGames& miniGames = *LevelServices::Current().miniGames;
    MinigameLevelAccountData account = MinigameAccountWithGoals(offeredMiniGame.LevelId, miniGames.LevelData());
    account.Outcome = LevelOutcome::Skipped;
    Fire(MinigameLevelAccountSignal{account});
    miniGames.SkipMiniGame(offeredMiniGame.LevelId);
    // The home page stays open after a skip, so the play button's label and the win streak, if
    // there is one, are brought up to date here.
    HomeScreen::Current()->PlayButton().PlayButtonLabel().ChangeFromMiniGameToLevelIndex();
    if (auto streak = HomeScreen::Current()->Find<IWinStreakButtonAddon>()) streak->UpdateToCurrentState();
}
