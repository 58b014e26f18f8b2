/*
 * Runs flows through a sequence and compares a list of lines to which the flows, the log and the
 * end of the sequence all write, so failures and their order show up among the normal steps. A
 * flow is added, the sequence is started, and each one begins when the one before has ended,
 * failed, been told to exit or been given up. A small flow class takes its behaviour from a
 * function, which lets each test state its steps in place.
 */
#include "game/framework/Flow.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"

#include <gtest/gtest.h>

namespace {
using Lines = std::vector<std::string>;

struct Step : Flow {
    using Steps = std::function<Routine(Step&)>;
    std::string name;
    Lines* heard;
    Steps steps;

    Step(std::string name, Lines* heard, Steps steps) : name(std::move(name)), heard(heard), steps(std::move(steps)) {}
    std::string GetFlowName() const override { return name; }
    // This is no coroutine itself: it notes the name at once and passes on the routine that the
    // function makes. An exception from the function thus leaves Run directly, unlike one thrown
    // later inside a routine.
    Routine Run() override {
        heard->push_back(name);
        return steps(*this);
    }
    using Flow::trace;
};

Routine EndAtOnce(Ref<Step>) { co_return; }
// The reference is a parameter and not a lambda capture because a coroutine keeps its parameters
// in its own frame, where they outlast the wait.
Routine Idle(Ref<Step> step, double seconds) {
    co_await Seconds(seconds);
    step->heard->push_back(step->name + " has waited");
}

struct Flows : testing::Test {
    GameRefs refs;
    Engine engine;
    Lines heard;
    std::unique_ptr<FlowSequence> sequence = std::make_unique<FlowSequence>();
    // Declared after the lines it writes to, and put back in the destructor before they end, so
    // that no log call can reach a dead list.
    LogSink before = SetLogSink([this](LogLevel, const std::string& text) { heard.push_back(text); });
    ~Flows() override { SetLogSink(before); }

    std::shared_ptr<Step> Add(const std::string& name, Step::Steps steps) {
        auto flow = std::make_shared<Step>(name, &heard, std::move(steps));
        sequence->AddFlow([&] { return flow; });
        return flow;
    }
    void Start() {
        sequence->Start([this] { heard.push_back("over"); });
    }
    void Frames(float seconds) {
        for (float time = 0; time < seconds; time += 0.25f) engine.Step(0.25f);
    }
    // The lines are taken away with the comparison, so each check sees just what came after the
    // one before.
    void Expect(const Lines& lines) { EXPECT_EQ(std::exchange(heard, {}), lines); }
};
}

TEST_F(Flows, RunOneAfterAnotherAndLeaveATrace) {
    Start();
    Expect({"over"});
    Add("a", [](Step& step) {
        step.trace->Add("LevelledUp");
        return EndAtOnce(&step);
    });
    auto twice = Add("b", [](Step& step) { return EndAtOnce(&step); });
    Add("c", [](Step& step) { return Idle(&step, 1); });
    sequence->AddFlow([&] { return twice; });
    Add("d", [](Step& step) {
        step.heard->push_back(step.trace->IsFlagSet("LevelledUp") ? "after a level-up" : "?");
        return EndAtOnce(&step);
    });
    // The same flow is in the sequence twice, and one call removes both, so no b is heard.
    sequence->RemoveFlow(twice);
    Start();
    // No frame has passed: a flow that ends at once lets the next one begin within Start itself.
    Expect({"a", "c"});
    Frames(1);
    Expect({"c has waited", "d", "after a level-up", "over"});
}

TEST_F(Flows, SurviveEveryFailure) {
    sequence->AddFlow([]() -> std::shared_ptr<Flow> { throw std::runtime_error("cannot be made"); });
    // A maker that returns nothing is skipped without a line in the log, while one that throws is
    // reported.
    sequence->AddFlow([] { return nullptr; });
    Add("a", [](Step&) -> Routine { throw std::runtime_error("cannot start"); });
    Add("b", [](Step&) {
        // Taking the lambda itself by value copies it into the coroutine's frame. Otherwise the
        // routine would refer to a temporary that is gone when the frame has passed.
        return [](this auto) -> Routine {
            co_await NextFrame();
            throw std::runtime_error("breaks off");
        }();
    });
    auto exits = Add("c", [](Step& step) {
        // The exit comes before the routine has even been returned. The flow still counts as
        // ended, and its wait is never finished, as the missing line shows.
        step.Exit();
        step.Exit();  // the first one counts
        return Idle(&step, 1);
    });
    auto waits = Add("d", [](Step& step) { return Idle(&step, 1); });
    Start();
    Frames(1);
    Expect({"making a flow: cannot be made", "a", "a: cannot start", "b", "b: breaks off", "c", "d"});
    exits->Exit();  // late: harmless
    waits->Exit();  // by somebody else, while it waits
    Frames(2);
    Expect({"over"});
}

TEST_F(Flows, AreLeftBehindAfterHalfAMinuteOfIdleness) {
    bool isBusy = true;
    sequence->isPlayerBusy = [&] { return isBusy; };
    // 150 seconds pass while the player is busy, 100 in this flow and 50 in the next, and none of
    // them count. Then 31 idle seconds bring warnings at 10, 20 and 30 and the move to the end,
    // although the second flow would wait on.
    Add("FTUEFlow", [](Step& step) { return Idle(&step, 100); });
    Add("a", [](Step& step) { return Idle(&step, 1e9); });
    Start();
    Frames(150);
    isBusy = false;
    Frames(31);
    Expect({"FTUEFlow", "FTUEFlow has waited", "a", "[BootFlow]: Spending long time (10 seconds) in flow a",
            "[BootFlow]: Spending long time (20 seconds) in flow a",
            "[BootFlow]: Spending long time (30 seconds) in flow a", "[BootFlow]: Going on without the end of flow a",
            "over"});
}

TEST_F(Flows, EndWithTheirSequence) {
    Add("a", [](Step& step) { return Idle(&step, 1); });
    Add("b", [this](Step& step) {
        // The sequence is destroyed from inside one of its own flows. Neither the wait of b nor
        // the report of the end may follow, and the list stops at its name.
        sequence = nullptr;
        return Idle(&step, 1);
    });
    Start();
    Frames(4);
    Expect({"a", "a has waited", "b"});
}
