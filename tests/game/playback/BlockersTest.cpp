// What is seen and heard of blockers that are hit, and of what leaves them for the goals.
#include "PlayedLevel.h"

#include <gtest/gtest.h>

namespace {
// Looks through the layers right below the view's object and takes the active entity views whose
// template has this name, in the order of layers and children. The pointers own nothing: a test
// that goes on while the view may vanish puts one into a Ref, which then becomes empty.
std::vector<GridEntityView*> ViewsNamed(PlayedLevel& level, const std::string& name) {
    std::vector<GridEntityView*> views;
    for (SceneObject* layer : level.playback.View().Object().Children())
        for (SceneObject* object : layer->Children())
            if (auto view = object->Get<GridEntityView>(); view && object->IsActive() && view->Look().name == name)
                views.push_back(view.Get());
    return views;
}

// Stands in for the screen around the board. It gives the same canvas position for whichever goal
// is asked for, and keeps the icons by the name of the new entity, so a second icon for the same
// name replaces the first in the map.
struct Interface : Match3UI {
    std::optional<Vec2> GetLocationOfObjectiveView(NumericID) const override { return goal; }
    Ref<SceneObject> TryCreateInGameCollectedIcon(Name newEntity) override {
        return icons[newEntity.ToText()] = &SceneObject::Create("icon");
    }
    Vec2 goal = {300, 1700};
    std::map<std::string, Ref<SceneObject>> icons;
};
}

TEST(Blockers, LetGoOfWhatTheyHoldFromWhereItLay) {
    const std::string egg = "StaticLinkedBlocker SpawnType=Egg",
                      bowl = "MultiSingleColoredStaticBlocker BlockerMatchCategory=Blue";
    struct {
        std::string blocker, view, token, health, part, picture;
    } cases[] = {{egg, "StaticLinkedBlocker", "Egg", "3", "egg3", "token-egg"},
                 {egg, "StaticLinkedBlocker", "Egg", "2", "egg2", "token-egg"},
                 {egg, "StaticLinkedBlocker", "Egg", "1", "egg1", "token-egg"},
                 {bowl, "MultiSingleColoredStaticBlockerBlue", "Fruit", "2", "fruit2", "food-blue"},
                 {bowl, "MultiSingleColoredStaticBlockerBlue", "Fruit", "1", "fruit1", "food-blue"}};
    for (auto& each : cases) {
        SCOPED_TRACE(each.view + " " + each.health);
        // The blocker stands at 2,0, right beside the pair of blue cubes that is tapped, and has
        // the health of the case. The bottom row of the text is y = 0.
        PlayedLevel level(fmt::format("K = {}\nT = ObjectiveTokenSpawned SpawnType={}\ngoal CollectSpawnedTokens 9 T\n"
                                      "G Y G\nB B K{}",
                                      each.blocker, each.token, each.health));
        Ref blocker = ViewsNamed(level, each.view).at(0);
        // The part that is to fly away carries the number of the health before the hit, as egg3
        // does at health 3.
        const ViewPart& part = *blocker->Look().FindPart(each.part);
        level.BeginTap({0, 0});
        // Until the token has a view of its own, the blocker must keep showing the picture;
        // otherwise there would be a moment with neither. The limit of 120 steps ends the loop if
        // no token comes, and at(0) then fails the test.
        for (int i = 0; i < 120 && ViewsNamed(level, "ObjectiveTokenSpawned" + each.token).empty(); ++i) {
            ASSERT_TRUE(blocker);
            EXPECT_EQ(blocker->PictureOf(each.part), each.picture) << "until it flies";
            level.Step();
        }
        level.Step();
        GridEntityView& token = *ViewsNamed(level, "ObjectiveTokenSpawned" + each.token).at(0);
        EXPECT_EQ(token.Shown(), each.picture);
        // Parts are placed in pixels from the middle of the blocker, with 112 pixels to a cell.
        // The token must begin exactly where the part was drawn, or it would be seen to jump.
        EXPECT_LT((token.Middle() - Vec2(2 + part.x / 112, part.y / 112)).Length(), 1e-3f);
        ASSERT_TRUE(blocker);
        // The part is empty now, so that the picture is not seen twice.
        EXPECT_EQ(blocker->PictureOf(each.part), "");
        level.Settle();
        EXPECT_EQ(level.complaints, "");
    }
}

TEST(Blockers, ShowWhatIsLeftOfThemAfterAHit) {
    struct {
        std::string blocker, cell, view, before, after;  // the pictures from back to front
        std::string part, picture;                       // afterwards
    } cases[] = {
        {"Shelf", "K2/B", "Shelf", "shelf-single shelf-iron", "shelf-single shelf-crack", "mark", "shelf-crack"},
        {"MultiColoredStaticBlocker BlockerMultiMatchCategory=Blue,Red", "K2", "MultiColoredStaticBlocker",
         "bowl-back food-red food-blue bowl", "bowl-back food-red bowl", "fruit1", "food-red"},
    };
    for (auto& each : cases) {
        PlayedLevel level(fmt::format("K = {}\nG Y G\nB B {}", each.blocker, each.cell));
        Ref blocker = ViewsNamed(level, each.view).at(0);
        EXPECT_EQ(blocker->Shown(), each.before);
        level.Tap({0, 0});
        // The whole list is compared, so a picture that wrongly stays or appears is noticed too.
        // Blue cubes go beside the bowl, therefore food-blue is missing afterwards and food-red
        // remains.
        EXPECT_EQ(blocker->Shown(), each.after);
        EXPECT_EQ(blocker->PictureOf(each.part), each.picture);
    }
}

TEST(Blockers, AreHeardOnceByTheStateThatTheyComeTo) {
    for (auto [blocker, sound] : {std::pair("StaticBlocker Health=3", "sfx_crate_stage1"),
                                  std::pair("StaticBlocker Health=2", "sfx_crate_stage2"),
                                  std::pair("StaticBlocker Health=1", "sfx_crate_stage3")}) {
        PlayedLevel level(fmt::format("K = {}\ngoal RemoveEntities 9 X\nG Y G\nB B K", blocker));
        struct Ear {
            std::string heard;
            // The sounds of the cubes are left out. Those of the crate are strung together, so a
            // sound that is played twice makes the text differ.
            void Hear(std::string event) { heard += event.contains("crate") ? event : ""; }
        } ear;
        level.engine.sounds.played.Add(&ear, &Ear::Hear);
        level.Tap({0, 0});
        EXPECT_EQ(ear.heard, std::string("gameplay/") + sound);
    }
}

TEST(Blockers, HitTwiceAtOnceOnlyCountDown) {
    PlayedLevel level("W = StaticBlockerLarge size=2x2\n- W5 W5\nG W5 W5\nB B Y");
    GridEntityView& roast = *ViewsNamed(level, "StaticBlockerLarge").at(0);
    // The rocket lies in the top row and crosses two cells of the same blocker, which makes two
    // hits.
    level.BeginTap({0, 2});
    std::string numbers = "5";
    for (int i = 0; i < 90; ++i, level.Step())
        if (roast.Shown().back() != numbers.back()) numbers += roast.Shown().back();
    EXPECT_EQ(numbers, "543");
}

TEST(Blockers, ThatAreLargeMeetTheirGoalWithTheirMiddle) {
    Interface interface;
    PlayedLevel level("W = StaticBlockerLarge size=2x2\ngoal RemoveEntities 2 W\nR W1 W1\nR W1 W1", interface);
    Ref roast = ViewsNamed(level, "StaticBlockerLarge").at(0);
    level.BeginTap({0, 0});
    Vec2 last;
    // The view is gone once it has arrived, so its middle is noted before every step. The steps
    // are a thousandth of a second long to keep the last noted place close to the goal; the Ref
    // becomes empty and ends the loop.
    for (; roast; level.Step(0.001f)) last = roast->Middle();
    // The goal lies on the canvas and the middle in cells of the board, so one has to be converted
    // before they are compared.
    EXPECT_LT((last - level.playback.View().FromCanvas(interface.goal)).Length(), 0.2f);
}

TEST(Blockers, ThatMustDropOutReachTheBottomBeforeTheyFly) {
    PlayedLevel level("D = DropToken\ngoal RemoveEntities 2 D\nD G\nR B\nR G");
    Ref burger = ViewsNamed(level, "DropToken").at(0);
    // The token stands in row 2 above the two red cubes. Its object gets a drawing order when it
    // sets off for the goal, and by then it must have fallen to row 0.
    level.BeginTap({0, 0});
    while (!burger->Object().order) level.Step();
    EXPECT_NEAR(burger->Middle().y, 0, 0.01f);
}

TEST(Blockers, DoorsHaveTheirHingeAndHideAllThatReachesUnderThem) {
    // The hinge is not simply the direction: Down has it at the upper edge, and UpRight at the
    // right one.
    for (auto [direction, hinge] :
         {std::pair("Left", Vec2(-1, 0)), std::pair("UpRight", Vec2(1, 0)), std::pair("Down", Vec2(0, 1))}) {
        // The doubled braces become single ones in fmt::format, so the level text holds
        // {TargetColour}.
        PlayedLevel level(fmt::format("L = CoveringTile TokenSubObjective=TokenCaged,{{TargetColour}} Direction={}\n"
                                      "W = StaticBlockerLarge size=2x2\nR W1 W1/L2\nR W1 W1",
                                      direction));
        GridEntityView& door = *ViewsNamed(level, "CoveringTile").at(0);
        EXPECT_EQ(door.hinge, hinge) << direction;
        EXPECT_EQ(door.PictureOf("objective"), "cube-salted");
        // The door covers one of the four cells, and that is enough to hide the large blocker as a
        // whole.
        EXPECT_FALSE(ViewsNamed(level, "StaticBlockerLarge").at(0)->IsVisible);
    }
}

TEST(GoalFlights, AnEventsIconPopsUpOverANewSpecialButNotOverWhatDropsIn) {
    Interface interface;
    PlayedLevel level("R R R G\nR R R B\nR R R G", interface);
    level.BeginTap({1, 1});
    level.Settle();
    // The icons are kept by name, so an icon for a cube that drops in would add a second entry.
    // This has to hold before begin() may be used below.
    ASSERT_EQ(interface.icons.size(), 1u);
    EXPECT_TRUE(interface.icons.begin()->first.starts_with("Special"));
    EXPECT_LT((level.playback.View().FromCanvas(interface.icons.begin()->second->Position()) - Vec2(1, 1)).Length(),
              0.01f);
}
