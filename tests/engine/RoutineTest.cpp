/*
 * Checks when routines run, wait and end, using frames of a fixed 0.1 seconds. A routine runs at
 * once up to its first wait, is continued by the engine's steps, and ends with its component, with
 * the routine that awaits it or by Stop. The routines write into the Fader's log, where a line
 * with "~" marks the moment their locals are destroyed. The fixture therefore holds the object, so
 * that the log can be read after the object's end.
 */
#include "base/TaskProbes.h"
#include "engine/Engine.h"

#include <gtest/gtest.h>

namespace {
void Frames(int count = 1) {
    while (count--) Engine::Current().Step(0.1f);
}

}

namespace {
struct Fader : Component {
    Lines log;
    Routine running;
    void Destroyed() override {
        log.push_back("destroyed");
        Object().Destroy();
    }  // the second time: harmless

    // The name is taken by value, so that it lives in the routine's own frame; a reference to the
    // caller's temporary would dangle after the first wait.
    Routine Steps(std::string name, int count) {
        Noted noted(log, name);
        for (int i = 0; i < count; ++i) {
            log.push_back(name + std::to_string(i));
            co_await NextFrame();
        }
    }
    Routine Outer() {
        Noted noted(log, "outer");
        co_await Steps("inner", 2);
        log.push_back("outer goes on");
        co_await NextFrame();
    }
    Routine StopsItself() {
        Noted noted(log, "itself");
        co_await NextFrame();
        // Stop can't unwind a routine that is just running. It goes on to its next wait and is
        // destroyed there, which is why the test sees "still here" but not "never".
        running.Stop();
        log.push_back("still here");
        co_await NextFrame();
        log.push_back("never");
    }
    Routine DestroysItsOwner() {
        Noted noted(log, "owner");
        co_await EndOfFrame();
        Object().Destroy();
        log.push_back("still here");
        // The inner routine still starts and logs never0, as it runs before anything waits. Its
        // first wait then ends both, the inner one first.
        co_await Steps("never", 1);
        log.push_back("never");
    }
    Routine StopsTheOuter() {
        Noted noted(log, "inner");
        co_await NextFrame();
        // Here running is the outer routine, which is waiting for this one. Both end at the next
        // wait below.
        running.Stop();
        log.push_back("inner still here");
        co_await NextFrame();
        log.push_back("never");
    }
    Routine WaitsForOneThatStopsIt() {
        Noted noted(log, "outer");
        co_await StopsTheOuter();
        log.push_back("never");
    }
};
struct RoutineTest : testing::Test {
    Engine engine;
    Ref<SceneObject> object = &SceneObject::Create("object");
    Ref<Fader> fader = &object->Add<Fader>();
    Lines& log = fader->log;
    RoutineTest() { object->Hold(); }  // to read the log after its end
    ~RoutineTest() override {
        if (object) object->Destroy();
        held->Release();
        Frames(2);
    }
    // Refs read as empty once the object is destroyed, so the destructor needs this plain pointer
    // to give back the hold. It is set before the constructor's body runs, although it is declared
    // further down.
    SceneObject* held = object.Get();
};
}

TEST_F(RoutineTest, RunsAtOnceThenEachFrame) {
    fader->StartRoutine(fader->Steps("a", 2));
    EXPECT_EQ(log, Lines{"a0"});
    Frames();
    EXPECT_EQ(log, (Lines{"a0", "a1"}));
    Frames(2);
    EXPECT_EQ(log, (Lines{"a0", "a1", "~a"}));
}

TEST_F(RoutineTest, ContinuesTheOuterOneInTheSameFrame) {
    fader->StartRoutine(fader->Outer());
    fader->StartRoutine(fader->Steps("b", 3));
    Frames(2);
    // In the second frame the inner routine ends and the outer one goes on before b gets its turn,
    // so nothing is lost by nesting.
    EXPECT_EQ(log, (Lines{"inner0", "b0", "inner1", "b1", "~inner", "outer goes on", "b2"}));
}

TEST_F(RoutineTest, EndsWithItsOwner) {
    fader->StartRoutine(fader->Outer());
    Frames();
    object->SetActive(false);
    EXPECT_EQ(log, (Lines{"inner0", "inner1", "~inner", "~outer"}));
    log.clear();
    // On an inactive object a routine still runs to its first wait, and ends there instead of
    // waiting.
    fader->StartRoutine(fader->Steps("inactive", 5));
    EXPECT_EQ(log, (Lines{"inactive0", "~inactive"}));
    log.clear();
    object->SetActive(true);
    fader->StartRoutine(fader->DestroysItsOwner());
    Frames(3);
    EXPECT_EQ(log, (Lines{"destroyed", "still here", "never0", "~never", "~owner"}));  // the next wait is its end
}

TEST_F(RoutineTest, MayStopItselfAndTheOneThatWaitsForIt) {
    fader->running = fader->StartRoutine(fader->StopsItself());
    Frames(3);
    EXPECT_EQ(log, (Lines{"still here", "~itself"}));
    log.clear();
    fader->running = fader->StartRoutine(fader->WaitsForOneThatStopsIt());
    Frames(3);
    EXPECT_EQ(log, (Lines{"inner still here", "~inner", "~outer"}));
    fader->running.Stop();  // ended: harmless
    Routine().Stop();
}

TEST_F(RoutineTest, WaitsForTimeConditionsAndTasks) {
    Engine::Current().loop.timeScale = 0.5;
    bool ready = false;
    auto run = [](this auto, Ref<Lines> log, bool* ready) -> Routine {
        co_await Seconds(0.2);
        log->push_back("scaled");
        co_await RealSeconds(0.2);
        log->push_back("real");
        co_await Until([ready] { return *ready; });
        log->push_back("until");
        log->push_back(co_await RunOnWorker([] { return std::string("task"); }));
    };
    fader->StartRoutine(run(&log, &ready));
    auto expect = [&](int frames, Lines expected) {
        Frames(frames);
        EXPECT_EQ(log, expected);
    };
    // At half speed a frame counts 0.05 seconds, so the scaled wait takes 4 frames and the real
    // one 2 more. The checks come at frames 3, 5 and 8, which leaves room for rounding.
    expect(3, {});
    expect(2, {"scaled"});
    expect(3, {"scaled", "real"});
    ready = true;
    expect(1, {"scaled", "real", "until"});
    while (log.size() < 4) Frames();
    Engine::Current().loop.timeScale = 1;
}

TEST_F(RoutineTest, ReportsItsErrorAtOnceWhenNobodyWaits) {
    LostErrors lost;
    auto fail = [](this auto) -> Routine {
        co_await NextFrame();
        // Using an empty Ref throws, and the message names its type. The handle kept in running
        // doesn't count as somebody waiting, so the error is reported in this very frame.
        Ref<Fader>()->StopAllRoutines();
    };
    fader->running = fader->StartRoutine(fail());
    Frames();
    ASSERT_EQ(lost.texts.size(), 1u);
    EXPECT_NE(lost.texts[0].find("Fader"), std::string::npos);
}

TEST_F(RoutineTest, ATaskOfADestroyedComponentKeepsItsMemory) {
    LostErrors lost;
    struct Shop : Component {
        Ref<Fader> fader;
        std::string bought = "nothing";
        Task<> Buy() {
            co_await Seconds(0.5);
            bought = "a sword";            // its own memory is still there
            fader->log.push_back(bought);  // other objects read as empty
        }
    };
    Shop& shop = object->Add<Shop>();
    shop.fader = fader;
    (void)shop.Buy();
    object->Destroy();
    // With the fixture's hold given up too, only the unfinished task can keep the shop's memory.
    // It wakes after about 5 of the 10 frames, writes to its own field, and then fails at the
    // empty fader, which is the one lost error.
    held->Release();
    Frames(10);
    EXPECT_EQ(lost.texts.size(), 1u);
    // The fixture's destructor destroys and releases an object, so it gets a new one. The log
    // belonged to the old one and mustn't be read any more.
    object = held = &SceneObject::Create("for the end of the test");
    object->Hold();
}

TEST_F(RoutineTest, IsNotResumedWhenStoppedBetweenTheEndOfItsTaskAndTheNextFrame) {
    TaskSource<> source;
    auto wait = [](this auto, Ref<Lines> log, Task<> task) -> Routine {
        co_await task;
        log->push_back("never");
    };
    fader->StartRoutine(wait(&log, source.task));
    // The task is done now, but the routine would only continue in the next frame. Switching the
    // object off in between has to win.
    source.Finish();
    object->SetActive(false);
    Frames(2);
    EXPECT_EQ(log, Lines{});
}

TEST_F(RoutineTest, StopsWithTheOneThatWaitsForItAmongOthers) {
    auto all = [](this auto, Ref<Fader> fader) -> Routine {
        co_await WhenAll(fader->Steps("a", 9), fader->Steps("b", 9), Seconds(9));
    };
    fader->StartRoutine(all(fader));
    Frames();
    fader->StopAllRoutines();
    EXPECT_EQ(log, (Lines{"a0", "b0", "a1", "b1", "~a", "~b"}));
}

TEST_F(RoutineTest, StopsWithTheTaskThatWaitedForItButNotIfAComponentOwnsIt) {
    CancelToken cancel;
    auto wait = [](this auto, Routine routine, CancelToken) -> Task<> { co_await routine; };
    // The first task is the only one to wait for its routine, so canceling it ends that routine at
    // once. The second waits for a routine that the component has started and still owns, which
    // runs to its end.
    auto own = wait(fader->Steps("waited", 9), cancel),
         other = wait(fader->StartRoutine(fader->Steps("started", 3)), cancel);
    cancel.Cancel();
    Frames(4);
    EXPECT_EQ(log, (Lines{"waited0", "started0", "~waited", "started1", "started2", "~started"}));
}
