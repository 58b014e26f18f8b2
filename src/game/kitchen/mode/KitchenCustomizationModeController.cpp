/*
 * Runs the furnishing mode as a small state machine of eNone, eCustomization and eViewing. Enter
 * and Leave lead in and out, and SetMode passes a change on to the controls and the pager. What
 * needs the kitchen in sight goes through WhenKitchenShows, which holds it back while the league's
 * curtain closes. Leave starts GoHome, which runs the way back and then the queued exit actions.
 * returnToTasks, set on the way in, decides whether a closing drawer ends the mode as well.
 */
#include "KitchenCustomizationModeController.h"

#include "engine/Animator.h"
#include "game/framework/Refs.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/framework/effects/FadeableUIElement.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/room/CustomizationModeButton.h"
#include "game/kitchen/room/CustomizeCategoryButton.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/save/models/FTUEModel.h"

void KitchenCustomizationModeController::Created() {
    kitchen = KitchenCustomizationController::Find();
    // The way back is built on the kitchen, so the kitchen has to be found first.
    wayBack.emplace(*kitchen);
    home = &HomeServices::Current();
    home->furnishing = this;
    kitchen->mode = this;
    drawer->closed.Add(this, &KitchenCustomizationModeController::OnDrawerClosed);
}

// Where the player has bought a task and then chosen no look, the slot would stay shabby.
void KitchenCustomizationModeController::Started() {
    if (kitchen->CheckForDirtyOptions()) kitchen->OnDebugForceVisualUpdate.Raise();
}

void KitchenCustomizationModeController::Destroyed() {
    // When the scene is torn down, the kitchen may have gone before this component.
    if (kitchen) kitchen->inScene.ResetCategoryButtonsCollection();
}

IMenuPager& KitchenCustomizationModeController::Pager() const { return home->screen->Pager(); }

// ---- In ----

void KitchenCustomizationModeController::EnterExitCustomizationMode(int navigationIndex, const std::string& context,
                                                                    bool calledFromExitButton) {
    // Viewing does not count as being in here: a call during eViewing goes to Enter and so back to
    // furnishing, not home.
    if (mode == CustomizationMode::eCustomization)
        Leave(navigationIndex, calledFromExitButton);
    else
        Enter(navigationIndex, context);
}

void KitchenCustomizationModeController::EnterExitCustomizationModeWithTaskReturn(int navigationIndex,
                                                                                  const std::string& context,
                                                                                  bool newReturnToTasks) {
    // Set before Enter, because TryPlayTutorial reads it there and plays no tutorial for a player
    // who came from the tasks. Unlike the toggle above, this never leaves the mode.
    returnToTasks = newReturnToTasks;
    Enter(navigationIndex, context);
}

// What the last way back has not shown is shown by the next.
void KitchenCustomizationModeController::Enter(int navigationIndex, const std::string& context) {
    // A GoHome still under way would hide the top panel and tell the kitchen that the mode has
    // ended, in the middle of the new stay. Its exit actions stay queued for the next way out.
    leaving.Stop();
    busy = HomeServices::Current().attention.Take("the kitchen");
    Pager().SnapToTabActive = true;
    topPanelRoot->SetActive(true);
    // Coming back from viewing, the panel is already in place, so its entrance is not played
    // again. SetActive is needed even then, because pan mode hides the panel.
    if (mode == CustomizationMode::eNone) topPanelRoot->Get<Animator>()->Play("TopMenuIn");
    SetMode(CustomizationMode::eCustomization);
    if (home->mascot) home->mascot->SpeechFadeOut();

    // Without a league, or when it has nothing to close, this is false and what follows runs at
    // once. Otherwise the callback opens the way, provided that this component still exists.
    isCurtainClosing = home->league && home->league->MakeWayForKitchen([self = Ref(this)] {
        if (!self) return;
        self->isCurtainClosing = self->BackButtonBlocked = false;
        // The flag is cleared and the queue emptied before the actions run. One that calls
        // WhenKitchenShows then acts at once, and one that leads to Leave, which clears the queue,
        // does not disturb this loop.
        for (auto& action : std::exchange(self->whenKitchenShows, {})) action();
    });
    BackButtonBlocked = isCurtainClosing;
    // First in the queue, so that a drawer asked for after Enter opens when the scroll to its page
    // has begun.
    WhenKitchenShows([this, navigationIndex] { ScrollTo(navigationIndex); });
    kitchen->OnEnterCustomizationMode();
    if (!context.empty()) Fire(CustomKitchenInteractionSignal{context});
    TryPlayTutorial();
}

// Where the league's scenery hides the kitchen, its curtain has to close first.
void KitchenCustomizationModeController::WhenKitchenShows(std::function<void()> action) {
    if (!isCurtainClosing) return action();
    // The mode is looked at again when the curtain has closed: if the player is only viewing by
    // then, the action is dropped.
    whenKitchenShows.push_back([this, action = std::move(action)] {
        if (mode == CustomizationMode::eCustomization) action();
    });
}

void KitchenCustomizationModeController::SetMode(CustomizationMode newMode) {
    // The mode has to change first, since ShowControls reads it.
    mode = newMode;
    ShowControls();
    Pager().OnKitchenCustomizationModeChanged(mode);
}

void KitchenCustomizationModeController::ShowControls() {
    // An open drawer hides the way out, the view button and the dots. While viewing, only
    // exitViewMode remains; at eNone none of the four is shown. The drawer's state is read just
    // here, so whoever opens or closes it has to call this again.
    const bool isFree = mode == CustomizationMode::eCustomization && !drawer->IsOpen();
    for (auto& control : {exitModeButton, enterViewMode, dotPanelRoot}) FadeableUIElement::Fade(*control, isFree);
    FadeableUIElement::Fade(*exitViewMode, mode == CustomizationMode::eViewing);
}

void KitchenCustomizationModeController::ScrollTo(int page) {
    IMenuPager& pager = Pager();
    pager.HideTabScreens = pager.AllowTabButtonsDuringTutorial = true;
    pager.AutoScrollToTab(page, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
    // Permission for the tab buttons is given around this one scroll and taken back, so that it
    // does not last into the tutorial.
    pager.AllowTabButtonsDuringTutorial = false;
}

// Whatever tutorial ends first, the player then knows his way about.
void KitchenCustomizationModeController::TryPlayTutorial() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    if (!tutorials || returnToTasks || Project().Player->Model<FTUEModel>()->KitchenCustomizationTutorialPlayed) return;
    // Removed before it is added, so that entering several times before a tutorial ends leaves one
    // handler, not several.
    tutorials->onTutorialComplete.Remove(this, &KitchenCustomizationModeController::OnTutorialComplete);
    tutorials->onTutorialComplete.Add(this, &KitchenCustomizationModeController::OnTutorialComplete);
    tutorials->TryPlayTutorial(TutorialIdentifiers::KitchenCustomizationTutorial);
}

void KitchenCustomizationModeController::OnTutorialComplete() {
    Project().Player->Model<FTUEModel>()->KitchenCustomizationTutorialPlayed = true;
}

void KitchenCustomizationModeController::GoToKitchenFromTaskUnlock(KitchenCustomizationCategoriesEnum category,
                                                                   const std::string& optionId) {
    // From the home screen the mode ends again with the drawer, as returnToTasks is then true.
    // From viewing it is false, so the player stays in the kitchen. When already furnishing, the
    // flag keeps its value.
    if (mode != CustomizationMode::eCustomization)
        EnterExitCustomizationModeWithTaskReturn(kitchen->inScene.GetCategoryIndex(category), "Task Unlock",
                                                 mode == CustomizationMode::eNone);
    // The action may run after this call has returned, hence the copies of category and optionId.
    WhenKitchenShows([=, this] { OpenOptionDrawer(category, optionId); });
}

void KitchenCustomizationModeController::ShowKitchenTheme(const std::string& themeId, bool newReturnToTasks) {
    TryCloseKitchenSetsHubPopup();
    if (mode == CustomizationMode::eNone)
        EnterExitCustomizationModeWithTaskReturn(CentreTab, "Set Hub: Set Viewed", newReturnToTasks);
    WhenKitchenShows([=, this] { OpenOptionDrawerForTheme(themeId); });
}

// ---- Out ----

void KitchenCustomizationModeController::Leave(int navigationIndex, bool calledFromExitButton) {
    constexpr float pause = 0.5f, pauseBeforeFocusedLine = 1, curtainTime = 4.25f;
    // A second call on the way out does nothing, so GoHome is not started twice.
    if (mode == CustomizationMode::eNone) return;
    drawer->CloseAtOnce();
    returnToTasks = BackButtonBlocked = isCurtainClosing = false;
    // What still waited for the curtain belonged to this stay and must not run in a later one.
    whenKitchenShows.clear();
    Pager().SnapToTabActive = true;
    topPanelRoot->Get<Animator>()->Play("TopMenuOut");
    SetMode(CustomizationMode::eNone);
    kitchen->inScene.ShowHideCategoryButtons(false);
    ScrollTo(navigationIndex);
    // Where the league takes its place again, the button into the mode is blocked for curtainTime,
    // so the player cannot turn round while the scenery moves.
    if (home->league && home->league->ReturnAfterKitchen())
        if (auto button = home->screen->Find<CustomizationModeButton>()) button->StartBlock(curtainTime);
    // The exit button gives the short pause of 0.5 seconds in any case. Other ways out wait 1
    // second if the mascot's scheduled line is a focused one.
    const bool hasFocusedLine =
        !calledFromExitButton && home->mascot && home->mascot->IsFocusedDialogue(wayBack->dialogueToPlay);
    leaving = StartRoutine(GoHome(hasFocusedLine ? pauseBeforeFocusedLine : pause));
}

Routine KitchenCustomizationModeController::GoHome(float delay) {
    // The top panel is switched off only after this pause, which leaves its TopMenuOut time to
    // play.
    co_await Seconds(delay);
    scrollLocked = false;
    topPanelRoot->SetActive(false);
    kitchen->OnExitCustomizationMode();
    co_await wayBack->Run();
    // PopupQueued reads this routine, so it is cleared before the event below; otherwise a
    // listener that opens the tasks would be refused.
    leaving = {};  // nothing is queued any more
    // The menu's attention is given back unless the mode is on again, in which case the new stay
    // still needs it.
    if (!IsCustomizing()) busy.reset();
    KitchenSetCompleteFlowEnded.Raise();
    if (IsCustomizing()) co_return;  // again: who waits for the end of it goes on waiting
    // The list is emptied before it is run, so an action registered by one of these waits for the
    // next way out.
    for (auto& action : std::exchange(exitActions, {})) Guard("after furnishing", action);
}

void KitchenCustomizationModeController::ExitCustomizationButtonPressed() {
    Leave(Pager().IndexOf(TabIconType::Kitchen), /*calledFromExitButton=*/true);
}

void KitchenCustomizationModeController::RegisterOpenTasksPopupOnExit() {
    RegisterFlowExitAction([this] {
        // Asked at the time of leaving, not of registering, since the way back may have revealed
        // the next set by then. With a current set and no ceremony due, the popup stays closed;
        // without a set, or with a ceremony still to come, it opens.
        const bool hasHomeRevealedNextSet = kitchen->GetCurrentTasksSet() && !kitchen->CanShowNewSetCeremony();
        if (!hasHomeRevealedNextSet) OpenTasksPopup("Returning From Set Complete", /*launchInstantly=*/false);
    });
}

// ---- Looking round ----

void KitchenCustomizationModeController::EnterViewMode() {
    if (mode != CustomizationMode::eCustomization || drawer->IsOpen()) return;
    SetMode(CustomizationMode::eViewing);
    kitchen->inScene.ShowHideCategoryButtons(false);
    // Without snapping, the view may rest between two pages. Enter turns it on again.
    Pager().SnapToTabActive = false;
}

void KitchenCustomizationModeController::EnterPanMode() {
    EnterViewMode();
    topPanelRoot->SetActive(false);
}

void KitchenCustomizationModeController::ExitViewingModeButtonPressed() {
    // The empty context keeps Enter from firing the interaction signal, and the page stays the one
    // the player has reached.
    if (mode == CustomizationMode::eViewing) Enter(Pager().TabIndex(), "");
}

void KitchenCustomizationModeController::OnEscapePressed() {
    // A scroll in progress swallows the key, except while viewing, where the player may still be
    // moving when he wants to go back.
    if (BackButtonBlocked || (Pager().ScrollActive() && mode != CustomizationMode::eViewing)) return;
    if (drawer->IsOpen())
        returnToTasks ? drawer->TakeSomeLook() : drawer->CancelSelection();
    else if (mode == CustomizationMode::eViewing)
        ExitViewingModeButtonPressed();
    else
        ExitCustomizationButtonPressed();
}

// ---- The drawer ----

void KitchenCustomizationModeController::OpenOptionDrawer(KitchenCustomizationCategoriesEnum category,
                                                          const std::string& itemToFocusOn) {
    // Asked here as well, because callers other than the queue can reach this in another mode.
    if (mode != CustomizationMode::eCustomization) return;
    drawer->Open(*kitchen, category, itemToFocusOn);
    // Only after Open does the drawer report itself as open, and the controls have to give way to
    // it.
    ShowControls();
}

void KitchenCustomizationModeController::OpenOptionDrawerForTheme(const std::string& themeId) {
    if (mode != CustomizationMode::eCustomization) return;
    drawer->OpenForTheme(*kitchen, themeId);
    ShowControls();
}

Routine KitchenCustomizationModeController::LeaveAfterALook() {
    constexpr float timeToAdmire = 0.6f;
    // Leave lifts this again. Until then a press of the back key cannot cut the pause short.
    BackButtonBlocked = true;
    co_await Seconds(timeToAdmire);
    // If another way out was taken during the pause, Leave has cleared the flag and there is
    // nothing left to do.
    if (returnToTasks) Leave(CentreTab, /*calledFromExitButton=*/false);
}

void KitchenCustomizationModeController::OnDrawerClosed() {
    // The slot buttons and controls are not brought back here, because the mode is about to end.
    // The rest of this method is for a player who stays.
    if (returnToTasks) return void(StartRoutine(LeaveAfterALook()));
    Pager().SnapToTabActive = true;
    ScrollTo(Pager().TabIndex());  // a finger may have left it between two pages
    kitchen->inScene.ShowHideCategoryButtons(true);
    ShowControls();
    // Raised although the mode goes on, so that whoever waits for the end of the flow need not
    // wait for the way home.
    KitchenSetCompleteFlowEnded.Raise();
}

// ---- Popups ----

void KitchenCustomizationModeController::Open(Ref<AbstractPopupController> popup, bool launchInstantly) const {
    if (popup) CurrentScene().PopupManager->LaunchPopup(popup, launchInstantly, /*replaceCurrent=*/false);
}

void KitchenCustomizationModeController::OpenTasksPopup(const std::string& context, bool launchInstantly) {
    if (kitchen->createTasksPopup) Open(kitchen->createTasksPopup(context), launchInstantly);
}

void KitchenCustomizationModeController::OnOpenTaskButtonPressed() {
    // While the way back still has a popup to show, a press is ignored, even during the two
    // lessons that otherwise let it through.
    if ((Pager().TakesPresses() || IsTaughtToBuy()) && !PopupQueued())
        OpenTasksPopup("Task Button Pressed", /*launchInstantly=*/false);
}

// Then the button works although the menu is busy.
bool KitchenCustomizationModeController::IsTaughtToBuy() const {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    const std::string lesson = tutorials ? tutorials->PlayingTutorial() : "";
    return lesson == TutorialIdentifiers::CabinetCustomization || lesson == TutorialIdentifiers::CounterCustomization;
}

void KitchenCustomizationModeController::KitchenSetsHubButtonPressed(const std::string& themeId) {
    // A hub that is still open keeps a second press from stacking another on top of it.
    if (mode != CustomizationMode::eCustomization || !kitchen->createSetsHubPopup || setHubPopup) return;
    setHubPopup = kitchen->createSetsHubPopup(themeId);
    Open(setHubPopup, /*launchInstantly=*/true);
}

void KitchenCustomizationModeController::TryCloseKitchenSetsHubPopup() {
    if (setHubPopup) setHubPopup->OnCloseButtonPressed();
}

// ---- For the menu ----

void KitchenCustomizationModeController::MainMenuTabChanged(int index) {
    if (mode == CustomizationMode::eNone) return;
    // The dots begin at page 1: with three of them, pages 1, 2 and 3 light dots 0, 1 and 2, while
    // page 0 lights the first and page 4 the last. There has to be at least one dot, or the bounds
    // of the clamp would cross.
    const int lit = std::clamp(index - 1, 0, int(activeTabDots.size()) - 1);
    for (int i = 0; i < int(activeTabDots.size()); ++i) activeTabDots[i]->SetActive(i == lit);
}

void KitchenCustomizationModeController::OnSnapBegan() {
    // Buttons hidden for a scroll return as soon as the pager settles, but not behind an open
    // drawer or while a script has locked scrolling.
    if (mode == CustomizationMode::eCustomization && !ScrollBlocked()) kitchen->inScene.ShowHideCategoryButtons(true);
}

void KitchenCustomizationModeController::ResetCategoryButtonsCollection() {
    kitchen->inScene.ResetCategoryButtonsCollection();
}

void KitchenCustomizationModeController::RegisterButtons(const std::vector<Ref<SceneObject>>& categoryButtons) {
    // Objects on the pages that carry no such button are passed over.
    for (auto& object : categoryButtons)
        if (auto button = object->Get<CustomizeCategoryButton>()) button->RegisterButtonInController(*kitchen);
}

void KitchenCustomizationModeController::RegisterHubButton() {
    // The hub button is the one optional field in Describe, so a scene without it is valid.
    if (auto button = kitchenSetsHubButton ? kitchenSetsHubButton->Get<CustomizeCategoryButton>() : nullptr)
        button->RegisterButtonInController(*kitchen);
}

void KitchenCustomizationModeController::Describe(Fields& fields) {
    fields("drawer", drawer).Required();
    fields("topPanelRoot", topPanelRoot).Required();
    fields("exitModeButton", exitModeButton).Required();
    fields("enterViewMode", enterViewMode).Required();
    fields("exitViewMode", exitViewMode).Required();
    fields("dotPanelRoot", dotPanelRoot).Required();
    fields("kitchenSetsHubButton", kitchenSetsHubButton);
    fields("activeTabDots", activeTabDots).Required();
    fields
        .Operation("ExitCustomizationButtonPressed",
                   &KitchenCustomizationModeController::ExitCustomizationButtonPressed)
        .Required();
    fields.Operation("EnterViewMode", &KitchenCustomizationModeController::EnterViewMode).Required();
    fields.Operation("ExitViewingModeButtonPressed", &KitchenCustomizationModeController::ExitViewingModeButtonPressed)
        .Required();
}
