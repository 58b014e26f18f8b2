#include "HomeScreen.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/effects/HideableUIElement.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/home/pages/RecipeBookTab.h"
#include "game/level/LevelServices.h"
#include "game/menu/steps/GeneralFlows.h"
#include "game/save/models/player/PlayerBehaviour.h"

static constexpr int popupsOnAVisit = 3;  // that the player has not asked for; others wait, except for prizes

// ---- Setting up ----

void HomeScreen::Created() {
    services = &HomeServices::Current();
    services->screen = this;
    MenuServices::Current().homeScreen = this;
    medallionController.emplace(MedallionController::Columns{topLeftColumn, rightColumn, middleColumn}, *services);
}

void HomeScreen::Setup() {
    FTUEState state = services->RefreshFTUEState();
    if (state < FTUEState::eKitchenCustomizationIntroPlayed) ShowMiddleContent(false);
    if (state == FTUEState::eFTUEKitchenMigration) ShowBottomLeftContent(false);
    Guard("the home page's backdrop", [&] { environments->InitializeEnvironment(); });
    for (const MedallionRow& row : services->medallions) Guard(row.screen.c_str(), [&] { AddMedallion(row); });

    bool isOnlyASample = !MainMenu().MainMenuSceneController;
    if (isOnlyASample) return void(bootFlowCompleted = true);
    if (!LevelServices::Current().IsPlayingSideMap()) BuildBootFlow();
    Project().TransitionService->ShowingSceneEvent.Add(this, [this](std::string) { OnShowingScene(); });
    if (auto& popups = CurrentScene().PopupManager)
        popups->OnPopupLaunchedEvent.Add(this, &HomeScreen::OnPopupLaunched);
    Project().Player->RequestWriteProgressSaveDataToExternal("Player");
}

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

void HomeScreen::Update(float) {
    if (!TabMenu() || !TabMenu()->IsInitialised()) return;
    if (shouldStartFlowSequence && !Project().TransitionService->IsTransitioning() && !services->IsFurnishing()) {
        shouldStartFlowSequence = false;
        flowSequence->Start([this] { OnBootFlowComplete(); });
    }
    const bool isCovered = CurrentScene().PopupManager && CurrentScene().PopupManager->HasPopupQueued();
    if (!LevelServices::Current().IsPlayingSideMap() && bootFlowCompleted && !lockedByBootFlow && isEnabled
        && !isCovered)
        services->Tell(&IHomeListener::UpdateEventStates);
    // These come last, so that an error in them can't keep the menu locked.
    FollowPagerWithHud();
    medallionController->Update();
}

void HomeScreen::LateUpdate(float) {
    playButton->Button().interactable = !LockTabMenuScrolling() || (Owner && Owner->FTUEActive);
}

// ---- Sequences of steps ----

FlowSequence& HomeScreen::NewSequence() {
    lockedByBootFlow = true;
    shouldStartFlowSequence = false;
    flowSequence = std::make_unique<FlowSequence>();
    flowSequence->isPlayerBusy = [this] {
        return Owner->FTUEActive || services->IsFurnishing() || services->IsPerformingDailyEventCeremony();
    };
    return *flowSequence;
}

void HomeScreen::BuildBootFlow(const std::vector<HomeFlowTypes>& order) {
    bootFlowCompleted = false;
    FlowSequence& sequence = NewSequence();
    sequence.AddFlow([&] { return std::make_shared<TimeOutFlow>(bootFlowTimeout); });
    for (HomeFlowTypes type : order) {
        services->steps.AddTo(sequence, type, *this);
        if (type != HomeFlowTypes::eProcessUnredeemedRewards) continue;
        sequence.AddFlow([&] {
            return std::make_shared<SingleActionFlow>([this] {
                if (services->league) services->league->ResetHidden();
            });
        });
    }
    shouldStartFlowSequence = true;
}

void HomeScreen::StopSteps() {
    bootFlowCompleted = false;
    NewSequence();
}

void HomeScreen::OnBootFlowComplete() {
    lockedByBootFlow = false;
    services->Tell(&IHomeListener::OnBootFlowComplete);
    bootFlowCompleted = true;
}

void HomeScreen::BuildEndOfContentEndedFlow() {
    playButton->PlayButtonLabel().OnThemeChanged();
    FlowSequence& sequence = NewSequence();
    sequence.AddFlow([&] { return std::make_shared<TimeOutFlow>(bootFlowTimeout + 1); });
    services->steps.AddTo(sequence, HomeFlowTypes::eEndVIPLeague, *this);
    flowSequence->Start([this] { OnBootFlowComplete(); });
}

void HomeScreen::OnPositiveBreak(InterstitialBreaks moment) {
    if (lockedByBootFlow) return;  // a new sequence would drop the steps that are still to come
    playButton->PlayButtonLabel().OnThemeChanged();
    std::shared_ptr<Flow> ad = services->makeAdFlow ? services->makeAdFlow(moment) : nullptr;
    if (!ad) return;
    NewSequence().AddFlow([&] { return ad; });
    flowSequence->Start([this] { lockedByBootFlow = false; });
}

bool HomeScreen::LockTabMenuScrolling() const {
    return lockedByBootFlow || !bootFlowCompleted || services->IsPerformingDailyEventCeremony();
}

// ---- Questions and buttons ----

Ref<TabMenuScreen> HomeScreen::TabMenu() const { return dynamic_cast<TabMenuScreen*>(Owner.Get()); }

bool HomeScreen::IsQuiet() const {
    const bool isStepAsking = lockedByBootFlow && !Owner->FTUEActive;
    const Ref<CollectionManager> flights = CurrentScene().CollectionManager;
    const bool isAtRest =
        !Project().TransitionService->IsTransitioning() && Owner->ArePopupsAllowed() && (!flights || flights->IsIdle());
    return (isStepAsking || isAtRest) && !services->IsFurnishing();
}

bool HomeScreen::CanAutoShowPopup() const { return popupsOpenedByItself < popupsOnAVisit && IsQuiet(); }

void HomeScreen::TellThatHomeIsIdle() {
    auto tell = [this](bool (HomeScreen::*mayOpen)() const, void (IHomeListener::*what)()) {
        for (std::size_t i = 0; i < services->listeners.size() && (this->*mayOpen)(); ++i)
            if (Ref<IHomeListener> listener = services->listeners[i])
                Guard("a listener to the home screen", [&] { (listener.Get()->*what)(); });
    };
    tell(&HomeScreen::IsQuiet, &IHomeListener::OnPrizesDue);
    isTellingListeners = true;  // what opens now counts
    tell(&HomeScreen::CanAutoShowPopup, &IHomeListener::OnHomeIdle);
    isTellingListeners = false;
}

// Also when a popup is put into the queue, and again when it leaves that.
void HomeScreen::OnPopupLaunched() {
    Ref<AbstractPopupController> opened = CurrentScene().PopupManager->CurrentPopup();
    if ((lockedByBootFlow || isTellingListeners) && std::exchange(lastOpenedByItself, opened) != opened)
        ++popupsOpenedByItself;
}

bool HomeScreen::IsBusyExcludingRecipeBook() const { return TabMenu() && TabMenu()->IsBusyExcludingRecipeBook(); }

void HomeScreen::OnPlayButtonPressed() {
    if (auto menu = TabMenu()) menu->OnPlayButtonPressed();
}

void HomeScreen::OnEditProfilePressed() {
    if (!TabMenu() || !TabMenu()->TakesPresses() || !services->createProfilePopup) return;
    if (services->IsShowingDialogue() && !Owner->FTUEActive) return;
    CurrentScene().PopupManager->LaunchPopup(services->createProfilePopup());
}

void HomeScreen::OpenRecipe(const std::string& dishId, std::string dialogueId) {
    dialogueToPlayAfterRecipe = std::move(dialogueId);
    Owner->AutoScrollToTab(TabIconType::RecipeBook, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
    if (auto book = Owner->GetTabByType(TabIconType::RecipeBook).As<RecipeBookTab>()) book->ShowRecipe(dishId);
}

void HomeScreen::Focused(FocusState state) {
    hasBeenUnfocused |= IsFocused() && state == FocusState::eNoFocus;
    Tab::Focused(state);
    if (!IsFocused() || !hasBeenUnfocused) return;
    Player& player = *Project().Player;
    player.Model<PlayerBehaviour>()->TryFireFTUEAnalytic("ReturnToHomeScreen", player.ReachedLevel());
    std::string dialogue = std::exchange(dialogueToPlayAfterRecipe, "");
    if (!dialogue.empty() && services->mascot) services->mascot->ShowDialogue(dialogue, /*withAnimations=*/true, 0);
}

// ---- The portrait and the experience bar ----

void HomeScreen::FollowPagerWithHud() {
    if (!canUpdateTopUI || BlockTopUiManualAnimation || !profileRoundAnimator->IsActive()) return;
    float distance = std::abs(Object().x + Object().Parent()->x);
    float gone = (distance - topHudScrollTolerance) / (topHudScrollMaxDistance - topHudScrollTolerance);
    if (profileRoundAnimator->CurrentState() != profileRoundEnterAnim)
        profileRoundAnimator->Play(profileRoundEnterAnim);
    profileRoundAnimator->speed = 0;
    profileRoundAnimator->SetTime(std::clamp(1 - gone, 0.0f, 1.0f)
                                  * profileRoundAnimator->Find(profileRoundEnterAnim)->length);
}

void HomeScreen::PlayerHudAnimateIn() {
    topUIin = true;
    canUpdateTopUI = false;
    profileRoundAnimator->speed = 1;
    profileRoundAnimator->Play(profileRoundEnterAnim);
    unlockRoutine.Stop();
    unlockRoutine = StartRoutine(LetHudFollowPagerSoon());
    OnPlayerHudAnimateIn.Raise();
}

Routine HomeScreen::LetHudFollowPagerSoon() {
    co_await Seconds(0.2f);
    canUpdateTopUI = true;
}

void HomeScreen::PlayerHudAnimateOut(float normalisedTime) {
    topUIin = canUpdateTopUI = false;
    unlockRoutine.Stop();
    profileRoundAnimator->speed = 1;
    profileRoundAnimator->PlayFrom(profileRoundExitAnim, normalisedTime);
    OnPlayerHudAnimateOut.Raise();
}

Routine HomeScreen::PlayerHudAnimateInAfterDialogue() {
    return StartRoutine([this](this auto) -> Routine {
        co_await Seconds(hudDelayAfterDialogue);
        if (!topUIin) PlayerHudAnimateIn();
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
    fields("profileRoundAnimator", profileRoundAnimator).Required();
    fields("profileRoundEnterAnim", profileRoundEnterAnim);
    fields("profileRoundExitAnim", profileRoundExitAnim);
    fields("hudDelayAfterDialogue", hudDelayAfterDialogue);
    fields("topHudScrollMaxDistance", topHudScrollMaxDistance);
    fields("topHudScrollTolerance", topHudScrollTolerance);
    fields.Operation("OnPlayButtonPressed", &HomeScreen::OnPlayButtonPressed).Required();
}
