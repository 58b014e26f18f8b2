/*
 * Reads the shared data files through a callback and gathers their mistakes in one Complaints,
 * which is thrown at the end as a single DataError. One bad file thus does not hide the mistakes
 * in the next.
 */
#include "BoardContent.h"

BoardContent::BoardContent(const ReadFile& readFile, std::vector<std::string>* unread) {
    Complaints complaints{.unread = unread};
    auto read = [&](const std::string& name, auto& data, bool isRequired = true) {
        auto text = readFile(name);
        // If parsing throws, the assignment does not happen and the member keeps its default,
        // while reading goes on.
        if (text)
            complaints.Collect(name, [&] { data = {ParseJson(*text), complaints}; });
        else if (isRequired)
            complaints.Add(name, "the file is missing");
    };
    read("GridEntityLibrary", library);
    read("AreaPatterns", areaPatterns);
    read("SpecialTokenSpawnData", specialTokenSpawnData);
    read("SpecialTokenCombinations", specialTokenCombinationData, false);  // without it nothing combines
    read("ObjectiveTypes", objectiveTypes);
    read("TokenSubObjectiveTypes", tokenSubObjectiveTypes);
    read("GridPatterns", gridPatterns);
    complaints.Collect(settingsFile, [&] {
        FromJson(ShippedBlock(readFile, "InGameBoostsSettingsModel"), inGameBoosts, {.anyCase = true});
        // Needs the boosts read just before. If it throws, the frustration factor below is not
        // read.
        inGameBoosts.BuildGridActions();
        FromJson(ShippedBlock(readFile, "FrustrationFactorSettingsModel"), frustrationFactor, {.anyCase = true});
    });
    complaints.ThrowIfAny();
}

Json BoardContent::ShippedBlock(const ReadFile& readFile, const std::string& model) {
    // A missing file counts as an empty object, so both blocks come out empty and no complaint is
    // made.
    Json file = ParseJson(readFile(settingsFile).value_or("{}"));
    Json::json_pointer place("/DataModels/Vantrel." + model);
    return file.contains(place) ? file[place] : Json::object();
}
