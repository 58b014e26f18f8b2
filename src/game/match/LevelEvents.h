#pragma once
#include <mutex>

// What a level tells.  The rules post while they resolve a move; all handlers are called on the main thread.
class LevelEvents {
public:
    Event<> OnNewGridEvent, onIntroHeraldFinished, OnGameCanBeStarted;
    Event<> OnPlayerSuccessfulMove, OnMovesDecremented, OnHeroMoveExecuted;
    Event<std::string> OnSpecialCreated;     // its template
    Event<int, int> onScoreAdded;            // the score before, and what is added to it
    Event<> OnMatchEnded, OnLevelProcessed;  // the board has settled: after a tap, always
    Event<std::string, int> OnBoostCharged;  // the boost, and how many the player pays with
    Event<> OnAboutToWinLevel;               // the clock stops
    Event<> OnLevelWonEvent, OnLevelLostEvent, OnLevelQuitEvent, OnContinueGameWithMoves;
    Event<bool> OnLevelCompleteEvent;  // whether hero mode was skipped

    template<class... Args> void Post(Event<Args...>& event, std::type_identity_t<Args>... args) {
        std::lock_guard lock(mutex);
        posted.push_back([&event, args...] { event.Raise(args...); });
    }
    void Deliver() {
        for (auto& notice : Take())
            if (!isClosed) Guard("a handler of a level's event", notice);
    }
    void Close() { isClosed = true; }  // nothing is told any more

private:
    std::vector<std::function<void()>> Take() {
        std::lock_guard lock(mutex);
        return std::exchange(posted, {});
    }
    bool isClosed = false;
    std::mutex mutex;
    std::vector<std::function<void()>> posted;
};
