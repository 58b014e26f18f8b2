/*
 * Finds the words for a key, fills places in braces, and reads country and units from the device's
 * first locale. The variants with parameters look up the text without any and then fill the braces
 * here. A scan moves on past what it has inserted, so braces inside a value are not filled again.
 */
#include "LocalisationUtils.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "packages/Localisation/LocalisationManager.h"

std::string LocalisationUtils::GetLocalisedTextFromKey(const std::string& key, const TextParameters& parameters) {
    std::optional<std::string> text;
    // Each source may be absent, and a later one is asked only while nothing was found. A text
    // that is found but empty counts as found.
    if (auto downloaded = Project().AdditionalLocalisationManager) text = downloaded->TryLookupString(key, parameters);
    if (auto manager = ServiceManager::Get<LocalisationManager>(); manager && !text)
        text = manager->TextLocalisationManager.TryLookupString(key, parameters);
    if (auto events = Project().EventLocalizationManager; events && !text)
        text = events->TryLookupString(key, parameters);
    // Plain words may be passed as a key and come back as they are; only what looks like a key is
    // worth a warning.
    if (!text && TextLocalisationManager::LooksLikeKey(key)) LogOnce(LogLevel::Warn, "there are no words for " + key);
    return text.value_or(key);
}

// The text in braces that begins at `open`, or none.  Empty braces are no place.
static std::optional<std::string_view> PlaceAt(std::string_view text, std::size_t open) {
    // The first closing brace counts, even past another opening one: "{a{b}" gives "a{b". The
    // result is a view, valid only until the text changes.
    std::size_t close = text.find('}', open);
    if (close == text.npos || close == open + 1) return std::nullopt;
    return text.substr(open + 1, close - open - 1);
}

std::string LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(const std::string& key,
                                                                      const TextParameter& value) {
    std::string text = GetLocalisedTextFromKey(key), shown = value.ToText();
    for (std::size_t at = 0; (at = text.find('{', at)) != text.npos;) {
        auto place = PlaceAt(text, at);
        if (place) text.replace(at, place->size() + 2, shown);
        // Without a place, only the brace itself is skipped, so a later one can still be filled.
        at += place ? shown.size() : 1;
    }
    return text;
}

std::string LocalisationUtils::GetLocalisedTextWithNamedParamsFromKey(const std::string& key,
                                                                      const NamedParams& values) {
    return ReplaceNamedParamsFromKeyInText(GetLocalisedTextFromKey(key), values);
}

// In one pass: a value that itself holds braces stays as it is.
std::string LocalisationUtils::ReplaceNamedParamsFromKeyInText(std::string text, const NamedParams& values) {
    for (std::size_t at = 0; (at = text.find('{', at)) != text.npos;) {
        auto place = PlaceAt(text, at);
        auto value = std::ranges::find(values, place.value_or(""), &NamedParams::value_type::first);
        const std::string shown = place && value != values.end() ? value->second.ToText() : "";
        if (place && value != values.end()) text.replace(at, place->size() + 2, shown);
        // An unknown name stays with its braces, and the search goes on just behind the opening
        // one. So in "{a{b}" the inner "{b}" is still filled if b is known.
        at += place && value != values.end() ? shown.size() : 1;
    }
    return text;
}

std::vector<std::string> LocalisationUtils::ExtractParamsFromText(std::string_view text) {
    std::vector<std::string> names;
    for (std::size_t at = 0; (at = text.find('{', at)) != text.npos; ++at)
        if (auto place = PlaceAt(text, at)) {
            names.emplace_back(*place);
            // This lands on the closing brace, which the loop then steps over. A name that occurs
            // twice is listed twice.
            at += place->size() + 1;
        }
    return names;
}

std::string LocalisationUtils::GetLocalisedDouble(double number) {
    auto manager = ServiceManager::Get<LocalisationManager>();
    return manager ? manager->FormatDoubleToString(number) : FormatNumber(number, 0, {});
}

std::string LocalisationUtils::GetLocalisedTimeFormat(Duration duration,
                                                      TimeLocalisationManager::TimeFormatType format) {
    return ServiceManager::Get<LocalisationManager>()->TimeLocalisationManager.LocaliseTimeSpan(duration, format);
}

std::string LocalisationUtils::GetCountryCode() {
    const std::vector<std::string>& locales = Engine::Current().locales;
    if (locales.empty()) return "";
    auto parts = Split(locales[0], "-");
    // "de-AT" gives "AT" and "zh-Hant-TW" gives "TW"; "en" has no second part, and "zh-Hans" ends
    // in a script of four letters, so both give "".
    return parts.size() > 1 && parts.back().size() == 2 ? ToUpper(parts.back()) : "";
}

bool LocalisationUtils::IsMetric() {
    const std::vector<std::string>& locales = Engine::Current().locales;
    const std::string country = GetCountryCode();
    // Without a country the language decides: "de" is metric, "en" is not, and neither is a device
    // without locales.
    return country.empty() ? !locales.empty() && !locales[0].starts_with("en") : country != "US";
}
