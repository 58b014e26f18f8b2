/*
 * Checks the shuffle on boards one cell wide, where a text can stand for the whole board. Shuffled
 * builds the column from such a text, shuffles it once and gives the result back as a text through
 * Colors, so a test compares two strings. The tests cover boards that can get a match, boards that
 * cannot, an entity of two cells, and two shuffles ordered in the same stage.
 */
#include "game/board/content/BoardContent.h"
#include "game/board/resolution/ResolutionSteps.h"
#include "game/board/resolution/ShuffleSolver.h"

#include <gtest/gtest.h>

namespace {
// A column of single tokens; a text that has no colour for a cell leaves it free.
class Shuffled {
public:
    Shuffled(const std::string& colors, std::int64_t seed)
        : resolver(Content(), GridLayout(1, (int)colors.size()), level) {
        GridEntityModel model(resolver.Layout);
        for (int y = 0; y < (int)colors.size(); ++y) {
            // A blank makes no token, while '-' makes one without a colour; the two must not be
            // mixed up, since only the token takes part in the shuffle.
            if (colors[y] == ' ') continue;
            auto& token = model.AddEntity(resolver.CreateGridEntity("Token", {{0, y}}));
            if (colors[y] != '-') model.SetProperty(Property::MatchCategory, token, std::string(1, colors[y]));
        }
        resolver.Initialize(model, {}, {}, RandomNumberProvider(seed));
        wasFound = ShuffleBoard(resolver, EntityMovementCause::Shuffle);
        // Read before the stage advances, so that it shows what the shuffle itself has drawn.
        random = resolver.CurrentResolutionStage().random;
        AdvanceStageIfChanged(resolver);
    }

    std::string Colors() const {
        std::string colors(resolver.Layout.Height, ' ');
        auto& model = resolver.CurrentResolutionStage().model;
        for (const GridEntity& token : model.Entities()) {
            Name color = model.GetProperty(Property::MatchCategory, token);
            // The reverse of the constructor's reading; at() throws if a token has left the
            // column.
            colors.at(token.Origin().y) = color.empty() ? '-' : color.ToText()[0];
        }
        return colors;
    }

    static std::shared_ptr<const BoardContent> Content() {
        Complaints complaints;
        auto content = std::make_shared<BoardContent>();
        content->library = {Json::parse(R"([{"id":"Token","rules":[{"id":"Shuffleable"}]}])"), complaints};
        return content;
    }

    // Has to stay ahead of resolver: members are built in this order, and the resolver is given
    // the level.
    ILevel level;
    GridResolver resolver;
    RandomNumberProvider random{1};
    bool wasFound = false;
};
}

TEST(Shuffle, AlwaysLeavesAMatchWhenThereCanBeOne) {
    // Each has two tokens of one colour and two token cells side by side, which is all that a
    // match of two needs.
    for (const char* colors : {"AAB", "ABAC DEF", "A B CA", "-A-A---", "AB AB AB"})
        for (int seed = 1; seed <= 200; ++seed) {
            Shuffled shuffled(colors, seed);
            std::string before = colors, after = shuffled.Colors();
            ASSERT_TRUE(shuffled.wasFound) << colors;
            EXPECT_TRUE(after.contains("AA") || after.contains("BB")) << colors << " became " << after;
            // Gaps stay where they are; tokens trade places only among themselves.
            for (std::size_t i = 0; i < before.size(); ++i) EXPECT_EQ(before[i] == ' ', after[i] == ' ');
            EXPECT_TRUE(std::ranges::is_permutation(before, after)) << colors << " became " << after;
        }
}

TEST(Shuffle, LeavesLargeOnesWhereTheyAre) {
    ILevel level;
    GridResolver resolver(Shuffled::Content(), GridLayout(1, 5), level);
    GridEntityModel model(resolver.Layout);
    // Covers cells 3 and 4, so the single tokens have only 0 to 2 to move within.
    NumericID large = model.AddEntity(resolver.CreateGridEntity("Token", {{0, 3}, {0, 4}}));
    for (int y : {0, 1, 2})
        model.SetProperty(Property::MatchCategory, model.AddEntity(resolver.CreateGridEntity("Token", {{0, y}})),
                          y == 1 ? "Blue" : "Red");
    resolver.Initialize(model, {}, {}, RandomNumberProvider(1'000'003));
    ASSERT_TRUE(ShuffleBoard(resolver, EntityMovementCause::Shuffle));
    for (auto& move : resolver.CurrentResolutionStage().All<EntityMovementData>()) {
        EXPECT_NE(move.entity.ID, large);
        EXPECT_LT((move.entity.Origin() + move.offset).y, 3);
    }
}

TEST(Shuffle, DrawsNothingWhenThereIsNoWay) {
    // Either no colour comes twice, as in "ABC", or no two tokens touch, as in "A B A C".
    for (const char* colors : {"", "ABC", "A A", "A-B", "A B A C"}) {
        Shuffled shuffled(colors, 7);
        EXPECT_FALSE(shuffled.wasFound) << colors;
        EXPECT_EQ(shuffled.Colors(), colors);
        // An equal generator proves that not one number was drawn, so a failed try does not alter
        // later chance.
        EXPECT_EQ(shuffled.random, RandomNumberProvider(7)) << colors;
    }
}

TEST(Shuffle, KeepsTokensOnTheBoardWhenItIsOrderedTwice) {
    for (int seed = 1; seed <= 20; ++seed) {
        Shuffled shuffled("ABCDE", seed);
        GridResolutionStage& stage = shuffled.resolver.CurrentResolutionStage();
        // "ABCDE" has no pair, so the first shuffle left D in cell 3 and E in cell 4. Each of them
        // now orders a shuffle worked out from the same stage.
        for (int y : {3, 4}) {
            auto& controller = *stage.model.At({0, y}).begin();
            stage.AddResolutionAction(
                EntityShuffleCeremonyData{controller, TryGetShuffledGridEntities(shuffled.resolver)});
        }
        shuffled.resolver.AdvanceStage();
        // D and E are gone after their shuffles, and the other three must fill cells 0 to 2
        // without loss or overlap.
        EXPECT_TRUE(std::ranges::is_permutation(shuffled.Colors(), std::string("ABC  "))) << shuffled.Colors();
    }
}
