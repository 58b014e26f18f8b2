/*
 * Draws random keys from the word lists and returns their localised text.
 */
#include "RandomisedNamesConfig.h"

#include "game/framework/text/LocalisationUtils.h"

static std::string DrawWord(const std::vector<std::string>& keys, RandomNumberProvider& numbers) {
    if (keys.empty()) return "";
    return LocalisationUtils::GetLocalisedTextFromKey(keys.at(std::size_t(numbers.Next(0, int(keys.size())))));
}

std::string RandomisedNamesConfig::DrawName(RandomNumberProvider numbers) const {
    // Drawn in a statement of its own: within one expression the order of the two draws would be
    // open, and a seed could give different names.
    const std::string first = DrawWord(firstNames, numbers);
    return Trimmed(first + " " + DrawWord(lastNames, numbers));
}

std::string RandomisedNamesConfig::GetClanName() const {
    RandomNumberProvider numbers;
    return DrawWord(clanNames, numbers);
}
