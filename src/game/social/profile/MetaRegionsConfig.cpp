/*
 * Answers which region and clan language the player belongs to and supplies their display names,
 * from the country map and the language list. Lookups go from the device's country or locale
 * through these tables, and whatever they lack falls back to the international code. The two list
 * methods build entries with the name lookups and pass them to one shared sorter.
 */
#include "MetaRegionsConfig.h"

#include "base/Collation.h"
#include "engine/Engine.h"
#include "game/framework/text/LocalisationUtils.h"
#include "packages/Localisation/LocalisationManager.h"

using RegionEntry = MetaRegionsConfig::Entry;

// The first entry goes in after the sort, so it stays on top whatever its name. Without a
// LocalisationManager the order is that of English.
static std::vector<RegionEntry> SortedByName(std::vector<RegionEntry> entries, const RegionEntry& first) {
    auto language = ServiceManager::Get<LocalisationManager>();
    std::ranges::sort(entries, Collation(language ? language->CurrentLanguage().LanguageCode : "en"),
                      &RegionEntry::name);
    entries.insert(entries.begin(), first);
    return entries;
}

std::vector<RegionEntry> MetaRegionsConfig::GetLocalisedOrderedRegionCodes() const {
    std::vector<Entry> regions;
    // Only a country that maps to itself stands for a region, so each region is listed once. With
    // CA to US and US to US, the list gets US alone.
    for (const auto& [country, region] : mappedRegionCodes)
        if (country == region) regions.push_back({region, GetRegionLocalisedName(region)});
    return SortedByName(std::move(regions), {internationalRegionCode, GetRegionLocalisedName(internationalRegionCode)});
}

std::vector<RegionEntry> MetaRegionsConfig::GetLocalisedOrderedLanguageCodes() const {
    std::vector<Entry> languages;
    for (const std::string& code : clanLanguageCodes) languages.push_back({code, GetLanguageLocalisedName(code)});
    return SortedByName(std::move(languages),
                        {internationalLanguageCode, GetLanguageLocalisedName(internationalLanguageCode)});
}

std::string MetaRegionsConfig::GetUnmappedLocalRegionCode() const { return LocalisationUtils::GetCountryCode(); }

std::string MetaRegionsConfig::GetLocalRegionCode() const {
    auto region = mappedRegionCodes.find(GetUnmappedLocalRegionCode());
    return region == mappedRegionCodes.end() ? internationalRegionCode : region->second;
}

std::string MetaRegionsConfig::GetLocalLanguageCode() const {
    const std::vector<std::string>& locales = Engine::Current().locales;
    // Only the first locale counts, and only its part before the dash: "de-DE" gives "de". With no
    // locales the code is empty.
    const std::string language = locales.empty() ? "" : Split(locales[0], "-")[0];
    return std::ranges::count(clanLanguageCodes, language) > 0 ? language : internationalLanguageCode;
}

std::string MetaRegionsConfig::GetRegionLocalisedName(const std::string& regionCode) const {
    auto region = mappedRegionCodes.find(regionCode);
    // A country code works here too, since the key is built from the region it maps to.
    return LocalisationUtils::GetLocalisedTextFromKey(
        fmt::format("Info[RegionName_{}]", region == mappedRegionCodes.end() ? "Int" : region->second));
}

std::string MetaRegionsConfig::GetLanguageLocalisedName(const std::string& languageCode) const {
    if (languageCode != internationalLanguageCode && std::ranges::count(clanLanguageCodes, languageCode) == 0)
        return "Unknown Language";
    return LocalisationUtils::GetLocalisedTextFromKey(
        fmt::format("Info[Language_{}]", languageCode == internationalLanguageCode ? "Int" : languageCode));
}
