// How entities look, and how that follows what happens to them.
#include "PlayedLevel.h"
#include "game/playback/grid/AnimationEvents.h"
#include "game/playback/grid/FullSizeLinkedSegmentView.h"
#include "game/playback/templates/EntityStates.h"
#include "game/playback/views/LinkedDirectionTileView.h"
#include "game/playback/views/LinkedSegmentView.h"
#include "game/playback/views/TokenFreezeController.h"
#include "game/playback/views/TokenIconController.h"
#include "game/playback/views/ViewTransformationController.h"

#include <gtest/gtest.h>

namespace {
// The views of one cell, the lowest first.
std::string At(PlayedLevel& level, GridIndex cell) {
    // Joins the views of the cell's entities with " / ". An entity without a view, or with an
    // inactive object, leaves nothing; an active view that is not visible says "hidden".
    std::string text;
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    for (const GridEntity& entity : model.At(cell))
        if (auto* view = level.playback.View().GetGridEntityView(entity); view && view->Object().IsActive())
            text += (text.empty() ? "" : " / ") + (view->IsVisible ? view->Shown() : "hidden");
    return text;
}

// A board with views of its own, in which tests put entities.
struct DrawnViews {
    Engine engine{{.data = "data"}};
    GridView& board;
    GridEntityModel model{GridLayout(9, 9)};

    // The text goes into the "views" array as it is, so it may hold several templates divided by
    // commas, or none.
    explicit DrawnViews(const std::string& views)
        : board(GridView::Create(SceneObject::Create("room"),
                                 std::make_shared<EntityViewTable>(ParseJson(R"({"views": [)" + views + "]}")), {})) {}
    // The properties are set before the view is created, so the view begins in the state that fits
    // them: a Pie with Health=1 has no lid from the start.
    GridEntityView& Add(Name templateID, GridIndexList cells, const std::string& properties = "") {
        const GridEntity& entity = model.AddEntity({{next++}, templateID, std::move(cells)});
        model.SetProperties(entity, StateProperties::FromText(properties).all);
        return *board.CreateEntityView(entity, model);
    }
    std::uint32_t next = 0;
};

// Moves the view alone; the entity in the model keeps its old properties. The counter gives the
// order of changes: one lower than the last applied is ignored, an equal one is not.
void GoTo(GridEntityView& view, const std::string& properties, int counter = 0) {
    auto states = view.Object().Get<ViewTransformationController>();
    GridEntityProperties now(StateProperties::FromText(properties).all);
    states->RefreshState(states->GetDataForState(now), now, false, counter);
}
}

TEST(Views, EveryEntityHasOne) {
    Resources resources("data");
    auto readFile = [&](auto& name) { return resources.ReadText(name, ".json"); };
    EXPECT_EQ(EntitiesWithoutView(BoardContent(readFile).library, *PlaybackContent(readFile).views),
              std::vector<std::string>());
}

// Pictures add up: one from Pie and one of its own make 2. A component given as null is dropped,
// and an object is merged field by field, so Duration stays 2 while BlurrySprite becomes tart.
TEST(Views, TakeOverWhatTheyDoNotNameFromThoseThatTheyAreLike) {
    EntityViewTable table(ParseJson(R"({"views": [
      {"name": "Pie", "pictures": [{"picture": "dish"}], "TokenAnimForceNoDelayOnRemoving": {},
       "CombineAnimationInformation": {"Duration": 2, "BlurrySprite": "pie"}},
      {"name": "Tart", "like": "Pie", "pictures": [{"picture": "fruit"}], "TokenAnimForceNoDelayOnRemoving": null,
       "CombineAnimationInformation": {"BlurrySprite": "tart"}}]})"));
    const EntityViewTemplate& tart = *table.Find("Tart");
    EXPECT_EQ(tart.pictures.size(), 2u);
    EXPECT_FALSE(tart.Get<TokenAnimForceNoDelayOnRemoving>());
    EXPECT_EQ(tart.Get<CombineAnimationInformation>()->Duration, 2);
    EXPECT_EQ(tart.Get<CombineAnimationInformation>()->BlurrySprite, "tart");
}

TEST(Views, FollowTheStateOfTheirEntities) {
    // Health=1 fits two entries of the Pie. The first also asks for InitialHealth=3 and shows
    // crumbs; without InitialHealth the second applies, whose empty picture takes away the lid and
    // leaves the whole.
    DrawnViews views(R"(
      {"name": "Pie", "picture": "whole", "pictures": [{"name": "lid", "picture": "lid"}],
       "ViewTransformationController": {"entries": [
         {"properties": "Health=1 InitialHealth=3", "picture": "crumbs", "pictures": {"lid": ""}},
         {"properties": "Health=1", "pictures": {"lid": ""}}, {"properties": "Health=3"}]}},
      {"name": "Cat", "ViewTransformationController": {"stateTransitionMode": "CyclicFirstMatch", "entries": [
         {"properties": "Health=1", "enterProperties": "Health=3", "picture": "wakes"},
         {"properties": "Health=2", "enterProperties": "Health=1", "picture": "plays"},
         {"properties": "Health=1", "enterProperties": "Health=2", "picture": "tires"},
         {"properties": "Health=3", "enterProperties": "Health=1", "picture": "sleeps"}]}, "pictures": [{"name": ""}]})");
    GridEntityView& pie = views.Add("Pie", {{0, 0}}, "Health=3 InitialHealth=3");
    EXPECT_EQ(pie.Shown(), "whole lid");
    GoTo(pie, "Health=2 InitialHealth=3");
    EXPECT_EQ(pie.Shown(), "whole lid");  // no state of its own
    GoTo(pie, "Health=1 InitialHealth=3", 7);
    EXPECT_EQ(pie.Shown(), "crumbs");
    GoTo(pie, "Health=3", 5);  // came before it
    EXPECT_EQ(pie.Shown(), "crumbs");
    EXPECT_EQ(views.Add("Pie", {{1, 0}}, "Health=1").Shown(), "whole");

    // Two entries of the Cat fit Health=1, and enterProperties tell them apart by the health
    // before: after 2 it tires, after 3 it wakes. The repeated Health=1 in the list changes
    // nothing, so tires stands twice.
    GridEntityView& cat = views.Add("Cat", {{2, 0}}, "Health=1");
    std::string day = cat.Shown();
    for (auto* next : {"Health=2", "Health=1", "Health=1", "Health=3", "Health=1"})
        GoTo(cat, next), day += " " + cat.Shown();
    EXPECT_EQ(day, "wakes plays tires tires sleeps wakes");
}

TEST(Views, AreHurtWhenTheirEntitiesAre) {
    // Rows are written from the top while y counts from the bottom, so C2 lies at {0, 2}. Popping
    // the reds at y = 1 hits each blocker above them once: C2 and O2 go to 1, J6 to 5.
    PlayedLevel level("C = StaticBlocker\nJ = ShuffleBlocker\nO = MovingBlocker2HP\nC2 J6 O2\nR  R  R\nG  B  G");
    EXPECT_EQ(At(level, {0, 2}), "token-crate crate-iron");
    EXPECT_EQ(At(level, {1, 2}), "blender blender-juice blender-front 6");
    auto lines = level.Tap({0, 1});
    EXPECT_EQ(At(level, {0, 2}), "token-crate-cracked");
    EXPECT_EQ(At(level, {1, 2}), "blender blender-juice blender-front 5");
    EXPECT_EQ(At(level, {2, 1}), "grapefruit-half");  // what falls does so at once
    EXPECT_EQ(std::ranges::count_if(lines, [](auto& line) { return line.starts_with("TransformEntity"); }), 3);
}

TEST(Views, LidsHideWhatIsUnderThemUntilTheyOpen) {
    PlayedLevel level("L = CoveringTile TokenSubObjective=TokenRed size=2x1\nR/L2 G/L2 B\nG B B\nR R G");
    EXPECT_EQ(At(level, {0, 2}),
              "hidden / cupboard cupboard-sign food-red 2 cupboard-handle cupboard-hinge cupboard-hinge");
    // The two reds popped here do not touch the lid; it counts red tokens, and they are the 2 that
    // it still wants. Column 0 has then lost one token, so the red from {0, 2} drops to {0, 1}.
    level.Tap({0, 0});
    EXPECT_EQ(At(level, {0, 1}), "token-red");  // it falls at once
}

TEST(Views, WhatIsHeldIsFreeWhenTheIceIsGone) {
    PlayedLevel level("I = Cage\nG/I1 B\nR R\nB G");
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    // The view is looked up once, before the tap. Afterwards the token has fallen away from {0,
    // 2}, so a second lookup by that cell would not find the same one.
    auto* view = level.playback.View().GetGridEntityView(*model.FindAt({0, 2}, Name("Token")));
    auto& held = view->Record<TokenFreezeState>()->FrozenAnimationClip;
    EXPECT_TRUE(view->IsPlaying(held));
    level.Tap({0, 1});
    EXPECT_FALSE(view->IsPlaying(held));
}

TEST(Views, TokensTellWhichSpecialTheirGroupMakes) {
    {
        PlayedLevel level("GGB\nRRR\nRRB\nGBG");
        EXPECT_EQ(At(level, {0, 2}), "token-red makes-rocket-red");
        // The blue at {2, 1} has no blue neighbour, so nothing pops. The next tap takes the two
        // greens above the five reds, whose group stays as it is, and so must its hint.
        level.Tap({2, 1});  // alone
        level.Tap({0, 3});
        EXPECT_EQ(At(level, {0, 2}), "token-red makes-rocket-red");
    }

    DrawnViews views(R"({"name": "Token", "pictures": [{"name": "icon"}], "TokenIconController": {
      "defaultIconSprites": [{"defaultIconSprite": "food"}], "specialIconSprites": [
        {"specialTokenTemplateID": "Bomb", "matchCategory": "Red", "iconSprite": "red-bomb"},
        {"specialTokenTemplateID": "Bomb", "matchCategory": "Blue", "iconSprite": "blue-bomb"}]}})");
    GridEntityView& token = views.Add("Token", {{0, 0}});
    auto icon = token.Object().Get<TokenIconController>();
    icon->TryUpdateIconWithSpecialTokenID("Bomb", 7, "Blue");
    icon->TryUpdateIconWithSpecialTokenID("", 5, "Blue");  // came before it
    EXPECT_EQ(token.Shown(), "blue-bomb");
    // A change of colour keeps the Bomb that came with counter 7 and picks its picture for Red.
    // Had the late command with counter 5 counted, no special would be left.
    icon->ForceRefreshCurrentIcon("Red");
    EXPECT_EQ(token.Shown(), "red-bomb");
    icon->TryUpdateIconWithSpecialTokenID("", 8, "Red");
    EXPECT_EQ(token.Shown(), "food");
}

TEST(Views, JoinedBlockersShakeTogether) {
    // The E1 at {0, 2}, {1, 2} and {0, 1} touch and are joined, while the one at {2, 0} has no
    // other beside it. A tap yields one line per shaking blocker: 3, then 1.
    PlayedLevel level("E = StaticLinkedBlocker SpawnType=Egg\nE1 E1 G\nE1 R G\nG B E1");
    EXPECT_EQ(At(level, {1, 2}), "egg-tray egg-tray-join token-egg egg-tray-front");
    EXPECT_EQ(level.Tap({0, 1}).size(), 3u);
    EXPECT_EQ(level.Tap({2, 0}).size(), 1u);
}

TEST(GridView, HasCellsOfOneSizeInTheMiddleOfItsRoom) {
    DrawnViews views("");
    SceneObject& room = *views.board.Object().Parent();
    room.width = 900, room.height = 1200;
    auto fit = [&](int width, int height) {
        views.board.SetGridLayout({width, height});
        Rect first = views.board.RectOfCell({0, 0}), last = views.board.RectOfCell({width - 1, height - 1});
        EXPECT_LT((Rect::Between(first.Min(), last.Max()).Center() - room.ToScreen() * Vec2()).Length(), 0.01f);
        return first.width;
    };
    // The width decides, as 900 / 9 = 100 is less than 1200 / 10 = 120. With 18 columns it is 900
    // / 18 = 50, but 2 columns keep 100 instead of filling the room.
    EXPECT_FLOAT_EQ(fit(9, 10), 100);
    EXPECT_FLOAT_EQ(fit(18, 4), 50);  // too large for them
    EXPECT_FLOAT_EQ(fit(2, 3), 100);
    room.height = 500;
    // The room has changed without a new layout, so the board fits itself anew in a step of the
    // engine. 50 is 500 / 10: a board of three rows still gets the cells of one with ten.
    views.engine.Step();
    EXPECT_FLOAT_EQ(views.board.RectOfCell({0, 0}).width, 50);
}

// ---- Shapes over several cells ----

TEST(FullSizeLinkedSegmentView, FramesOutlinesNotchesAndHoles) {
    using enum FullSizeLinkedSegmentView::SegmentType;
    FullSizeLinkedSegmentView view;
    // A cell also draws on its empty neighbours: its edges lie in the cells beside it and its
    // outer corners in the diagonal ones, so {-1, 0} and {1, 1} have pieces without being covered.
    view.AddAndRecalculateIndex({0, 0});
    EXPECT_EQ(view.At({0, 0}), std::set({TileFill, TileInnerCornerUpRight, TileInnerCornerUpLeft,
                                         TileInnerCornerDownLeft, TileInnerCornerDownRight}));
    EXPECT_EQ(view.At({-1, 0}), std::set({TileEdgeLeftMid, TileEdgeLeftCornerUp, TileEdgeLeftCornerDown}));
    EXPECT_EQ(view.At({1, 1}), std::set({TileCornerUpRight}));

    view.CalculateViewSegments(GridLayout(3, 3).GridIndices());
    EXPECT_EQ(view.At({3, 0}), std::set({TileEdgeRightMid, TileEdgeRightStraightUp, TileEdgeRightCornerDown}));
    view.RemoveAndRecalculateIndex({1, 1});
    EXPECT_EQ(view.At({1, 1}), std::set({GapAllEdges}));
    view.RemoveAndRecalculateIndex({1, 0});
    EXPECT_EQ(view.At({1, 1}), std::set({GapEdgeLeftRightUp, TileEdgeRightStraightDown, TileEdgeLeftStraightDown}));
    // The sides to the left and above remain and meet in a corner. {2, 0} now touches {1, 1} only
    // diagonally and adds its own upper left corner there.
    view.RemoveAndRecalculateIndex({2, 1});
    EXPECT_EQ(view.At({1, 1}),
              std::set({GapCornerUpLeft, TileEdgeRightStraightDown, TileEdgeDownStraightRight, TileCornerUpLeft}));
}

TEST(LinkedSegmentView, DrawsWhatItsCellsCoverTogether) {
    using enum SegmentType;
    Engine engine({.data = "data"});
    LinkedSegmentView::Settings settings;
    LinkedSegmentView view(settings);
    // Cell c has its middle at 2c, and odd numbers lie between cells: (1, 0) is the seam of {0, 0}
    // and {1, 0}, and (1, 1) is the point where four cells meet.
    auto expect = [&](std::initializer_list<std::tuple<int, int, SegmentType>> pieces) {  // halves of cells
        for (auto [x, y, type] : pieces) EXPECT_EQ(view.At(x, y), type) << x << " " << y;
    };
    const GridIndex two[] = {{0, 0}, {1, 0}};
    view.CalculateViewSegments(two);
    expect({{0, 0, Fill},
            {1, 0, Fill},
            {-1, 1, OuterCornerUpLeft},
            {3, 1, OuterCornerUpRight},
            {-1, -1, OuterCornerDownLeft},
            {3, -1, OuterCornerDownRight},
            {1, 1, EdgeUp},
            {1, -1, EdgeDown}});
    view.RemoveAndRecalculateIndex({1, 0});
    expect({{1, 0, EdgeRight}, {2, 0, Empty}, {1, 1, OuterCornerUpRight}});
    // Of the four cells round (1, 1), {0, 0} and {1, 1} are covered now and meet in a diagonal.
    // Adding {0, 1} leaves {1, 0} as the one gap, which makes an inner corner.
    view.AddAndRecalculateIndex({1, 1});
    expect({{1, 1, CornerUpRightToDownLeft}});
    view.AddAndRecalculateIndex({0, 1});
    expect({{1, 1, InnerCornerDownRight}});
}

TEST(LinkedDirectionTileView, ChoosesItsPiecesByTheirPlaceInTheRow) {
    const std::string pieces = R"("capSegmentsBegin": [{"picture": "begin"}], "capSegmentsEnd": [{"picture": "end"}],
      "capSegmentsSingle": [{"picture": "single"}], "midSegments": [{"picture": "across"}, {"from": "Right", "to": "Up", "picture": "bend"}])";
    DrawnViews views(R"({"name": "Row", "LinkedDirectionTileView": {)" + pieces + R"(}},
      {"name": "Inner", "LinkedDirectionTileView": {"skipFirstIndex": true, "skipLastIndex": true, )"
                     + pieces + "}}");
    EXPECT_EQ(views.Add("Row", {{0, 0}}).Shown(), "single");
    EXPECT_EQ(views.Add("Row", {{0, 1}, {1, 1}}).Shown(), "begin end");
    EXPECT_EQ(views.Add("Row", {{0, 2}, {1, 2}, {2, 2}, {3, 2}}).Shown(), "begin across across end");
    // Even with its first and last cells skipped, a row of two shows one single piece rather than
    // nothing.
    EXPECT_EQ(views.Add("Inner", {{0, 3}, {1, 3}}).Shown(), "single");
}

// ---- Together ----

// After any play a view shows what a new one would.
TEST(Views, ShowWhatANewOneWould) {
    const char* board = R"(C = StaticBlocker
K = ColoredStaticBlocker BlockerMatchCategory=Red
N = MovingBlocker3HP
T = ConsecutiveHitMovingBlocker
A = AlternateDamageableMovingBlocker DisableDamageableRule=False
L = StaticBlockerLarge size=2x2
S = ShrinkingBlockerLarge size=3x1 ShrinkDirection=Right
I = Cage
J = ContainerBlocker
H = ChangingToken MatchCategory=Red MultiMatchCategory=Red,Blue
M = MultiColoredStaticBlocker BlockerMultiMatchCategory=Red,Green,Blue
W = CoveringLayer
.
R  G  B  H  R  R  G
C3 R  R  B  N3 G  G
L9 L9 B  T2 A1 R  R
L9 L9 G  G  B  B  M3
W1/R W2/R W1/G B R/I2 G/I1 G
S3 S3 S3 K2 R/J2 B R
R  R  G  G  B  B  R)";
    for (int seed = 1; seed <= 4; ++seed) {
        // The line with the dot just divides the definitions from the rows for the reader, and is
        // taken out before the level gets the text.
        PlayedLevel level(Replaced(board, ".\n", ""), seed);
        RandomNumberProvider random(seed);
        for (int tap = 0; tap < 40; ++tap) {
            // The braces fix the order of the two draws, column before row, so a seed repeats its
            // taps. The number of steps between taps is random, so a tap may come while the last
            // one still plays.
            level.BeginTap({random.Next(7), random.Next(7)});
            for (int steps = random.Next(40); steps > 0; --steps) level.Step();
        }
        // Views in motion would differ from new ones without being wrong, so everything has to
        // come to rest first.
        level.Settle();
        EXPECT_EQ(level.complaints + level.DifferencesFromANewBoard(), "") << "seed " << seed;
    }
}

// With quick taps, the icon of an earlier move may come after that of a later one, and after the change of colour.
TEST(Views, IgnoreAnOvertakenIconAlsoAfterTheirColourHasChanged) {
    PlayedLevel level("H = ChangingToken MatchCategory=Red MultiMatchCategory=Red,Blue\nH G Y Y P P");
    auto command = [&](Name special, std::uint64_t counter) {
        auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
        auto* view = level.playback.View().GetGridEntityView(*model.FindAt({0, 0}, "ChangingToken"));
        view->Object().Get<TokenIconController>()->TryUpdateIconWithSpecialTokenID(special, counter, "Red");
    };
    command({}, 1000);
    level.Tap({2, 0});
    // 999 is lower than 1000, so this icon has to be ignored. If the change from red to blue
    // forgot the last counter, it would show beside the mark.
    command("SpecialColorBomb", 999);
    EXPECT_EQ(At(level, {0, 0}), "token-blue mark-change");
}

TEST(Depth, LowerSteamIsInFrontAlsoAfterItHasSpread) {
    // The two reds to be tapped touch no S, so the three spread to a fourth one.
    PlayedLevel level("S = SpreadingToken\nR R G B\nY B S G\nG Y S B\nB G Y S");
    level.Tap({0, 3});
    // A map is walked in the order of its keys, here from the rearmost sibling to the foremost.
    // Sorted with std::greater, the heights may not rise on the way, so what is lower is drawn
    // later.
    std::map<int, float> heights;  // in the order of drawing
    for (auto& [id, view] : level.playback.View().AllEntityViews())
        if (view && view->Object().name.contains("SpreadingToken"))
            heights[view->Object().SiblingIndex()] = view->GetTokenLocalPosition().y;
    EXPECT_EQ(heights.size(), 4u);
    EXPECT_TRUE(std::ranges::is_sorted(std::views::values(heights), std::greater()));
}

TEST(Views, GlowOnceAtATimeAndSettleAfterwards) {
    DrawnViews views(R"({"name": "Gem", "pictures": [{"picture": "dish"}], "TokenAnimationEvents": {}})");
    GridEntityView& gem = views.Add("Gem", {{0, 0}});
    auto glowsAfter = [&](float seconds) { return gem.AdvanceClips(seconds), !gem.IsStill(); };
    gem.Emit("StartShowGlow(0.4)");
    EXPECT_TRUE(glowsAfter(0.3f));
    // The first glow has run for 0.3 of its 0.4 seconds, and this one is dropped instead of
    // replacing it. So the view is still after 0.3 + 0.11 = 0.41 seconds, though 5 were asked for.
    gem.Emit("StartShowGlow(5)");
    EXPECT_FALSE(glowsAfter(0.11f));
    gem.SetVisible(false);
    gem.Emit("StartShowGlow(5)");
    EXPECT_FALSE(glowsAfter(0));
    for (auto* malformed : {"StartShowGlow()", "StartShowGlow(1s)", "StartShowGlow(-1)"})
        EXPECT_FALSE(IsAnimationEvent(malformed)) << malformed;
}
