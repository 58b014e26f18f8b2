#include "Task.h"

#include "BackgroundWork.h"
#include "Log.h"
#include "SteadyTime.h"

#include <algorithm>
#include <cassert>
#include <condition_variable>
#include <cstdio>
#include <mutex>
#include <thread>

namespace {
struct Workers {
    struct Job {
        std::unique_ptr<WorkerCall> call;
        std::unique_ptr<BackgroundWork> work = std::make_unique<BackgroundWork>();
    };
    std::mutex mutex;
    std::condition_variable_any wake;
    std::vector<Job> jobs;
    std::vector<std::jthread> threads;  // last: joined first

    explicit Workers(MainLoop& loop);
    void Run(std::stop_token stop, MainLoop& loop);
};
}

struct MainLoop::State {
    const std::thread::id thread = std::this_thread::get_id();
    RingLink nextFrame, endOfFrame, ready;
    bool resuming = false;         // a coroutine is on the stack: the frames of
    std::vector<AnyTask> stopped;  // these are destroyed when it reaches its next wait
    std::mutex mutex;
    std::vector<std::move_only_function<void()>> posted;
    std::unique_ptr<Workers> workers;  // made for the first call
    double cutOffFrames = 0;           // in seconds
};

static MainLoop* current = nullptr;
static MainLoop::State& Loop() { return *MainLoop::Current().state; }

MainLoop& MainLoop::Current() {
    if (!current) throw NullReference("no game is running");
    return *current;
}

MainLoop::MainLoop()
    : state(new State, [](State* state) {
          delete state;
          current = nullptr;
      }) {
    assert(!current);
    current = this;
}

void RingLink::Unlink() {
    previous->next = next;
    next->previous = previous;
    previous = next = this;
}

void RingLink::MoveTo(RingLink& ring) {
    Unlink();
    previous = ring.previous;
    next = &ring;
    previous->next = ring.previous = this;
}

void RingLink::MoveOthersTo(RingLink& ring) {
    while (!IsAlone()) next->MoveTo(ring);
}

// ---- Waiting ----

void Coroutine::Keep(const Tracked& object) {
    auto& tracked = const_cast<Tracked&>(object);
    if (tracked.Hold()) self = &tracked;  // any other object may be gone before the frame is
}

void Coroutine::Obey(const CancelToken& token) {
    cancelled = token.IsCancelled();
    if (!cancelled) MoveTo(token.state->coroutines);
}

void CancelToken::Cancel() const {
    state->cancelled = true;
    while (!state->coroutines.IsAlone()) {
        auto& coroutine = static_cast<Coroutine&>(*state->coroutines.Next());
        coroutine.Unlink();
        coroutine.cancelled = true;
        if (coroutine.waiting) coroutine.waiting->MoveTo(Loop().ready);
    }
}

bool Wait::Begin(std::coroutine_handle<> handle, Coroutine& coroutine) {
    assert(std::this_thread::get_id() == Loop().thread);
    this->handle = handle;
    this->coroutine = &coroutine;
    if (!ring || coroutine.cancelled) return false;
    coroutine.waiting = this;
    MoveTo(*ring);
    return true;
}

void Wait::await_resume() {
    coroutine->waiting = nullptr;
    if (std::exchange(coroutine->cancelled, false)) throw TaskCancelled();
}

void Wait::EndAll(RingLink& ring, void (*end)(std::coroutine_handle<>)) {
    MainLoop::State& loop = Loop();
    assert(!loop.resuming);
    while (!ring.IsAlone()) {
        auto& wait = static_cast<Wait&>(*ring.Next());
        wait.Unlink();
        loop.resuming = true;
        end(wait.handle);
        loop.resuming = false;
        for (const AnyTask& task : std::exchange(loop.stopped, {}))
            if (auto frame = std::exchange(task.state->frame, nullptr)) frame.destroy();
        if (&ring != &loop.ready) EndAll(loop.ready, end);  // who waited for this one goes on before the next one
    }
}

void Wait::ResumeAll(RingLink& ring) {
    EndAll(ring, [](std::coroutine_handle<> handle) { handle.resume(); });
}

void Wait::DestroyAll(RingLink& ring) {
    EndAll(ring, [](std::coroutine_handle<> handle) { handle.destroy(); });
}

Wait NextFrame() { return Wait(&Loop().nextFrame); }
Wait EndOfFrame() { return Wait(&Loop().endOfFrame); }

Routine Seconds(double seconds) {
    double end = MainLoop::Current().time + seconds;
    do co_await NextFrame();
    while (MainLoop::Current().time < end);
}

Routine RealSeconds(double seconds) {
    double end = MainLoop::Current().realTime + seconds;
    do co_await NextFrame();
    while (MainLoop::Current().realTime < end);
}

Routine Until(std::function<bool()> condition) {
    do co_await NextFrame();
    while (!condition());
}

// ---- Tasks ----

void TaskState::End(std::exception_ptr error) {
    if (error) this->error = std::move(error);
    if ((owned || ended) && waiting.IsAlone()) ReportIfLost();  // ended: thrown after Stop
    ended = true;
    if (!waiting.IsAlone()) waiting.MoveOthersTo(Loop().ready);
}

void TaskState::ReportIfLost() {
    if (error && !std::exchange(seen, true)) LogError(error, "a task that nobody waits for");
}

Routine WhenAll(std::vector<AnyTask> tasks) {
    for (const AnyTask& task : tasks)
        if (!task.state) throw NullReference("an empty Task");
    struct Guard {  // stopping the whole stops its parts
        std::vector<AnyTask>& tasks;
        ~Guard() {
            for (const AnyTask& task : tasks) task.state->Abandon();
        }
    } guard{tasks};
    for (const AnyTask& task : tasks)
        if (!task.IsEnded()) co_await Wait(&task.state->waiting);
    std::exception_ptr first;
    for (const AnyTask& task : tasks) {
        task.state->seen = true;
        if (!first) first = task.state->error;
    }
    if (first) std::rethrow_exception(first);
}

Task<bool> EndsWithin(AnyTask task, double realSeconds) {
    double end = MainLoop::Current().realTime + realSeconds;
    while (!task.IsEnded() && MainLoop::Current().realTime < end) co_await NextFrame();
    co_return task.IsEnded();
}

void TaskState::Stop() {
    if (ended) return;
    AnyTask keep(this);
    End();
    if (Loop().resuming)
        Loop().stopped.push_back(keep);
    else if (frame)
        std::exchange(frame, nullptr).destroy();
}

// ---- Threads ----

void MainLoop::Post(std::move_only_function<void()> work) {
    std::lock_guard lock(state->mutex);
    state->posted.push_back(std::move(work));
}

double SteadyTime() { return MainLoop::Current().realTime + Loop().cutOffFrames; }

float ShortenFrame(float seconds) {
    const float shortened = std::min(seconds, 1 / 15.0f);
    Loop().cutOffFrames += seconds - shortened;
    return shortened;
}

void MainLoop::Update(double seconds) {
    realTime += seconds;
    time += seconds * timeScale;
    std::vector<std::move_only_function<void()>> work;
    {
        std::lock_guard lock(state->mutex);
        work.swap(state->posted);
    }
    for (auto& function : work) Guard("posted work", function);
    work.clear();  // it may hold results that the waiting ones would have to copy
    Wait::ResumeAll(state->ready);
    RingLink due;
    state->nextFrame.MoveOthersTo(due);
    Wait::ResumeAll(due);
}

void MainLoop::EndFrame() {
    RingLink due;
    state->endOfFrame.MoveOthersTo(due);
    Wait::ResumeAll(due);
    Wait::ResumeAll(state->ready);
}

void MainLoop::Stop() {
    state->workers.reset();
    for (auto* ring : {&state->nextFrame, &state->endOfFrame, &state->ready}) Wait::DestroyAll(*ring);
    std::vector<std::move_only_function<void()>> dropped;
    {
        std::lock_guard lock(state->mutex);  // other threads may still log
        dropped.swap(state->posted);
    }
    dropped.clear();
    Wait::DestroyAll(state->ready);
}

Workers::Workers(MainLoop& loop) {
    for (unsigned i = 0; i < std::max(2u, std::thread::hardware_concurrency()) - 1; ++i)
        threads.emplace_back([this, &loop](std::stop_token stop) { Run(stop, loop); });
}

void Workers::Run(std::stop_token stop, MainLoop& loop) {
    std::unique_lock lock(mutex);
    while (wake.wait(lock, stop, [this] { return !jobs.empty(); }) && !stop.stop_requested()) {
        auto [call, work] = std::move(jobs.front());
        jobs.erase(jobs.begin());
        lock.unlock();
        try {
            call->Run();
        } catch (...) { call->error = std::current_exception(); }
        loop.Post([call = std::move(call)] { call->task.state->End(std::move(call->error)); });
        lock.lock();
    }
}

WorkerCall::~WorkerCall() {
    if (!task.IsEnded()) task.state->End(std::make_exception_ptr(TaskCancelled()));
}

void WorkerCall::Start(WorkerCall* call) {
    MainLoop& loop = MainLoop::Current();
    if (!loop.state->workers) loop.state->workers = std::make_unique<Workers>(loop);
    Workers& workers = *loop.state->workers;
    {
        std::lock_guard lock(workers.mutex);
        workers.jobs.emplace_back(std::unique_ptr<WorkerCall>(call));
    }
    workers.wake.notify_one();
}
