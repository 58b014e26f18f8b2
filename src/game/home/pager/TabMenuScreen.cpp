/*
 * Loads one page for each entry of tabTypes, lays them side by side and keeps one of them open.
 * Created loads the pages and Setup wires them up; after that, each Update reads the touches,
 * advances the slide and places the pages from strip.position, in that order. A released drag and
 * a requested scroll both end in Snap, whose slide passes the focus on at focusHandOver and
 * restores input when it comes to rest. tabIndex names the page that the strip is heading for, so
 * it changes when a snap begins and not when it arrives.
 */
#include "TabMenuScreen.h"

#include "TabBar.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/quality/QualityController.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/home/HomeScreen.h"
#include "game/level/LevelServices.h"

static constexpr float focusHandOver = 0.75f;  // the part of a snap after which the new page has the focus

// ---- Setting up ----

// A page whose file is damaged stays empty, so that the others keep their places.
static Ref<Tab> LoadMenuPage(const std::string& screen, SceneObject& parent) {
    Ref<SceneObject> page = LoadObject(screen, &parent);
    if (!page) page = &SceneObject::Create(screen, &parent);
    // An object that loads but carries no Tab goes the same way as a missing one and gets a plain
    // Tab. The result is thus never null, and indices in tabs match those in tabTypes.
    if (Ref<Tab> tab = page->Get<Tab>()) return tab;
    Log(LogLevel::Error, screen + " is no page of the main menu");
    page->anchor = {{0, 0}, {1, 1}};
    page->width = page->height = 0;
    return &page->Add<Tab>();
}

void TabMenuScreen::Created() {
    services = &HomeServices::Current();
    for (TabIconType type : tabTypes) {
        Ref<Tab> tab = LoadMenuPage(services->pages.Of(type).screen, *tabRoot);
        tab->TabType = type;
        tab->Owner = this;
        tab->ToggleGraphicRaycasters(false);
        // The event also comes when a page loses the focus; only the gain is passed on.
        tab->OnFocusChanged.Add(this, [this](Ref<Tab> changed) {
            if (changed->IsFocused()) OnTabFocused.Raise(changed);
        });
        if (type == TabIconType::Home) homeTabIndex = int(tabs.size());
        tabs.push_back(tab);
    }
    // With no Home among tabTypes the index is still -1, and at() throws here.
    homeScreen = tabs.at(homeTabIndex).As<HomeScreen>();
    homeScreen->Object().SetSiblingIndex(0);  // its backdrop reaches behind its neighbours
    strip.position = float(tabIndex = homeTabIndex);
    LayOutPages();
}

// Loaded by itself, as the backdrop of a sample, it has no scene activity to call Setup.
void TabMenuScreen::Started() {
    if (!IsLeaving()) Setup();
}

void TabMenuScreen::Setup() {
    if (isInitialised) return;
    // Buttons are added in the order of tabs, because the index that a press raises is used
    // directly as an index into tabs.
    for (auto& tab : tabs) bottomUIBar->AddButton(*tab, services->pages.Of(tab->TabType).makeButton());
    bottomUIBar->ScrollToTab.Add(this, &TabMenuScreen::ScrollToTab);
    settingButton->click.Add(this, &TabMenuScreen::OpenOptions);
    for (auto& tab : tabs) {
        Guard("initialising a page", [&] { services->pages.Of(tab->TabType).initialise(*tab); });
        tab->Disable();
    }
    FollowTheScene();
    // Set before the focus is handed over: until then CurrentTabType answers Unknown, even to a
    // listener of OnTabFocused.
    isInitialised = true;
    // All pages were disabled just above, so the set starts with the home page alone, and
    // HandOverFocus finds nothing to disable.
    enabledTabs = {tabIndex};
    homeScreen->Enable();
    homeScreen->ToggleGraphicRaycasters(true);
    HandOverFocus();
}

void TabMenuScreen::FollowTheScene() {
    if (auto& themes = Project().ThemeManager) {
        themes->OnThemeChangingStarted.Add(this, [this] { isThemeChanging = true; });
        themes->OnThemeChanged.Add(this, [this] { isThemeChanging = false; });
    }
    // Input to the pages ends in the moment of the launch, without waiting for the next Update.
    // RefreshInteractable gives it back once no popup is shown.
    if (auto& popups = CurrentScene().PopupManager)
        popups->OnPopupLaunchedEvent.Add(this, [this] { tabRoot->isInteractable = false; });
    Project().TransitionService->TransitionStartedEvent.Add(this, [this](std::string) { RefreshInteractable(); });
}

void TabMenuScreen::Destroyed() {
    if (isInitialised && services) services->Tell(&IHomeListener::OnMenuDestroyed);
}

// ---- Each frame ----

void TabMenuScreen::Update(float seconds) {
    if (isInitialised) {
        FollowFinger(seconds);
        Slide(seconds);
        RefreshInteractable();
        HoldAttention();
        services->Tell(&IHomeListener::UpdateInMenu);
        PreLoadPages();
    }
    // Runs before Setup too, so that the pages are already in place, and comes last so that they
    // show this frame's strip position.
    LayOutPages();
}

// On a device with room for it, the pages are full when the player comes to them.
void TabMenuScreen::PreLoadPages() {
    if (arePagesPreLoaded || !homeScreen->BootFlowCompleted() || IsLoginUnderWay()) return;
    // Set before the quality setting is read, so the decision is made once, whichever way it
    // falls.
    arePagesPreLoaded = true;
    if (!Project().QualityController->CurrentSettings().shouldPreLoadMainMenuTabs) return;
    for (auto& tab : tabs) Guard("loading a page", [&] { tab->PreLoad(); });
}

void TabMenuScreen::LateUpdate(float) {
    if (!isInitialised) return;
    if (IsOnHomeScreen()) homeScreen->TellNews();
    UpdateMascot();
}

// Called every frame and also from Snap, so that a new snap takes the attention at once. A lock
// held by the home page itself does not count as a held list.
void TabMenuScreen::HoldAttention() {
    const bool isListHeld = !IsOnDefaultTab() && tabs[tabIndex]->LockTabMenuScrolling();
    services->attention.TakeWhile(isDragged || ScrollActive() || isListHeld, paging, "a page that moves");
}

// A button that is not interactable loses the touch that it holds.  So a drag presses nothing, and neither does a
// second finger that is lifted in the frame in which the first has opened something.
void TabMenuScreen::RefreshInteractable() {
    tabRoot->isInteractable = !IsPopupShown() && !IsLeaving();
    topUIRoot->isInteractable = bottomUIBar->Object().isInteractable = !strip.IsDragging();
}

// The kitchen behind the home page has three pages of a phone's width, however wide the window is.
void TabMenuScreen::LayOutPages() {
    constexpr float widthOfKitchenPage = 1080;
    Rect page = Object().Bounds();
    strip.pageWidth = page.width;
    // With a width of 1000 and a spacing of 0.1 the pitch is 1100. At position 1.5 the root lies
    // at -1650, which puts page 1 at -550 and page 2 at 550.
    float pitch = page.width * (1 + spacing);
    tabRoot->x = -strip.position * pitch;
    Rect top = topUIRoot->Bounds(), bottom = bottomUIBar->Object().Bounds();
    // The pages get the space from the upper edge of the bottom bar to the lower edge of the top
    // bar, measured from the menu's own corner.
    Rect betweenBars = Rect::Between(Vec2{top.x, bottom.Max().y} - page.Min(), Vec2{top.Max().x, top.y} - page.Min());
    for (int i = 0; i < int(tabs.size()); ++i) {
        // The comparison is strict: at rest on page 2 its neighbours are hidden, while at 1.5 both
        // 1 and 2 are seen.
        bool isSeen =
            showsOnlyHome ? i == homeTabIndex || i == pageBesideKitchen : std::abs(float(i) - strip.position) < 1;
        tabs[i]->Object().x = float(i) * pitch;
        // In a wide window the home page is moved part of the way back, so that its backdrop
        // passes by one kitchen page per step. With a pitch of 1600 and the strip one page past
        // home, the shift is 520, and home appears at -1080 and not at -1600. A pitch of 1080 or
        // less needs no shift.
        if (showsOnlyHome && i == homeTabIndex)
            tabs[i]->Object().x += (strip.position - float(i)) * std::max(pitch - widthOfKitchenPage, 0.0f);
        tabs[i]->Object().alpha = isSeen ? 1 : 0;
        tabs[i]->Resize(betweenBars);
    }
}

void TabMenuScreen::UpdateMascot() {
    Ref<IHomeMascot> mascot = services->mascot;
    if (!mascot) return;
    mascot->SetPaused(!IsOnDefaultTab() || !services->attention.IsFree() || ForceNoAntics);
    // While the strip moves towards home the time is neither reset nor increased.
    if (!IsOnDefaultTab() || IsPopupShown())
        mascot->ResetTimeLoiteringOnHomeScreen();
    else if (!ScrollActive())
        mascot->IncreaseTimeLoiteringOnHomeScreen();
}

// ---- The finger ----

// The pager reads the touches itself, since a drag may begin on any button.
void TabMenuScreen::FollowFinger(float seconds) {
    // If dragging becomes forbidden under a finger, say because a popup opens, the strip returns
    // to the open page.
    if (strip.IsTouched() && !CanDrag()) LetGo(/*mayTurnPage=*/false);
    for (const Touch& touch : Engine::Current().input.touches) OnTouch(touch);
    if (!strip.IsTouched()) return;
    bool wasDragging = strip.IsDragging();
    // Fed every frame with the last known x, even when the finger sends no new touch. Comparing
    // the state before and after finds the one frame in which a touch becomes a drag.
    strip.Drag(fingerX, seconds, DragRange());
    if (strip.IsDragging() && !wasDragging) OnDragBegan();
}

void TabMenuScreen::OnTouch(const Touch& touch) {
    Engine& engine = Engine::Current();
    // A fraction of the window's width: 540 of 1080 gives 0.5. The lower bound of 100 keeps a
    // window without a size from dividing by zero.
    float x = touch.position.x / std::max(engine.input.screen.x, 100.0f);
    // The first finger keeps the strip until it ends or is cancelled; the check below ignores the
    // others.
    if (touch.phase == TouchPhase::Began && touch.finger >= Touch::mouse && !strip.IsTouched() && CanDrag()) {
        Ref<SceneObject> hit = engine.HitAt(engine.ToCanvas(touch.position));
        const bool isBehindDrawer = hit && services->furnishing && services->furnishing->IsBehindDrawer(*hit);
        if (hit && !isBehindDrawer && !hit->GetInParents<TabMenuScreen>()) return;  // something lies over the menu
        finger = touch.finger;
        strip.Touch(x);
    }
    if (!strip.IsTouched() || touch.finger != finger) return;
    fingerX = x;
    // Takes in the last movement before the release. A touch that is not yet a drag skips this, so
    // lifting the finger cannot turn a tap into one.
    if (touch.phase == TouchPhase::Ended && strip.IsDragging()) strip.Drag(x, 0, DragRange());
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled)
        LetGo(/*mayTurnPage=*/touch.phase == TouchPhase::Ended);
}

void TabMenuScreen::OnDragBegan() {
    isDragged = true;
    showsOnlyHome = services->IsFurnishing();
    if (auto furnishing = services->furnishing) furnishing->TryNudgeCarouselDown();
    // While furnishing, the home page keeps its input during a drag.
    if (!showsOnlyHome) SetUserInputInTabs(false);
}

void TabMenuScreen::LetGo(bool mayTurnPage) {
    bool wasTap = !strip.IsDragging();
    int target = strip.Release(tabIndex, DragRange());
    // A tap that caught the strip in the middle of a snap or a glide goes on, so that the slide
    // starts again.
    if (wasTap && !isSnapping && !isDragged) return;  // it has neither moved nor interrupted anything
    if (mayTurnPage) tabIndex = target;
    if (auto furnishing = services->furnishing) furnishing->MainMenuTabChanged(tabIndex);
    if (SnapToTabActive) return Snap(1, false);
    isSnapping = false;
    // Without snapping, the strip glides on within one page to either side of home. With
    // isSnapping off, no focus is handed over on the way.
    strip.SlideTo(strip.GlideTarget({homeTabIndex - 1, homeTabIndex + 1}), 1, false);
}

bool TabMenuScreen::CanDrag() const {
    if (!canScroll || DragScrollBlocked || IsLeaving()) return false;
    if (services->furnishing && services->furnishing->ScrollBlocked()) return false;
    // Locked pages, popups and dialogue hold back a drag only outside furnishing.
    return services->IsFurnishing() || (!IsAnyTabLocked() && !IsPopupShown() && !services->IsShowingDialogue());
}

PageStrip::Range TabMenuScreen::DragRange() const {
    // With five pages the range is 0 to 4, and 1 to 3 while furnishing.
    int margin = services->IsFurnishing() ? 1 : 0;
    return {margin, int(tabs.size()) - 1 - margin};
}

void TabMenuScreen::ResetTouch() {
    FTUEActive = false;
    if (strip.IsTouched()) LetGo(/*mayTurnPage=*/false);
}

// ---- Sliding to a page ----

static bool IsLessonPlaying() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    return tutorials && tutorials->IsPlaying();
}

void TabMenuScreen::AutoScrollToTab(TabIconType type, bool force, float timeScale, bool panning) {
    // IndexOf gives the size of tabTypes for a type that is not there, which the range check of
    // the other overload turns away.
    AutoScrollToTab(IndexOf(type), force, timeScale, panning);
}

void TabMenuScreen::AutoScrollToTab(int index, bool force, float timeScale, bool panning) {
    if (!isInitialised || index < 0 || index >= int(tabs.size())) return;
    bool isHeldBack = !canScroll || IsAnyTabLocked() || IsPopupShown() || isThemeChanging || IsLeaving();
    // Force overrides the locks and also allows a snap to the page that is already open. It does
    // not override a running lesson, which is checked separately below.
    if (!force && (index == tabIndex || isHeldBack)) return;
    if (IsLessonPlaying() && !AllowTabButtonsDuringTutorial) return;
    // The portrait stays away while the home page only passes by.
    homeScreen->playerHud.isHeld = tabIndex != homeTabIndex && index != homeTabIndex;
    const int before = std::exchange(tabIndex, index);
    const bool isInKitchen = std::exchange(showsOnlyHome, services->IsFurnishing() || HideTabScreens);
    // Nothing shows beside the kitchen in a normal scroll, or when the pan both starts and stays
    // in it. On the way into furnishing it is the page that was left: from page 3 to home at 2, it
    // is 3. On a pan outside furnishing it is the page where the pan ends.
    pageBesideKitchen = !showsOnlyHome || (isInKitchen && services->IsFurnishing()) ? -1
                        : services->IsFurnishing()                                  ? before
                                                                                    : index;
    // Any finger is dropped first, so that it does not pull against the slide.
    strip.ResetTouch();
    SetUserInputInTabs(false);
    Snap(timeScale, panning);
    if (auto furnishing = services->furnishing) furnishing->MainMenuTabChanged(tabIndex);
}

void TabMenuScreen::PanTo(int index, float seconds, bool panning) {
    // Must be set before the call, which reads it into showsOnlyHome. Slide clears it when the
    // strip comes to rest.
    HideTabScreens = true;
    AutoScrollToTab(index, /*force=*/true, seconds * strip.settings.autoScrollSpeed, panning);
}

void TabMenuScreen::Snap(float timeScale, bool panning) {
    isSnapping = true;
    strip.SlideTo(float(tabIndex), timeScale, panning);
    HoldAttention();
    // The other pages lose the focus now, but the new one gains it only in HandOverFocus. A snap
    // back to the open page leaves its focus untouched.
    for (auto& tab : tabs)
        if (tab != tabs[tabIndex]) tab->Focused(FocusState::eNoFocus);
    // A page still enabled from an interrupted snap is not enabled twice. The page being left
    // stays enabled until the focus is handed over, as it is still in view.
    if (enabledTabs.insert(tabIndex).second) tabs[tabIndex]->Enable();
    if (auto furnishing = services->furnishing) furnishing->OnSnapBegan();
}

void TabMenuScreen::Slide(float seconds) {
    if (!strip.IsSliding()) return;
    // Called again in each frame from this point to the end of the snap. The repeats disable
    // nothing and give no second focus.
    if (strip.Slide(seconds) >= focusHandOver && isSnapping) HandOverFocus();
    if (strip.IsSliding()) return;
    isDragged = HideTabScreens = homeScreen->playerHud.isHeld = false;
    showsOnlyHome = services->IsFurnishing();
    pageBesideKitchen = -1;
    // The flags are all reset before FinishSnap raises OnPanEnded, so a listener may start a new
    // scroll without having its state overwritten.
    if (std::exchange(isSnapping, false)) FinishSnap();
}

// Looks at what is enabled, not at where the snap began: a finger may have interrupted the snap before.
void TabMenuScreen::HandOverFocus() {
    // If a snap from 2 to 3 was redirected to 4, the set holds 2, 3 and 4; it becomes 4 alone, and
    // 2 and 3 are disabled.
    for (int index : std::exchange(enabledTabs, {tabIndex}))
        if (index != tabIndex) tabs[index]->Disable();
    bottomUIBar->Highlight(tabIndex);
    if (!tabs[tabIndex]->IsFocused()) tabs[tabIndex]->Focused(FocusState::eFocus);
}

void TabMenuScreen::FinishSnap() {
    SetUserInputInTabs(true);
    if (auto furnishing = services->furnishing) furnishing->OnSnapEnded();
    OnPanEnded.Raise();
}

void TabMenuScreen::TutorialOverrideScrollRoutine() {
    strip.StopSlide();
    // A slide stopped in this way does not pass through the end of Slide, so these flags are
    // cleared by hand.
    isDragged = homeScreen->playerHud.isHeld = false;
}

// ---- Questions ----

Ref<Tab> TabMenuScreen::GetTabByType(TabIconType type) const {
    auto found = std::ranges::find_if(tabs, [&](auto& tab) { return tab->TabType == type; });
    return found == tabs.end() ? nullptr : *found;
}

bool TabMenuScreen::IsCentredOnTabOfType(TabIconType type) const {
    return CurrentTabType() == type && tabs[tabIndex]->TabInteractable();
}

bool TabMenuScreen::IsOnHomeScreen() const { return IsOnDefaultTab() && !LevelServices::Current().IsPlayingSideMap(); }

bool TabMenuScreen::IsAnyTabLocked() const {
    return std::ranges::any_of(tabs, [](auto& tab) { return tab->LockTabMenuScrolling(); });
}

bool TabMenuScreen::IsPopupShown() const {
    auto& popups = CurrentScene().PopupManager;
    // A scene without a PopupManager counts as one with no popup.
    return popups && popups->CurrentPopup();
}

bool TabMenuScreen::IsLeaving() const { return Project().TransitionService->IsTransitioning(); }

// ---- Buttons and bars ----

bool TabMenuScreen::TakesPresses() const {
    const bool isAtRest = !isDragged && !ScrollActive() && !IsAnyTabLocked();
    const bool isBehindCurtain = isThemeChanging || Project().ThemeManager->IsCurtainMoving();
    // FTUEActive stands in only for the strip being at rest. Popups, transitions and a theme's
    // curtain still refuse the press.
    return isInitialised && !IsPopupShown() && !IsLeaving() && !isBehindCurtain && (FTUEActive || isAtRest);
}

void TabMenuScreen::OnPlayButtonPressed() {
    if (TakesPresses() && !(services->furnishing && services->furnishing->PopupQueued())) OnPlayLevelSelected.Raise();
}

void TabMenuScreen::OpenOptions() {
    if (!TakesPresses() || !services->createSettingsPopup) return;
    if (IsLessonPlaying() && !AllowSettingsButtonDuringTutorial) return;
    // FTUEActive lifts the hold of a dialogue, but not that of a lesson, which has its own switch
    // above.
    if (services->IsShowingDialogue() && !FTUEActive) return;
    CurrentScene().PopupManager->Open(services->createSettingsPopup());
}

void TabMenuScreen::SetUserInputInTabs(bool isOn) {
    // While only the home page shows, it is the one to get the input, even if tabIndex points
    // elsewhere.
    Ref<Tab> seen = tabs[showsOnlyHome ? homeTabIndex : tabIndex];
    for (auto& tab : tabs) tab->ToggleGraphicRaycasters(isOn && tab == seen);
}

void TabMenuScreen::SetTabBarIconsState(bool areShown) { bottomUIBar->SetTabBarIconsState(areShown); }

void TabMenuScreen::ToggleBottomUI(bool isShown) {
    bottomUIBar->Object().SetActive(isShown);
    BottomStretchBuffer->SetActive(isShown);
}

void TabMenuScreen::OnKitchenCustomizationModeChanged(CustomizationMode mode) {
    for (auto& tab : tabs)
        if (auto responder = tab.As<IKitchenCustomizationModeResponder>())
            responder->OnKitchenCustomizationModeChanged(mode);
}

void TabMenuScreen::Describe(Fields& fields) {
    strip.settings.Describe(fields);
    fields("tabTypes", tabTypes).Required();
    fields("spacing", spacing);
    fields("tabRoot", tabRoot).Required();
    fields("topUIRoot", topUIRoot).Required();
    fields("bottomUIBar", bottomUIBar).Required();
    fields("BottomStretchBuffer", BottomStretchBuffer).Required();
    fields("TopStretchBuffer", TopStretchBuffer).Required();
    fields("settingButton", settingButton).Required();
}
