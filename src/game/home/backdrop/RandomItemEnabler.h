#pragma once
#include "base/RandomNumberProvider.h"
#include "engine/Scene.h"

class SeasonManager;

// Switches decorations below it on by chance.  Single items are picked on each visit.  One of the groups is picked
// for a random time, which the season manager remembers across visits.  The items of groups must begin inactive.
class RandomItemEnabler : public Component {
public:
    struct RandomItemChance {
        std::string gameObject;
        float chance = 0.5f;
        void Describe(Fields& fields);
    };
    struct RandomItemGroupChance {
        std::vector<std::string> gameObjects;
        float chance = 0.5f;
        int minimumDuration = 0, maximumDuration = 0;  // seconds
        void Describe(Fields& fields);
    };
    std::vector<RandomItemChance> randomItemList;
    std::vector<RandomItemGroupChance> randomItemGroupList;

    void Started() override;
    void SelectItems(RandomNumberProvider& random, SeasonManager& seasons, std::int64_t now);
    void Describe(Fields& fields) override;

private:
    void DrawGroup(RandomNumberProvider& random, SeasonManager& seasons, std::int64_t now) const;
    void Switch(const std::string& name, bool isOn);
};
