/*
 * Drives scroll views and a hold button with made-up touches and frames, and collects what they
 * announce in one string. The fixture builds a view on a longer list, and its helpers play a drag
 * or let time pass. Tests compare the string with the expected words and often empty it in the
 * same step, so that later checks see new events alone. A vertical position of 1 is the top of the
 * list and 0 its lower end.
 */
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/widgets/HoldButton.h"
#include "game/framework/widgets/ScrollRects.h"

#include <gtest/gtest.h>

namespace {
struct Scrolls : testing::Test {
    Engine engine;
    std::string heard;

    template<class T> T& Make() {  // a window of 400 on a list of 1400
        SceneObject& object = SceneObject::Create("view");
        object.width = object.height = 400;
        SceneObject& content = SceneObject::Create("list", &object);
        content.width = 400, content.height = 1400;
        T& view = object.Add<T>();
        view.stopped.Add(this, [this] { heard += "stopped "; });
        return view;
    }
    // The finger goes down, moves and lifts in three frames, at the middle of the screen's width
    // where the view stands. Touches are cleared after each frame so that none is seen twice.
    void Drag(float from, float to) {
        auto touch = [&](TouchPhase phase, float y) {
            engine.input.touches = {{1, phase, {540, y}}};
            engine.Step();
            engine.input.touches.clear();
        };
        touch(TouchPhase::Began, from);
        touch(TouchPhase::Moved, to);
        touch(TouchPhase::Ended, to);
    }
    void Frames(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) engine.Step();
    }
};
}

TEST_F(Scrolls, CodeScrollsUntilThePlayerDoes) {
    AutoScrollRect& view = Make<AutoScrollRect>();
    Frames(0.1f);
    EXPECT_EQ(view.Position().y, 1);
    Task<> scroll = view.VerticalScrollToAsync(0.5f, 1);
    Frames(0.5f);
    // Half of the second has passed on the way from 1 to 0.5, which is 0.75.
    EXPECT_NEAR(view.Position().y, 0.75f, 0.02f);
    Frames(0.6f);
    EXPECT_TRUE(scroll.IsEnded());
    EXPECT_EQ(view.Position().y, 0.5f);
    EXPECT_EQ(std::exchange(heard, ""), "stopped ");

    // A new scroll ends the one before it, which is not announced: one "stopped" is heard for the
    // two. The target of -3 is held at the lower end, 0.
    Task<> first = view.ScrollToAsync({0, 1}, 1), second = view.ScrollToAsync({0, -3}, 0.2f);
    Frames(0.1f);
    EXPECT_TRUE(first.IsEnded() && !second.IsEnded());
    Frames(0.2f);
    EXPECT_EQ(view.Position().y, 0);
    EXPECT_EQ(std::exchange(heard, ""), "stopped ");

    scroll = view.VerticalScrollToAsync(1, 1);
    // The player's drag ends the scroll by code at once, but the list may still glide, so
    // "stopped" has to wait until it rests.
    Drag(960, 900);
    EXPECT_TRUE(scroll.IsEnded());
    EXPECT_LT(view.Position().y, 0.2f);
    EXPECT_EQ(heard, "") << "not before the content rests";
    Frames(3);
    EXPECT_EQ(std::exchange(heard, ""), "stopped ");
    (void)view.VerticalScrollToAsync(1, 0);
    // With no duration the list is at its target before another frame runs.
    EXPECT_EQ(view.Position().y, 1);

    heard = "";
    CancelToken token;
    scroll = view.VerticalScrollToAsync(0, 1, {}, token);
    Frames(0.5f);
    // Cancelling leaves the list where it is, about half way. The task ends without an error, and
    // "stopped" is not fired.
    token.Cancel();
    Frames(1);
    EXPECT_TRUE(scroll.IsEnded() && !scroll.state->error && !view.IsAutoScrolling());
    EXPECT_NEAR(view.Position().y, 0.5f, 0.05f);
    EXPECT_EQ(heard, "");
}

TEST_F(Scrolls, ADragThatEndsAtTheLowerEndIsTold) {
    LockableScrollRect& view = Make<LockableScrollRect>();
    view.OnEndDragLowerLimitEvent.Add(this, [this] { heard += "end "; });
    Frames(0.1f);
    // The list can move by 1000, so a drag of 100 from the top leaves it near 0.9, far from the
    // end. From 0.01 there are 10 left, and the same drag runs past it.
    Drag(960, 1060);
    EXPECT_EQ(heard, "");
    view.SetPosition({0, 0.01f});
    Drag(960, 1060);
    EXPECT_EQ(heard, "end ");
}

TEST_F(Scrolls, AHoldButtonWantsAFingerThatBeganOnIt) {
    GameRefs refs;
    UpdateController& updates = UpdateController::Create();
    updates.Enable();
    InputService input(updates);
    GestureService gestures(input, updates);
    refs.project.GestureService = &gestures;
    SceneObject& object = SceneObject::Create("corner");
    object.width = object.height = 100;
    HoldButton& button = object.Add<HoldButton>();
    button.onHoldEvent.Add(this, [this] { heard += "held "; });
    Frames(0.1f);
    auto hold = [&](Vec2 where) {
        engine.input.touches = {{1, TouchPhase::Began, where}};
        engine.Step();
        engine.input.touches.clear();
        Frames(1);
        engine.input.touches = {{1, TouchPhase::Ended, where}};
        engine.Step();
        return std::exchange(heard, "");
    };
    // The button covers 50 to each side of the centre at (540, 960). The point x 520 is on it,
    // while 480 is 10 outside its left edge at 490.
    EXPECT_EQ(hold({520, 980}), "held ");
    EXPECT_EQ(hold({480, 980}), "");
    object.SetActive(false);
    EXPECT_EQ(hold({520, 980}), "");
    // The fixture's engine outlives the services made in this test, so the object must go while
    // the gesture service still exists.
    object.Destroy();
}
