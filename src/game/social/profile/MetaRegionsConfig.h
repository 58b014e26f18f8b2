#pragma once
#include "base/Base.h"

// The regions whose players compete with each other, and the languages of clans:
// data/MetaGameConfigs/MetaRegionsConfig.json. A region covers one or more countries.  Players from elsewhere are
// "international".
class MetaRegionsConfig : public Tracked {
public:
    struct Entry {
        std::string code, name;  // the name is in the player's language
    };
    // By name, in the order of the player's language, after the international entry.
    std::vector<Entry> GetLocalisedOrderedRegionCodes() const;
    std::vector<Entry> GetLocalisedOrderedLanguageCodes() const;

    std::string GetUnmappedLocalRegionCode() const;  // the device's country; "" when it is unknown
    std::string GetLocalRegionCode() const;
    const std::string& InternationalRegionCode() const { return internationalRegionCode; }
    std::string GetLocalLanguageCode() const;
    std::string GetRegionLocalisedName(const std::string& regionCode) const;  // the international one's for others
    std::string GetLanguageLocalisedName(const std::string& languageCode) const;

    void Describe(Fields& fields) {
        fields("internationalRegionCode", internationalRegionCode);
        fields("internationalLanguageCode", internationalLanguageCode);
        fields("mappedRegionCodes", mappedRegionCodes);
        fields("clanLanguageCodes", clanLanguageCodes);
    }

private:
    std::string internationalRegionCode = "Int", internationalLanguageCode = "Int";
    std::map<std::string, std::string> mappedRegionCodes;  // by country; each region also maps to itself
    std::vector<std::string> clanLanguageCodes;
};
