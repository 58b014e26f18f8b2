#pragma once
#include "DialogueModel.h"
#include "DialogueTexts.h"

class GlobalRemoteSettingsProvider;

// Gives the mascot something to say: what fits the moment, or a speech by its id.
class DialogueProvider : public Tracked {
public:
    explicit DialogueProvider(std::function<bool()> isPlayingSideMap, RandomNumberProvider random = {})
        : Model(std::move(isPlayingSideMap), random) {}
    Task<> InitialiseAsync(DialogueFiles::Texts files, Ref<GlobalRemoteSettingsProvider> settings);

    DialogueModel Model;
    DialogueTexts Texts;

    // Uses up the group that it comes from.  Null: there is nothing to say.
    const DialogueData* GetAutoDialogue();
    const DialogueData* GetDialogueById(const std::string& id) const { return Model.GetDialogueById(id); }
    void NewHomeScreenSession() { Model.NewHomeScreenSession(); }  // each time the home screen's steps have ended

private:
    void TakeSettings();
    Ref<GlobalRemoteSettingsProvider> settings;
};
