/*
 * Registers callbacks with the controller that calls them once a frame, and changes the list from
 * inside a callback. Such changes wait until the running step is over. A callback that throws must
 * not keep the others from running.
 */
#include "game/framework/application/UpdateController.h"
#include "engine/Engine.h"

#include <gtest/gtest.h>

namespace {
struct Service {
    UpdateController* updates;
    std::string name;
    std::string* heard;
    std::function<void()> act = [] {};
    void Update() {
        *heard += name;
        act();
    }
};
}

TEST(UpdateController, ChangesTakeEffectBetweenSteps) {
    Engine engine;
    UpdateController& updates = UpdateController::Create();
    std::string heard;
    Service a{&updates, "a", &heard}, b{&updates, "b", &heard}, c{&updates, "c", &heard};
    // While a runs, b is removed and c added, yet this step still gives "ab". From the next one on
    // it is a and c.
    a.act = [&] {
        updates.RemoveCallback(&b, &Service::Update);
        updates.RegisterCallback(&c, &Service::Update);
        a.act = [] { throw std::runtime_error("no"); };
    };
    updates.RegisterCallback(&a, &Service::Update);
    updates.RegisterCallback(&b, &Service::Update);
    engine.Step();  // disabled: they are only taken in
    updates.Enable();
    engine.Step();
    EXPECT_EQ(std::exchange(heard, ""), "ab");
    LogSink before = SetLogSink([&](LogLevel, const std::string&) { heard += "!"; });
    engine.Step();
    engine.Step();
    SetLogSink(before);
    EXPECT_EQ(std::exchange(heard, ""), "a!cac");  // what throws is logged once, and does not stop the others
    updates.RemoveCallback(&a, &Service::Update);
    updates.RegisterCallback(&a, &Service::Update);  // keeps its old place
    a.act = [] {};
    engine.Step();
    EXPECT_EQ(heard, "ac");
    // Five steps of a 60th were made, and the one before enabling counts as well.
    EXPECT_NEAR(updates.TimeRunning, 5 / 60.0f, 1e-5);
}
