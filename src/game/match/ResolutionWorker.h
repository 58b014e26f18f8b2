#pragma once
#include "game/board/GridResolver.h"

#include <atomic>
#include <mutex>
#include <thread>

// Resolves a move pass by pass, beside the game or at once, and hands over its stages as they are finished.  A stage
// that was handed over no longer changes.
class ResolutionWorker {
public:
    explicit ResolutionWorker(bool isBesideTheGame) : isBesideTheGame(isBesideTheGame) {}
    ~ResolutionWorker() { Join(); }

    // Runs passes until one leaves the board as it was.  The move before must have been taken to its end.
    void Start(GridResolver& resolver, std::function<void()> resolveOnce);
    bool IsResolving() const { return resolver; }  // or something is left to be taken

    using Stages = std::vector<std::shared_ptr<const GridResolutionStage>>;
    struct Finished {
        Stages stages;
        bool isAll = false;  // the move is resolved, or has failed
        std::exception_ptr error;
    };
    Finished Take();  // what was finished since the last call

    void Join();  // waits for the end and drops what is left

private:
    void Run(const std::function<void()>& resolveOnce);
    void HandOver(std::size_t count);

    const bool isBesideTheGame;
    GridResolver* resolver = nullptr;
    std::thread thread;
    std::exception_ptr error;
    std::atomic<bool> isDone = false;

    std::mutex mutex;  // for these two
    Stages finished;
    std::size_t handedOver = 0;
};
