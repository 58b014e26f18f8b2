/*
 * Turns the words after the command into the settings of a run. Parse splits each word into a name
 * and a value, looks the name up in a table of readers, and lets the reader check the value and
 * store it in the one result. A word with an unknown name or a refused value ends the parsing with
 * an exception that quotes the word.
 */
#include "BalancingArguments.h"

#include "AutobotConsts.h"

#include <charconv>

// Takes the whole text or nothing: "50" gives 50, while "", "5x", "+5", "0" and a number too large
// for an int all throw.
static int CountInArgument(const std::string& text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < 1)
        throw std::invalid_argument("expected a number from 1 on");
    return number;
}

static std::vector<std::filesystem::path> LevelFileAt(const std::filesystem::path& file) {
    if (!std::filesystem::is_regular_file(file)) throw std::invalid_argument("there is no such file");
    return {file};
}

static std::vector<std::filesystem::path> LevelFilesIn(const std::filesystem::path& directory) {
    std::vector<std::filesystem::path> files;
    std::error_code unreadable;
    // With the error code a directory that can't be opened gives an empty loop, and the check
    // below reports it in the form that Parse catches.
    for (auto& entry : std::filesystem::directory_iterator(directory, unreadable))
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    if (files.empty()) throw std::invalid_argument("there are no level files");
    // The place in the list decides the level number, and a directory has no order of its own.
    // Paths compare as text, so "10.json" comes before "2.json".
    std::ranges::sort(files);
    return files;
}

BalancingArguments BalancingArguments::Parse(std::span<const std::string> words) {
    using namespace AutobotConsts;
    BalancingArguments arguments;
    const std::map<std::string, std::function<void(const std::string&)>> readers = {
        {CMD_ARG_START_LEVEL, [&](auto& value) { arguments.levelStart = CountInArgument(value); }},
        {CMD_ARG_END_LEVEL, [&](auto& value) { arguments.levelEnd = CountInArgument(value); }},
        {CMD_ARG_ITERATIONS, [&](auto& value) { arguments.iterations = CountInArgument(value); }},
        {CMD_ARG_OVERRIDE_FILE, [&](auto& value) { arguments.levelFiles = LevelFileAt(value); }},
        {CMD_ARG_OVERRIDE_DIRECTORY, [&](auto& value) { arguments.levelFiles = LevelFilesIn(value); }},
    };
    for (const std::string& word : words) {
        // The name keeps its '=': "iterations=50" becomes "iterations=" and "50". Without one,
        // npos + 1 wraps round to 0 and the name is empty.
        std::string name = word.substr(0, word.find('=') + 1);
        try {
            if (!readers.contains(name)) throw std::invalid_argument("there is no such argument; see --help");
            readers.at(name)(word.substr(name.size()));
        } catch (const std::invalid_argument& error) {
            throw std::invalid_argument(fmt::format("--balance {}: {}", word, error.what()));
        }
    }
    return arguments;
}
