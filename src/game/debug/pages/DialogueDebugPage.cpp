#include "game/framework/Refs.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/speech/DialogueController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// All that the mascot can say, and what he knows of the player.
class DialogueDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<DialogueProvider> dialogues = Project().DialogueProvider;
        if (!dialogues) return void(AddLabel("There are no dialogues."));
        if (!MainMenu().DialogueController) AddLabel("He only speaks on the home screen.");
        Project().DialogueConditionsController->UpdateAllConditions(/*updateValuesFirst=*/true);
        for (const DialogueGroupData& group : dialogues->Model.DialogueGroups()) {
            AddLabel(fmt::format("{} ({}){}", group.DialogueGroupId, group.PriorityEnum,
                                 dialogues->Model.IsComplete(group) ? ": fits now" : ""));
            for (const DialogueData& dialogue : group.Dialogues)
                AddButton(dialogue.DialogueId, [dialogue] {
                    CloseDebugMenu();
                    auto& speech = MainMenu().DialogueController;
                    if (speech && !speech->ShowDialogueWithSmoothTransition(dialogue)) speech->ShowDialogue(dialogue);
                });
        }
        AddLabel(Project().DialogueConditionsController->ToText());
    }
};
DEBUG_PAGE(DialogueDebugPage);
