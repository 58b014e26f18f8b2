/*
 * Checks the rules around a level's goals: how they are built from JSON, how many points of them
 * are earned, and how colours, patterns, pattern sizes and loadout criteria are looked up. Each
 * test builds its small input in place, so none depends on another. The expected numbers are
 * worked out by hand from the tables beside them.
 */
#include "game/board/content/BoardContent.h"
#include "game/board/content/LevelLoadout.h"
#include "game/board/model/MatchCategoryMaps.h"
#include "game/board/resolution/GridResolutionStage.h"

#include <gtest/gtest.h>

namespace {
GameObjectiveModel Build(const char* json, bool isTimeAttack = false) {
    std::vector<RawObjectiveData> raw;
    FromJson(Json::parse(json), raw);
    return BuildObjectiveModel(raw, isTimeAttack);
}
}

TEST(Objectives, AreBuiltFromLevelFiles) {
    // The type may be given as a name or as a number. The second goal is left out of the result,
    // yet the third keeps ID 2, its place in the file.
    auto model = Build(R"([
        {"type":"RemoveEntities","data":{"goal":2,"entries":[{"id":"Token"}],"additionalTimeSeconds":1.5}},
        {"type":"FindAllHiddenObjects"},
        {"type":4,"data":{"goal":0,"entity":{"id":"SpreadingTile"}}}])",
                       true);
    ASSERT_EQ(model.Objectives.size(), 2);
    EXPECT_EQ(model.Objectives[1].ID.Value, 2);  // the one that is unsupported keeps its number
    // Its goal is 0, so it is met before any progress.
    EXPECT_TRUE(model.Objectives[1].IsMet());
    // 5 is well beyond the goal of 2, but with isTimeAttack set the goal still must not count as
    // met.
    model.Objectives[0].Progress = 5;
    EXPECT_FALSE(model.Objectives[0].IsMet()) << "the clock decides";
    try {
        Build(R"([{"type":"UncoverObjectives","data":{"goal":1}}])");
        FAIL();
    } catch (const DataError& error) { EXPECT_STREQ(error.what(), "objectives[0]: \"entity\" is missing"); }
}

TEST(Objectives, PointsTellHowNearALevelIsToItsGoals) {
    BoardContent content;
    // One number for each step of health, the last being the full worth. A crate with 1 of 3
    // health left still lacks the first number, so 7 - 1 = 6 are earned; with 2 left it is 7 - 3 =
    // 4.
    content.frustrationFactor.TokenObjectivePoints = {
        {"Crate", {{1, 3, 7}}}, {"Onion", {{2}}}, {"Pepper", {{0.5f, 4}}}};
    GridEntityModel board(GridLayout(9, 9));
    auto add = [&](Name templateID, std::vector<GridEntityPropertyData> properties) {
        // Static, so the count goes on from call to call and each entity gets its own id.
        static std::uint32_t id = 0;
        board.SetProperties(board.AddEntity({.ID = {id++}, .GridEntityTemplateID = templateID}), properties);
    };
    add("Crate", {{Property::Health, 1}, {Property::InitialHealth, 3}});  // 6 of 7 points are earned
    add("Crate", {{Property::Health, 2}, {Property::InitialHealth, 3}});  // 4 of 7
    add("Crate", {{Property::Health, 9}});                                // 0 of 7
    // Counts for the goal "Onion" through its TokenSubObjective, not through its template id.
    add("CoveringTile", {{Property::Health, 3}, {Property::TokenSubObjective, "Onion"}});

    // A goal of 1 takes the crate that is nearest to done, 6 of 7. With a goal of 5 all three
    // crates count, 6 + 4 + 0 = 10 of 21; the two that are not on the board add 5.5 each, midway
    // between Crate's 7 and Pepper's 4, which makes 32.
    struct {
        const char* goal;
        float current, total;
    } rows[] = {
        {R"([{"type":"RemoveEntities","data":{"goal":1,"entries":[{"id":"Crate"}]}}])", 6, 7 + 6},
        {R"([{"type":"RemoveEntities","data":{"goal":5,"entries":[{"id":"Crate"},{"id":"Pepper"}]}}])", 10, 32 + 6},
        {R"([{"type":"RemoveEntities","data":{"goal":1,"entries":[{"id":"Onion"}]}}])", 0, 2},
        {R"([{"type":"TriggerSpecial","data":{"goal":1}},{"type":"TriggerSpecial","data":{"goal":3}}])", 0,
         1 + 6 + 3 + 6},
        {R"([{"type":"UncoverObjectives","data":{"goal":3,"entity":{"id":"Spoon"}}}])", 0, 3 + 6},
    };
    for (auto& row : rows) {
        GridResolutionStage stage(board, Build(row.goal), {}, RandomNumberProvider(1));
        auto rate = GetCompletionRateForLevel(stage, content);
        EXPECT_EQ(rate.current, row.current) << row.goal;
        EXPECT_EQ(rate.total, row.total) << row.goal;
    }
}

TEST(MatchCategoryMaps, KeepTheOrderInWhichColoursCame) {
    // Blue comes first with two entities; Red and Green tie with one each and stay in the order
    // given.
    EntitiesByMatchCategory lists{{{"Red", {{}}}, {"Blue", {{}, {}}}, {"Green", {{}}}}};
    std::string order;
    for (auto& [category, entities] : lists.GetOrderedMatchCategoriesByFrequency()) order += category.ToText();
    EXPECT_EQ(order, "BlueRedGreen");

    MappedMatchCategories cells(GridLayout(2, 1));
    cells.ApplyMatchCategoryAtGridIndex("Red", {0, 0});
    cells.ApplyMatchCategoryAtGridIndex("Blue", {0, 0});
    // The first colour is the one that At shows, though the cell remembers the second too.
    EXPECT_EQ(cells.At({0, 0}), "Red");
    EXPECT_EQ(cells.At({1, 0}), std::nullopt);
    EXPECT_TRUE(cells.HasMatchCategoryAtGridIndex("Blue", {0, 0}));
}

TEST(GridPatterns, KnowTheirNeighboursAndTurn) {
    Complaints complaints;
    GridPatternData data(Json::parse(R"([{"categories":["Red"],"patterns":[
        {"points":[{"x":1,"y":0},{"x":0,"y":0},{"x":0,"y":1}]},
        {"points":[{"x":0,"y":0},{"x":1,"y":0},{"x":2,"y":0}]}]}])"),
                         complaints);
    // The points come out sorted by x and then y, not as the JSON lists them, each with the
    // directions in which it has a neighbour.
    const std::vector<ConnectedPoint> corner = {
        {{0, 0}, {Direction::Right, Direction::Up}}, {{0, 1}, {Direction::Down}}, {{1, 0}, {Direction::Left}}};
    EXPECT_EQ(data.GetPatternByID(1)->Points, corner);
    // Three quarter turns take {2, 0} to {0, -2}. The points are then moved up to start at {0, 0},
    // and the offset tells where that start really lies.
    auto [upright, moved] = CreateRotatedPattern(*data.GetPatternByID(2), 3);
    EXPECT_EQ(moved, (CoordinateOffset{0, -2}));
    EXPECT_EQ(upright.Points, GenerateInterconnectedPoints({{0, 0}, {0, 1}, {0, 2}}));
}

TEST(GridPatterns, AreAsLargeAsTheMovesLeftSay) {
    PatternSizeDistributionSet sizes{{{1, 4, {}}, {5, 9, {}}}};
    // Both ends of a range belong to it; -1 marks the numbers of moves that no range holds, for
    // which Get gives null.
    for (auto [moves, entry] : {std::pair(0, -1), {1, 0}, {4, 0}, {5, 1}, {9, 1}, {10, -1}})
        EXPECT_EQ(sizes.Get(moves), entry < 0 ? nullptr : &sizes.Entries[std::size_t(entry)].Distribution) << moves;
}

TEST(LevelLoadout, ComparesTheLevelsValueWithTheGames) {
    auto isMet = [](const char* data) {
        return CreateLoadoutCriteriaFromData({LoadoutCriteriaType::CompareValue, Json::parse(data)}, {})->IsMet();
    };
    // The value from the data stands on the left: 5 is greater than the current level, which is 0
    // here.
    EXPECT_TRUE(isMet(R"({"selector":"CurrentLevel","comparisonType":"GreaterThan","value":5})"));
    EXPECT_TRUE(isMet(R"({"selector":"CurrentLevel","comparisonType":"Equal","value":0})"));
    EXPECT_FALSE(isMet(R"({"selector":"CurrentLevel","comparisonType":"LessThan"})"));
    EXPECT_THROW(isMet(R"({"selector":"DifficultyOverrideType"})"), DataError);
}
