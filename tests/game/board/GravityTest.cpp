/*
 * Tests falling and sliding with a small entity library of its own. One test plays random boards
 * and searches them for collisions after each step; the others follow one fixed layout and compare
 * its heights or moves as text. Where a board is played, a step is ApplyGravityAndSpawn and then
 * AdvanceStageIfChanged, which brings in the new stage that the test looks at.
 */
#include "game/board/content/BoardBuilder.h"
#include "game/board/content/BoardContent.h"
#include "game/board/resolution/GravitySolver.h"
#include "game/board/resolution/ResolutionSteps.h"

#include <gtest/gtest.h>

namespace {
// Token both blocks and falls, whereas Rock blocks but stays where it is. BlocksMove is also what
// FindFault goes by, so an entity without that rule may share a cell.
std::shared_ptr<const BoardContent> Content() {
    auto content = std::make_shared<BoardContent>();
    Complaints complaints;
    content->library = {Json::parse(R"([
        {"id":"BoardTile","rules":[]},
        {"id":"Gap","rules":[{"id":"AppliesGap","predicate":"Always","action":"ApplyGap"},{"id":"BlocksMove"}]},
        {"id":"Turn","rules":[{"id":"AppliesGravity","action":"ApplyGravity"}]},
        {"id":"Rock","rules":[{"id":"BlocksMove"}]},
        {"id":"Token","rules":[{"id":"BlocksMove"},{"id":"FallsWithGravity"}]}])"),
                        complaints};
    return content;
}

// Holes, rocks, cells that pull another way, and tokens of up to 3 x 3 cells.
RawGridData RandomBoard(RandomNumberProvider& random) {
    // The upper bounds are exclusive: widths go from 2 to 6 and heights from 2 to 8.
    GridLayout layout(random.Next(2, 7), random.Next(2, 9));
    RawGridData raw{.width = layout.Width, .height = layout.Height, .defaultDistributionSet = "set"};
    raw.distributionSets.push_back({"set", {}, {}});
    std::vector<GridIndex> taken;
    // About one cell in five becomes a hole. It is entered in `taken` at once, so that no token is
    // laid over it.
    for (GridIndex cell : layout.GridIndices())
        if (random.Next(5) == 0)
            taken.push_back(cell);
        else {
            raw.tiles.push_back({"BoardTile", {cell}, {}});
            Direction direction = GridLayout::AdjacencyDirections[random.Next(4)];
            if (random.Next(12) == 0) raw.tiles.push_back({"Turn", {cell}, {{Property::Direction, direction}}});
        }
    for (GridIndex cell : layout.GridIndices()) {
        // Two times in three a side is simply 1, otherwise it is drawn from 1 to 3, so large
        // tokens are there but don't fill the board.
        int width = random.Next(3) ? 1 : random.Next(1, 4), height = random.Next(3) ? 1 : random.Next(1, 4);
        GridIndexList cells;
        // Lists the cells row by row from the lower left one: with a width of 2, i = 3 gives the
        // offset 1,1.
        for (int i = 0; i < width * height; ++i) cells.push_back(cell + CoordinateOffset{i % width, i / width});
        bool fits = std::ranges::all_of(
            cells, [&](GridIndex own) { return layout.IsValidCoordinate(own) && !Contains(taken, own); });
        // Half of the tokens that would fit are left out, which leaves room to fall. The draw is
        // made only for those that fit, so changing this condition changes every board that
        // follows from a seed.
        if (!fits || random.Next(2)) continue;
        taken.insert(taken.end(), cells.begin(), cells.end());
        raw.tokens.push_back({random.Next(8) ? "Token" : "Rock", cells, {}});
    }
    return raw;
}

// Joins the names of what blocks in each cell. The longest single name, Token, has 5 characters
// and the shortest pair, two Gaps, has 6, so more than 5 means at least two entities; a longer
// name in the library would break this. A token may pass through a gap while things move, but may
// not rest there. An empty result means no fault.
std::string FindFault(const GridEntityModel& model, const GridLayout& layout, bool isAtRest) {
    for (GridIndex cell : layout.GridIndices()) {
        std::string there;
        for (const GridEntity& entity : model.At(cell))
            if (model.HasRule(entity, GridEntityRuleID::BlocksMove)) there += entity.GridEntityTemplateID.ToText();
        if (there.size() > 5 && (isAtRest || (there != "GapToken" && there != "TokenGap")))
            return fmt::format("{} are at {}", there, cell.ToString());
    }
    return "";
}
}

TEST(Gravity, NeverPutsTwoThingsInOnePlace) {
    auto content = Content();
    ILevel level;
    for (int seed = 1; seed <= 500; ++seed) {
        RandomNumberProvider random(seed * 1'000'003ll);
        auto resolver = CreateGrid(content, RandomBoard(random), {}, random, level);
        bool isAtRest = false;
        for (int step = 0; step < 30 && !isAtRest; ++step) {  // some fall up and down for ever
            auto* before = &resolver->CurrentResolutionStage();
            ApplyGravityAndSpawn(*resolver);
            AdvanceStageIfChanged(*resolver);
            auto* stage = &resolver->CurrentResolutionStage();
            // The stage is a different object only if the step changed something, so the same
            // address means that the board rests.
            isAtRest = stage == before;
            ASSERT_EQ(FindFault(stage->model, resolver->Layout, isAtRest), "") << "seed " << seed << ", step " << step;
        }
    }
}

// When things land decides in which order new tokens are drawn.
TEST(Gravity, LeadsALargeOneByItsFirstCellAfterAJump) {
    // The wide token starts in the top row with a hole under its left cell and a single token
    // under its right one.
    RawGridData raw{.width = 2, .height = 6, .defaultDistributionSet = "set"};
    raw.distributionSets.push_back({"set", {}, {}});
    for (GridIndex cell : GridLayout(2, 6).GridIndices())
        if (cell != GridIndex{0, 4}) raw.tiles.push_back({"BoardTile", {cell}, {}});
    raw.tokens = {{"Token", {{0, 5}, {1, 5}}, {}}, {"Token", {{1, 4}}, {}}};
    RandomNumberProvider random(1);
    ILevel level;
    auto resolver = CreateGrid(Content(), raw, {}, random, level);
    std::string heights;
    for (int step = 0; step < 6; ++step) {
        ApplyGravityAndSpawn(*resolver);
        AdvanceStageIfChanged(*resolver);
        // Picks out the wide token, the only one with several cells.
        for (const GridEntity& entity : resolver->CurrentResolutionStage().model.Entities())
            if (entity.MultiCell()) heights += std::to_string(entity.Origin().y);
    }
    // The heights are read after each step, so the starting 5 is missing. The last two are both 1:
    // the single token lies on the bottom row of column 1 and holds the wide one above it.
    EXPECT_EQ(heights, "443211");
}

TEST(Gravity, SlidesWhereNothingFalls) {
    RawGridData raw{.width = 3, .height = 3, .defaultDistributionSet = "set"};
    raw.distributionSets.push_back({"set", {}, {}});
    raw.tiles = {{"BoardTile", {{0, 0}, {0, 1}, {0, 2}, {1, 0}, {1, 1}, {1, 2}, {2, 0}, {2, 1}, {2, 2}}, {}}};
    raw.tokens = {{"Token", {{1, 0}}, {}}, {"Token", {{1, 1}}, {}}, {"Token", {{2, 2}}, {}}};
    RandomNumberProvider random(1);
    ILevel level;
    auto resolver = CreateGrid(Content(), raw, {}, random, level);
    GravityModel gravity(resolver->Layout);
    // The token at 1,1 stands on the one at 1,0 and can only slide. Down right comes first, but
    // that leads into column 2, where the token from 2,2 is falling, so it goes down left to 0,0.
    gravity.AllGravityData[{1, 1}].cascadeDirections = {Direction::DownRight, Direction::DownLeft};
    gravity.ConnectCells();
    std::string moves;
    // The solver only returns the moves here, so the origins printed are the places where they
    // start.
    for (auto& move : SolveGravity(gravity, resolver->CurrentResolutionStage().model, random))
        moves += fmt::format("{} by {},{}; ", move.entity.Origin().ToString(), move.offset.x, move.offset.y);
    EXPECT_EQ(moves, "(2, 2) by 0,-1; (1, 1) by -1,-1; ");  // not into the way of the one that falls
}
