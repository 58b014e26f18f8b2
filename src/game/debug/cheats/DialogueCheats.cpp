/*
 * Plays the mascot's dialogues from a debug popup that would otherwise hide him. A DialogueManager
 * on the popup's object shifts the popups out of sight, shows one line, the automatic choice or
 * all in turn, and shifts them back after a touch, the STOP button, the end of the run or its own
 * destruction. Three fields carry the state between these steps: whether the popups are away,
 * whether a line is being spoken, and the stop button, which exists only during a run through all
 * lines.
 */
#include "DialogueCheats.h"

#include "engine/Engine.h"
#include "game/debug/popup/DebugPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/mascot/speech/MainMenuZorbelAnimationController.h"
#include "game/menu/MenuServices.h"

namespace {
// Lives with the popup, and puts the others back where they were, however it is closed.
class DialogueManager : public Component {
public:
    bool treatAsAuto = true, delayBringingPopupBack = false;
    std::string previous = "none";

    void Created() override {
        MainMenu().DialogueController->OnDialogueEnded.Add(this, &DialogueManager::OnDialogueEnded);
    }
    void Destroyed() override { BringPopupsBack(); }
    void Update(float) override {
        const auto& touches = Engine::Current().input.touches;
        // Only a fresh touch counts, and only while the popups are away. During a run through all
        // lines touches are ignored, so that only STOP or the end of the run brings the popups
        // back.
        if (!arePopupsAway || stopButton || touches.empty() || touches[0].phase != TouchPhase::Began) return;
        // Also cancels a line that is still waiting in ShowSoon, which would otherwise start after
        // the popups are back. A second touch during the delay starts that delay again.
        StopAllRoutines();
        FinishFirstTimeLine();
        StartRoutine(ComeBack());
    }

    // Left to himself he would wait for the popup to close, and it is only out of sight.
    void ShowAuto() {
        previous = "Show Auto Dialogue";
        MovePopupsAway();
        // Must come before GetAutoDialogue, so that the choice rests on the present conditions and
        // not on older ones.
        MenuServices::Current().dialogueConditions.As<DialogueConditionsController>()->UpdateAllConditions(
            /*updateValuesFirst=*/true);
        if (const DialogueData* dialogue = Project().DialogueProvider->GetAutoDialogue())
            Show(*dialogue, /*isSmooth=*/true);
    }
    void ShowOne(const DialogueData& dialogue) {
        previous = dialogue.DialogueId;
        MovePopupsAway();
        StartRoutine(ShowSoon(dialogue));
    }
    void ShowAll() {
        MovePopupsAway();
        StartRoutine(ShowInTurn());
    }

    static std::vector<DialogueData> AllDialogues() {
        std::vector<DialogueData> all;
        for (const DialogueGroupData& group : Project().DialogueProvider->Model.DialogueGroups())
            all.insert(all.end(), group.Dialogues.begin(), group.Dialogues.end());
        return all;
    }

private:
    static constexpr float secondsBefore = 0.4f;

    void Show(const DialogueData& dialogue, bool isSmooth) {
        current = dialogue;
        DialogueController& speech = *MainMenu().DialogueController;
        speech.SetDialogLock(false);  // which the end of a first-time line has set
        // The smooth way is tried first and the plain one serves if it refuses. If both refuse,
        // isSpeaking is false and a run through all lines goes on to the next.
        isSpeaking = (isSmooth && speech.ShowDialogueWithSmoothTransition(dialogue)) || speech.ShowDialogue(dialogue);
    }
    // Takes the dialogue by value, because the routine waits first and a reference might no longer
    // be valid by then.
    Routine ShowSoon(DialogueData dialogue) {
        co_await Seconds(secondsBefore);
        Show(dialogue, treatAsAuto);
    }
    Routine ShowInTurn() {
        auto stop = [this] {
            StopAllRoutines();
            BringPopupsBack();
        };
        // Hung on the parent of the popups, since a child of theirs would be out of sight with
        // them. MovePopupsAway must have run before, as it sets `popups`.
        stopButton = DebugMenuButton::Create(DebugMenuButton::buttonPath, "STOP", stop, *popups->Object().Parent());
        stopButton->Object().Resize({900, 100});
        stopButton->Object().y = 800;
        // Cleared before the present line is cut off, so that its end is not taken for that of a
        // line from this run.
        isSpeaking = false;
        if (Ref<DialogueController> speech = MainMenu().DialogueController; speech->IsShowingDialogue())
            speech->FinishDialogue();  // he would go on with what he says
        for (const DialogueData& dialogue : AllDialogues()) {
            co_await Seconds(secondsBefore);
            co_await Until([] { return !MainMenu().MainMenuZorbelAnimationController->IsBusy(); });
            previous = dialogue.DialogueId;
            stopButton->SetCaption("STOP " + previous);
            Show(dialogue, /*isSmooth=*/true);
            // OnDialogueEnded clears the flag, and only then does the next line get its turn.
            co_await Until([this] { return !isSpeaking; });
        }
        BringPopupsBack();
    }

    // The lines of the first hour stay until somebody ends them.
    void FinishFirstTimeLine() {
        // The flag is cleared before FinishDialogue is called, so if that reports an end again,
        // the second call does nothing.
        if (std::exchange(isSpeaking, false) && current.StyleEnum == DialogueStyleEnum::FTUEFocused)
            MainMenu().DialogueController->FinishDialogue();
    }
    void OnDialogueEnded(bool) { FinishFirstTimeLine(); }

    void MovePopupsAway() {
        // A second call while they are away must not shift them again: one return moves them by
        // farAway only once.
        if (std::exchange(arePopupsAway, true)) return;
        popups = CurrentScene().PopupManager;
        popups->Object().x += farAway;
    }
    Routine ComeBack() {
        if (delayBringingPopupBack) co_await Seconds(1);
        BringPopupsBack();
    }
    void BringPopupsBack() {
        if (stopButton) stopButton->Object().Destroy();
        // Touch, STOP, the end of a run and Destroyed can all lead here, but only the first call
        // after a move shifts the popups. They may be gone themselves by then, hence the test of
        // the Ref.
        if (std::exchange(arePopupsAway, false) && popups) popups->Object().x -= farAway;
    }

    static constexpr float farAway = 20000;
    bool arePopupsAway = false, isSpeaking = false;
    Ref<PopupManager> popups;
    Ref<DebugMenuButton> stopButton;  // while all are shown
    DialogueData current;
};
}

void AddDialogueManager(DebugPopup& popup) {
    if (!MainMenu().DialogueController) return void(popup.AddLabel("He only speaks on the home screen."));
    // Sits on the popup's own object, so closing the popup destroys the manager, and that brings
    // the popups back.
    Ref<DialogueManager> manager = &popup.Object().Add<DialogueManager>();
    popup.AddLiveLabel([=] { return "Previous dialogue: " + manager->previous; });
    popup.AddToggle("Play individual dialogue as if they were auto (smooth transition)", manager->treatAsAuto,
                    [=](bool isOn) { manager->treatAsAuto = isOn; });
    popup.AddToggle("Delay bringing popup back after skip", manager->delayBringingPopupBack,
                    [=](bool isOn) { manager->delayBringingPopupBack = isOn; });
    popup.AddButton("SHOW ALL DIALOGUES AS AUTO BACK TO BACK", [=] { manager->ShowAll(); });
    popup.AddButton("Show Auto Dialogue", [=] { manager->ShowAuto(); });
    // One button for each dialogue of every group, each with its own copy of the data.
    for (const DialogueData& dialogue : DialogueManager::AllDialogues())
        popup.AddButton(dialogue.DialogueId, [=] { manager->ShowOne(dialogue); });
}
