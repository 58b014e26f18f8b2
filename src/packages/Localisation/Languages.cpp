/*
 * Decides which languages the game offers, reads their word tables and picks one for a device. The
 * constructor filters the built-in list by the files present and gives English the number signs of
 * the player's country; the lookups then search that list. The pointers and references they return
 * lead into the provider's own list, so they must not outlive it.
 */
#include "Languages.h"

#include "engine/Resources.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <unicode/dcfmtsym.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.Localisation.LocalisationManager");

// The grouping sign comes first, then the decimal one: `points` writes 1.234,5 and `commas`
// 1,234.5.
static const NumberFormat points = {".", ","}, commas = {",", "."};
// English must stay first, since BaseLanguage takes the front. "es" must stand before "es-419", as
// Recommend falls back to the first entry whose two letters match.
static const LanguageDefinition builtIn[] = {
    {"en", commas},      {"fr", {"\u202F", ","}}, {"it", points},          {"de", points}, {"es", points},
    {"es-419", commas},  {"pt_BR", points},       {"ru", {"\u00A0", ","}}, {"ko", commas}, {"ja", commas},
    {"zh_Hans", commas}, {"zh_Hant", commas},     {"ar", commas}};

TextTable LanguageDefinition::LoadStrings(const Resources& resources, const std::string& path) {
    TextTable table;
    const auto file = resources.Find(path, ".json");
    if (!file) return table;
    const std::optional<std::string> text = resources.ReadText(path, ".json");
    if (!text) debug.Error("[LocalisationManager] File reading failed! File: '{0}'", file->string());
    if (!text || text->empty()) return table;
    // Declared outside the `try` so that the handler can tell text that is no JSON from JSON of
    // the wrong shape.
    std::optional<Json> json;
    try {
        json = ParseJson(*text);
        FromJson(*json, table);
    } catch (const DataError& error) {
        debug.Error("[LocalisationManager] {2}! Malformed data! Error: '{0}' - Data: {1}",
                    fmt::format("{}: {}", file->string(), error.what()), *text,
                    json ? "Data validation failedd" : "Deserialisation failed");
        // FromJson may have filled part of the table before it threw.
        table.clear();
    }
    return table;
}

// By the first English locale with a country: "1 234 567,8" on an English device in South Africa.
static NumberFormat EnglishNumbers(const std::vector<std::string>& deviceLocales) {
    for (const std::string& name : deviceLocales) {
        const icu::Locale locale(Replaced(name, "-", "_").c_str());
        // For "fr-FR", "en", "en-GB" the first has the wrong language and the second no country,
        // so the third decides.
        if (locale.getLanguage() != std::string_view("en") || !*locale.getCountry()) continue;
        UErrorCode error = U_ZERO_ERROR;
        const icu::DecimalFormatSymbols symbols(locale, error);
        if (U_FAILURE(error)) continue;
        auto textOf = [&](icu::DecimalFormatSymbols::ENumberFormatSymbol symbol) {
            std::string text;
            return symbols.getSymbol(symbol).toUTF8String(text);
        };
        return {textOf(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol),
                textOf(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol)};
    }
    return commas;
}

BuiltInLanguagesProvider::BuiltInLanguagesProvider(const Resources& resources,
                                                   const std::vector<std::string>& deviceLocales) {
    for (const LanguageDefinition& language : builtIn)
        if (language.LanguageCode == "en"
            || (resources.Find(language.TextPath(), ".json") && resources.Find(language.TimePath(), ".json")))
            languages.push_back(language);
    languages.front().numbers = EnglishNumbers(deviceLocales);
}

const LanguageDefinition* BuiltInLanguagesProvider::GetLanguageWithCode(const std::string& code) const {
    auto found = std::ranges::find(languages, code, &LanguageDefinition::LanguageCode);
    return found == languages.end() ? nullptr : &*found;
}

const LanguageDefinition* BuiltInLanguagesProvider::Recommend(const std::string& deviceLocale) const {
    auto parts = Split(ToLower(Replaced(deviceLocale, "_", "-")), "-");
    auto has = [&](auto... names) { return (std::ranges::count(parts, names) || ...); };
    const LanguageDefinition* regional = nullptr;
    if (parts[0] == "es" && has("us", "mx", "419")) regional = GetLanguageWithCode("es-419");
    if (parts[0] == "zh") regional = GetLanguageWithCode(has("tw", "hant") ? "zh_Hant" : "zh_Hans");
    // A regional variant that does not ship falls through to the search by language: without
    // "es-419", "es-MX" gets "es".
    if (regional) return regional;
    // Two letters of the code are compared with the whole first part, so "pt-PT" finds "pt_BR",
    // while a three-letter language such as "fil" finds nothing.
    auto speaks = [&](auto& language) { return language.LanguageCode.substr(0, 2) == parts[0]; };
    auto found = std::ranges::find_if(languages, speaks);
    return found == languages.end() ? nullptr : &*found;
}

const LanguageDefinition&
BuiltInLanguagesProvider::GetRecommendedLanguage(const std::vector<std::string>& deviceLocales) const {
    // With "nl" and then "fr-CA", the first finds nothing and the second gives "fr", if that
    // ships.
    for (const std::string& locale : deviceLocales)
        if (auto* language = Recommend(locale)) return *language;
    return BaseLanguage();
}
