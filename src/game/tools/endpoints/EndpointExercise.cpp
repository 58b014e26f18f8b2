/*
 * Sends one kind of request to the game server again and again, with a limited number under way at
 * a time. Start() resets the counters and slots and starts Work(), which fills free slots with
 * Send() tasks and collects those that have ended. Send() turns an exception into text, so a
 * failure reaches Work() as a string that isn't empty and ends the test. The logins share a
 * semaphore, so they wait for each other even when several slots are in use.
 */
#include "EndpointExercise.h"

static void ThrowUnless(bool succeeded, const std::string& why) {
    if (!succeeded) throw std::runtime_error(why);
}

// As a new player beside the tester's own.  There is room for one at a time.
static Task<std::string> LogInAsNewPlayer(Ref<GameManagerService> game, std::shared_ptr<Semaphore> logins) {
    // Held to the end of the coroutine, so the next login can't begin before this one has
    // succeeded or thrown.
    const Semaphore::Slot slot = co_await logins->Acquire();
    std::shared_ptr<GameManagerService> other = game->LogInBeside({});
    other->Reset();
    const ResponseType result = co_await other->Connect();
    Log(LogLevel::Info, fmt::format("exerciseLogin: result = {}", result));
    ThrowUnless(result == ResponseType::Success, fmt::format("the login ended with {}", result));
    co_return "";
}

static Task<std::string> FetchBannedWords(Ref<GameManagerService> game, std::shared_ptr<Semaphore>) {
    const auto answer = co_await game->ModerationService.GetBannedWordsAsync();
    ThrowUnless(!answer.WasError, fmt::format("{} {}", answer.StatusCode, answer.ErrorMessage));
    // Send() puts this right behind the request number: request 3 with code 200 logs "request 3 -
    // status code = 200 - elapsed time=...".
    co_return fmt::format(" - status code = {} -", answer.StatusCode);
}

const std::map<EndPointToExercise, EndpointExercise>& EndpointExercises() {
    static const std::map<EndPointToExercise, EndpointExercise> exercises = {
        {EndPointToExercise::FirstLogin, {"Login", LogInAsNewPlayer}},
        {EndPointToExercise::BannedWordsGet, {"BannedWords", FetchBannedWords}},
    };
    return exercises;
}

// The log tells how long each request took.  Returns what went wrong, if anything has.
static Task<std::string> Send(EndPointToExercise endPoint, int number, Ref<GameManagerService> game,
                              std::shared_ptr<Semaphore> logins) {
    const EndpointExercise& exercise = EndpointExercises().at(endPoint);
    // Taken before the request starts, so a login's elapsed time includes its wait for the
    // semaphore.
    const double start = MainLoop::Current().realTime;
    Log(LogLevel::Info, fmt::format("exercise{}: Started request {}", exercise.name, number));
    std::string status;
    try {
        status = co_await exercise.start(game, logins);
    } catch (const std::exception& failure) { co_return fmt::format("testbed request={} :{}", number, failure.what()); }
    Log(LogLevel::Info, fmt::format("exercise{}: Completed request {}{} elapsed time={:.0f}mS", exercise.name, number,
                                    status, (MainLoop::Current().realTime - start) * 1000));
    co_return "";
}

void EndpointLoadTest::Start(Ref<GameManagerService> game) {
    // The old worker has to stop before activeTasks is replaced, because Work() iterates over it.
    Stop();
    error.clear();
    requestCount = responseCount = 0;
    // At least one slot, or Work() would go round for ever without sending anything.
    activeTasks = std::vector<Request>(std::size_t(std::max(plan.concurrent, 1)));
    worker = Work(game);
}

Routine EndpointLoadTest::Work(Ref<GameManagerService> game) {
    while (responseCount < plan.total && error.empty()) {
        for (Request& request : activeTasks) {
            // The task is moved out of its slot before its result is read. That leaves the slot
            // empty, so it can take the next request in this same pass.
            if (request.task && request.task->IsEnded()) {
                ++responseCount;
                const std::string failure = co_await *std::exchange(request.task, std::nullopt);
                if (!failure.empty()) error = failure;
            }
            if (request.task || requestCount >= plan.total || !error.empty()) continue;
            ++requestCount;
            request = {requestCount, MainLoop::Current().realTime, Send(plan.endPoint, requestCount, game, logins)};
            // Spaces out the sending: 100 milliseconds become 0.1 seconds after each request.
            // Ended tasks in the other slots are collected only after the pause.
            co_await RealSeconds(plan.intervalMilliseconds / 1000.0);
        }
        // Gives the frame back when no slot could be filled; otherwise the loop would never let
        // the requests go on.
        co_await NextFrame();
    }
}

std::string EndpointLoadTest::ActiveRequests() const {
    std::string text = "Active Requests -";
    for (const Request& request : activeTasks) {
        // Seconds are turned into milliseconds: with a limit of 10000, request 4 shows as "[4]"
        // after 9 seconds and as "[4!]" after 11.
        const bool takesLong = (MainLoop::Current().realTime - request.start) * 1000 > plan.longRunningMilliseconds;
        text += request.task ? fmt::format("[{}{}] ", request.number, takesLong ? "!" : "") : "[-] ";
    }
    return text;
}
