/*
 * Checks each shipped experiment by reading its data file the way the game does and comparing
 * every level in it with the shipped one. The first problem found in a file ends its check and
 * becomes its complaint; the other experiments are still checked.
 */
#include "ExperimentCheck.h"

#include "LocalExperimentService.h"

static void CheckExperimentData(const std::string& text, const ReadShippedLevel& readLevel) {
    auto overrides = LocalExperimentService::ReadExperimentData(text);
    if (!overrides) throw DataError("it has no level overrides");
    for (const auto& [file, level] : overrides->levelOverrides) {
        auto shipped = readLevel(file);
        if (!shipped || shipped->mode.type != level.mode.type)
            throw DataError(file + " is no level of the type " + level.mode.type);
        if (level.mode.moves < 1 && level.mode.timeLimitSeconds < 1) throw DataError(file + " has no moves or time");
        // The division rounds down: for 30 shipped moves the limit is 30 / 4 = 7, so 23 to 37 pass
        // and 38 fails. Below 4 shipped moves the limit is 0 and the number must be the same.
        if (std::abs(level.mode.moves - shipped->mode.moves) > shipped->mode.moves / 4)
            throw DataError(fmt::format("{} is too far from its shipped {} moves", file, shipped->mode.moves));
        if (level.starValues.size() != 3) throw DataError(file + " needs three star values");
    }
}

std::vector<std::string> CheckExperiments(const LocalSegmentationService& segmentation,
                                          const ReadShippedLevel& readLevel) {
    std::vector<std::string> complaints;
    // The try block is the body of the loop, so an exception costs only the current experiment.
    for (const RawExperimentData& experiment : segmentation.GetExperiments()) try {
            auto text = segmentation.ReadDataFile(experiment);
            if (!text) throw DataError("there is no such file");
            CheckExperimentData(*text, readLevel);
        } catch (const DataError& error) { complaints.push_back(experiment.experimentDataFile + ": " + error.what()); }
    return complaints;
}
