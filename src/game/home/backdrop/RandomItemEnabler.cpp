/*
 * Decides which decorations a backdrop shows. Started() supplies the random source, the season
 * manager and the time, and SelectItems() first draws for each single item and then switches on
 * one group. The chosen group and its end are stored in the season manager, and DrawGroup()
 * replaces them when they no longer hold.
 */
#include "RandomItemEnabler.h"

#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/seasons/SeasonManager.h"

void RandomItemEnabler::Started() {
    RandomNumberProvider random;
    if (Project().SeasonManager) SelectItems(random, *Project().SeasonManager, TimeUtils::GetUtcNow());
}

void RandomItemEnabler::SelectItems(RandomNumberProvider& random, SeasonManager& seasons, std::int64_t now) {
    for (const RandomItemChance& item : randomItemList)
        Switch(item.gameObject, item.chance > 0 && random.NextSingle() <= item.chance);
    if (randomItemGroupList.empty()) return;
    // A negative index means that no group has been drawn yet. A debug season forces a new draw on
    // each visit.
    bool stillHolds = seasons.lastWeightedGroup >= 0 && seasons.lastweightedGroupEnd > now && !seasons.HasDebugSeason();
    if (!stillHolds) DrawGroup(random, seasons, now);
    if (seasons.lastWeightedGroup >= int(randomItemGroupList.size())) return;  // drawn for another backdrop
    // Groups are only ever switched on here. As this runs after the single items, an object named
    // in both lists ends up on.
    for (const std::string& name : randomItemGroupList[seasons.lastWeightedGroup].gameObjects) Switch(name, true);
}

void RandomItemEnabler::DrawGroup(RandomNumberProvider& random, SeasonManager& seasons, std::int64_t now) const {
    float highest = -1;
    for (int i = 0; i < int(randomItemGroupList.size()); ++i) {
        float drawn = random.NextSingle() * std::max(randomItemGroupList[i].chance, 0.0f);
        // Starting from -1 lets the first group win even with a draw of 0, so the index is valid
        // afterwards. Chances 0.5 and 1 with random numbers 0.8 and 0.3 give 0.4 and 0.3, and the
        // first group wins. On a tie the later one does, so if every chance is 0 the last group is
        // taken.
        if (drawn >= highest) std::tie(highest, seasons.lastWeightedGroup) = std::pair(drawn, i);
    }
    const RandomItemGroupChance& group = randomItemGroupList[seasons.lastWeightedGroup];
    int span = group.maximumDuration - group.minimumDuration;
    // If the maximum isn't above the minimum, the group lasts exactly the minimum.
    seasons.lastweightedGroupEnd = now + group.minimumDuration + (span > 0 ? random.Next(span) : 0);
}

void RandomItemEnabler::Switch(const std::string& name, bool isOn) {
    if (auto item = Object().Find(name))
        item->SetActive(isOn);
    else
        Log(LogLevel::Warn, fmt::format("{} has no decoration \"{}\"", Object().name, name));
}

void RandomItemEnabler::RandomItemChance::Describe(Fields& fields) {
    fields("gameObject", gameObject);
    fields("chance", chance);
}

void RandomItemEnabler::RandomItemGroupChance::Describe(Fields& fields) {
    fields("gameObjects", gameObjects);
    fields("chance", chance);
    fields("minimumDuration", minimumDuration);
    fields("maximumDuration", maximumDuration);
}

void RandomItemEnabler::Describe(Fields& fields) {
    fields("randomItemList", randomItemList);
    fields("randomItemGroupList", randomItemGroupList);
}
