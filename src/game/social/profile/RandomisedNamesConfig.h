#pragma once
#include "base/RandomNumberProvider.h"

// Names for new players, made-up opponents and clans: data/MetaGameConfigs/RandomisedNamesConfig.json, three lists of
// text keys.  A drawn name is plain text in the present language.  The same seed gives the same name; 0 is none.
// Without the lists, names are empty.
class RandomisedNamesConfig : public Tracked {
public:
    std::string GetName() const { return DrawName({}); }
    std::string GetNameWithSeed(int seed) const { return DrawName(RandomNumberProvider(seed)); }
    std::string GetClanName() const;

    void Describe(Fields& fields) {
        fields("firstNames", firstNames);
        fields("lastNames", lastNames);
        fields("clanNames", clanNames);
    }

private:
    std::string DrawName(RandomNumberProvider numbers) const;
    std::vector<std::string> firstNames, lastNames, clanNames;
};
