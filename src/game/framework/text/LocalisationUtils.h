#pragma once
#include "packages/Localisation/TimeLocalisationManager.h"

// Localised texts that arrive after the game was built: in a download, or with an event.  Whoever receives new ones
// increments the version of Engine::words, so that labels refresh.
class ITextSource : public Tracked {
public:
    virtual std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) = 0;
};

// Localised texts for code; a label simply takes the key.  A key is looked up in this order: downloaded texts, the
// player's language, English, running events.  An unknown key is returned unchanged.
namespace LocalisationUtils {
std::string GetLocalisedTextFromKey(const std::string& key, const TextParameters& parameters = {});

// Fills every placeholder with the same value, whatever its name: "{0}", "{time}".
std::string GetLocalisedTextWithSingleParamFromKey(const std::string& key, const TextParameter& value);

using NamedParams = std::vector<std::pair<std::string, TextParameter>>;  // {"player", name} for "{player}"
std::string GetLocalisedTextWithNamedParamsFromKey(const std::string& key, const NamedParams& values);
std::string ReplaceNamedParamsFromKeyInText(std::string text, const NamedParams& values);
std::vector<std::string> ExtractParamsFromText(std::string_view text);  // the names of its placeholders

std::string GetLocalisedDouble(double number);  // "12,450"
std::string GetCountryCode();                   // of the player's device: "AT"; "" when it is unknown
bool IsMetric();                                // there one cooks with grams, not cups
std::string GetLocalisedTimeFormat(Duration duration, TimeLocalisationManager::TimeFormatType format = {});
}
