#pragma once
#include "packages/Localisation/TimeLocalisationManager.h"

// Words that came after the game was built: by download, or with an event.  Whoever gets new ones raises the version of
// Engine::words, so that labels ask again.
class ITextSource : public Tracked {
public:
    virtual std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) = 0;
};

// The words of keys for code that needs them itself; labels take a key.  Looked for in this order: downloaded words,
// the player's language, English, running events.  A key that nobody knows comes back as it is.
namespace LocalisationUtils {
std::string GetLocalisedTextFromKey(const std::string& key, const TextParameters& parameters = {});

// With one value in every place, however that is called: "{0}", "{time}".
std::string GetLocalisedTextWithSingleParamFromKey(const std::string& key, const TextParameter& value);

using NamedParams = std::vector<std::pair<std::string, TextParameter>>;  // {"player", name} for "{player}"
std::string GetLocalisedTextWithNamedParamsFromKey(const std::string& key, const NamedParams& values);
std::string ReplaceNamedParamsFromKeyInText(std::string text, const NamedParams& values);
std::vector<std::string> ExtractParamsFromText(std::string_view text);  // the names of its places

enum class Language {
    English,
    French,
    Italian,
    German,
    Spanish,
    LatinAmericanSpanish,
    PortugueseBrazilian,
    Russian,
    Korean,
    Japanese,
    ChineseSimplified,
    ChineseTraditional
};
inline constexpr std::string_view mapSupportedLanguageToCultureCode[] = {
    "en", "fr", "it", "de", "es", "es-419", "pt_BR", "ru", "ko", "ja", "zh-Hans", "zh-Hant"};
Language GetLanguageForCultureCode(std::string_view code);  // "zh_Hans" counts too; English for all others

std::string GetLocalisedDouble(double number);  // "12,450"
std::string GetCountryCode();                   // of the player's device: "AT"; "" where it does not say
std::string GetLocalisedTimeFormat(Duration duration, TimeLocalisationManager::TimeFormatType format = {});
}
