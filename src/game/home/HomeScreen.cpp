/*
 * Ties the home page together: Setup loads backdrop and medallions and prepares the boot flow,
 * Update lets the announcer start it, and LateUpdate decides whether the play button can be
 * pressed. LockTabMenuScrolling holds the menu while the announcer is busy, the boot flow isn't
 * over or a daily event ceremony runs. Created has to come before Setup, as it fills in the
 * services, the announcer and the medallion controller, which Setup uses without a check.
 */
#include "HomeScreen.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/effects/HideableUIElement.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/home/pages/RecipeBookTab.h"
#include "game/level/LevelServices.h"

// ---- Setting up ----

void HomeScreen::Created() {
    services = &HomeServices::Current();
    services->screen = this;
    announcer.emplace(*services, *this);
    medallionController.emplace(MedallionController::Columns{topLeftColumn, rightColumn, middleColumn}, *services);
}

void HomeScreen::Setup() {
    FTUEState state = services->RefreshFTUEState();
    if (state < FTUEState::eKitchenCustomizationIntroPlayed) ShowMiddleContent(false);
    if (state == FTUEState::eFTUEKitchenMigration) ShowBottomLeftContent(false);
    Guard("the home page's backdrop", [&] { environments->InitializeEnvironment(); });
    for (const MedallionRow& row : services->medallions) Guard(row.screen.c_str(), [&] { AddMedallion(row); });

    // A page without the controller of the main-menu scene gets no steps. They have to be marked
    // as over, because BootFlowCompleted would otherwise stay false and keep the menu locked.
    bool isOnlyASample = !MainMenu().MainMenuSceneController;
    if (isOnlyASample) return announcer->DoWithoutSteps();
    if (!LevelServices::Current().IsPlayingSideMap()) BuildBootFlow();
    Project().TransitionService->ShowingSceneEvent.Add(this, [this](std::string) { OnShowingScene(); });
    Project().Player->RequestWriteProgressSaveDataToExternal("Player");
}

// The medallion is loaded under the top left column, whatever its row says; column and priority
// are written to the positioning component before the controller sorts it in. An object without
// that component gets one.
Ref<SceneObject> HomeScreen::AddMedallion(const MedallionRow& row) {
    Ref<SceneObject> medallion = LoadObject(row.screen, topLeftColumn.Get());
    Ref<MedallionHUDPositioning> positioning = medallion->Get<MedallionHUDPositioning>();
    if (!positioning) positioning = &medallion->Add<MedallionHUDPositioning>();
    positioning->HudColumnPosition = row.column;
    positioning->PositionPriority = row.priority;
    medallionController->AddAndUpdateMedallionOrder(*positioning);
    return medallion;
}

void HomeScreen::OnShowingScene() {
    if (LevelServices::Current().IsPlayingSideMap()) SwitchEnvironment(HomeScreenEnvironmentEnum::eSideMap);
    services->Tell(&IHomeListener::OnShowingScene);
}

static bool IsCovered() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    return popups && popups->HasPopupQueued();
}

// A popup that is closing no longer counts here, so a promise made by its play button through
// PlayOnceReady outlives the closing.
static bool IsPopupOpen() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    return popups && popups->CurrentPopup() && !popups->CurrentPopup()->IsClosing();
}

void HomeScreen::Update(float) {
    if (!TabMenu() || !TabMenu()->IsInitialised()) return;
    announcer->Update();
    if (!LevelServices::Current().IsPlayingSideMap() && BootFlowCompleted() && !announcer->IsBusy() && isEnabled
        && !IsCovered())
        services->Tell(&IHomeListener::UpdateEventStates);
    // These come last, so that an error in them can't keep the menu locked.
    playerHud.FollowPage();
    medallionController->Update();
}

void HomeScreen::LateUpdate(float seconds) {
    EagerButton& button = playButton->Button();
    // The play button follows the lock on the menu, except that it stays interactable throughout
    // while FTUEActive is set.
    const bool isFirstHour = Owner && Owner->FTUEActive;
    button.interactable = !LockTabMenuScrolling() || isFirstHour;
    // Who taps while home still hands out what he has won gets his level after that, unless something else comes up or
    // he taps elsewhere.
    const Ref<ITutorials> lessons = LevelServices::Current().tutorials;
    // A touch counts only in the frame in which it begins, so a finger still resting on the screen
    // doesn't break the promise.
    const bool isTouched = std::ranges::count(Engine::Current().input.touches, TouchPhase::Began, &Touch::phase) > 0;
    if (isTouched || IsPopupOpen() || isFirstHour || (lessons && lessons->IsPlaying())) {
        button.Forget();
        promisedLevel.reset();
    }
    button.PressIfWanted(seconds);
    // While this token is awaited, HomeAnnouncer::MaySpeak is false, so news can't get in between.
    // It is dropped before the press, so the level is asked for once.
    if (promisedLevel && services->TakesPresses()) {
        promisedLevel.reset();
        OnPlayButtonPressed();
    }
}

// ---- Sequences of steps ----

void HomeScreen::BuildEndOfContentEndedFlow() {
    playButton->PlayButtonLabel().OnThemeChanged();
    // The step gets a longer pause than the boot flow: with the default of 0.5 it is 1.5.
    announcer->RunStep(HomeFlowTypes::eEndVIPLeague, bootFlowTimeout + 1);
}

void HomeScreen::OnPositiveBreak(InterstitialBreaks moment) {
    if (announcer->IsBusy()) return;  // a new sequence would drop the steps that are still to come
    playButton->PlayButtonLabel().OnThemeChanged();
    std::shared_ptr<Flow> ad = services->makeAdFlow ? services->makeAdFlow(moment) : nullptr;
    if (ad) announcer->RunAd(std::move(ad));
}

bool HomeScreen::LockTabMenuScrolling() const {
    return announcer->IsBusy() || !BootFlowCompleted() || services->IsPerformingDailyEventCeremony();
}

// ---- Questions and buttons ----

Ref<TabMenuScreen> HomeScreen::TabMenu() const { return dynamic_cast<TabMenuScreen*>(Owner.Get()); }

bool HomeScreen::TakesFreePresses() const {
    const Ref<ITutorials> lessons = LevelServices::Current().tutorials;
    return BootFlowCompleted() && TabMenu() && TabMenu()->TakesPresses() && !(lessons && lessons->IsPlaying());
}

void HomeScreen::OnPlayButtonPressed() {
    if (auto menu = TabMenu()) menu->OnPlayButtonPressed();
}

void HomeScreen::PlayOnceReady() { promisedLevel = services->attention.Await(); }

void HomeScreen::OnEditProfilePressed() {
    if (!TabMenu() || !TabMenu()->TakesPresses() || !services->createProfilePopup) return;
    if (services->IsShowingDialogue() && !Owner->FTUEActive) return;
    CurrentScene().PopupManager->Open(services->createProfilePopup());
}

// The dialogue isn't played here. It waits until Focused sees the player come back to the home
// page; a second call before that replaces it.
void HomeScreen::OpenRecipe(const std::string& dishId, std::string dialogueId) {
    dialogueToPlayAfterRecipe = std::move(dialogueId);
    Owner->AutoScrollToTab(TabIconType::RecipeBook, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
    if (auto book = Owner->GetTabByType(TabIconType::RecipeBook).As<RecipeBookTab>()) book->ShowRecipe(dishId);
}

void HomeScreen::Focused(FocusState state) {
    // IsFocused still gives the old state here, so this must stay ahead of Tab::Focused. The first
    // focus of a visit doesn't count as a return: the lines below run only after the page has lost
    // the focus once.
    hasBeenUnfocused |= IsFocused() && state == FocusState::eNoFocus;
    Tab::Focused(state);
    if (!IsFocused() || !hasBeenUnfocused) return;
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic("ReturnToHomeScreen", player.ReachedLevel());
    // The exchange empties the field, so the dialogue plays on one return only; without a mascot
    // it is dropped rather than kept.
    std::string dialogue = std::exchange(dialogueToPlayAfterRecipe, "");
    if (!dialogue.empty() && services->mascot) services->mascot->ShowDialogue(dialogue, /*withAnimations=*/true, 0);
}

// ---- The portrait and the experience bar ----

void HomeScreen::PlayerHudAnimateIn() {
    playerHud.AnimateIn();
    OnPlayerHudAnimateIn.Raise();
}

void HomeScreen::PlayerHudAnimateOut(float normalisedTime) {
    playerHud.AnimateOut(normalisedTime);
    OnPlayerHudAnimateOut.Raise();
}

Routine HomeScreen::PlayerHudAnimateInAfterDialogue() {
    // The explicit object parameter is taken by value, so the coroutine's frame keeps its own copy
    // of the lambda and of the captured this. With an ordinary lambda the closure would be gone
    // once this statement ends, while the coroutine may still be waiting.
    return StartRoutine([this](this auto) -> Routine {
        co_await playerHud.WaitAfterDialogue();
        // Something else may have brought the portrait in during the wait; then neither the
        // animation nor OnPlayerHudAnimateIn is repeated.
        if (!playerHud.IsIn()) PlayerHudAnimateIn();
    }());
}

void HomeScreen::SetPlayerProfileStatus(bool isShown) {
    playerProfile->SetActive(isShown);
    ShowMiddleContent(isShown);
}

void HomeScreen::ShowMascot(bool isShown) {
    if (auto layer = mascotLayer->Get<HideableUIElement>()) isShown ? layer->ShowElement() : layer->HideElement();
}

void HomeScreen::Describe(Fields& fields) {
    Tab::Describe(fields);
    fields("flowOrder", flowOrder);
    fields("bootFlowTimeout", bootFlowTimeout);
    fields("playButton", playButton).Required();
    fields("environments", environments).Required();
    fields("topLeftColumn", topLeftColumn).Required();
    fields("middleColumn", middleColumn).Required();
    fields("rightColumn", rightColumn).Required();
    fields("bottomLeftColumn", bottomLeftColumn).Required();
    fields("middleContent", middleContent).Required();
    fields("playerProfile", playerProfile).Required();
    fields("mascotLayer", mascotLayer).Required();
    fields("kitchenTasks", kitchenTasks).Required();
    playerHud.Describe(fields);
    fields.Operation("OnPlayButtonPressed", &HomeScreen::OnPlayButtonPressed).Required();
}
