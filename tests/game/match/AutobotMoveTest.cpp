#include "game/match/AutobotMove.h"

#include "DrawnLevel.h"
#include "LevelRunner.h"
#include "game/match/Level.h"

#include <gtest/gtest.h>

// The goal of every board is to remove red tokens.  A score counts the affected entities, 100 for each red one among
// them and -100 for the squared distance to the nearest red one; a board without red ones gives +100 instead.
TEST(AutobotMove, IsTheTapWithTheBestScore) {
    struct Case {
        std::string about;
        std::vector<std::string> rows;
        std::string move;
        AutobotGameplaySettings settings = {};
    };
    const std::vector<Case> cases = {
        {"of equal groups the first", {"G G # B B"}, "(0, 0) 102"},
        {"objectives and neighbours count", {"G G G # R R B"}, "(4, 0) 203"},
        {"the cell nearest to an objective", {"G G B R"}, "(1, 0) -397"},
        {"one token too few for a special", {"G G G G"}, "(0, 0) 104"},
        {"a special is worth more than objectives", {"R R # G G G G G"}, "(3, 0) 7105"},
        {"a rocket counts tiles and tokens in its row", {"B B # #", "G Y - G"}, "(2, 0) 110"},
        {"a combination at once", {"G G G G G # | *"}, "(6, 0) 10000"},
        {"a combination as a candidate",
         {"G G # | *"},
         "(3, 0) 10100",
         {.alwaysUseComboSpecialsOverOtherMatches = false}},
        {"a combination without a score of its own",
         {"# #", "| -"},
         "(1, 0) 104",
         {.comboCreationScore = 0, .alwaysUseComboSpecialsOverOtherMatches = false}},
        {"kinds that it never taps", {"* # G G"}, "(2, 0) 102", {.nonDirectlyMatchedTokenTypes = {"SpecialAreaBomb"}}},
        {"objectives that it ignores", {"G G G # R R"}, "(0, 0) 103", {.tokensToIgnoreInCache = {"Token"}}},
        {"nothing to tap", {"G B R"}, "(0, 0) -2147483648"},
    };
    auto content = ReadMatchContent();
    for (const Case& each : cases) {
        Level level(content, {.data = DrawnLevel(each.rows, 9), .seed = 5});
        AutobotMove move = FindBestMove(*level.resolver, each.settings);
        EXPECT_EQ(fmt::format("{} {}", move.cell.ToString(), move.score), each.move) << each.about;
    }
}
