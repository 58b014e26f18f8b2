/*
 * Opening the page brings the mascot's conditions up to date, then walks through the dialogue
 * groups and lists the dialogues whose name contains the filter. All matches go into one shared
 * list, and a button hands over that list with its own position.
 */
#include "game/debug/overlays/DialoguePlayback.h"
#include "game/framework/Refs.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/menu/MenuServices.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// All that the mascot can say, and what he knows of the player.
class DialogueDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<DialogueProvider> dialogues = Project().DialogueProvider;
        if (!dialogues) return void(AddLabel("There are no dialogues."));
        if (!MainMenu().DialogueController) AddLabel("He only speaks on the home screen.");
        AddTextField("Filter, and press Enter", [this](const std::string& term) {
            filter = ToLower(term);
            // The rebuild makes a new text field, which is why the filter is put back into it
            // below.
            Refresh();
        })->entry->SetText(filter);
        // Must come before the groups are listed: whether a group fits now, and the text at the
        // end, should rest on fresh values.
        MenuServices::Current().dialogueConditions.As<DialogueConditionsController>()->UpdateAllConditions(
            /*updateValuesFirst=*/true);
        // Shared, because the buttons use the list after this method has returned. Copying the
        // pointer also lets early buttons see dialogues added by later groups.
        auto listed = std::make_shared<std::vector<DialogueData>>();
        for (const DialogueGroupData& group : dialogues->Model.DialogueGroups())
            AddGroup(group, dialogues->Model.IsComplete(group), listed);
        if (listed->empty()) AddLabel(fmt::format("No dialogue has \"{}\" in its name.", filter));
        AddLabel(MenuServices::Current().dialogueConditions.As<DialogueConditionsController>()->ToText());
    }

    void AddGroup(const DialogueGroupData& group, bool fitsNow, std::shared_ptr<std::vector<DialogueData>> listed) {
        // Marks where this group begins in the common list. If earlier groups gave five dialogues
        // and this one gives two, first is 5 and the buttons get positions 5 and 6. If nothing was
        // added, the group gets no heading.
        const std::size_t first = listed->size();
        for (const DialogueData& dialogue : group.Dialogues)
            if (ToLower(dialogue.DialogueId).contains(filter)) listed->push_back(dialogue);
        if (listed->size() == first) return;
        AddHeading(fmt::format("{} ({}){}", group.DialogueGroupId, group.PriorityEnum, fitsNow ? ": fits now" : ""));
        for (std::size_t i = first; i < listed->size(); ++i)
            AddButton(listed->at(i).DialogueId, [=] { DialoguePlayback::Play(*listed, int(i)); });
    }

    std::string filter;  // in lower case; it stays when the menu comes back after a dialogue
};
DEBUG_PAGE(DialogueDebugPage);
