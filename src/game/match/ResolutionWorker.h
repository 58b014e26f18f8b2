#pragma once
#include "game/board/resolution/GridResolver.h"

#include <atomic>
#include <thread>

// Resolves a move, beside the game or at once.  That takes a small part of a frame, so the move is handed over as a
// whole: until then the board belongs to the worker, and nothing needs a lock.
class ResolutionWorker {
public:
    explicit ResolutionWorker(bool isBesideTheGame) : isBesideTheGame(isBesideTheGame) {}
    ~ResolutionWorker() { Join(); }

    // Runs passes until one leaves the board as it was.  The move before must have been taken.
    void Start(GridResolver& resolver, std::function<void()> resolveOnce);
    bool IsResolving() const { return resolver; }  // or the move is still to be taken

    using Stages = std::vector<std::shared_ptr<const GridResolutionStage>>;
    using Move = std::expected<Stages, std::exception_ptr>;
    std::optional<Move> TryTake();  // nothing while it is being resolved

    void Join();  // waits for the end and drops the move

private:
    void Run(const std::function<void()>& resolveOnce);

    const bool isBesideTheGame;
    GridResolver* resolver = nullptr;
    std::thread thread;
    Move move;
    std::atomic<bool> isDone = false;
};
