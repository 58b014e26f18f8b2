/*
 * Drives a grid input listener with made-up touches and checks which reports come out, and in
 * which order. The fixture wires engine, input, gestures and board together and lets the delegates
 * and success events append to one string. Touch plays a finger's way frame by frame, then hands
 * that string over and empties it, so an expectation sees only its own reports. Until a test gives
 * the board a layout, touches report nothing.
 */
#include "game/playback/GridInputListener.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/UpdateController.h"

#include <gtest/gtest.h>

namespace {
struct BoardInput : testing::Test, Tracked {
    GameRefs refs;
    Engine engine{{.data = "data"}};
    UpdateController& updates = UpdateController::Create();
    InputService input{updates};
    GestureService gestures{input, updates};
    GridInputListener& listener = SceneObject::Create("room").Add<GridInputListener>();
    GridView& board = GridView::Create(listener.Object(), std::make_shared<EntityViewTable>(), {});
    std::string told;

    BoardInput() {
        updates.Enable();
        Project().GestureService = &gestures;
        listener.Object().width = 900, listener.Object().height = 1000;
        listener.Initialize(board);
        // The comma operator tells the tap first and then answers whether it is accepted; with
        // column -1 the answer is false, so neither "tapped" nor "input" follows.
        listener.onTappedDelegate = [this](GridIndex cell) { return Tell("tap " + cell.ToString()), cell.x >= 0; };
        listener.OnTapSucceeded.Add(this, [this] { Tell("tapped"); });
        listener.OnDragSucceeded.Add(this, [this] { Tell("dragged"); });
        listener.OnInputSucceeded.Add(this, [this] { Tell("input"); });
        for (int i = 0; i < 2; ++i) engine.Step();  // callbacks and gestures count from the next frame on
    }
    void Tell(const std::string& text) { told += (told.empty() ? "" : ", ") + text; }

    // One finger by way of these places, in cells.
    std::string Touch(std::vector<Vec2> way) {
        // Repeating the last place gives even a single one two frames, Began and Ended; two places
        // make Began, Moved, Ended. The way must not be empty.
        way.push_back(way.back());
        for (std::size_t i = 0; i < way.size(); ++i) {
            auto phase = i == 0 ? TouchPhase::Began : i + 1 < way.size() ? TouchPhase::Moved : TouchPhase::Ended;
            engine.input.touches = {{.finger = 1, .phase = phase, .position = board.Object().ToScreen() * way[i]}};
            engine.Step();
        }
        engine.input.touches.clear();
        return std::exchange(told, "");
    }
};

TEST_F(BoardInput, TapsAreToldByTheirCells) {
    EXPECT_EQ(Touch({{1, 1}}), "");  // there is no board yet
    board.SetGridLayout({5, 5});
    EXPECT_EQ(Touch({{2.4f, 2.6f}}), "tap (2, 3), tapped, input");
    // The cell is that of the first contact: 2.4 rounds to column 2, where 2.6 would give 3.
    EXPECT_EQ(Touch({{2.4f, 1}, {2.6f, 1}}), "tap (2, 1), tapped, input");  // the finger slips
    EXPECT_EQ(Touch({{-1, 0}}), "tap (-1, 0)");                             // and is refused
    EXPECT_EQ(Touch({{0, 0}, {2, 0}}), "");

    listener.OnAutobotTapped({4, 4});
    EXPECT_EQ(std::exchange(told, ""), "tap (4, 4), tapped, input");
    listener.Shutdown();
    EXPECT_EQ(Touch({{1, 1}}), "");
}

TEST_F(BoardInput, DoubleTapsAndDragsAreToldToWhoeverAsks) {
    board.SetGridLayout({5, 5});
    listener.onTappedDelegate = nullptr;
    listener.onDoubleTappedDelegate = [this](GridIndex cell) { return Tell("twice " + cell.ToString()), false; };
    EXPECT_EQ(Touch({{1, 1}}), "");
    EXPECT_EQ(Touch({{1, 1}}), "twice (1, 1)");

    listener.onDraggedDelegate = [this](const GridDragActionData& drag) {
        Tell(drag.StartIndex.ToString() + drag.AdjacentIndex.ToString() + drag.TargetIndex.ToString());
        return true;
    };
    EXPECT_EQ(Touch({{2, 2}, {2.55f, 2}}), "");                                           // too short
    // The way to (2.2, 0) is 0.2 sideways and 2 down, so the neighbour is the one below.
    EXPECT_EQ(Touch({{2, 2}, {2.2f, 0}, {4, 0}}), "(2, 2)(2, 1)(2, 0), dragged, input");  // and no more of it
    EXPECT_EQ(Touch({{2, 2}, {0, 3}}), "(2, 2)(1, 2)(0, 3), dragged, input");
}
}
