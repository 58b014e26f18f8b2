#include "DrawnLevel.h"

#include "base/RandomNumberProvider.h"

static GridEntityData EntityOf(char letter) {
    static const std::map<char, GridEntityData> entities = {
        {'R', {"Token", {}, {{Property::MatchCategory, "Red"}}}},
        {'B', {"Token", {}, {{Property::MatchCategory, "Blue"}}}},
        {'G', {"Token", {}, {{Property::MatchCategory, "Green"}}}},
        {'Y', {"Token", {}, {{Property::MatchCategory, "Yellow"}}}},
        {'O', {"Token", {}, {{Property::MatchCategory, "Orange"}}}},
        {'?', {"Token", {}, {{Property::MatchCategory, "Random"}}}},
        {'-', {"SpecialLineHorizontalBomb", {}, {}}},
        {'*', {"SpecialAreaBomb", {}, {}}},
        // Blockers, for levels by chance.
        {'1', {"StaticBlocker", {}, {{Property::Health, 2}}}},
        {'2', {"MovingBlocker", {}, {{Property::Health, 1}}}},
        {'3', {"ColoredMovingBlocker", {}, {{Property::Health, 1}, {Property::BlockerMatchCategory, "Red"}}}},
        {'4', {"BlockerBomb", {}, {{Property::Health, 2}}}}};
    return entities.at(letter);
}

RawLevelData DrawnLevel(const std::vector<std::string>& rows, int goal) {
    RawGridData grid{.defaultDistributionSet = "refill"};
    grid.distributionSets = {{.id = "refill"}};
    for (char color : std::string("RBGYO"))
        grid.distributionSets[0].randomItems.push_back({.entity = EntityOf(color), .probability = 1});
    grid.spawnerConfigurationSets = {{.id = "spawners", .defaultDistributionSet = "refill"}};
    for (int y = 0; y < (int)rows.size(); ++y)
        for (int x = 0; x < (int)rows[y].size(); ++x) {
            if (rows[y][x] == '#') continue;
            GridIndexList cell = {{x, (int)rows.size() - 1 - y}};
            grid.tiles.push_back({"BoardTile", cell, {}});
            grid.tokens.push_back(EntityOf(rows[y][x]).CloneWithCoordinates(cell));
            if (y == 0)
                grid.tiles.push_back(
                    {"SpawnerTile",
                     cell,
                     {{Property::Direction, Direction::Down}, {Property::SpawnerConfigurationSet, "refill"}}});
        }

    RawLevelData level{.mode = {.type = "MoveCount", .moves = 25}};
    Json red = {{"id", "Token"}, {"properties", {{{"name", "MatchCategory"}, {"value", "Red"}}}}};
    level.objectives = {{ObjectiveType::RemoveEntities, {{"goal", goal}, {"entries", {red}}}}};
    level.gameplay.data.grids = {std::move(grid)};
    return level;
}

RawLevelData FullLevel() { return DrawnLevel(std::vector<std::string>(9, "?????????"), 10'000); }

RawLevelData RandomLevel(std::int64_t seed) {
    RandomNumberProvider random(seed);
    std::vector<std::string> rows(random.Next(4, 10), std::string(random.Next(4, 10), '?'));
    for (std::string& row : rows)
        for (char& letter : row)
            if (int drawn = random.Next(50); drawn < 6) letter = "1234*#"[drawn];
    return DrawnLevel(rows, random.Next(1, 60));
}
