/*
 * Reads the experiment groups, draws from the first one and keeps the installed data file and the
 * two preferences in step with the chosen experiment. Initialise must run first: it fills the
 * group that drawing and applying use. Applying a known name installs its file, and an unknown one
 * removes what was installed.
 */
#include "LocalSegmentationService.h"

#include "ExperimentPreferences.h"
#include "base/WeightedRandomItemProvider.h"

void LocalSegmentationService::Initialise() {
    try {
        std::vector<RawExperimentGroupData> groups;
        FromJson(ParseJson(shipped.ReadText(configFile, ".json").value_or("")), groups, {.anyCase = true});
        if (!groups.empty()) group = std::move(groups.front());
        // Set only after everything was read. If parsing throws, ApplyExperiment answers Failed
        // instead of Unknown, which would delete the installed file and make the caller forget the
        // experiment. A list without groups does count as read.
        isConfigRead = true;
    } catch (const DataError& error) { Log(LogLevel::Error, fmt::format("{}.json: {}", configFile, error.what())); }
}

std::string LocalSegmentationService::GetRandomExperiment() const {
    WeightedRandomItemProvider<std::string> names;
    for (const RawExperimentData& experiment : group.experiments)
        names.AddItem(experiment.experimentName, experiment.weight);
    RandomNumberProvider random;
    const std::string* drawn = names.GetRandomItem(random);
    return drawn ? *drawn : "";
}

auto LocalSegmentationService::ApplyExperiment(const std::string& experimentName) -> Result {
    if (!isConfigRead) return Result::Failed;
    auto found = std::ranges::find(group.experiments, experimentName, &RawExperimentData::experimentName);
    // An empty name never matches, so it removes the installed experiment.
    if (!experimentName.empty() && found != group.experiments.end()) return Install(*found);
    // A failed deletion is only logged; the preferences are cleared and the result is Unknown all
    // the same.
    if (auto deleted = playerFiles.DeleteFile(installedFile); !deleted) Log(LogLevel::Error, deleted.error().ToText());
    LocalSaveData::LocalSegmentExperimentName.Set("");
    LocalSaveData::LocalSegmentExperimentGroup.Set("");
    return Result::Unknown;
}

std::optional<std::string> LocalSegmentationService::ReadDataFile(const RawExperimentData& experiment) const {
    return shipped.ReadText(experiment.experimentDataFile, "");
}

auto LocalSegmentationService::Install(const RawExperimentData& experiment) -> Result {
    auto data = ReadDataFile(experiment);
    if (!data) {
        Log(LogLevel::Error, "Could not read the experiment's data file " + experiment.experimentDataFile);
        return Result::Failed;
    }
    // The file is not written again if it already has this content, as on a start with an
    // unchanged experiment.
    if (auto saved = *data == InstalledData() ? FileResult<>() : playerFiles.SaveFile(installedFile, *data); !saved) {
        Log(LogLevel::Error, "Could not install the experiment: " + saved.error().ToText());
        return Result::Failed;
    }
    // The preferences follow the file, so a failure above leaves them naming the experiment that
    // was installed before.
    LocalSaveData::LocalSegmentExperimentName.Set(experiment.experimentName);
    LocalSaveData::LocalSegmentExperimentGroup.Set(group.groupName);
    return Result::Applied;
}
