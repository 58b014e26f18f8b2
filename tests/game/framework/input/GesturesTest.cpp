/*
 * Plays scripted touches to the gesture classes and compares the events they raise, written as
 * text, with what is expected. A script changes the touch list of the engine's input and steps the
 * engine, input and gesture services raise their events, and the handlers append to one shared
 * string that is handed back and emptied after each script. Fingers that are still down stay down
 * for the next script, so a test can go on where it stopped.
 */
#include "game/framework/input/Gestures.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/input/PinchGesture.h"

#include <gtest/gtest.h>

namespace {
struct Gestures : testing::Test {
    // The order of these members matters: the input service takes the update controller, and the
    // gesture service takes both.
    Engine engine;
    UpdateController& updates = UpdateController::Create();
    InputService input{updates};
    GestureService service{input, updates};
    std::string heard;

    Gestures() {
        engine.input.dpi = 320;  // a finger may slip by 40 pixels
        updates.Enable();
        engine.Step();
    }

    // "down 500 900, rest 0.2, up": what one finger does, a frame of 50 ms each; "down2" is another finger.
    std::string Do(const std::string& script) {
        auto& touches = engine.input.touches;
        for (const std::string& action : Split(script, ", ")) {
            char verb[10] = "";
            float x = 0, y = 0;
            std::sscanf(action.c_str(), "%9s %f %f", verb, &x, &y);
            std::string what = verb;
            // A verb that ends in 2 means finger 2, anything else finger 1, so "cancel" can only
            // take back finger 1.
            int finger = what.back() == '2' ? 2 : 1;
            if (what.starts_with("down")) touches.push_back({finger, TouchPhase::Began, {x, y}});
            // Looked up after a "down" has added its touch. A finger must be down before a script
            // moves, lifts or cancels it, because the iterator is used without a check.
            auto touch = std::ranges::find(touches, finger, &Touch::finger);
            if (what.starts_with("move")) touch->phase = TouchPhase::Moved, touch->position = {x, y};
            if (what.starts_with("up")) touch->phase = TouchPhase::Ended;
            if (what == "cancel") touch->phase = TouchPhase::Canceled;
            // Each action lasts one frame, only "rest" lasts longer: "rest 0.2" gives the four
            // frames at 0, 0.05, 0.1 and 0.15. Taking off 0.01 keeps rounding errors from adding a
            // fifth.
            for (float time = 0; time < (what == "rest" ? x : 0.05f) - 0.01f; time += 0.05f) engine.Step(0.05f);
            // A finished touch is seen for its one frame and then leaves the list. The others turn
            // stationary, or the next frame would report the same beginning or move again.
            std::erase_if(touches, [](const Touch& each) { return each.phase >= TouchPhase::Ended; });
            for (Touch& each : touches) each.phase = TouchPhase::Stationary;
        }
        return std::exchange(heard, "");
    }
    void Use(Gesture& gesture) {
        service.AddGesture(&gesture);
        engine.Step();
    }
};
}

TEST_F(Gestures, TapsAreShortAndStayInPlace) {
    TapGesture single, twice;
    twice.RequiredTaps = 2;
    auto hear = [this](TapGesture& tap, Vec2 where) { heard += fmt::format("{}x{} ", tap.RequiredTaps, where.x); };
    single.OnTappedEvent.Add(this, hear);
    twice.OnTappedEvent.Add(this, hear);
    Use(single);
    Use(twice);
    // A tap is written as the taps required and the place where the finger went down, so a slip
    // from 500 to 505 still gives 500. Holding for 0.6 s or moving by 50 pixels makes it no tap. A
    // double tap reports its first place, and after a pause of 0.6 s the count starts anew: the
    // pair is then 510 and 520, heard as "2x510".
    struct {
        const char *script, *heard;
    } cases[] = {{"down 500 900, rest 0.2, move 505 900, up, rest 1", "1x500 "},
                 {"down 500 900, rest 0.6, up", ""},
                 {"down 500 900, move 550 900, up, rest 1", ""},
                 {"down 500 900, up, rest 0.2, down 510 900, up, rest 1", "1x500 1x510 2x500 "},
                 {"down 500 900, up, rest 0.6, down 510 900, up, down 520 900, up", "1x500 1x510 1x520 2x510 "},
                 {"down 500 900, cancel, down 600 900, up", "1x600 "}};
    for (auto& [script, expected] : cases) {
        EXPECT_EQ(Do(script), expected) << script;
        // Drops a first tap that may still be waiting for its second, so that no case affects the
        // next.
        twice.Cancel();
    }
}

TEST_F(Gestures, HoldsNeedOneFingerAtRest) {
    HoldGesture hold;
    hold.OnHoldStartedEvent.Add(this, [this] { heard += "started "; });
    hold.OnHoldCompletedEvent.Add(this, [this] { heard += "completed "; });
    hold.OnHoldCancelledEvent.Add(this, [this] { heard += "cancelled "; });
    Use(hold);
    // The finger has been down for 0.25 s here, counting the frame of the "down" itself, which is
    // too short to start a hold.
    EXPECT_EQ(Do("down 500 900, rest 0.2"), "");
    EXPECT_EQ(Do("rest 0.8"), "started completed ");
    // Lifting the finger reports a cancellation even after completion, so a listener can't take it
    // to mean that the hold failed.
    EXPECT_EQ(Do("up"), "cancelled ");
    EXPECT_EQ(Do("down 500 900, rest 0.3, down2 100 100, rest 1, up, up2"), "started cancelled ");
    EXPECT_EQ(Do("down 500 900, rest 0.3, move 550 900, rest 1, up"), "started cancelled ");
    // The cancellation is heard although no start came before it, and the next finger begins a
    // fresh hold.
    EXPECT_EQ(Do("down 500 900, cancel, down 500 900, rest 0.3"), "cancelled started ");
}

TEST_F(Gestures, DragsBeginAfterAnEighthOfAnInch) {
    DragGesture drag;
    auto hear = [this](const char* what) {
        return [this, what](DragGesture&, const DragGesture::DragInfo& info) {
            heard += fmt::format("{} {} {}, ", what, info.displacementFromStart.x, info.delta.x);
        };
    };
    drag.OnDragBeganEvent.Add(this, hear("began"));
    drag.OnDragMovedEvent.Add(this, hear("moved"));
    drag.OnDragEndedEvent.Add(this, hear("ended"));
    Use(drag);
    // At 530 the finger has moved 30 of the 40 pixels and nothing is heard. At 550 the drag begins
    // with the whole 50 as displacement but only the last 20 as delta, and a move with the same
    // numbers follows at once.
    EXPECT_EQ(Do("down 500 900, move 530 900, move 550 900, move 520 900, up"),
              "began 50 20, moved 50 20, moved 20 -30, ended 20 0, ");
    // An end is reported even where no drag began, so handlers must bear an end without a
    // beginning.
    EXPECT_EQ(Do("down 500 900, up"), "ended 0 0, ");
    // A second finger silences the drag for good: neither the later move nor an end is heard.
    EXPECT_EQ(Do("down 500 900, move 600 900, down2 100 100, move 700 900, up, up2"), "began 100 100, moved 100 100, ");
    // Exactly 40 pixels are enough. The cancelled touch before leaves no event behind.
    EXPECT_EQ(Do("down 500 900, cancel, down 500 900, move 540 900"), "began 40 40, moved 40 40, ");
}

TEST_F(Gestures, SwipesAreQuick) {
    SwipeGesture swipe;
    swipe.OnSwipeEvent.Add(this, [this](SwipeGesture&, const SwipeGesture::SwipeInfo& info) {
        heard += fmt::format("{:.1f} ", info.velocity.x);
    });
    Use(swipe);
    EXPECT_EQ(Do("down 500 900, move 600 900, up"), "1.0 ");
    // The same distance as above, but the finger rests for two frames before it is lifted, which
    // makes it no swipe.
    EXPECT_EQ(Do("down 500 900, move 600 900, rest 0.1, up"), "");
    EXPECT_EQ(Do("down 500 900, move 515 900, up"), "");
}

TEST_F(Gestures, SeeNothingThatBeginsOnTheInterface) {
    // The button covers the middle of the screen, so (540, 960) lies on it and (100, 100) does
    // not.
    SceneObject& object = SceneObject::Create("button");
    object.Add<Button>();
    object.width = object.height = 200;
    input.onAnyInput.Add(this, [this] { heard += "any "; });
    input.OnTouchBeganEvent.Add(this, [this](int touch, double, Vec2) { heard += fmt::format("began {} ", touch); });
    input.OnTouchEndedEvent.Add(this, [this](int touch, double, Vec2) { heard += fmt::format("ended {} ", touch); });
    // Where a touch begins decides: one from the button stays unreported after leaving it, while
    // one from outside is still reported when it ends over the button. The event for any input
    // comes in both cases.
    EXPECT_EQ(Do("down 540 960, move 100 100, up"), "any ");
    EXPECT_EQ(Do("down 100 100, move 540 960, up"), "any began 1 ended 1 ");
    // Set by hand, since scripts know only fingers 1 and 2.
    engine.input.touches = {{Touch::mouse - 1, TouchPhase::Began, {100, 100}}};
    EXPECT_EQ(Do("rest 0.05"), "any began 1 ") << "the right button of a mouse";
}

TEST_F(Gestures, TakeTheWheelForNoFinger) {
    TapGesture tap;
    tap.OnTappedEvent.Add(this, [this] { heard += "tap "; });
    Use(tap);
    input.OnTouchEndedEvent.Add(this, [this](int, double, Vec2 where) { heard += fmt::format("{:.0f} ", where.x); });
    engine.input.mouse = {500, 900};
    engine.input.wheel = 1;
    // One turn of the wheel becomes two touches that end 360 pixels to either side of the mouse at
    // 500. The tap gesture must hear neither.
    EXPECT_EQ(Do("rest 0.05"), "140 860 ");
}

TEST_F(Gestures, MayEndInTheirOwnEvents) {
    auto tap = std::make_unique<TapGesture>();
    auto drag = std::make_unique<DragGesture>();
    // The handler destroys the gesture whose event is being raised, so the gesture and the service
    // must not touch it after that call.
    tap->OnTappedEvent.Add(&tap, [&tap] { tap = nullptr; });
    drag->OnDragBeganEvent.Add(&drag, [&drag] { drag = nullptr; });
    Use(*tap);
    Use(*drag);
    Do("down 500 900, up, down 500 900, move 900 900, up");
    EXPECT_TRUE(!tap && !drag);
}

TEST_F(Gestures, PinchesPauseAndGoOn) {
    PinchGesture pinch;
    auto hear = [this](const char* what) {
        return [this, what](PinchGesture&, const PinchGesture::PinchInfo& info) {
            heard += fmt::format("{} {:.1f} at {}, ", what, info.scale, info.position.x);
        };
    };
    pinch.OnPinchBeganEvent.Add(this, hear("began"));
    pinch.OnPinchMovedEvent.Add(this, hear("moved"));
    pinch.OnPinchEndedEvent.Add(this, hear("ended"));
    Use(pinch);
    // The pinch begins when the fingers are 200 apart, at 400 and 600, and this distance counts as
    // scale 1. At 400 and 800 they are 400 apart, which gives 2.0 around the middle, 600.
    EXPECT_EQ(Do("down 450 900, down2 550 900, move 400 900, move2 600 900, move2 800 900"),
              "began 1.0 at 500, moved 2.0 at 600, ");
    // Lifting one finger only pauses the pinch. It goes on from scale 2.0 with the new distance of
    // 300 as its measure, so 450 gives 2.0 * 450 / 300 = 3.0.
    EXPECT_EQ(Do("up2, move 500 900, down2 700 900, move2 800 900, move2 950 900"),
              "moved 2.0 at 650, moved 3.0 at 725, ");
    EXPECT_EQ(Do("up, up2"), "ended 3.0 at 725, ");
    engine.input.mouse = {500, 900};
    engine.input.wheel = 1;
    // A square, so this asks for 20 pixels.
    pinch.MinDisplacementSquared = 400;
    // The two touches of the wheel move one after the other: the middle shifts to 485 while one
    // has moved and returns to 500 with the second. The whole pinch fits into a single frame.
    EXPECT_EQ(Do("rest 0.05"), "began 1.0 at 500, moved 1.0 at 485, moved 1.1 at 500, ended 1.1 at 500, ");
}
