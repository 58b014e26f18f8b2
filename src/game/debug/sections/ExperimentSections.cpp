// Shows and changes the player's local experiment.
#include "game/debug/popup/DebugSections.h"
#include "game/level/LevelServices.h"
#include "game/save/experiments/ExperimentPreferences.h"
#include "game/save/experiments/LocalExperimentService.h"
#include "game/settings/models/level/LocalSegmentationServiceSettingsModel.h"

static void AddLocalExperimentRows(DebugRows& rows) {
    // This is a copy taken when the rows are made, so the "Is enabled" line stays as it was. The
    // current experiment is a live label and changes after a click.
    auto settings = LevelServices::Current().remoteSettings.GetDataModelCopy<LocalSegmentationServiceSettingsModel>();
    rows.AddLabel(fmt::format("Is enabled: {}", settings.enabled ? "True" : "False"));
    rows.AddLiveLabel([] { return "Current experiment: " + LocalSaveData::LocalSegmentExperimentName.Get(); });
    // The handler copies the name, as it runs long after the loop.
    for (const RawExperimentData& experiment : Project().LocalSegmentationService->GetExperiments())
        rows.AddButton(experiment.experimentName, [name = experiment.experimentName] {
            // The experiment has to change before the level is read again, or the level would be
            // read with the old overrides. Setting the index to its present value keeps the player
            // on the same level.
            Project().LocalExperimentService->ChangeExperiment(name);
            LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
            levels.SetLevelIndex(levels.LevelIndex());  // reads the level again, with the new overrides
        });
}

DEBUG_SECTION(LocalExperiments) { popup.AddPopupButton("Local Experiments", AddLocalExperimentRows); }
