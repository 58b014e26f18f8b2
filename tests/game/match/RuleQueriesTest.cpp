/*
 * Asks the rule queries about two pieces on a one-row board made from the match content: a plain
 * token at x = 0 and a rocket at x = 2. Both are looked up in the model of the current resolution
 * stage, then compared by rule, area pattern and action type.
 */
#include "game/board/rules/RuleQueries.h"

#include "DrawnLevel.h"
#include "LevelRunner.h"
#include "game/match/Level.h"

#include <gtest/gtest.h>

TEST(RuleQueries, TellABotWhatThePiecesOfTheShippedGameCanDo) {
    using enum GridEntityRuleID;
    Level level(ReadMatchContent(), {.data = DrawnLevel({"R R |"}, 9), .seed = 5});
    const GridResolver& board = *level.resolver;
    const GridEntityModel& model = board.CurrentResolutionStage().model;
    const GridEntity *token = FindEntityAtIndexWithAnyRule(model, {0, 0}, std::array{Activatable, Tappable}),
                     *rocket = FindEntityAtIndexWithAnyRule(model, {2, 0}, std::array{Activatable});
    ASSERT_TRUE(token && rocket);
    // The same cell gave a piece when Tappable was also allowed, so the token was found through
    // Tappable and not Activatable.
    EXPECT_FALSE(FindEntityAtIndexWithAnyRule(model, {0, 0}, std::array{Activatable}));

    std::string patterns;
    for (const GridEntity* entity : {token, rocket})
        for (const AreaPattern& pattern : board.content->areaPatterns.Patterns)
            if (DoesEntityWithPatternExistAtIndex(board, *entity, Activatable, pattern.Name))
                patterns += pattern.Name.ToText();
    // Names from both pieces are joined, so exactly one "Column" means that the rocket matches one
    // pattern and the token none.
    EXPECT_EQ(patterns, "Column");
    EXPECT_FALSE(DoesEntityWithPatternExistAtIndex(board, *rocket, Tappable, "Column"));
    EXPECT_TRUE(DoesEntityHaveRuleAndActionType(board, *rocket, GridEntityActionType::DamageArea));
    EXPECT_FALSE(DoesEntityHaveRuleAndActionType(board, *token, GridEntityActionType::SpawnToken));
}
