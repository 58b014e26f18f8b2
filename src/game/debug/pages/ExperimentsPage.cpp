// The experiments in which the player takes part: the one of this device can be changed, those of the server are
// listed.
#include "game/debug/popup/DebugSections.h"
#include "game/level/LevelServices.h"
#include "game/level/overrides/LocalSegmentationServiceSettingsModel.h"
#include "game/save/experiments/ExperimentPreferences.h"
#include "game/save/experiments/LocalExperimentService.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Used by the popup section and the page alike. The enabled flag comes from a copy of the settings
// and stays as it was when the rows were built, while the current experiment is followed live.
static void AddLocalExperimentRows(DebugRows& rows) {
    auto settings = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<LocalSegmentationServiceSettingsModel>();
    rows.AddLabel("Is enabled: " + std::string(TrueOrFalse(settings.enabled)));
    rows.AddLiveLabel([] { return "Current experiment: " + LocalSaveData::LocalSegmentExperimentName.Get(); });
    for (const RawExperimentData& experiment : Project().LocalSegmentationService->GetExperiments())
        rows.AddButton(experiment.experimentName, [name = experiment.experimentName] {
            // The experiment has to change before the level is read again, or the level would
            // still get the old overrides.
            Project().LocalExperimentService->ChangeExperiment(name);
            LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
            levels.SetLevelIndex(levels.LevelIndex());  // reads the level again, with the new overrides
        });
}

// Without the service the list is empty, so the message is the same as for a player who is in no
// experiment.
static void AddExperimentLabels(DebugRows& rows) {
    auto service = ServiceManager::Get<ContentEngineService>();
    auto labels = service ? service->ContentData().GetExperimentLabels() : std::vector<std::string>();
    if (labels.empty()) rows.AddLabel("This player is in no experiment.");
    for (const std::string& label : labels) rows.AddLabel(label);
}

DEBUG_SECTION(LocalExperiments) { popup.AddPopupButton("Local Experiments", AddLocalExperimentRows); }
DEBUG_SECTION(GMCExperiments) { popup.AddNextPopupButton("GMC Experiments", AddExperimentLabels); }

// Puts the contents of both popups on one page, the local experiments first because they can be
// changed.
class ExperimentsPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLocalExperimentRows(*this);
        AddHeading("From the server");
        AddExperimentLabels(*this);
    }
};
DEBUG_PAGE(ExperimentsPage);
