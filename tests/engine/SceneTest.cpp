/*
 * Checks the life of scene objects: the order of component calls, placing and layout, and which
 * object gets a touch. Components and click handlers write into one shared list, and Expect
 * compares and empties it, so each call sees only what happened since the last. Touches are put
 * into the engine's input by hand and take effect with the next Step. Expected positions are in
 * canvas units, 1080 x 1920 by default, with y pointing up.
 */
#include "engine/Engine.h"
#include "engine/Layout.h"
#include "engine/Widgets.h"

#include <gtest/gtest.h>

namespace {
using Lines = std::vector<std::string>;
Lines heard;

struct NotedComponent : Component {
    void Say(const char* what) { heard.push_back(Object().name + " " + what); }
    void Created() override { Say("created"); }
    void Enabled() override { Say("enabled"); }
    void Started() override { Say("started"); }
    void Update(float) override { Say("updates"); }
    void Disabled() override { Say("disabled"); }
    void Destroyed() override { Say("destroyed"); }
};

struct Scene : testing::Test {
    Engine engine;
    void SetUp() override { heard.clear(); }
    // The exchange empties the list even when the comparison fails, so one wrong step doesn't
    // spoil the following checks.
    static void Expect(const Lines& lines) { EXPECT_EQ(std::exchange(heard, {}), lines); }
};
}

TEST_F(Scene, ComponentsLiveInAFixedOrder) {
    SceneObject& parent = SceneObject::Create("a", nullptr, false);
    parent.Add<NotedComponent>();
    Ref<SceneObject> child = &SceneObject::Create("b", &parent);
    child->Add<NotedComponent>();
    engine.Step();
    Expect({});
    parent.SetActive(true);
    // Nothing was called while the parent was inactive. Creation is made up for now, object by
    // object, while the starts wait for the next step and all come before the first update.
    Expect({"a created", "a enabled", "b created", "b enabled"});
    engine.Step();
    Expect({"a started", "b started", "a updates", "b updates"});
    child->SetActive(false);
    engine.Step();
    Expect({"b disabled", "a updates"});
    child->SetActive(true);
    engine.Step();
    // Enabled again, but not started again: a component starts once in its life.
    Expect({"b enabled", "a updates", "b updates"});
    parent.Destroy();
    EXPECT_FALSE(child);
    engine.Step();
    // Disabling goes from parent to child, destroying from child to parent, so a child's Destroyed
    // can still rely on its parent.
    Expect({"a disabled", "b disabled", "b destroyed", "a destroyed"});
}

TEST_F(Scene, WhatThrowsLosesItsTurnOnly) {
    struct Thrower : NotedComponent {
        void Update(float) override { throw std::runtime_error("no"); }
    };
    // The complaint goes into the same list as the calls, which shows that it comes in a's turn
    // and that b still gets its own.
    LogSink before = SetLogSink([](LogLevel, const std::string& text) { heard.push_back(text); });
    SceneObject::Create("a").Add<Thrower>();
    SceneObject::Create("b").Add<NotedComponent>();
    heard.clear();
    engine.Step();
    SetLogSink(before);
    Expect({"a started", "b started", "an update: no", "b updates"});
}

TEST_F(Scene, RectanglesFollowTheirParents) {
    SceneObject& panel = SceneObject::Create("panel");
    panel.anchor = Anchor::FromText("FillBottom");
    panel.pivot = {0.5f, 0};
    // For an anchor that fills, the width is added to the parent's: 1080 - 80 is 1000, which
    // leaves 40 on either side. The corner then lies at 1040 - 50 = 990 and 400 - 50 = 350.
    panel.width = -80, panel.height = 400;
    SceneObject& corner = SceneObject::Create("corner", &panel);
    corner.anchor = Anchor::FromText("TopRight");
    corner.x = corner.y = -50, corner.width = corner.height = 20;
    EXPECT_EQ(corner.Position(), (Vec2{1080 - 40 - 50, 350}));
    engine.SetScreen({1920, 1080});  // a wide window: the canvas stays 1920 high
    EXPECT_EQ(panel.Size(), (Vec2{1920 / 1080.0f * 1920 - 80, 400}));
    SceneObject& other = SceneObject::Create("other");
    other.scale = 2;
    Vec2 place = corner.Position();
    // With true the object stays where it is on the screen. Under a parent of scale 2 that takes a
    // scale of its own of 0.5.
    corner.SetParent(other, true);
    EXPECT_NEAR((corner.Position() - place).Length(), 0, 0.01);
    EXPECT_FLOAT_EQ(corner.scale, 0.5f);
}

TEST_F(Scene, RowsShareTheirRoomAndColumnsFollowTheirContent) {
    SceneObject& column = SceneObject::Create("column");
    column.Add<Column>().padding = {10, 20};
    column.fit = Fit::Both;
    SceneObject& row = SceneObject::Create("row", &column);
    row.Add<Row>().spacing = 10;
    row.width = 500, row.height = 100;
    for (float grow : {0, 1, 3}) {
        SceneObject& cell = SceneObject::Create("cell", &row);
        cell.grow = grow, cell.width = 80, cell.height = 50;
    }
    engine.Step();
    // The row's 500 x 100 plus a padding of 10 at the left and right and 20 above and below.
    EXPECT_EQ(column.Size(), (Vec2{520, 140}));
    // Of 500, the fixed cell takes 80 and the two gaps 20. The other 400 are shared 1 to 3, and
    // the 80 that growing cells had before don't count.
    EXPECT_EQ(row.Children()[1]->width, 100);
    EXPECT_EQ(row.Children()[2]->width, 300);
    // From the row's middle, the last cell begins at -250 + 80 + 10 + 100 + 10 = -50, and half its
    // width further on is 100.
    EXPECT_EQ(row.Children()[2]->x, 100);
}

TEST_F(Scene, TouchesBelongToTheTopmostUntilAScrollViewTakesThem) {
    SceneObject& view = SceneObject::Create("view");
    Ref<ScrollView> scroll = &view.Add<ScrollView>();
    view.width = 400, view.height = 400;
    SceneObject& content = SceneObject::Create("content", &view);
    content.width = 400, content.height = 1000;
    SceneObject& object = SceneObject::Create("button", &content);
    object.Add<Button>().click.Add(&object, [](this auto) { heard.push_back("clicked"); });
    object.anchor = Anchor::FromText("Top"), object.y = -200, object.width = object.height = 200;
    engine.Step();
    auto touch = [&](TouchPhase phase, Vec2 point) {
        engine.input.touches = {{1, phase, point}};
        engine.Step();
        engine.input.touches.clear();
    };
    touch(TouchPhase::Began, {540, 960});
    // Moving by 5 in both directions is still a tap and no drag.
    touch(TouchPhase::Ended, {545, 965});
    Expect({"clicked"});
    touch(TouchPhase::Began, {540, 960});
    touch(TouchPhase::Moved, {540, 1060});
    touch(TouchPhase::Moved, {540, 1160});
    // The whole way from 960 to 1160 counts, and the drag has taken the touch away from the
    // button, so its end is no click.
    EXPECT_EQ(scroll->Offset(), (Vec2{0, 200}));
    touch(TouchPhase::Ended, {540, 1160});
    Expect({});
    // The button now reaches from 1060 to 1260, while the view ends at 1160.
    touch(TouchPhase::Began, {540, 1230});  // the button is there, but scrolled out of the view
    touch(TouchPhase::Ended, {540, 1230});
    Expect({});
}

TEST_F(Scene, TouchSwitchesHoldForAllBelow) {
    auto make = [](const char* name, SceneObject* parent) -> SceneObject& {
        SceneObject& object = SceneObject::Create(name, parent);
        object.width = 400, object.height = parent ? 1000 : 400;
        return object;
    };
    auto addButton = [](SceneObject& object) -> Button& {
        Button& button = object.Add<Button>();
        button.sound = "";
        button.click.Add(&object, [&object] { heard.push_back(object.name); });
        return button;
    };
    addButton(make("behind", nullptr));
    Ref<ScrollView> list = &make("list", nullptr).Add<ScrollView>();
    SceneObject& group = make("group", &list->Object());
    Button& button = addButton(make("button", &group));
    auto touch = [&](TouchPhase phase, Vec2 point = {540, 960}) {
        engine.input.touches = {{1, phase, point}};
        engine.Step();
    };
    auto tap = [&] { touch(TouchPhase::Began), touch(TouchPhase::Ended); };
    tap();
    Expect({"button"});

    touch(TouchPhase::Began);
    // Being switched off for a single step loses the press for good, even though the group is on
    // again when the finger lifts.
    group.isInteractable = false;
    touch(TouchPhase::Stationary);
    group.isInteractable = true;
    touch(TouchPhase::Ended);
    Expect({});

    group.isInteractable = false;
    // The button neither clicks nor lets the touch through: "behind" hears nothing. Press from
    // code is refused as well.
    tap();
    button.Press();
    Expect({});
    touch(TouchPhase::Began), touch(TouchPhase::Moved, {540, 1060});
    EXPECT_EQ(list->Offset().y, 100) << "the list around the group still scrolls";
    touch(TouchPhase::Canceled);

    // Unlike isInteractable, this makes the list and all below it invisible to touches, so they
    // reach the object behind.
    list->Object().takesTouches = false;
    tap();
    Expect({"behind"});
}

TEST_F(Scene, InactiveObjectsAreCountedToo) {
    SceneObject& parent = SceneObject::Create("a", nullptr, false);
    SceneObject::Create("b", &parent).Add<Image>();
    EXPECT_EQ(std::pair(engine.CountLoaded().sceneObjects, engine.CountLoaded().components), std::pair(2, 1));
    parent.Destroy();
    EXPECT_EQ(engine.CountLoaded().sceneObjects, 0);
}

TEST_F(Scene, ADragStaysWithTheScrollViewOfItsDirection) {
    auto make = [](SceneObject* parent, bool isHorizontal) {
        SceneObject& view = SceneObject::Create("view", parent);
        Ref<ScrollView> scroll = &view.Add<ScrollView>();
        // Without gliding the offsets stay exactly where the finger left them.
        scroll->isHorizontal = isHorizontal, scroll->isVertical = !isHorizontal, scroll->glides = false;
        view.width = view.height = 400;
        SceneObject& content = SceneObject::Create("content", &view);
        content.width = content.height = 1000;
        return scroll;
    };
    Ref<ScrollView> list = make(nullptr, false), shelf = make(list->Content(), true);
    engine.Step();
    auto drag = [&](std::initializer_list<Vec2> places) {
        TouchPhase phase = TouchPhase::Began;
        for (Vec2 place : places) {
            engine.input.touches = {{1, std::exchange(phase, TouchPhase::Moved), place}};
            engine.Step();
        }
        engine.input.touches = {{1, TouchPhase::Canceled, {}}};
        engine.Step();
        return std::pair(shelf->Offset().x, list->Offset().y);
    };
    // This brings the shelf's middle to y 960, where the drags begin.
    shelf->Object().y = 300;
    engine.Step();
    // The first move, 100 across and 10 up, gives the drag to the shelf, and the later 90 up don't
    // reach the list. The second drag is the reverse: the list takes it, and the shelf keeps its
    // 100.
    EXPECT_EQ(drag({{540, 960}, {440, 970}, {440, 1060}}), std::pair(100.0f, 0.0f));
    EXPECT_EQ(drag({{540, 960}, {530, 1060}, {440, 1060}}), std::pair(100.0f, 100.0f));
}
