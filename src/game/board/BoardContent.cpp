#include "BoardContent.h"

static Json ReadJson(const BoardContent::ReadFile& readFile, const std::string& name, Complaints& complaints) {
    auto text = readFile(name);
    if (!text) {
        if (name != "SpecialTokenCombinations") complaints.Add(name, "the file is missing");  // then nothing combines
        return Json::array();
    }
    try {
        return Json::parse(*text);
    } catch (const Json::exception& error) { return complaints.Add(name, error.what()), Json::array(); }
}

BoardContent::BoardContent(const ReadFile& readFile) {
    Complaints complaints;
    library = GridEntityLibrary(ReadJson(readFile, "GridEntityLibrary", complaints), complaints);
    areaPatterns = AreaPatternData(ReadJson(readFile, "AreaPatterns", complaints), complaints);
    specialTokenSpawnData = {ReadJson(readFile, "SpecialTokenSpawnData", complaints), complaints};
    specialTokenCombinationData = {ReadJson(readFile, "SpecialTokenCombinations", complaints), complaints};
    complaints.ThrowIfAny();
}
