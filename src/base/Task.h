#pragma once
// Coroutines.  Calling one runs it at once, up to its first unfinished wait; from there it goes on in the main loop.
//   Task<T>  always ends, with a result or an exception.  Anybody may wait for it, late, often or never.
//   Routine  is a Task<> that may be stopped at any wait: with the component that started it, with the coroutine that
//            waits for it, or by its Stop().
// Both may wait for Tasks, Routines and frames.  All of this belongs to the main thread, unless it says otherwise.
#include "Ref.h"

#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

// The beat of one game.  It begins with the game and ends last.
class MainLoop {
public:
    MainLoop();
    ~MainLoop() { Stop(); }
    static MainLoop& Current();  // throws NullReference when no game runs

    void Post(std::move_only_function<void()> work);  // from any thread: done on the main thread, in order
    void Update(double seconds);                      // one frame: posted work, then the coroutines
    void EndFrame();

    // Ends all that waits: workers are joined, posted work is dropped, coroutines are destroyed where they stand.
    void Stop();

    double time = 0, realTime = 0, timeScale = 1;

    struct State;
    std::unique_ptr<State, void (*)(State*)> state;
};

struct TaskCancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

// ---- Machinery, down to the next line of dashes ---------------------------------------------------------------

// A member of a ring, which it leaves by itself when it is destroyed.
class RingLink {
public:
    constexpr RingLink() = default;
    RingLink(const RingLink&) = delete;
    ~RingLink() { Unlink(); }
    bool IsAlone() const { return next == this; }
    RingLink* Next() const { return next; }
    void Unlink();
    void MoveTo(RingLink& ring);        // becomes its last one
    void MoveOthersTo(RingLink& ring);  // all but this

private:
    RingLink *previous = this, *next = this;
};

class CancelToken;

// Base of every promise.  It sits in the ring of its CancelToken.
class Coroutine : public RingLink {
public:
    template<class... Parameters> Coroutine(Parameters&... parameters) { (Note(parameters), ...); }
    ~Coroutine() {
        if (self) self->Release();
    }

private:
    friend class Wait;
    friend CancelToken;
    template<class T> void Note(T& parameter) {
        if constexpr (IsA<const T, const Tracked>)
            Keep(parameter);
        else if constexpr (__is_same(T, CancelToken))
            Obey(parameter);
    }
    void Keep(const Tracked& object);
    void Obey(const CancelToken& token);

    class Wait* waiting = nullptr;
    Tracked* self = nullptr;
    bool cancelled = false;
};

// What co_await works on.  It lies in the frame of the waiting coroutine and is linked to what that waits for, so
// destroying the frame ends the wait.
class Wait : protected RingLink {
public:
    explicit Wait(RingLink* ring) : ring(ring) {}  // null: nothing to wait for
    bool await_ready() const { return false; }
    template<class Promise> bool await_suspend(std::coroutine_handle<Promise> handle) {
        return Begin(handle, handle.promise());
    }
    void await_resume();  // throws TaskCancelled when the coroutine's CancelToken says so

    static void ResumeAll(RingLink& ring);
    static void DestroyAll(RingLink& ring);

private:
    friend CancelToken;
    static void EndAll(RingLink& ring, void (*end)(std::coroutine_handle<>));
    bool Begin(std::coroutine_handle<> handle, Coroutine& coroutine);

    RingLink* ring;
    std::coroutine_handle<> handle;
    Coroutine* coroutine = nullptr;
};

struct TaskState {
    virtual ~TaskState() { ReportIfLost(); }
    void End(std::exception_ptr error = nullptr);
    void Stop();  // a Routine: ends it and destroys its frame
    void Abandon() {
        if (frame && !owned) Stop();
    }  // the one that waited for it is gone
    void ReportIfLost();

    int uses = 0;
    bool ended = false, owned = false, seen = false;
    std::exception_ptr error;
    std::coroutine_handle<> frame;  // of a Routine that has not ended
    RingLink waiting;
};
template<class T> struct TaskResult : TaskState {
    std::optional<T> value;
};
template<> struct TaskResult<void> : TaskState {};

template<class T> struct TaskWait;
template<class T> struct TaskPromise;

// ---------------------------------------------------------------------------------------------------------------

class AnyTask {  // a Task of any type
public:
    AnyTask() = default;
    explicit AnyTask(TaskState* state) : state(state) { ++state->uses; }
    AnyTask(const AnyTask& other) : state(other.state) {
        if (state) ++state->uses;
    }
    AnyTask(AnyTask&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    AnyTask& operator=(AnyTask other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~AnyTask() {
        if (state && --state->uses == 0) delete state;
    }

    bool IsEnded() const { return !state || state->ended; }

    TaskState* state = nullptr;
};

template<class T = void> class [[nodiscard("co_await it; (void) lets it run alone")]] Task : public AnyTask {
public:
    using AnyTask::AnyTask;
    friend TaskWait<T> operator co_await(Task task) { return TaskWait<T>(std::move(task)); }
};

class [[nodiscard("StartRoutine or co_await it")]] Routine : public Task<> {
public:
    using Task::Task;
    void Stop() const {
        if (state) state->Stop();
    }  // harmless when it has ended
};

// A Task that is no coroutine: the answer of a popup, the callback of a platform.  Dropped unfinished, it is cancelled.
template<class T = void> class TaskSource {
public:
    Task<T> task{new TaskResult<T>};

    TaskSource() = default;
    TaskSource(TaskSource&&) = default;
    TaskSource& operator=(TaskSource other) noexcept {
        std::swap(task, other.task);
        return *this;
    }
    ~TaskSource() {
        if (!task.IsEnded()) Fail(std::make_exception_ptr(TaskCancelled()));
    }
    void Finish() { task.state->End(); }  // the first end counts
    template<class V = T> void Finish(V&& value) {
        if (task.IsEnded()) return;
        static_cast<TaskResult<T>*>(task.state)->value.emplace(std::forward<V>(value));
        task.state->End();
    }
    void Fail(std::exception_ptr error) { task.state->End(std::move(error)); }
};

// Each of these takes at least one frame, so no loop around them can hang.
Wait NextFrame();
Wait EndOfFrame();
Routine Seconds(double seconds);  // of MainLoop::time
Routine RealSeconds(double seconds);
Routine Until(std::function<bool()> condition);

// Ends when all have ended; then throws the first exception among them.  The results are read by co_await on each.
Routine WhenAll(std::vector<AnyTask> tasks);
template<class T> Routine WhenAll(const std::vector<T>& tasks) {
    return WhenAll(std::vector<AnyTask>(tasks.begin(), tasks.end()));
}
template<class... T> Routine WhenAll(const Task<T>&... tasks) { return WhenAll(std::vector<AnyTask>{tasks...}); }

// A time limit: true once the task has ended, false when that many real seconds pass first.  The task is not stopped,
// and its result or exception is read by co_await on it:  if (co_await EndsWithin(fetch, 5)) Use(co_await fetch);
Task<bool> EndsWithin(AnyTask task, double realSeconds);

// A coroutine with a CancelToken among its parameters throws TaskCancelled at its present (or next) wait, once.
class CancelToken {
public:
    void Cancel() const;
    bool IsCancelled() const { return state->cancelled; }  // from any thread

private:
    friend Coroutine;
    struct State {
        std::atomic<bool> cancelled = false;
        RingLink coroutines;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};

// Calls the function on a worker thread.  The function object is created and destroyed on the main thread.
template<class Function> auto RunOnWorker(Function function);

// ---- Machinery ------------------------------------------------------------------------------------------------

template<class T> struct TaskWait : Wait {
    explicit TaskWait(Task<T> task) : Wait(task.IsEnded() ? nullptr : &task.state->waiting), task(std::move(task)) {}
    ~TaskWait() {
        if (task.state) task.state->Abandon();
    }
    T await_resume() {
        Wait::await_resume();
        if (!task.state) throw NullReference("an empty Task");
        task.state->seen = true;
        if (task.state->error) std::rethrow_exception(task.state->error);
        if constexpr (!__is_void(T)) {
            auto& value = static_cast<TaskResult<T>*>(task.state)->value;
            if constexpr (__is_constructible(T, const T&))
                if (task.state->uses > 1) return *value;
            if (!value) throw NullReference("a result that can only be moved was taken before");
            T result = std::move(*value);
            value.reset();
            return result;
        }
    }
    Task<T> task;
};

template<class T> struct PromiseBase : Coroutine {
    using Coroutine::Coroutine;
    Task<T> get_return_object() { return source.task; }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_never final_suspend() noexcept { return {}; }
    void unhandled_exception() { source.Fail(std::current_exception()); }
    TaskSource<T> source;
};
template<class T> struct TaskPromise : PromiseBase<T> {
    using PromiseBase<T>::PromiseBase;
    template<class V = T> void return_value(V&& value) { this->source.Finish(std::forward<V>(value)); }
};
template<> struct TaskPromise<void> : PromiseBase<void> {
    using PromiseBase::PromiseBase;
    void return_void() { source.Finish(); }
};
struct RoutinePromise : TaskPromise<void> {
    using TaskPromise::TaskPromise;
    ~RoutinePromise() { source.task.state->frame = nullptr; }
    Routine get_return_object() {
        source.task.state->frame = std::coroutine_handle<RoutinePromise>::from_promise(*this);
        return Routine(source.task.state);
    }
};

// A coroutine outlives the call, so what its parameters refer to must as well.  Refused: references, pointers to
// objects and string views.  Allowed: values, Refs and `this`, which looks like a first parameter X&.  The `this` of a
// lambda dies with the lambda: [=](this auto) -> Task<> copies it, with its captures, into the coroutine.
template<class T> constexpr bool outlivesCall = !__is_reference(T) && !__is_same(T, std::string_view);
template<class T> constexpr bool outlivesCall<T*> = !__is_class(T);
template<class T> constexpr bool mayBeThis = false;
template<class T> constexpr bool mayBeThis<T&> = true;
template<class T> constexpr bool mayBeThis<const T&> =
    false;  // a text, a temporary, a lambda (incomplete inside itself)
template<class T> requires(sizeof(T) > 0 && !__is_constructible(T, const T&)) constexpr bool mayBeThis<const T&> = true;

template<class... Parameters> struct CheckParameters {};
template<class First, class... Rest> struct CheckParameters<First, Rest...> {
    static_assert((outlivesCall<First> || mayBeThis<First>) && (outlivesCall<Rest> && ...),
                  "pass values or Refs to a coroutine; write a lambda as [=](this auto) -> Task<>");
};
template<class T, class... Parameters> struct std::coroutine_traits<Task<T>, Parameters...>
    : CheckParameters<Parameters...> {
    using promise_type = TaskPromise<T>;
};
template<class... Parameters> struct std::coroutine_traits<Routine, Parameters...> : CheckParameters<Parameters...> {
    using promise_type = RoutinePromise;
};

struct WorkerCall {
    virtual ~WorkerCall();  // unfinished: the task is cancelled
    virtual void Run() = 0;
    static void Start(WorkerCall* call);
    AnyTask task;
    std::exception_ptr error;
};
template<class T, class Function> struct WorkerCallOf final : WorkerCall {
    explicit WorkerCallOf(Function& function) : function(static_cast<Function&&>(function)) {}
    void Run() override {
        if constexpr (__is_void(T))
            function();
        else
            static_cast<TaskResult<T>*>(task.state)->value.emplace(function());
    }
    Function function;
};
template<class Function> auto RunOnWorker(Function function) {
    using T = decltype(function());
    Task<T> task(new TaskResult<T>);
    auto* call = new WorkerCallOf<T, Function>(function);
    call->task = task;
    WorkerCall::Start(call);
    return task;
}
