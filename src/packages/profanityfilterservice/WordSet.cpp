/*
 * Compiles word lists into RE2 patterns and searches texts with them. The constructor joins the
 * usable words of each source into one alternation and compiles it twice, once with word borders
 * and once without; sources of one culture share their letter variations. Find runs these patterns
 * over the folded text and over the reading of the source's language. Search then drops matches
 * inside allowed words and plain numbers, and maps the rest back to the input.
 */
#include "WordSet.h"

#include <re2/re2.h>

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.ProfanityFilterService.WordSet");

static RE2::Options Options() {
    RE2::Options options;
    // With the longest match, the order of the words in an alternation does not matter: of
    // "bad|badly", the longer one is taken where both fit.
    options.set_longest_match(true);
    options.set_log_errors(false);
    options.set_max_mem(32 << 20);
    return options;
}

// A pattern that matches nothing at all would match everywhere.
static bool IsUsable(const std::string& words) {
    const RE2 pattern(words, Options());
    return pattern.ok() && !RE2::PartialMatch("", pattern);
}

static std::string Joined(const std::vector<std::string>& words) {
    return fmt::format("(?:{})", fmt::join(words, "|"));
}

static std::string AnyOf(const std::vector<std::string>& words) {
    std::vector<std::string> folded;
    for (const std::string& word : words) {
        // A word with a backslash is not folded, so its letters must already be written as they
        // appear in a folded text.
        const bool hasEscapes = word.find('\\') != std::string::npos;  // "\W" is not "\w"
        folded.push_back(hasEscapes ? word : ReadFolded(ValidUtf8(word)).text);
    }
    // The whole list is tested in one go first. Only if that fails is each word tested alone, so
    // that one broken word does not cost the others. An empty result tells the constructor that
    // there is nothing to compile.
    if (folded.empty() || IsUsable(Joined(folded))) return folded.empty() ? "" : Joined(folded);
    std::erase_if(folded, [](const std::string& word) {
        const bool isUsable = IsUsable(word);
        if (!isUsable) debug.Warn("\"{}\" is no pattern for words", word);
        return !isUsable;
    });
    return folded.empty() ? "" : Joined(folded);
}

static std::unique_ptr<RE2> Compile(const std::string& pattern) {
    auto compiled = std::make_unique<RE2>(pattern, Options());
    if (!compiled->ok()) debug.Error("The word list does not compile: {}", compiled->error());
    return compiled->ok() ? std::move(compiled) : nullptr;
}

WordSet::WordSet(const BadWordLists& lists, const std::vector<LanguageLetterVariations>& given) {
    std::map<std::string, std::size_t> languages;
    for (const WordSource& source : lists.badWords) {
        const std::string words = AnyOf(source.words);
        if (words.empty()) continue;
        // A culture seen before keeps its index, since emplace does not overwrite. For a new one,
        // the size taken here is the index of the element that the next line appends.
        auto [language, isNew] = languages.emplace(source.culture, variations.size());
        if (isNew) variations.emplace_back(given, source.culture);
        // Group 1 holds the word with its optional "s"; the neighbouring characters stay outside
        // it. The borders are spelled out because RE2's \b knows only ASCII letters.
        Source compiled{.alone = Compile(R"((?:^|[^\pL\pM\pN])()" + words + R"(s?)(?:$|[^\pL\pM\pN]))"),
                        .anywhere = Compile("(" + words + ")"),
                        .variations = language->second};
        if (compiled.alone && compiled.anywhere) sources.push_back(std::move(compiled));
    }
    std::vector<std::string> allowedWords;
    for (const WordSource& source : lists.allowedWords)
        allowedWords.insert(allowedWords.end(), source.words.begin(), source.words.end());
    if (const std::string words = AnyOf(allowedWords); !words.empty()) allowed = Compile("(" + words + ")");
}

// Defined here, where RE2 is a complete type; the header only declares it, and unique_ptr could
// not delete it there.
WordSet::~WordSet() = default;

// Each match of the pattern's group.  The search goes on behind it, so that one blank may end a word and begin the
// next.
static std::vector<TextSpan> MatchesOf(const RE2& pattern, const std::string& text) {
    std::vector<TextSpan> matches;
    std::array<re2::StringPiece, 2> groups;
    for (std::size_t from = 0; from <= text.size();) {
        if (!pattern.Match(text, from, text.size(), RE2::UNANCHORED, groups.data(), groups.size())) break;
        const std::size_t begin = groups[1].data() - text.data(), end = begin + groups[1].size();
        if (begin != end) matches.push_back({begin, end});
        // In "bad bad" the first match takes the blank too, but its group ends at 3. Searching on
        // from 3 lets that blank begin the second match, whose group is 4 to 7.
        from = std::max(end, from + 1);
    }
    return matches;
}

static bool IsNumber(std::string_view text) {  // "455" is no word, though its digits stand for letters
    return std::ranges::all_of(text, [](unsigned char c) { return isdigit(c) || c == '.' || c == ',' || c == ' '; });
}

void WordSet::Search(std::string_view text, const Reading& reading, const RE2& words,
                     std::vector<TextSpan>& found) const {
    const std::vector<TextSpan> matches = MatchesOf(words, reading.text);
    if (matches.empty()) return;
    // Allowed words are searched in the same reading, so that the offsets can be compared: "class"
    // at 0 to 5 covers "ass" at 2 to 5, which is then dropped.
    const std::vector<TextSpan> exempt = allowed ? MatchesOf(*allowed, reading.text) : std::vector<TextSpan>();
    for (const TextSpan& match : matches) {
        auto isWithin = [&](const TextSpan& word) { return word.begin <= match.begin && match.end <= word.end; };
        const TextSpan origin = reading.OriginOf(match);
        // The number test needs the original characters, because in a varied reading the digits
        // may already be letters.
        if (!std::ranges::any_of(exempt, isWithin) && !IsNumber(text.substr(origin.begin, origin.end - origin.begin)))
            found.push_back(origin);
    }
}

std::vector<TextSpan> WordSet::Find(std::string_view text, const Reading& folded, bool anywhere) const {
    // Has the same order as `variations`, so a source's index fits both.
    std::vector<Reading> readings;
    for (const LetterVariations& language : variations) readings.push_back(language.Apply(folded));
    std::vector<TextSpan> found;
    for (const Source& source : sources) {
        const Reading& reading = readings[source.variations];
        // The free pattern is used in addition to the bordered one, so the same place can be found
        // twice; the result may hold equal or overlapping spans.
        for (const RE2* words : {source.alone.get(), anywhere ? source.anywhere.get() : nullptr}) {
            if (!words) continue;
            Search(text, folded, *words, found);
            // A reading equal to the folded text would only repeat the same matches.
            if (reading.text != folded.text) Search(text, reading, *words, found);
        }
    }
    return found;
}
