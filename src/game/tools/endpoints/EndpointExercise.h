#pragma once
#include "base/Semaphore.h"
#include "packages/gamemanager/GameManagerService.h"

ENUM(EndPointToExercise, FirstLogin, BannedWordsGet);

// A request to the game server that testers send in numbers.  It throws when it fails, and touches no player.  What it
// returns stands in the log's line about its end.
struct EndpointExercise {
    const char* name;
    Task<std::string> (*start)(Ref<GameManagerService> game, std::shared_ptr<Semaphore> logins);
};
const std::map<EndPointToExercise, EndpointExercise>& EndpointExercises();

// Sends many of them, a few at a time.
class EndpointLoadTest : public Tracked {
public:
    struct Plan {
        int total = 10, intervalMilliseconds = 100, concurrent = 2, longRunningMilliseconds = 10'000;
        EndPointToExercise endPoint{};
    } plan;

    void Start(Ref<GameManagerService> game);
    void Stop() { worker.Stop(); }
    bool IsRunning() const { return !worker.IsEnded(); }
    std::string Counters() const {
        return fmt::format("{} requests sent - {} responses received", requestCount, responseCount);
    }
    std::string ActiveRequests() const;  // by number, and with a mark when it takes long
    std::string error;

private:
    struct Request {
        int number = 0;
        double start = 0;
        std::optional<Task<std::string>> task;
    };
    Routine Work(Ref<GameManagerService> game);

    const std::shared_ptr<Semaphore> logins = std::make_shared<Semaphore>();
    std::vector<Request> activeTasks;
    int requestCount = 0, responseCount = 0;
    Routine worker;
};
