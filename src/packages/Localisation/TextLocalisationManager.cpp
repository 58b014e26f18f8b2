#include "TextLocalisationManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.Localisation.LocalisationManager");

void TextLocalisationManager::LoadAssets(const Resources& resources, const LanguageDefinition& current,
                                         const LanguageDefinition& base) {
    numbers = current.numbers;
    baseStrings = LanguageDefinition::LoadStrings(resources, base.TextPath());
    currentStrings = current == base ? TextTable() : LanguageDefinition::LoadStrings(resources, current.TextPath());
}

std::optional<std::string> TextLocalisationManager::TryLookupString(const std::string& key,
                                                                    const TextParameters& parameters) const {
    auto found = currentStrings.find(key);
    if (found == currentStrings.end() && (found = baseStrings.find(key)) == baseStrings.end()) return std::nullopt;
    if (parameters.empty()) return found->second;
    auto text = FormatText(found->second, parameters, numbers);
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
