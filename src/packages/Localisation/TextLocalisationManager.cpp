/*
 * Looks up a key in the table of the current language, then in that of the base language, and
 * fills in the parameters. LoadAssets must run first, as both tables start out empty. LookupString
 * builds on TryLookupString and turns a miss into a report and the key itself.
 */
#include "TextLocalisationManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.Localisation.LocalisationManager");

void TextLocalisationManager::LoadAssets(const Resources& resources, const LanguageDefinition& current,
                                         const LanguageDefinition& base) {
    currentLanguage = current;
    currentStrings = LanguageDefinition::LoadStrings(resources, current.TextPath());
    // When the current language is the base, a second copy of the same table could find nothing
    // more, so it stays empty.
    baseStrings = current == base ? TextTable() : LanguageDefinition::LoadStrings(resources, base.TextPath());
}

std::optional<std::string> TextLocalisationManager::TryLookupString(const std::string& key,
                                                                    const TextParameters& parameters) const {
    // This branch gives a text for missing keys too, so LookupString doesn't call OnMissingKey in
    // this mode.
    if (QABuild && OutputBlank) return currentStrings.contains(key) ? "" : "<color=red> ERROR </color>";
    if (currentStrings.contains(key)) return FormatFromDictionary(currentStrings, key, parameters);
    if (!QABuild && baseStrings.contains(key)) return FormatFromDictionary(baseStrings, key, parameters);
    return std::nullopt;
}

std::string TextLocalisationManager::LookupString(const std::string& key, const TextParameters& parameters) const {
    auto text = TryLookupString(key, parameters);
    if (!text && OnMissingKey) OnMissingKey(key, currentLanguage.LanguageCode);
    return text.value_or(key);
}

static UBiDiDirection DirectionOfFirstLetter(const std::string& text) {
    // The string has to be a named variable, because getBuffer points into it.
    const icu::UnicodeString letters = icu::UnicodeString::fromUTF8(text);
    return ubidi_getBaseDirection(letters.getBuffer(), letters.length());
}

std::string TextLocalisationManager::FormatFromDictionary(const TextTable& table, const std::string& key,
                                                          const TextParameters& parameters) const {
    auto found = table.find(key);
    if (found == table.end()) return key;
    // Without parameters the text is returned as it is, and FormatText doesn't see its places.
    if (parameters.empty()) return found->second;
    auto text = FormatText(found->second, parameters, currentLanguage.numbers);
    if (text) {
        // An Arabic name at its beginning must not turn round a sentence that reads from the left.
        constexpr auto leftToRightMark = "\u200E";
        auto withoutValues = [&] { return *FormatText(found->second, TextParameters(parameters.size())); };
        // For "{0} has joined" with an Arabic name, the filled text starts from the right but the
        // sentence's own letters from the left, so the mark is added. An Arabic sentence starts
        // from the right both times and gets none. The second formatting is done only if the first
        // test holds.
        const bool isTurned =
            DirectionOfFirstLetter(*text) == UBIDI_RTL && DirectionOfFirstLetter(withoutValues()) == UBIDI_LTR;
        return isTurned ? leftToRightMark + *text : *text;
    }
    // The places are numbered against the order of reading: {1} is the key and {0} the error.
    debug.Error("The indexes of a format string do not match the number or arguments for key {1} ex was {0}",
                text.error(), key);
    return key;
}

bool TextLocalisationManager::LooksLikeKey(std::string_view text) {
    std::size_t open = text.find('[');
    auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    // "Info[Play]" passes. "[Play]" fails for want of letters before the bracket, "Info2[Play]"
    // for the digit and "Info[Play now]" for the space.
    return open != text.npos && open > 0 && text.ends_with(']') && text.find(' ') == text.npos
           && std::ranges::all_of(text.substr(0, open), isLetter);
}
