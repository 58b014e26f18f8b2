/*
 * Fills the dialogue model at start-up, applies the remote switches to it and draws automatic
 * speeches from it.
 */
#include "DialogueProvider.h"

#include "SpicyZorbelSettingsModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

Task<> DialogueProvider::InitialiseAsync(DialogueFiles::Texts files, Ref<GlobalRemoteSettingsProvider> provider) {
    // Parsing runs on a worker with its own copy of the texts. The groups must be installed before
    // TakeSettings, which can only switch speeches already loaded.
    Model.Install(co_await RunOnWorker([files] { return DialogueFiles::Parse(files); }));
    settings = provider;
    TakeSettings();
    settings->OnRemoteSettingsUpdated.Add(this, &DialogueProvider::TakeSettings);
}

void DialogueProvider::TakeSettings() {
    Model.UpdateDialogueFromABTest(settings->GetDataModelCopy<SpicyZorbelSettingsModel>().DialogueActivityChanges);
}

const DialogueData* DialogueProvider::GetAutoDialogue() {
    const DialogueGroupData* group = Model.GetDialogueToShow();
    return group ? Model.TakeDialogueOf(*group) : nullptr;
}
