/*
 * Finds and masks unwanted words and patterns in texts. A load starts from the shipped lists, lays
 * the custom ones over them and builds one word set per filter mode on a worker; the finished map
 * then replaces the former one. A check makes the input valid UTF-8, folds it and gathers spans
 * from the word set and the text rules. These spans are byte offsets into the valid text, and
 * masking relies on that.
 */
#include "ProfanityFilterService.h"

#include "TextRules.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.ProfanityFilterService.ProfanityFilterService");

static std::string WithoutRemark(const std::string& word) { return Trimmed(word.substr(0, word.find('#'))); }

// Calls back with the source that an entry is for, and with each of its words.
template<class Change>
static void ForPatchedWords(std::vector<WordSource>& sources, const std::vector<PatchEntry>& patch, Change change) {
    // A key is tried as a source's name first and as a culture second. Only the first source that
    // fits is changed, and an entry whose key fits none is skipped.
    for (const PatchEntry& entry : patch) {
        auto source = std::ranges::find(sources, entry.key, &WordSource::name);
        if (source == sources.end()) source = std::ranges::find(sources, entry.key, &WordSource::culture);
        if (source == sources.end()) continue;
        for (const std::string& word : entry.values) change(source->words, WithoutRemark(word));
    }
}

static BadWordLists Patched(BadWordLists lists, const std::vector<PatchEntry>& added,
                            const std::vector<PatchEntry>& removed) {
    // Removal runs before adding, so a word that is in both lists is erased and then appended, and
    // ends up present.
    ForPatchedWords(lists.badWords, removed, [](auto& words, const std::string& word) { std::erase(words, word); });
    ForPatchedWords(lists.badWords, added, [](auto& words, const std::string& word) { words.push_back(word); });
    return lists;
}

ProfanityFilterService::WordSets ProfanityFilterService::MakeWordSets(const BadWordLists& lists,
                                                                      const BadWordFilterSettings& settings) {
    // Each mode adds its own patch and removes the other's: a word that only the chat patch names
    // is found in chat, and is taken out of the regular list even if it was shipped there.
    const auto &chat = settings.chatPatchDetails, &regular = settings.regularPatchDetails;
    auto make = [&](const BadWordLists& patched) {
        return std::make_shared<WordSet>(patched, settings.letterVariations);
    };
    return {{FilterMode::Regular, make(Patched(lists, regular, chat))},
            {FilterMode::Chat, make(Patched(lists, chat, regular))}};
}

Task<> ProfanityFilterService::InitialiseAsync(std::string language) {
    // "zh" may carry a suffix, as in "zh-CN", while "ja" and "ko" must match exactly. This
    // overwrites whatever was switched on or off before.
    aggressiveCheck = language == "ja" || language == "ko" || language.starts_with("zh");
    return Load();
}

Task<> ProfanityFilterService::ResetSourcesAsync() {
    custom.clear();
    return Load();
}

Task<> ProfanityFilterService::UpdateSourcesAsync(std::map<std::string, std::vector<std::string>> sourceValues) {
    for (auto& [source, words] : sourceValues) {
        // In C++, "\b" is the single backspace character. It becomes a backslash and a "b" again,
        // which a pattern reads as a word boundary.
        for (std::string& word : words) word = Replaced(std::move(word), "\b", "\\b");  // it was escaped once too often
        custom[source] = std::move(words);
    }
    return Load();
}

static void TakeServerWords(std::vector<WordSource>& sources,
                            const std::map<std::string, std::vector<std::string>>& custom) {
    for (WordSource& source : sources) {
        // Here the culture goes before the name, the reverse of the patches. The list found
        // replaces the source's words entirely, so an empty one leaves the source without words.
        auto words = custom.find(source.culture);
        if (words == custom.end()) words = custom.find(source.name);
        if (words != custom.end()) source.words = words->second;
    }
}

Task<> ProfanityFilterService::Load() {
    // Only the newest load may store its result. If load 1 is still running when load 2 starts,
    // `loads` is 2 and the sets of load 1 are dropped, whichever finishes last.
    const int load = ++loads;
    BadWordLists lists = shipped;
    TakeServerWords(lists.badWords, custom);
    TakeServerWords(lists.allowedWords, custom);
    // The worker gets copies of the lists and settings, so it touches no member of the service.
    WordSets loaded = co_await RunOnWorker([lists, settings = settings] { return MakeWordSets(lists, settings); });
    if (load == loads) wordSets = std::move(loaded);
}

std::vector<TextSpan> ProfanityFilterService::Find(FilterMode mode, std::string_view input) const {
    auto words = wordSets.find(mode);
    if (words == wordSets.end()) {
        debug.Error("The word lists are not loaded yet.");
        return {};
    }
    const Reading folded = ReadFolded(input);
    std::vector<TextSpan> found = words->second->Find(input, folded, aggressiveCheck);
    // Domain names are found in the folded text, so their spans have to be mapped back. The rules
    // below search the input itself, since folding would have removed the capitals.
    for (const TextSpan& domain : FindDomainNames(folded.text)) found.push_back(folded.OriginOf(domain));
    for (auto find : {&FindShouting, &FindPunctuation})
        for (const TextSpan& span : find(input)) found.push_back(span);
    return found;
}

bool ProfanityFilterService::Contains(FilterMode mode, std::string_view input) const {
    return !Find(mode, ValidUtf8(input)).empty();
}

bool ProfanityFilterService::ContainsPhoneNumbers(std::string_view input) const {
    return !FindPhoneNumbers(ReadFolded(ValidUtf8(input)).text).empty();
}

std::string ProfanityFilterService::ReplaceAll(FilterMode mode, std::string_view input) const {
    // Find returns offsets into the text it is given, so the loop must walk this same string and
    // not the raw input.
    const std::string text = ValidUtf8(input);
    const std::vector<TextSpan> found = Find(mode, text);
    std::string masked;
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t at = text.size() - rest.size();
        const char32_t character = TakeCodePoint(rest);
        // Spans are half-open: in "a bad" with the span 2 to 5, the characters at 2, 3 and 4 are
        // hidden, giving "a ***". A character of several bytes is tested at its first byte and
        // gives one star.
        const bool isHidden =
            std::ranges::any_of(found, [&](const TextSpan& span) { return span.begin <= at && at < span.end; });
        AddCodePoint(masked, isHidden ? U'*' : character);
    }
    return masked;
}
