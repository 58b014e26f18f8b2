/*
 * Turns the home page into the side map and back. Created hands this component to the event
 * controller as its `home`. ShowMap and HideMap mirror each other: both silence the mascot, swap
 * the visible elements and the environment, refresh the play button and rebuild the boot flow.
 * Opening the info panel and going home wait for IsAtRest, that is for a finished boot flow and a
 * path that is not moving.
 */
#include "SideMapHomeTabController.h"

#include "game/events/popups/EventPopup.h"
#include "game/framework/widgets/Hint.h"
#include "game/home/HomeScreen.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/menu/topmenu/TopMenuView.h"

static constexpr float speechXOnMap = -150, speechScaleOnMap = 0.85f;  // above the mascot, who stands lower there

static void SilenceMascot() {
    if (Ref<DialogueController> speech = MainMenu().DialogueController; speech && speech->IsShowingDialogue())
        speech->FinishDialogue();
}

static Ref<SideMapEventController> Mode() {
    Ref<MetaGameHandler> hub = LevelServices::Current().metaGame;
    return hub ? hub->TryGetFeature<SideMapEventController>() : nullptr;
}

void SideMapHomeTabController::Created() {
    home = Object().GetInParents<HomeScreen>();
    if (auto mode = Mode()) mode->home = this;
    infoPanel->Get<Hint>()->closed.Add(this, &SideMapHomeTabController::OnInfoClosed);
}

void SideMapHomeTabController::Update(float) {
    const Ref<DialogueController> speech = MainMenu().DialogueController;
    const bool isSpeaking = speech && speech->IsShowingDialogue();
    // Plays a clip only when speech starts or stops, not on each frame. While the map is hidden
    // the flag keeps its last value.
    if (!IsShown() || isSpeaking == isHeaderAway) return;
    isHeaderAway = isSpeaking;
    header->Play(isSpeaking ? "SideMap_YellowHUD_FadeOut" : "SideMap_YellowHUD_FadeIn");
}

// ---- Coming and going ----

void SideMapHomeTabController::StopSteps() { home->StopSteps(); }
bool SideMapHomeTabController::IsAtRest() const { return home->BootFlowCompleted() && !progressBar->IsMoving(); }

void SideMapHomeTabController::ShowMap(Ref<SideMapEvent> map) {
    SilenceMascot();
    SetHomeHidden(true);
    TopMenuController::GetTopMenu().SetCurrencyItemsState(true);  // with tickets in place of lives
    uiRoot->SetActive(true);
    progressBar->Setup(map);
    EventSkin::Dress(*uiRoot, *map);
    // The function holds the map itself and gives an empty duration if there is none.
    timeLeft->SetupTimerVerbose([map] { return map ? map->EndTime - map->Now() : Duration(); },
                                TimeFormatType::LongVariable, map->Text("EventEndedLabelRel"),
                                map->Text("EventEndsInLabelRel"));
    home->SwitchEnvironment(HomeScreenEnvironmentEnum::eSideMap);
    home->PlayButton().Object().SetActive(!map->IsEventComplete() && !map->IsEventEnded());
    // Called directly to reread the caption at once. It also drops a wait for the league's theme.
    home->PlayButton().PlayButtonLabel().OnThemeChanged();
    // Home is brought into view before ShowOtherPages switches scrolling off.
    home->Owner->AutoScrollToTab(TabIconType::Home, /*force=*/true, 0, /*panning=*/false);
    ShowOtherPages(false);
    home->BuildBootFlow(flowOrder);
}

void SideMapHomeTabController::HideMap() {
    HomeServices::Current().SuppressInterstitialsOnce = true;
    SilenceMascot();
    infoPanel->SetActive(false);
    // Called here as well, so the dialogue lock is released however the panel went away.
    OnInfoClosed();
    uiRoot->SetActive(false);
    SetHomeHidden(false);
    TopMenuController::GetTopMenu().SetCurrencyItemsState(true);
    home->ShowOwnEnvironment();
    home->PlayButton().Object().SetActive(true);
    home->PlayButton().PlayButtonLabel().OnThemeChanged();
    ShowOtherPages(true);
    home->BuildBootFlow();
}

void SideMapHomeTabController::TellOfTheEnd() {
    // The button goes, and the closing dialogue is the only step built.
    home->PlayButton().Object().SetActive(false);
    home->BuildBootFlow({HomeFlowTypes::eSideMapEventDialogueFlow});
}

// They are closed while the player is on the map.
void SideMapHomeTabController::ShowOtherPages(bool areShown) {
    home->Owner->ToggleScroll(areShown);
    home->TabMenu()->SetTabBarIconsState(areShown);
}

// Only what was there comes back.  The mascot moves into his stall.
void SideMapHomeTabController::SetHomeHidden(bool isHidden) {
    // A non-empty hiddenElements means that home is already hidden. Without this check a second
    // hide would store the mascot's place on the map as his place at home.
    if (isHidden == !hiddenElements.empty()) return;
    // Of three elements with one already inactive, two are hidden and noted, and just those two
    // return. The loop runs over a copy, which lets it add to hiddenElements, and the exchange
    // empties the list on the way back.
    for (const auto& element : isHidden ? hideableElements : std::exchange(hiddenElements, {}))
        if (element && element->IsActiveSelf() == isHidden) {
            element->SetActive(!isHidden);
            if (isHidden) hiddenElements.push_back(element);
        }
    if (isHidden) {
        mascotAtHome = {mascotPlace->x, mascotPlace->y};
        mascotScaleAtHome = mascotPlace->scale;
    }
    const Vec2 place = isHidden ? mascotOnMap : mascotAtHome;
    mascotPlace->x = place.x;
    mascotPlace->y = place.y;
    mascotPlace->scale = isHidden ? mascotScaleOnMap : mascotScaleAtHome;
    if (Ref<DialogueController> speech = MainMenu().DialogueController) {
        // The bubble goes back to fixed values, unlike the mascot, whose place at home was
        // remembered.
        speech->Object().x = isHidden ? speechXOnMap : 0;
        speech->Object().scale = isHidden ? speechScaleOnMap : 1;
    }
}

// ---- Buttons ----

void SideMapHomeTabController::ShowInfo() {
    if (!IsAtRest()) return;
    infoPanel->SetActive(true);
    // The lock lasts until OnInfoClosed, which runs on the hint's closed event or from HideMap.
    if (Ref<DialogueController> speech = MainMenu().DialogueController) speech->SetDialogLock(true);
}

void SideMapHomeTabController::OnInfoClosed() {
    if (Ref<DialogueController> speech = MainMenu().DialogueController) speech->SetDialogLock(false);
}

void SideMapHomeTabController::OnReturnHomeClicked() {
    if (IsAtRest() && home->Owner->TakesPresses()) Mode()->ExitSideMapMode();
}

void SideMapHomeTabController::OnEscapePressed() {
    // A press first puts away open rewards; with none open it acts as the way home.
    if (!progressBar->HideRewards()) OnReturnHomeClicked();
}

void SideMapHomeTabController::Describe(Fields& fields) {
    fields("flowOrder", flowOrder).Required();
    fields("hideableElements", hideableElements).Required();
    fields("uiRoot", uiRoot).Required();
    fields("infoPanel", infoPanel).Required();
    fields("mascotPlace", mascotPlace).Required();
    fields("mascotOnMap", mascotOnMap);
    fields("mascotScaleOnMap", mascotScaleOnMap);
    fields("header", header).Required();
    fields("timeLeft", timeLeft).Required();
    fields("progressBar", progressBar).Required();
    fields.Operation("OnInfoClicked", &SideMapHomeTabController::ShowInfo).Required();
    fields.Operation("OnReturnHomeClicked", &SideMapHomeTabController::OnReturnHomeClicked).Required();
}
