/*
 * Reads the board's data files into members, gathering complaints from all of them before throwing
 * once. A caller gets either the content or an exception that stops construction.
 */
#include "BoardContent.h"

BoardContent::BoardContent(const ReadFile& readFile, std::vector<std::string>* unread) {
    Complaints complaints{.unread = unread};
    // Serves members of different types, since each is built from the parsed JSON and the shared
    // complaints.
    auto read = [&](const std::string& name, auto& data) {
        auto text = readFile(name);
        if (text)
            complaints.Collect(name, [&] { data = {ParseJson(*text), complaints}; });
        else if (name != "SpecialTokenCombinations")  // without it nothing combines
            complaints.Add(name, "the file is missing");
    };
    read("GridEntityLibrary", library);
    read("AreaPatterns", areaPatterns);
    read("SpecialTokenSpawnData", specialTokenSpawnData);
    read("SpecialTokenCombinations", specialTokenCombinationData);
    read("ObjectiveTypes", objectiveTypes);
    read("TokenSubObjectiveTypes", tokenSubObjectiveTypes);
    read("GridPatterns", gridPatterns);
    read("Settings/InGameBoosts", inGameBoosts);
    complaints.ThrowIfAny();
}
