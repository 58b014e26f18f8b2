/*
 * Reads the command line into Options with the help of one table, allOptions, whose rows hold an
 * option's name, the kind of value it takes, its help and the function that stores it. The
 * constructor walks the words in order and lets the matching row take its value, and Help prints
 * the same rows. Functions that store a value throw std::invalid_argument when it is wrong, and
 * the constructor adds the option and the value to the message.
 */
#include "Options.h"

#include "ServerContent.h"
#include "base/Json.h"

#include <charconv>
#include <fstream>

namespace {
struct Option {
    std::string_view name, value, help;  // without a value it is a switch; one in brackets may be left out
    // A plain function pointer, so the lambdas in the table can't capture anything. It gets an
    // empty string when there is no value.
    void (*take)(Options& options, const std::string& value);
    bool isForTesters = false;  // a build for players does not have it
};
}

// Both limits are allowed, and their type decides what is read: 64 gives an int, 0.0f a float.
template<class Number> static Number NumberIn(const std::string& text, Number least, Number most) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used, so "12px" is refused. The range is written as a negated test so
    // that a NaN, which fails every comparison, is refused too.
    if (error != std::errc() || end != text.data() + text.size() || !(number >= least && number <= most))
        throw std::invalid_argument(fmt::format("expected a number from {} to {}", least, most));
    return number;
}

// A race does not begin shortly before its event ends.
static void CheckMinutes(const std::string& event, const std::string& minutes) {
    std::ifstream file(ServerContentFolder("events") + "/" + event + "/event.json");
    const Json content = Json::parse(file);
    // An event that does not give this time counts as 0 and accepts any number of minutes. With
    // 1800 seconds it is 30, so 30 minutes are refused and 31 are enough. The division rounds
    // down, which the <= below makes up for: 90 seconds give 1, and 2 minutes are asked for.
    const int needed =
        content.value("view", Json::object()).value("MinEventTimeRemainingForAnotherRaceSecondsRel", 0) / 60;
    if (needed > 0 && std::atoi(minutes.c_str()) <= needed)
        throw std::invalid_argument(fmt::format("it needs more than {} minutes", needed));
}

// "chain:30" means "chain-offer:30": the first event of the local game server's calendar that begins so.
static std::string EventNamed(const std::string& text) {
    std::set<std::string> names;
    for (auto& entry : std::filesystem::directory_iterator(ServerContentFolder("events")))
        if (entry.is_directory()) names.insert(entry.path().filename().string());
    // Without a colon, find gives npos, and the minimum makes that the whole text.
    const size_t length = std::min(text.find(':'), text.size());
    // Names with the same beginning stand together in the sorted set, and lower_bound gives the
    // first of them. If that one does not begin so, none does.
    auto name = names.lower_bound(text.substr(0, length));
    if (name == names.end() || !name->starts_with(text.substr(0, length)))
        throw std::invalid_argument(fmt::format("there is no such event; there are {}", fmt::join(names, ", ")));
    if (length < text.size()) CheckMinutes(*name, text.substr(length + 1));
    // The colon and the minutes stay on, so "chain:30" becomes "chain-offer:30".
    return *name + text.substr(length);
}

static constexpr bool forTesters = true;

// Help lists the rows in this order, but they take effect in the order of the command line. A
// repeated option replaces its earlier value, except --event, which joins them with commas.
static const Option allOptions[] = {
    {"--level", "N|FILE", "begins with that level", [](Options& o, auto& value) { o.level = value; }, forTesters},
    {"--save", "FILE", "begins with a copy of the save that a tester has shared, for this run only, and offline",
     [](Options& o, auto& value) { o.save = value; }, forTesters},
    {"--editor", "[FILE]", "opens the level editor, in a wide window",
     [](Options& o, auto& value) {
         // Even an empty value sets the editor, so --editor without a file still opens it.
         o.editor = value;
         // Only an upright screen is changed: 1080 by 1920 becomes 3200 by 1800. A --width or
         // --height that comes later still replaces it.
         if (o.width < o.height) o.width = 3200, o.height = 1800;
     },
     forTesters},
    {"--show", "NAME", "shows one screen, popup or debug page with sample data",
     [](Options& o, auto& value) { o.show = value; }, forTesters},
    {"--event", "NAME[:MINUTES]", "begins that event of server/content/events now; may be given several times",
     [](Options& o, auto& value) { o.event += (o.event.empty() ? "" : ",") + EventNamed(value); }, forTesters},
    {"--language", "CODE", "de, pt_BR, ...; else that of the device",
     [](Options& o, auto& value) { o.language = value; }},
    {"--width", "PIXELS", "of the screen (1080); a window has half of it, or what fits the desktop",
     [](Options& o, auto& value) { o.width = NumberIn(value, 64, 8192); }},
    {"--height", "PIXELS", "of the screen (1920)",
     [](Options& o, auto& value) { o.height = NumberIn(value, 64, 8192); }},
    {"--png", "FILE", "no window: writes a picture of the screen", [](Options& o, auto& value) { o.png = value; }},
    {"--text", "", "no window: prints the screen as a tree of rectangles", [](Options& o, auto&) { o.asText = true; }},
    {"--after", "SECONDS", "of game time, before --png or --text (1)",
     [](Options& o, auto& value) { o.after = NumberIn(value, 0.0f, 3600.0f); }},
    {"--capture-popups", "", "no window: writes every popup, in each size and language (or in --language), as pictures",
     [](Options& o, auto&) { o.capturesPopups = true; }, forTesters},
    {"--balance", "",
     "no window: the bot plays levels and reports; levelStart=N levelEnd=N iterations=N file=F directory=D",
     [](Options& o, auto&) { o.balances = true; }, forTesters},
    {"--check", "", "loads all screens and levels, and says what is wrong with them",
     [](Options& o, auto&) { o.check = true; }},
    {"--help", "", "prints this", [](Options& o, auto&) { o.help = true; }},
};

static constexpr auto linkScheme = "brevlin://";

// Parsing and Help both ask this, so a build for players neither lists nor accepts the testers'
// options.
static bool Exists(const Option& option, bool isForPlayers) { return !(option.isForTesters && isForPlayers); }

// A word that begins with "--" is the next option, never a value. An empty word counts as no
// value.
static bool IsValue(std::string_view word) { return !word.empty() && !word.starts_with("--"); }

Options::Options(std::span<char*> words, bool isForPlayers) {
    for (std::size_t i = 1; i < words.size(); ++i) {
        std::string name = words[i];
        // Only words after --balance are collected, such as levelStart=5. Before it they would be
        // looked up as options and refused.
        if (balances && IsValue(name)) {
            balanceArguments.push_back(name);
            continue;
        }
        if (name.starts_with(linkScheme)) {  // as the desktop hands it on
            link = name;
            continue;
        }
        const Option* option = std::ranges::find(allOptions, name, &Option::name);
        if (option == std::end(allOptions) || !Exists(*option, isForPlayers))
            throw std::invalid_argument("there is no option " + name + "; see --help");
        // A switch never takes the next word, so in "--check now" the second word is looked up as
        // an option and refused.
        bool hasValue = !option->value.empty() && i + 1 < words.size() && IsValue(words[i + 1]);
        if (!hasValue && !option->value.empty() && !option->value.starts_with('['))
            throw std::invalid_argument(fmt::format("{} needs a value: {}", name, option->value));
        try {
            // Moving i here makes the loop go on after the value, and lets the message below name
            // it, as in "--width 20: expected a number from 64 to 8192".
            option->take(*this, hasValue ? words[++i] : "");
        } catch (const std::invalid_argument& error) {
            throw std::invalid_argument(fmt::format("{} {}: {}", name, words[i], error.what()));
        }
    }
}

std::string Options::Help(bool isForPlayers) {
    std::string text = "./play [OPTIONS] [brevlin://LINK] plays Brevlin, and opens the link in the game that runs.\n\n";
    for (const Option& option : allOptions)
        if (Exists(option, isForPlayers))
            text += fmt::format("  {:<18} {}\n", fmt::format("{} {}", option.name, option.value), option.help);
    // This row is written out because it is not in the table. Like the others it is padded to 18
    // characters, and longer names push their help to the right.
    return text + fmt::format("  {:<18} {}\n", "--no-server", "plays offline, without the local game server")
           + "\nBREVLIN_DATA_FOLDER=other ./play is another player; BREVLIN_LOG_LEVEL=Verbose prints more.\n";
}
