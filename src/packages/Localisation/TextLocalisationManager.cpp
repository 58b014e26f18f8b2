#include "TextLocalisationManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.Localisation.LocalisationManager");

void TextLocalisationManager::LoadAssets(const Resources& resources, const LanguageDefinition& current,
                                         const LanguageDefinition& base) {
    currentLanguage = current;
    currentStrings = LanguageDefinition::LoadStrings(resources, current.TextPath());
    baseStrings = current == base ? TextTable() : LanguageDefinition::LoadStrings(resources, base.TextPath());
}

std::optional<std::string> TextLocalisationManager::TryLookupString(const std::string& key,
                                                                    const TextParameters& parameters) const {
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

std::string TextLocalisationManager::FormatFromDictionary(const TextTable& table, const std::string& key,
                                                          const TextParameters& parameters) const {
    auto found = table.find(key);
    if (found == table.end()) return key;
    if (parameters.empty()) return found->second;
    auto text = FormatText(found->second, parameters, currentLanguage.numbers);
    if (text) return *text;
    debug.Error("The indexes of a format string do not match the number or arguments for key {1} ex was {0}",
                text.error(), key);
    return key;
}

bool TextLocalisationManager::LooksLikeKey(std::string_view text) {
    std::size_t open = text.find('[');
    auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    return open != text.npos && open > 0 && text.ends_with(']') && text.find(' ') == text.npos
           && std::ranges::all_of(text.substr(0, open), isLetter);
}
