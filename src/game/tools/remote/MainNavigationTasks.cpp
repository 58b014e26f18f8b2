/*
 * Moves the game between home and levels by pressing buttons found by their keys and waiting for
 * popups, scenes and transitions. A task that finds itself in the wrong place, or meets another
 * popup than it expects, ends with Failed. The waits have no limit of their own: the timeouts in
 * the table at the end bound them, and AutoplayController enforces those.
 */
#include "MainNavigationTasks.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/home/HomeScreen.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/tools/bot/BlockingUI.h"
#include "game/tutorial/TutorialController.h"

using enum AutoplayTaskResult;

static bool IsSceneDisplayed(const char* name) { return Engine::Current().scenes.ActiveName() == name; }

static Ref<Button> FindButton(const char* key) {
    Ref<SceneObject> object = ObjectIdentifier::Find(key);
    return object ? object->Get<Button>() : nullptr;
}

// Complete means only that the button was found and pressed. Whether it takes presses at that
// moment is for the caller to find out first.
static AutoplayTaskResult Press(const char* key) {
    Ref<Button> button = FindButton(key);
    if (!button) return Failed;
    button->Press();
    return Complete;
}

static bool IsPopupDisplayed(const char* name) {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    return popups && popups->CurrentPopup() && popups->CurrentPopup()->Object().name == name;
}

// The next one; it may be another than expected, which the caller sees.
static Routine PopupAtRest() {
    // Looks the manager up anew on each check, so the wait also holds across a change of scene,
    // when there may be none for a while.
    return Until([] {
        Ref<PopupManager> popups = CurrentScene().PopupManager;
        return popups && popups->CurrentPopup() && popups->CurrentPopup()->IsAtRest();
    });
}

// At first home takes no presses.  If a popup has opened by itself by then, it is in the way.
static bool IsPlayButtonReadyOrCovered() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    Ref<Button> button = FindButton("PlayButton");
    // An open popup ends the wait too, or OpenLevelTask would sit out its whole timeout behind it.
    return (popups && popups->CurrentPopup())
           || (button && button->interactable && button->Object().IsInteractable()
               && MainMenu().TabMenuScreen->TakesPresses());
}

static Ref<MatchGameSceneController> ReadyLevel() {
    Ref<MatchGameSceneController> scene = LevelServices::Current().matchGame.MatchGameSceneController;
    // Null stands both for no level and for one that is still getting ready, so callers need a
    // single test.
    return scene && scene->IsReadyForGameplay() ? scene : nullptr;
}

// ---- The tasks ----

// Between a new player's first levels only "Play" leads on.  Without its popup nothing would be left on the screen.
static bool CanOnlyPlay() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    auto popup = popups ? popups->CurrentPopup().As<LevelSelectPopup>() : nullptr;
    return popup && !popup->Object().Find("closeButton")->IsActiveSelf();
}

static Task<AutoplayTaskResult> CloseAllPopups(CancelToken) {
    constexpr double pause = 1;  // often the next one follows
    // The pause has to pass without a break. If something is in the way at 3.0 and again at 3.6
    // seconds, the task ends at about 4.6.
    for (double freeSince = MainLoop::Current().time; MainLoop::Current().time - freeSince < pause;) {
        // Comes before the bypass, so that this popup is left open.
        if (CanOnlyPlay()) co_return Failed;
        const bool isHomeBusy = HomeScreen::Current() && HomeScreen::Current()->IsFlowBusy();
        // TryBypassBlockingUI() stands first in the condition so that it runs in each frame, even
        // while home is busy.
        if (!TryBypassBlockingUI() || isHomeBusy) freeSince = MainLoop::Current().time;
        co_await NextFrame();
    }
    co_return Complete;
}

static Task<AutoplayTaskResult> OpenLevelTask(CancelToken) {
    if (!IsSceneDisplayed("MainMenuScene")) co_return Failed;
    co_await Until(IsPlayButtonReadyOrCovered);
    // The result isn't needed: the popup that comes to rest next shows whether the press led to
    // the right place.
    Press("PlayButton");
    co_await PopupAtRest();
    co_return IsPopupDisplayed("LevelSelectPopup") ? Press("LevelSelectPlayButton") : Failed;
}

static Task<AutoplayTaskResult> SkipLevelTask(CancelToken) {
    // Doesn't wait for the level. Put WaitForGameplayReadyTask before this one if the level may
    // still be loading.
    Ref<MatchGameSceneController> scene = ReadyLevel();
    if (!scene) co_return Failed;
    TutorialController& tutorials = *LevelServices::Current().tutorials.As<TutorialController>();
    // The tutorials are dealt with before the win is forced. At level index 4 the call gets 5.
    tutorials.CompleteTutorialUntilLevel(LevelServices::Current().levels.LevelIndex() + 1);
    tutorials.LeaveScene();
    scene->ForceLevelWin();
    co_await PopupAtRest();
    co_return IsPopupDisplayed("LevelCompletePopup") ? Press("ContinueButton") : Failed;
}

static Task<AutoplayTaskResult> WaitForGameplayReadyTask(CancelToken) {
    co_await Until([] { return bool(ReadyLevel()); });
    co_return Complete;
}

static Task<AutoplayTaskResult> WaitForSceneChangeTask(CancelToken) {
    // Waits for the start first, or the task would be over before the change had begun. If the
    // transition has already ended by then, this waits for another one until the timeout.
    co_await Until([] { return Project().TransitionService->IsTransitioning(); });
    co_await Until([] { return !Project().TransitionService->IsTransitioning(); });
    co_return Complete;
}

const std::vector<AutoplayTask>& MainNavigationTasks() {
    // The names are what the "RunCoreGameTasks" command looks for, so a renamed task is no longer
    // found by configurations that use the old name. The numbers are timeouts in seconds.
    static const std::vector<AutoplayTask> tasks = {
        {"CloseAllPopups", 25, CloseAllPopups},
        {"OpenLevelTask", 10, OpenLevelTask},
        {"SkipLevelTask", 60, SkipLevelTask},
        {"WaitForGameplayReadyTask", 10, WaitForGameplayReadyTask},
        {"WaitForSceneChangeTask", 5, WaitForSceneChangeTask},
    };
    return tasks;
}
