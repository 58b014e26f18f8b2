/*
 * Connects the player's save, the installed data file and the settings provider. A name from the
 * save or from a draw goes to ApplyExperiment, which installs the file; then the file is read back
 * and its overrides reach the provider. The segmentation service must have been initialised
 * before, since until then it applies nothing and has nothing to draw.
 */
#include "LocalExperimentService.h"

#include "ExperimentPreferences.h"
#include "LocalSegmentationModel.h"
#include "game/save/document/SerializationService.h"

void LocalExperimentService::Initialise() {
    Ref<LocalSegmentationModel> saved = player.Model<LocalSegmentationModel>();
    // Only Unknown clears the saved name, which lets the next step draw another. After Failed the
    // name stays, so the player keeps the experiment and a later start can try again.
    if (!saved->ExperimentName.empty()
        && segmentation.ApplyExperiment(saved->ExperimentName) == LocalSegmentationService::Result::Unknown)
        saved->SetExperiment("", "");
    if (saved->ExperimentName.empty()) JoinExperiment(segmentation.GetRandomExperiment());
    LoadExperimentDataFromDisk();
}

void LocalExperimentService::ChangeExperiment(const std::string& experimentName) {
    JoinExperiment(experimentName);
    LoadExperimentDataFromDisk();
}

void LocalExperimentService::JoinExperiment(const std::string& experimentName) {
    if (experimentName.empty()) return;
    if (segmentation.ApplyExperiment(experimentName) != LocalSegmentationService::Result::Applied) return;
    // ApplyExperiment has just stored the group in the preferences, so it must come before this
    // reads it.
    player.Model<LocalSegmentationModel>()->SetExperiment(experimentName,
                                                          LocalSaveData::LocalSegmentExperimentGroup.Get());
    player.RequestWriteProgressSaveDataToExternal("Local Experiments", {.forceOfflineSave = true});
}

std::optional<RemoteLevelSettingsOverride> LocalExperimentService::ReadExperimentData(const std::string& text) {
    const SaveDictionary data = SerializationService::SplitOldForm(text);
    const SaveDictionary::Entry* entry = data.Find("Vantrel.RemoteLevelSettingsOverride");
    if (!entry) return {};
    RemoteLevelSettingsOverride overrides;
    FromJson(entry->stored, overrides.levelOverrides, {.anyCase = true});
    return overrides;
}

void LocalExperimentService::LoadExperimentDataFromDisk() {
    // Clearing comes first, so it takes effect even if no file is installed or the reading throws.
    provider.ClearDataModels();
    try {
        if (std::string text = segmentation.InstalledData(); !text.empty())
            provider.levelOverrides = ReadExperimentData(text);
    } catch (const DataError& error) {
        Log(LogLevel::Error, fmt::format("{}: {}", LocalSegmentationService::installedFile, error.what()));
    }
}
