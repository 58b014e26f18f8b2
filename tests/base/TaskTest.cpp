#include "TaskProbes.h"
#include "base/Semaphore.h"

#include <gtest/gtest.h>
#include <thread>

namespace {
MainLoop loop;

void Frames(int count = 1) {
    while (count--) loop.Update(0.1), loop.EndFrame();
}
template<class T> void RunUntilEnded(const Task<T>& task) {
    while (!task.IsEnded()) Frames(), std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

Task<int> Answer(Ref<TaskSource<int>> source) { co_return co_await source->task + 1; }
Task<> Fail(std::string text) {
    co_await NextFrame();
    throw std::runtime_error(text);
}
}

TEST(Task, RunsAtTheCallAndIsSharedByAllWhoWait) {
    Lines log;
    TaskSource<int> source;
    Task<int> answer = Answer(&source);
    auto wait = [](this auto, Ref<Lines> log, std::string name, Task<int> task) -> Task<> {
        log->push_back(name + " waits");
        log->push_back(name + " " + std::to_string(co_await task) + std::to_string(co_await task));
    };
    (void)wait(&log, "a", answer);
    (void)wait(&log, "b", answer);
    EXPECT_EQ(log, (Lines{"a waits", "b waits"}));
    source.Finish(6);
    EXPECT_EQ(log.size(), 2u);  // through the queue, not inside Finish
    Frames();
    (void)wait(&log, "late", answer);  // at once
    EXPECT_EQ(log, (Lines{"a waits", "b waits", "a 77", "b 77", "late waits", "late 77"}));
}

TEST(Task, ReportsAnErrorOnlyWhenNobodyWaitsForIt) {
    LostErrors lost;
    (void)Fail("alone");
    auto kept = Fail("late");
    Frames();
    EXPECT_EQ(lost.texts, Lines{"alone"});
    std::string caught;
    auto watch = [](this auto, Task<> task, Ref<std::string> caught) -> Task<> {
        try {
            co_await task;
        } catch (const std::exception& e) { *caught = e.what(); }
    };
    (void)watch(std::move(kept), &caught);
    EXPECT_EQ(caught, "late");
    EXPECT_EQ(lost.texts, Lines{"alone"});
}

TEST(Task, WhenAllEndsWithTheLastAndThrowsTheFirstError) {
    LostErrors lost;
    auto all = [](this auto, bool fail) -> Task<std::string> {
        Task<std::string> name = RunOnWorker([] { return std::string("name"); });
        std::vector<Task<>> more = {Seconds(0.3)};
        if (fail) more.push_back(Fail("one")), more.push_back(Fail("two"));
        co_await WhenAll(name, WhenAll(more));
        co_return co_await name;
    };
    auto good = all(false), bad = all(true);
    RunUntilEnded(good);
    RunUntilEnded(bad);
    std::string result;
    auto read = [](this auto, Task<std::string> task, Ref<std::string> result) -> Task<> {
        try {
            *result = co_await task;
        } catch (const std::exception& e) { *result = e.what(); }
    };
    (void)read(good, &result);
    EXPECT_EQ(result, "name");
    (void)read(std::move(bad), &result);
    EXPECT_EQ(result, "one");
    EXPECT_EQ(lost.texts, Lines{});
}

TEST(Task, MovesAResultThatNobodyElseCanAskFor) {
    auto make = [](this auto) -> Task<std::unique_ptr<int>> {
        co_await NextFrame();
        co_return std::make_unique<int>(5);
    };
    auto use = [](this auto, decltype(make) make) -> Task<int> {
        auto value = co_await make();
        co_return *value;
    };
    auto task = use(make);
    Frames(2);
    ASSERT_TRUE(task.IsEnded());
}

TEST(Task, IsCancelledAtItsWaitThroughTheTokenItWasGiven) {
    LostErrors lost;
    Lines log;
    auto load = [](this auto, Ref<Lines> log, CancelToken) -> Task<> {
        Noted noted(*log, "load");
        try {
            co_await Seconds(100);
        } catch (const TaskCancelled&) { log->push_back("cancelled"); }
        co_await NextFrame();  // once only: cleaning up may wait
        log->push_back("cleaned");
    };
    CancelToken cancel;
    auto task = load(&log, cancel);
    Frames();
    cancel.Cancel();
    EXPECT_EQ(log, Lines{});
    Frames(2);
    EXPECT_EQ(log, (Lines{"cancelled", "cleaned", "~load"}));
    auto outer = [](this auto, CancelToken) -> Task<> { co_await NextFrame(); };
    auto late = outer(cancel);  // cancelled before it was called: at its first wait
    EXPECT_TRUE(late.IsEnded());
    EXPECT_EQ(lost.texts, Lines{});
}

TEST(Task, OfADroppedSourceIsCancelled) {
    std::string caught;
    auto source = std::make_unique<TaskSource<bool>>();
    auto ask = [](this auto, Task<bool> answer, Ref<std::string> caught) -> Task<> {
        try {
            co_await answer;
        } catch (const TaskCancelled& e) { *caught = e.what(); }
    };
    (void)ask(source->task, &caught);
    source.reset();
    Frames();
    EXPECT_EQ(caught, "cancelled");
}

TEST(Worker, ReturnsToTheMainThread) {
    auto work = [](this auto) -> Task<int> {
        auto main = std::this_thread::get_id();
        int sum = 0;
        std::vector<Task<int>> parts;
        for (int i = 0; i < 100; ++i)
            parts.push_back(RunOnWorker([i, main] { return std::this_thread::get_id() == main ? 1000 : i; }));
        for (auto& part : parts) sum += co_await part;
        EXPECT_EQ(std::this_thread::get_id(), main);
        co_return sum;
    };
    auto task = work();
    RunUntilEnded(task);
    int sum = 0;
    auto read = [](this auto, Task<int> task, int* sum) -> Task<> { *sum = co_await task; };
    (void)read(task, &sum);
    EXPECT_EQ(sum, 4950);
}

TEST(Worker, BringsExceptionsAndSeesCancelling) {
    std::string caught;
    CancelToken cancel;
    auto fail = [](this auto, Ref<std::string> caught, CancelToken cancel) -> Task<> {
        try {
            co_await RunOnWorker([] { throw std::runtime_error("from a worker " + std::to_string(1)); });
        } catch (const std::exception& e) { *caught = e.what(); }
        co_await RunOnWorker([cancel] {
            while (!cancel.IsCancelled()) std::this_thread::yield();
        });
    };
    auto task = fail(&caught, cancel);
    while (caught.empty()) Frames();
    EXPECT_EQ(caught, "from a worker 1");
    cancel.Cancel();
    RunUntilEnded(task);
}

TEST(Worker, PostsFromManyThreads) {
    int count = 0;
    {
        std::vector<std::jthread> threads;
        for (int i = 0; i < 4; ++i)
            threads.emplace_back([&] {
                for (int j = 0; j < 1000; ++j) loop.Post([&] { ++count; });
            });
    }
    Frames();
    EXPECT_EQ(count, 4000);
}

TEST(MainLoop, EndsAllThatWaitsWhenItStops) {
    LostErrors lost;
    Lines log;
    TaskSource<int> never;
    auto wait = [](this auto, Ref<Lines> log, std::string name, Task<int> task) -> Task<> {
        Noted noted(*log, name);
        co_await task;
        log->push_back("never");
    };
    auto work = [](this auto, Ref<Lines> log) -> Task<int> {
        Noted noted(*log, "worker");
        co_return co_await RunOnWorker([] { return 1; });
    };
    auto frames = [](this auto, Ref<Lines> log) -> Task<int> {
        Noted noted(*log, "frames");
        while (true) co_await Seconds(1);
    };
    (void)wait(&log, "waits for a worker", work(&log));
    (void)wait(&log, "waits for frames", frames(&log));
    loop.Post([&] { log.push_back("posted"); });
    loop.Stop();
    std::ranges::sort(log);
    EXPECT_EQ(log, (Lines{"~frames", "~waits for a worker", "~waits for frames", "~worker"}));
    EXPECT_EQ(lost.texts, Lines{});
    (void)wait(&log, "later", RunOnWorker([] { return 1; }));  // the same loop can go on
    loop.Stop();
}

TEST(Task, ATimeLimitEndsTheWaitButNotTheTask) {
    Lines log;
    auto ask = [&log](this auto, Task<int> task, double limit) -> Task<> {
        log.push_back(co_await EndsWithin(task, limit) ? std::to_string(co_await task) : "too late");
    };
    TaskSource<int> source;
    loop.timeScale = 0;  // a paused game has its limits, too
    (void)ask(source.task, 0.25), (void)ask(source.task, 5);
    Frames(2);
    EXPECT_EQ(log, Lines{});
    Frames();
    source.Finish(7);
    Frames();
    loop.timeScale = 1;
    EXPECT_EQ(log, (Lines{"too late", "7"}));
}

TEST(Semaphore, AdmitsInOrderAndLosesNoSlotHoweverItsUsersEnd) {
    LostErrors errors;
    auto semaphore = std::make_unique<Semaphore>();
    std::string entered;
    auto use = [&](this auto, char name, CancelToken = {}) -> Routine {
        Semaphore::Slot slot = co_await semaphore->Acquire();
        entered += name;
        co_await Seconds(0.25);
        if (name == 'a') throw std::runtime_error("broken");
    };
    CancelToken token;
    Routine a = use('a'), b = use('b'), c = use('c', token), d = use('d'), e = use('e');
    b.Stop();
    token.Cancel();
    Frames(2);
    EXPECT_EQ(entered, "a");
    Frames();
    EXPECT_EQ(entered, "ad");
    d.Stop();
    Frames(5);
    EXPECT_EQ(entered, "ade");
    EXPECT_EQ(semaphore->FreeSlots(), 1);

    Routine holder = use('f'), waiter = use('g');
    semaphore.reset();
    Frames(5);
    EXPECT_EQ(entered, "adef");
    EXPECT_TRUE(holder.IsEnded() && waiter.IsEnded());
}

TEST(Routine, MayBeStoppedTogetherWithItsObjectFromInsideAnother) {
    struct Owner : Tracked {
        Routine Run() { co_await Seconds(10); }
    };
    auto owner = std::make_unique<Owner>();
    Routine running = owner->Run();
    auto end = [&](this auto) -> Routine {
        co_await NextFrame();
        running.Stop();  // its frame goes only when this one has ended, after the object
        owner.reset();
    };
    Routine ending = end();
    Frames();
    EXPECT_TRUE(running.IsEnded() && !owner);
}
