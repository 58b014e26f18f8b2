/*
 * Plays one scripted tour through the player's kitchen: the curtains close over the page, the
 * backdrop is exchanged behind them, the view pans to one end and then back to the middle, and the
 * page is set right again. Each step is a coroutine that waits for the one before it, and the
 * waits between them come from the time settings. Pager, page and camera are shared with the rest
 * of home, so whatever EnterKitchen switches off has to be restored by LeaveKitchen.
 */
#include "OpeningTour.h"

#include "game/framework/Refs.h"
#include "game/framework/effects/CurtainsController.h"
#include "game/framework/effects/MotionBlurPostProcess.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/home/HomeScreen.h"
#include "game/home/backdrop/MainMenuEnvironment.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"
#include "game/kitchen/room/KitchenEnvironmentController.h"
#include "game/mascot/speech/MainMenuZorbelAnimationController.h"
#include "game/menu/steps/StepWaits.h"
#include "game/tutorial/actions/Waits.h"

static constexpr int leftPage = 1, rightPage = 3;  // of the kitchen, whose middle one is home

static KitchenEnvironmentController& Camera() { return *MainMenu().KitchenEnvironmentController; }

Routine OpeningTour::Run(std::string curtainsSound) {
    try {
        co_await CloseCurtains(curtainsSound);
        co_await EnterKitchen();
        co_await Travel();
    } catch (...) { LogError(std::current_exception(), "the tour of the kitchen"); }
    // Stands outside the try block so that it runs after a finished tour and after a failed one
    // alike. An error in here is no longer caught and reaches the caller.
    co_await LeaveKitchen();
}

Routine OpeningTour::CloseCurtains(std::string sound) {
    // Subscribed before the curtains are told to close, so that an end raised during that very
    // call is noticed too. The flag lives in the coroutine and outlasts the wait.
    Heard closed;
    CurtainsController& curtains = *MainMenu().CurtainsController;
    curtains.OnCurtainsFinishedClosing.Add(&closed, &Heard::OnRaised);
    curtains.CloseCurtains(sound);
    co_await Until([&] { return closed.isRaised; });
}

Routine OpeningTour::EnterKitchen() {
    // The curtains may finish opening while the camera is still zooming. The flag remembers it,
    // and the wait at the end is then over at once.
    Heard opened;
    MainMenu().CurtainsController->OnCurtainsFinishedOpening.Add(&opened, &Heard::OnRaised);
    KitchenCustomizationModeController& furnishing = *MainMenu().KitchenCustomizationModeController;
    pager.ToggleScroll(false);
    pager.ToggleTopUIBarStretcher(false);
    page.SwitchEnvironment(HomeScreenEnvironmentEnum::eDefault);
    co_await NextFrame();
    furnishing.EnterExitCustomizationModeWithTaskReturn(leftPage, "", /*returnToTasks=*/true);
    furnishing.BackButtonBlocked = true;
    furnishing.EnterPanMode();
    Project().MusicTriggers->TriggerEnterDirtyKitchenPanning();
    co_await Camera().ZoomIn(0);
    co_await Until([&] { return opened.isRaised; });
}

Routine OpeningTour::Travel() {
    co_await Camera().ZoomOut(time.startZoomOut);
    co_await Seconds(time.pauseBeforeShelfAnim);
    co_await Break("ShelfTips", time.shelfAnim);
    co_await Seconds(time.pauseBeforePanToEnd);

    co_await PanTo(rightPage, time.panToEnd, /*isPanning=*/true, /*blur=*/0.1f);
    page.ShowMascot(true);
    MoveMascot("Home_frustrated_idle", /*loops=*/true);
    co_await Seconds(time.pauseBeforeCupboardDoor);
    co_await Break("DoorFalls", time.cupboardDoorAnim);
    co_await Camera().PlayScreenShake(/*magnitude=*/40, time.screenShake);
    co_await Seconds(time.pauseBeforePanToCenter);

    co_await PanTo(pager.DefaultTabIndex(), time.panToCenter, /*isPanning=*/false, /*blur=*/0.02f);
    co_await Seconds(time.pauseBeforeWallpaperAnim);
    co_await Break("WallpaperPeels", time.wallpaperAnim);  // beside the window: the closer view would miss it
    co_await Seconds(time.pauseBeforeZoomIn);
    co_await Camera().ZoomIn(time.zoomIn);
}

Routine OpeningTour::PanTo(int index, float seconds, bool isPanning, float blur) {
    SetBlur(blur);
    pager.PanTo(index, seconds, isPanning);
    // The pager moves by itself after the call, so its scroll state is polled. The blur is taken
    // away only when the strip has come to rest.
    co_await Until([this] { return !pager.ScrollActive(); });
    SetBlur(0);
}

void OpeningTour::SetBlur(float size) const {
    if (auto blur = page.Page().GetInChildren<MotionBlurPostProcess>()) blur->SetBlurSize(size);
}

// Only layers whose animator knows the clip play it. The wait lasts the given seconds, whatever
// the clip's own length, and passes even if no layer has the clip.
Routine OpeningTour::Break(std::string clip, float seconds) {
    for (const Ref<MainMenuEnvironment>& layer : page.Page().GetAll<MainMenuEnvironment>())
        if (Ref<Animator> animator = layer->Object().Get<Animator>(); animator && animator->Find(clip))
            animator->Play(clip);
    co_await Seconds(seconds);
}

void OpeningTour::MoveMascot(const char* animation, bool loops) {
    Ref<MainMenuZorbelAnimationController> mascot = MainMenu().MainMenuZorbelAnimationController;
    if (!mascot) return;
    mascot->ClearZorbelAnimationQueue();
    mascot->PlayAnimation({animation, loops, /*blend=*/true, 0.01f});
}

Routine OpeningTour::LeaveKitchen() {
    SetBlur(0);  // the way may have ended in the middle of it
    pager.ToggleTopUIBarStretcher(true);
    Project().MusicTriggers->TriggerExitDirtyKitchenPanning();
    MoveMascot("Home_frustrated_OUT", /*loops=*/false);
    Ref<KitchenCustomizationModeController> furnishing = MainMenu().KitchenCustomizationModeController;
    // A tour that failed early may never have entered the mode, and then there is no exit to wait
    // for. The callback is registered before the exit is forced, or an exit that ends within the
    // call would leave this waiting.
    if (furnishing && furnishing->IsCustomizing())
        co_await UntilCalledBack([furnishing](auto done) {
            furnishing->RegisterFlowExitAction(done);
            furnishing->ForceExitCustomizationMode();
        });
    co_await Seconds(time.zorbelFrustratedOutAnim);
    co_await Camera().ZoomOut(time.finalZoomOut);
    // Comes last, so that the player cannot drag the pages while the camera is still on its way
    // out.
    pager.ToggleScroll(true);
}
