/*
 * Loads small screens from the test data, or builds objects by code, and compares the places and
 * sizes that the layout gives them with worked numbers. The fixture registers the types once for
 * the suite and gives each test a fresh engine. Layout follows from stepping, so most tests change
 * something, step, and then read positions on a 1080x1920 screen.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/layout/UIUtils.h"

#include <gtest/gtest.h>

namespace {
struct ScreenLayout : testing::Test {
    static void SetUpTestSuite() { RegisterTypesOnce(); }
    Engine engine;
};
}

TEST_F(ScreenLayout, KeepsClearOfNotches) {
    engine.Mount("tests/game/framework/data");
    Ref<SceneObject> screen = LoadObject("Notch");
    EXPECT_EQ(screen->Find("bottom")->Size().y, 0) << "from its first frame on";
    // The area starts at 5% of 1920, which is 96, and is 85% high, which is 1632. That leaves 1920
    // - 96 - 1632 = 192 for the top, starting at 1728.
    engine.input.safeArea = {0, 0.05f, 1, 0.85f};
    engine.Step();
    EXPECT_EQ(Describe(*screen), R"(Object 0 0 1080x1920
  safe 0 96 1080x1632
  top 0 1728 1080x192
  bottom 0 0 1080x96
)");
}

TEST_F(ScreenLayout, RowsGetTighterTheMoreTheyHold) {
    engine.Mount("tests/game/framework/data");
    Ref<SceneObject> row = LoadObject("Row");
    auto places = [&] {
        engine.Step();
        std::string text;
        for (auto* child : row->Children())
            if (child->IsActiveSelf()) text += fmt::format("{}x{} ", child->x, child->scale);
        return text;
    };
    // 80 wide at scale 0.8 means 100 at full size. With one child switched off the other two
    // return to scale 1 and stand 120 apart, which leaves 20 between them, and the hidden child
    // takes no room.
    EXPECT_EQ(places(), "-84x0.8 0x0.8 84x0.8 ") << "80 wide, 4 apart";
    row->Children()[0]->SetActive(false);
    EXPECT_EQ(places(), "-60x1 60x1 ");
}

TEST_F(ScreenLayout, ScrollsToAnItem) {
    SceneObject& object = SceneObject::Create("view");
    object.width = object.height = 400, object.scale = 0.5f;
    ScrollView& view = object.Add<ScrollView>();
    SceneObject& list = SceneObject::Create("list", &object);
    list.width = 400, list.height = 1400;
    SceneObject& item = SceneObject::Create("item", &list);
    // The window shows 400 of 1400, so the list can move by 1000. An item 100 high has its centre
    // 150 from the middle when it touches an edge of the window: pivot 0 puts it at the lower edge
    // (-150), 1 at the upper one (150).
    item.anchor = Anchor::FromText("Top"), item.y = -700, item.height = 100;
    engine.Step();
    for (float pivot : {0.0f, 0.5f, 1.0f}) {
        view.SetPosition({0, UIUtils::GetNormalizedVerticalPositionInScrollRect(view, item, pivot)});
        // Going back through the view's own transform undoes its scale of 0.5, so the distance is
        // in the view's units.
        EXPECT_NEAR((object.ToScreen().Inverse() * item.Position()).y, (pivot - 0.5f) * 300, 0.01f);
    }
    // This item touches the top of the list. Bringing it to the lower edge would pull the list
    // past its end, so the answer stops at 1.
    item.y = -50;
    EXPECT_EQ(UIUtils::GetNormalizedVerticalPositionInScrollRect(view, item, 0), 1);
}

TEST_F(ScreenLayout, APivotMovesWithoutItsObject) {
    SceneObject& object = SceneObject::Create("object");
    object.width = 200, object.height = 100, object.scale = 2, object.rotation = 30;
    Rect before = object.Bounds();
    // A new pivot alone would shift the object, as scale and rotation work around it. The position
    // has to make up for that, so both corners of the bounds must stay where they were.
    UIUtils::SetPivot(object, {0, 1});
    Rect after = object.Bounds();
    EXPECT_NEAR((after.Min() - before.Min()).Length() + (after.Max() - before.Max()).Length(), 0, 0.01f);
}

TEST_F(ScreenLayout, AMarkStaysAboveTheValueOfItsSlider) {
    engine.Mount("tests/game/framework/data");
    Ref<SceneObject> screen = LoadObject("SliderMark");
    for (float value : {0.25f, 1.0f}) {
        screen->GetInChildren<Slider>()->SetValue(value);
        engine.Step();
        // The track is 400 long from x 340: a value of 0.25 gives 440, and 1 gives 740.
        EXPECT_EQ(screen->Find("mark")->Position(), (Vec2{340 + 400 * value, 1040}));
    }
}

TEST_F(ScreenLayout, SizesAStretchedObjectAndFadesAnImageOutsideItsGroup) {
    engine.Mount("tests/game/framework/data");
    Ref<SceneObject> screen = LoadObject("FittedAndTinted"), canvas = screen->Find("canvas");
    screen->Find("group")->alpha = 0.5f;
    engine.Step();
    auto size = [&] { return Vec2{canvas->LocalRect().width, canvas->LocalRect().height}; };
    EXPECT_EQ(size(), (Vec2{1080, 1920}));
    UIUtils::ScaleUIObjectToResolution(*canvas, {960, 270});
    // The numbers agree with 960 as half of 1920 and 270 as a quarter of 1080: half of the canvas
    // width is 540, a quarter of its height 480.
    EXPECT_EQ(size(), (Vec2{540, 480}));
    // The last two digits are the alpha: 80 in hex is 128 of 255, the group's 0.5.
    EXPECT_EQ(screen->Find("tinted")->Get<Image>()->color.ToText(), "#FF880080");
}
