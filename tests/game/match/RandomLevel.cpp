/*
 * Builds raw level data for tests. One shared builder puts a tile and a token in each cell, adds
 * spawners along the row with the highest y, and sets a goal on red tokens. FullLevel returns that
 * board as it is, while RandomLevel then swaps some tokens for blockers and cuts holes.
 * RandomLevel makes its draws from one generator, so adding, removing or moving a draw changes the
 * boards that existing seeds give.
 */
#include "RandomLevel.h"

#include "base/RandomNumberProvider.h"

static const std::vector<Name> colors = {"Red", "Blue", "Green", "Yellow", "Orange"};

static void AddRow(RawGridData& grid, int width, int y, bool isTop) {
    for (int x = 0; x < width; ++x) {
        grid.tiles.push_back({"BoardTile", {{x, y}}, {}});
        if (isTop)
            grid.tiles.push_back(
                {"SpawnerTile",
                 {{x, y}},
                 {{Property::Direction, Direction::Down}, {Property::SpawnerConfigurationSet, "refill"}}});
        grid.tokens.push_back({"Token", {{x, y}}, {{Property::MatchCategory, "Random"}}});
    }
}

static RawLevelData TokenLevel(int width, int height, int goal) {
    RawGridData grid{.defaultDistributionSet = "refill"};
    grid.distributionSets = {{.id = "refill"}};
    // Each colour has the same weight of 1, so none of the five is favoured.
    for (Name color : colors)
        grid.distributionSets[0].randomItems.push_back(
            {.entity = {"Token", {}, {{Property::MatchCategory, color}}}, .probability = 1});
    grid.spawnerConfigurationSets = {{.id = "spawners", .defaultDistributionSet = "refill"}};
    // Only the last row, y = height - 1, gets spawners, and they point down: with height 9 that is
    // y = 8.
    for (int y = 0; y < height; ++y) AddRow(grid, width, y, y == height - 1);

    RawLevelData level{.mode = {.type = "MoveCount", .moves = 25}};
    Json red = {{"id", "Token"}, {"properties", {{{"name", "MatchCategory"}, {"value", "Red"}}}}};
    level.objectives.push_back({ObjectiveType::RemoveEntities, {{"goal", goal}, {"entries", {red}}}});
    level.gameplay.data.grids.push_back(std::move(grid));
    return level;
}

RawLevelData FullLevel() { return TokenLevel(9, 9, 10'000); }

RawLevelData RandomLevel(std::int64_t seed) {
    static const std::vector<GridEntityData> blockers = {
        {"StaticBlocker", {}, {{Property::Health, 2}}},
        {"MovingBlocker", {}, {{Property::Health, 1}}},
        {"ColoredMovingBlocker", {}, {{Property::Health, 1}, {Property::BlockerMatchCategory, "Red"}}},
        {"BlockerBomb", {}, {{Property::Health, 2}}},
        {"SpecialAreaBomb", {}, {}}};
    RandomNumberProvider random(seed);
    RawLevelData level = TokenLevel(random.Next(4, 10), random.Next(4, 10), random.Next(1, 60));
    RawGridData& grid = level.gameplay.data.grids[0];
    // A blocker takes the token's place in the list and its coordinates, so the number of pieces
    // stays the same.
    for (GridEntityData& token : grid.tokens)
        if (random.Next(8) == 0)
            token = blockers[random.Next((int)blockers.size())].CloneWithCoordinates(token.GridIndices);
    // The template is tested before the draw, so spawner tiles use up no random number and cannot
    // make a hole themselves.
    auto isHole = [&](const GridEntityData& tile) { return tile.TemplateID == "BoardTile" && random.Next(20) == 0; };
    std::vector<GridIndex> holes;
    for (const GridEntityData& tile : grid.tiles)
        if (isHole(tile)) holes.push_back(tile.GridIndices[0]);
    // Entities are matched by cell alone, so a hole also loses its spawner and whatever token or
    // blocker stood there.
    for (auto* list : {&grid.tiles, &grid.tokens})
        std::erase_if(*list, [&](auto& entity) { return Contains(holes, entity.GridIndices[0]); });
    return level;
}
