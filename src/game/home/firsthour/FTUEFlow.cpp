/*
 * Leads a new player through the first visits to the home page. The constructor puts the page into
 * the state that the player's progress asks for, and Run() then picks one of the parts: greeting,
 * kitchen or worktop. Each part is a routine that alternates spoken lines from Say() with lessons
 * from Teach(), which block the other tutorials meanwhile. MakeRoom() hides the page's controls
 * and ShowEverything() saves the progress and brings them back.
 */
#include "FTUEFlow.h"

#include "OpeningTour.h"
#include "game/framework/Refs.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/home/HomeScreen.h"
#include "game/home/MainMenuSceneController.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/models/FTUEModel.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/actions/Waits.h"
#include "game/tutorial/firsthour/FTUEController.h"

FTUEFlow::FTUEFlow(FTUEController& firstHour, TutorialController& tutorials, HomeScreen& page)
    : firstHour(firstHour),
      tutorials(tutorials),
      page(page) {
    const FTUEState state = firstHour.RefreshFTUEState();
    if (state <= FTUEState::eSeenProfilePopup) {
        page.DialogueFocused = true;
        MakeRoom();
    }
    // MakeRoom() plays a clip on the same panel, so this one has to come later to have the last
    // word where both apply.
    if (state == FTUEState::eSequentialLevels) PlayPanel("FTUEPlayButtonIdle");
    if (state == FTUEState::eAfterLevel3)
        page.ShowTasksButton(false);  // else the player may be there before the lesson
}

Routine FTUEFlow::Run() {
    switch (firstHour.RefreshFTUEState()) {
    case FTUEState::eFirstStart: return GreetPlayer();
    case FTUEState::eFinishedSequentialLevels:
    // Someone who left after the name popup comes back to the same part; the SeenMiniProfilePopup
    // flag keeps the name from being asked for twice.
    case FTUEState::eSeenProfilePopup: return IntroduceKitchen();
    case FTUEState::eAfterLevel3: return HasBoughtWorktop() ? SkipWorktop() : IntroduceWorktop();
    // Nothing to teach, so the step ends without delay.
    default: return Seconds(0);
    }
}

// ---- The three parts ----

// The player leaves by the play button, and this step with him.
Routine FTUEFlow::GreetPlayer() {
    const int step = firstHour.Settings().firstStepDialogueNumber;
    co_await Say(step);
    co_await Say(step + 1);
    PlayPanel("FTUETapToPlayTransition");
    co_await EndSpeech();
    Pager().FTUEActive = true;
    co_await Teach(TutorialIdentifiers::FirstLevelFinger);
    // Never comes true, so the routine doesn't finish by itself and the flow can't move on while
    // the player is still on the page.
    co_await Until([] { return false; });
}

Routine FTUEFlow::AskForName() {
    co_await Say(firstHour.Settings().secondStepDialogueNumber);
    co_await EndSpeech();
    tutorials.BlockWithException(TutorialIdentifiers::NameAndPortrait);
    tutorials.EnableTutorials();
    // Requested before the popup opens, because the next line doesn't return until the popup has
    // closed.
    tutorials.RequestTutorialToPlay(TutorialIdentifiers::NameAndPortrait);
    co_await OpenAndWait(firstHour.CreateNamePopup());
    tutorials.Reset();  // the player may have been faster than the hand
    tutorials.UnblockTutorials();
}

Routine FTUEFlow::IntroduceKitchen() {
    const FTUESettingsModel script = firstHour.Settings();
    // Worked out before the flag is set below, as the line spoken after the save still depends on
    // the old answer.
    const bool isNameDue =
        !firstHour.Flags().SeenMiniProfilePopup && tutorials.IsInGroupA() && firstHour.CreateNamePopup;
    if (isNameDue) co_await AskForName();
    firstHour.Flags().SeenMiniProfilePopup = true;
    firstHour.ResetTutorialRequirements();
    // Saved before the long part begins, so that a player who quits during the tour isn't asked
    // for a name again.
    firstHour.Save();
    if (isNameDue) co_await Say(script.secondStepDialogueNumber + 1);
    co_await Say(script.thirdStepDialogueNumber);
    co_await EndSpeech();
    firstHour.ForcePlayerKitchen = true;
    OpeningTour tour(page, Pager(), Project().OpeningSequenceSettings->Time);
    co_await tour.Run(script.audioCueCurtainsClosing);
    co_await Say(script.thirdStepDialogueNumber + 1);
    co_await EndSpeech();
    co_await Teach(TutorialIdentifiers::CabinetCustomization);
    // Set here as well as in OnTutorialComplete(), because Teach() may return without a lesson,
    // when no task can be paid for.
    firstHour.Flags().KitchenCustomizationIntroPlayed = true;
    ShowEverything();
}

// The first two levels pay for both tasks, so a curious player has done the second one before its lesson.
bool FTUEFlow::HasBoughtWorktop() const {
    return Contains(KitchenCustomizationController::Find()->GetCompletedTasksIds(), FTUEController::worktopTask);
}

Routine FTUEFlow::SkipWorktop() {
    firstHour.Flags().Finished = true;
    firstHour.Save();
    // The constructor has hidden this button for the state that leads here.
    page.ShowTasksButton(true);
    co_return;
}

Routine FTUEFlow::IntroduceWorktop() {
    MakeRoom();
    // The lines share one numbering: if the third step is 5, the kitchen part speaks 5 and 6 and
    // this one speaks 7.
    co_await Say(firstHour.Settings().thirdStepDialogueNumber + 2);
    co_await EndSpeech();
    co_await Teach(TutorialIdentifiers::CounterCustomization);
    firstHour.Flags().Finished = true;
    ShowEverything();
}

// ---- The screen ----

TabMenuScreen& FTUEFlow::Pager() const { return *MainMenu().TabMenuScreen; }

void FTUEFlow::PlayPanel(const char* clip) { page.PlayButton().PlayButtonRootPanelAnimator().Play(clip); }

void FTUEFlow::MakeRoom() {
    Pager().ForceNoAntics = true;
    page.SetPlayerProfileStatus(false);
    ShowButtons(false);
    PlayPanel("FTUEPlayHide");
}

void FTUEFlow::ShowButtons(bool areShown) {
    Pager().ToggleBottomUI(areShown);
    page.ShowTopLeftContent(areShown);
    page.ShowTasksButton(areShown);
}

void FTUEFlow::ShowEverything() {
    // The callers set their flags first, so that this save includes them.
    firstHour.Save();
    page.DialogueFocused = Pager().FTUEActive = Pager().ForceNoAntics = false;
    ShowButtons(true);
    MainMenu().MainMenuSceneController->ShowElementsForFTUE(true);
    PlayPanel("FTUEPlayAppear");
}

// ---- Lines and lessons ----

Routine FTUEFlow::Say(int step) {
    const std::vector<std::string> script = firstHour.Settings().ftueDialogueSteps;
    Ref<DialogueController> speech = MainMenu().DialogueController;
    // The test for a negative step is needed on its own, since std::cmp_greater_equal correctly
    // finds -1 smaller than any size. A step outside the script is passed over in silence.
    if (!speech || step < 0 || std::cmp_greater_equal(step, script.size())) co_return;
    Heard end;
    // Added before the line is shown, so that an end raised straight away is not missed.
    speech->OnDialogueEnded.Add(&end, &Heard::OnRaised);
    bool isShown = false;
    Guard("a line of the first hour", [&] { isShown = speech->ShowDialogue(script[step]); });
    // Waits only for a line that was really shown, and gives up as well when the controller is
    // gone or shows nothing, so a missed event can't hold up the first hour.
    if (isShown) co_await Until([&] { return end.isRaised || !speech || !speech->IsShowingDialogue(); });
}

// The last line stays until then, and the view with it.
Routine FTUEFlow::EndSpeech() {
    constexpr float secondsToStepBack = 0.8f;
    Ref<DialogueController> speech = MainMenu().DialogueController;
    if (!speech || !speech->IsShowingDialogue()) co_return;
    speech->FinishDialogue();
    co_await Seconds(secondsToStepBack);
}

// A task that the player can't pay for is none to be taught: he would be left before a locked screen.
Routine FTUEFlow::Teach(std::string tutorial) {
    auto kitchen = KitchenCustomizationController::Find();
    if (tutorials.IsTutorialCompleted(tutorial)) co_return;
    // The finger on the play button has nothing to do with tasks, so it needs neither the money
    // nor the tasks button.
    if (tutorial != TutorialIdentifiers::FirstLevelFinger) {
        if (kitchen->GetTasksPurchasable() == 0) co_return;
        page.ShowTasksButton(true);
    }
    trace->Add(HomeFlowTraceFlags::TutorialShown);
    // Added before the request, so that the completion is heard however soon it comes.
    tutorials.onTutorialComplete.Add(this, &FTUEFlow::OnTutorialComplete);
    tutorials.BlockWithException(tutorial);
    tutorials.EnableTutorials();
    tutorials.RequestTutorialToPlay(tutorial);
    bool wasFurnishing = false;
    co_await Until([&, this] {
        const bool isFurnishing = HomeServices::Current().IsFurnishing();
        // True only in the check where furnishing has just ended: for the values false, true,
        // true, false the exchange returns false, false, true, true, and only the last pair
        // counts. The player has then left furnishing while the lesson was still waiting, and
        // marking it complete keeps this wait from going on forever.
        const bool isFasterThanLesson = std::exchange(wasFurnishing, isFurnishing) && !isFurnishing;
        if (isFasterThanLesson) tutorials.MarkCurrentTutorialComplete();
        return tutorials.HasCompletedTutorial(tutorial);
    });
    // Undoes BlockWithException(); until then no other tutorial gets its turn.
    tutorials.UnblockTutorials();
    if (HomeServices::Current().IsFurnishing())  // until the new look is there, and all that it brings
        co_await UntilCalledBack([kitchen](auto done) { kitchen->mode->RegisterFlowExitAction(done); });
}

// The save that records the lesson records this with it.
void FTUEFlow::OnTutorialComplete() {
    if (tutorials.CurrentTutorialId() == TutorialIdentifiers::CabinetCustomization)
        firstHour.Flags().KitchenCustomizationIntroPlayed = true;
    // For the worktop lesson this flag marks the whole first hour as finished, just as
    // SkipWorktop() does without a lesson.
    if (tutorials.CurrentTutorialId() == TutorialIdentifiers::CounterCustomization) firstHour.Flags().Finished = true;
}
