// board-runner LEVEL.json [--data DIR] [--seed N] [--actions] [--tap X,Y]...
// Plays a level and prints a line of JSON when it is loaded, and one for each tap.  With --actions, each tap is
// followed by what the board shows of it: kind, cell, start and length of each view action.
#include "game/match/LevelRunner.h"
#include "game/playback/PlayedLevel.h"

#include <filesystem>

namespace {
struct Options {
    std::string level, data;
    // Stays 0 only when no --seed is given, since Read refuses 0 as a value.
    std::int64_t seed = 0;
    std::vector<GridIndex> taps;
    bool showsActions = false;
};

// The field type of T tells ReadKey how to read the text, so the seed and the coordinates share
// this function.
template<class T> T Number(const std::string& text) {
    T number{};
    ReadKey(text, &number, fieldType<T>);
    return number;
}

Options Read(std::span<char*> words) {
    Options options;
    // Starts at 1 because the first word is the program's own name.
    for (std::size_t i = 1; i < words.size(); ++i) {
        std::string word = words[i];
        // A word without "--" is the level's path; if there are several, the last one counts.
        if (!word.starts_with("--")) {
            options.level = word;
            continue;
        }
        if (word == "--actions") {
            options.showsActions = true;
            continue;
        }
        // The options below take a value. This moves on to it, even if it begins with "--", and
        // the loop's own step then passes it.
        if (++i == words.size()) throw DataError(word + " wants a value");
        std::string value = words[i];
        if (word == "--data") {
            if (!std::filesystem::is_directory(value)) throw DataError("there is no directory " + value);
            options.data = value;
        } else if (word == "--seed") {
            options.seed = Number<std::int64_t>(value);
            if (options.seed == 0) throw DataError("the seed must not be 0");
        } else if (word == "--tap") {
            auto comma = value.find(',');
            if (comma == value.npos) throw DataError("--tap wants X,Y");
            // For "3,5" the comma is at 1, so the parts are "3" and "5". Each --tap adds a cell,
            // and they are played in the order given.
            options.taps.push_back({Number<int>(value.substr(0, comma)), Number<int>(value.substr(comma + 1))});
        } else
            throw DataError("unknown option " + word);
    }
    // Checked after the loop, because the level may stand before, between or behind the options.
    if (options.level.empty()) throw DataError("usage: board-runner LEVEL.json [--data DIR] [--seed N] [--tap X,Y]...");
    return options;
}

void Print(const Json& line) { fmt::print("{}\n", PrintJson(line)); }
}

int main(int count, char** words) try {
    Options options = Read({words, std::size_t(count)});
    auto text = ReadFile(options.level);
    if (!text) throw DataError("there is no file " + options.level);
    auto content = ReadMatchContent(options.data);
    LevelSetup setup{.data = ParseLevelData(*text), .seed = options.seed};
    LevelRunner runner(content, setup);
    // Made only for --actions. It gets the same content, setup and taps as the runner, so that its
    // actions belong to the line printed just before them.
    std::optional<PlayedLevel> played;
    if (options.showsActions) played.emplace(ShippedData(), content, setup);
    Print(runner.Loaded());
    for (GridIndex cell : options.taps) {
        Print(runner.Tap(cell));
        if (played) fmt::print("{}\n", fmt::join(played->Tap(cell), "\n"));
    }
    return 0;
} catch (const std::exception& error) {
    // An error goes to standard output as a line of JSON like the others, so whoever reads the
    // lines finds it there; the exit code is 1.
    Print({{"event", "error"}, {"message", error.what()}});
    return 1;
}
