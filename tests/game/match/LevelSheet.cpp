// LevelSheet LEVEL.json [DRAWING]: draws the level; with a drawing, makes the level from it and tells what is wrong.
#include "LevelDrawing.h"
#include "LevelRunner.h"
#include "game/match/LevelCheck.h"

#include <fstream>

int main(int count, char** words) try {
    auto read = [](const std::string& path) {
        auto text = ReadFile(path);
        return text ? *text : throw DataError("there is no file " + path);
    };
    if (count < 2 || count > 3) throw DataError("usage: LevelSheet LEVEL.json [DRAWING]");
    if (count == 2) {
        fmt::print("{}", DrawLevel(ParseLevelData(read(words[1]))));
        return 0;
    }
    RawLevelData level = ReadLevelDrawing(read(words[2]));
    std::ofstream(words[1]) << PrintLevelFile(level);
    Complaints complaints;
    CheckLevel(words[1], level, ReadMatchContent(), complaints);
    complaints.ThrowIfAny();
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
