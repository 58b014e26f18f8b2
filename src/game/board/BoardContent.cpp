#include "BoardContent.h"

static Json ReadJson(const BoardContent::ReadFile& readFile, const std::string& name, Complaints& complaints) {
    auto text = readFile(name);
    if (!text) return complaints.Add(name, "the file is missing"), Json::array();
    try {
        return Json::parse(*text);
    } catch (const Json::exception& error) { return complaints.Add(name, error.what()), Json::array(); }
}

BoardContent::BoardContent(const ReadFile& readFile) {
    Complaints complaints;
    library = GridEntityLibrary(ReadJson(readFile, "GridEntityLibrary", complaints), complaints);
    areaPatterns = AreaPatternData(ReadJson(readFile, "AreaPatterns", complaints), complaints);
    complaints.ThrowIfAny();
}
