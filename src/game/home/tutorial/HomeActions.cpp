// What tutorials of the home screen can do and wait for.
#include "game/account/age/AgeGateService.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/actions/Waits.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

namespace TutorialActions {
// Looks the pager up anew on each call and throws when there is none, so the actions below use the
// result without a null check. A wait that calls it in its condition also fails, instead of
// hanging, once the home screen is gone.
static TabMenuScreen& Pager() {
    if (Ref<TabMenuScreen> pager = MainMenu().TabMenuScreen) return *pager;
    throw std::runtime_error("there is no home screen");
}

// ---- Holding the player back ----

struct BlockMainMenuInput : ITutorialAction {
    // The blocker outlasts this action: nothing here takes it away again, and UnblockMainMenuInput
    // is the counterpart.
    void Do(TutorialController& tutorials) override { tutorials.Canvas().blocker->SetActive(true); }
};
TUTORIAL_ACTION(BlockMainMenuInput);

struct UnblockMainMenuInput : ITutorialAction {
    void Do(TutorialController& tutorials) override { tutorials.Canvas().blocker->SetActive(false); }
};
TUTORIAL_ACTION(UnblockMainMenuInput);

struct BlockDragScroll : ITutorialAction {
    // Works in both directions: the field is written as it is, so the default false releases
    // dragging again.
    void Do(TutorialController&) override { Pager().DragScrollBlocked = IsBlocked; }
    // The name in the data differs from the member's, so a change to this string also changes what
    // lessons must write.
    void Describe(Fields& fields) override { fields("BlockDragScroll", IsBlocked); }
    bool IsBlocked = false;
};
TUTORIAL_ACTION(BlockDragScroll);

struct MainMenuToggleScroll : ITutorialAction {
    void Do(TutorialController&) override { Pager().ToggleScroll(Toggle); }
    void Describe(Fields& fields) override { fields("Toggle", Toggle); }
    bool Toggle = false;
};
TUTORIAL_ACTION(MainMenuToggleScroll);

struct EnableTabButtonsDuringTutorial : ITutorialAction {
    // Only sets a flag on the pager. It stays as set when the action ends, so a lesson can allow
    // the buttons in one step and forbid them in a later one.
    void Do(TutorialController&) override { Pager().AllowTabButtonsDuringTutorial = Enabled; }
    void Describe(Fields& fields) override { fields("Enabled", Enabled); }
    bool Enabled = false;
};
TUTORIAL_ACTION(EnableTabButtonsDuringTutorial);

struct EnableMainSettingsMenuDuringTutorial : ITutorialAction {
    void Do(TutorialController&) override { Pager().AllowSettingsButtonDuringTutorial = Enabled; }
    void Describe(Fields& fields) override { fields("Enabled", Enabled); }
    bool Enabled = false;
};
TUTORIAL_ACTION(EnableMainSettingsMenuDuringTutorial);

struct ToggleKitchenCustomizationButtons : ITutorialAction {  // all but the drawer
    void Do(TutorialController&) override {
        // The value is handed on without being inverted: true asks for the block, and the default
        // false asks for its end.
        MainMenu().KitchenCustomizationModeController->ToggleBlockOtherUI(ToggleOFF);
    }
    void Describe(Fields& fields) override { fields("ToggleOFF", ToggleOFF); }
    bool ToggleOFF = false;
};
TUTORIAL_ACTION(ToggleKitchenCustomizationButtons);

// ---- Pages ----

struct MoveToHomeTab : ITutorialAction {  // the tab buttons must be enabled before
    Routine Invoke(Ref<TutorialController>) override {
        co_await Seconds(1);
        // Taken after the pause, and not used beyond the next wait, so that no reference to the
        // screen is held while the coroutine is suspended.
        TabMenuScreen& pager = Pager();
        pager.TutorialOverrideScrollRoutine();
        pager.AutoScrollToTab(TabIconType::Home, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
        // Checked as soon as the scroll has been asked for, not when it is over. After a refusal
        // no scroll would be running, so the wait below would end at once and the lesson would go
        // on at the wrong page.
        if (!pager.IsOnDefaultTab()) throw std::runtime_error("the menu refuses to go home");
        co_await Until([] { return !Pager().ScrollActive(); });
    }
};
TUTORIAL_ACTION(MoveToHomeTab);

struct WaitForHomeTab : ITutorialAction {  // until nothing but this tutorial keeps it busy
    Routine Invoke(Ref<TutorialController> tutorials) override {
        // A missing pager means waiting on here, not an error, which is why Pager() is not used.
        // The lesson is passed to IsFree so that its own hold on the attention does not count;
        // otherwise it would wait for itself.
        co_await Until([tutorials] {
            Ref<TabMenuScreen> pager = MainMenu().TabMenuScreen;
            return pager && pager->IsOnHomeScreen() && HomeServices::Current().attention.IsFree(tutorials->Lesson());
        });
    }
    void Describe(Fields& fields) override { fields("TutorialName", TutorialName); }
    std::string TutorialName;  // in files, the lesson itself
};
TUTORIAL_ACTION(WaitForHomeTab);

struct WaitForTabIndexChange : ITutorialAction {
    Routine Invoke(Ref<TutorialController>) override {
        // The page is noted when the action begins, so a change made before that is not seen.
        // Going from page 2 to 3 ends the wait once the scroll rests; a player who is back on 2 by
        // then keeps it waiting.
        const int before = Pager().TabIndex();
        co_await Until([&] { return Pager().TabIndex() != before && !Pager().ScrollActive(); });
    }
};
TUTORIAL_ACTION(WaitForTabIndexChange);

struct WaitForKitchenCustomizationEvent : ITutorialAction {  // "OptionDrawerUp"
    Routine Invoke(Ref<TutorialController>) override {
        Ref<KitchenCustomizationModeController> furnishing = MainMenu().KitchenCustomizationModeController;
        // An unknown name or a missing kitchen fails at once, as the lesson would otherwise wait
        // for something that cannot come.
        if (EventName != "OptionDrawerUp" || !furnishing)
            throw std::runtime_error("the kitchen has no event " + EventName);
        Heard event;
        // Only a raise after this line counts. A drawer whose animation finished earlier does not
        // end the wait.
        furnishing->Drawer().OnOptionDrawerPoppingUpAnimationFinished.Add(&event, &Heard::OnRaised);
        co_await Until([&] { return event.isRaised; });
    }
    void Describe(Fields& fields) override { fields("EventName", EventName); }
    std::string EventName;
};
TUTORIAL_ACTION(WaitForKitchenCustomizationEvent);

struct WaitForSecondsEOCOnly : ITutorialAction {  // while the league shows on the home screen
    Routine Invoke(Ref<TutorialController>) override {
        // Asked once, at the start. If the league does not show then, the action is over at once,
        // and a league that appears later adds no pause.
        if (HomeServices::Current().IsLeagueShowing()) co_await Seconds(SecondsToWait);
    }
    void Describe(Fields& fields) override { fields("SecondsToWait", SecondsToWait); }
    float SecondsToWait = 0;
};
TUTORIAL_ACTION(WaitForSecondsEOCOnly);

// ---- Others ----

struct StartFocusedDialogue : ITutorialAction {  // a line that does not show holds nobody up
    Routine Invoke(Ref<TutorialController>) override {
        // Popups are waited out before the dialogue is asked for; with the default false it is
        // asked for even over an open popup.
        if (WaitUntilNoPopupsShown) co_await Until([] { return !CurrentScene().PopupManager->CurrentPopup(); });
        Ref<DialogueController> speech = MainMenu().DialogueController;
        Heard end;
        // Subscribed before ShowDialogue, so that an end raised during that call is heard as well.
        if (speech) speech->OnDialogueEnded.Add(&end, &Heard::OnRaised);
        // The wait begins only if the line was accepted. It ends with the first of three things:
        // the end was raised, the controller is gone, or it no longer shows a dialogue. The last
        // two keep the lesson from hanging when no end is heard.
        if (speech && speech->ShowDialogue(DialogueId))
            co_await Until([&] { return end.isRaised || !speech || !speech->IsShowingDialogue(); });
    }
    void Describe(Fields& fields) override {
        fields("DialogueId", DialogueId);
        fields("WaitUntilNoPopupsShown", WaitUntilNoPopupsShown);
    }
    std::string DialogueId;
    bool WaitUntilNoPopupsShown = false;
};
TUTORIAL_ACTION(StartFocusedDialogue);

struct JumpToIndexBasedOnAgeGate : ITutorialAction {  // behind that action; below 1 is no jump
    void Do(TutorialController& tutorials) override {
        const bool isOldEnough = Project().AgeGateService->HasReachedAgeOfConsent(AgeGateToCheck);
        // With AgeGateMet 4 and AgeGateNotMet 7, a player who has reached the age goes to 4 and a
        // younger one to 7. With both at their default 0 the index is left alone.
        const int target = isOldEnough && AgeGateMet >= 1 ? AgeGateMet : AgeGateNotMet;
        if (target >= 1) tutorials.SetCurrentActionIndex(target);
    }
    void Describe(Fields& fields) override {
        fields("AgeGateToCheck", AgeGateToCheck);
        fields("AgeGateMet", AgeGateMet);
        fields("AgeGateNotMet", AgeGateNotMet);
    }
    GateType AgeGateToCheck{};
    int AgeGateMet = 0, AgeGateNotMet = 0;
};
TUTORIAL_ACTION(JumpToIndexBasedOnAgeGate);
}
