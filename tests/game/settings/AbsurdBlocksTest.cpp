// Blocks that can be read, and whose values make no sense.
#include "TestSettings.h"
#include "game/RunningGame.h"
#include "game/level/LevelContent.h"
#include "game/level/boosts/InGameBoostsSettingsModel.h"
#include "game/level/boosts/PreGameBoostsSettingsModel.h"
#include "game/level/overrides/LevelOverrideSettingsModel.h"

// Each block is read by the model type that is registered for its key, and the message must name
// the member at fault, so that whoever wrote the block can find it.
TEST(AbsurdBlocks, AreRefusedWithTheirMember) {
    struct Case {
        const char *key, *block, *complaint;
    };
    const char *playOn = "qj.play-on-settings-model.v2", *lives = "qj.lives-settings-model.v1",
               *overrides = LevelOverrideSettingsModel::key;
    // Values are refused at both ends, such as -900 and the greatest int, and so is a missing one:
    // the second block has a cost but no extraMoves. In the last one the type asks for a time
    // limit that isn't there, and the message names the level, "A".
    for (auto [key, block, complaint] :
         {Case{playOn, R"({"playOnEntries": [{"cost": -900, "extraMoves": 5}]})", "cost: expected"},
          {playOn, R"({"playOnEntries": [{"cost": 900}]})", "extraMoves: expected"},
          {playOn, R"({"adPlayOnEntries": [{"extraMoves": 2147483647}]})", "extraMoves: expected"},
          {InGameBoostsSettingsModel::key, R"({"boostData": [{"purchaseCost": -1}]})", "purchaseCost: expected"},
          {InGameBoostsSettingsModel::key, R"({"boostData": [{"coinValue": 2147483647}]})", "coinValue: expected"},
          {PreGameBoostsSettingsModel::key, R"({"boostData": [{"purchaseQuantity": -3}]})", "Quantity: expected"},
          {lives, R"({"secondsPerLife": 0})", "secondsPerLife: expected"},
          {lives, R"({"livesRefillCost": -1})", "livesRefillCost: expected"},
          {overrides, R"({"levelOverrides": {"A": {"mode": {"type": "Soup", "moves": 9}}}})", "loss condition"},
          {overrides, R"({"levelOverrides": {"A": {"mode": {"type": "TimeLimit", "moves": 9}}}})", "A: timeLimit"}}) {
        try {
            // The key must be among the registered models, since what find returns is used at
            // once.
            std::ranges::find(TestSettings::Models(), key, &SettingsModelType::key)->Read(ParseJson(block));
            // Reached only if reading throws nothing. An exception of another type than DataError
            // fails the test as well.
            ADD_FAILURE() << "accepted: " << block;
        } catch (const DataError& error) { EXPECT_TRUE(std::string(error.what()).contains(complaint)) << error.what(); }
    }
}

// This block is sound in itself, so reading can't refuse it. That it doesn't suit the level shows
// only when it is applied to one that counts moves, and the level must then keep its type.
TEST(AbsurdBlocks, DoNotPutALevelOfMovesAgainstTheClock) {
    TestSettings settings;
    settings.Serve<LevelOverrideSettingsModel>(
        R"({"levelOverrides": {"A": {"mode": {"type": "TimeLimit", "moves": 9, "timeLimitSeconds": 60}}}})");
    RawLevelData level = {.mode = {.type = "MoveCount", .moves = 20}};
    settings.provider.GetDataModelCopy<LevelOverrideSettingsModel>().TryApplyOverrides("A", level);
    EXPECT_EQ(level.mode.type, "MoveCount");
}

// One unknown entity is enough: "Soup" also places a known one and is still left out as a whole,
// while "Bomb" beside it stays.
TEST(AbsurdBlocks, LoseOnlyTheBoostsThatPlaceAnUnknownEntity) {
    // Made before the content, whose constructor is what writes the lines.
    LoggedLines logged;
    TestSettings settings;
    settings.Serve({{PreGameBoostsSettingsModel::key, ParseJson(R"({"boostData": [
                         {"preGameBoostID": "Soup", "entitySpawnIDs": ["SpecialAreaBomb", "Soup"]},
                         {"preGameBoostID": "Bomb", "entitySpawnIDs": ["SpecialAreaBomb"]}]})")},
                    {InGameBoostsSettingsModel::key, ParseJson(R"({"boostData": [{"inGameBoostID": "Ladle", "actions": [
                         {"type": "GridActionPlaceInGameBoostDamageCell", "data": {"TemplateID": "Ladle"}}]}]})")}});
    LevelContent content([](const std::string& name) { return Resources("data").ReadText(name, ".json"); },
                         settings.provider);
    EXPECT_TRUE(content.match->preGameBoosts.GetData("Bomb"));
    EXPECT_FALSE(content.match->preGameBoosts.GetData("Soup"));
    EXPECT_FALSE(content.match->inGameBoosts.GetData("Ladle"));
    EXPECT_TRUE(logged.Take().contains("Ladle is left out"));
}
