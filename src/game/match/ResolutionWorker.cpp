/*
 * Repeats a resolving pass until the board settles, on a thread of its own or within Start, and
 * keeps the stages or the exception for TryTake.
 */
#include "ResolutionWorker.h"

void ResolutionWorker::Start(GridResolver& board, std::function<void()> resolveOnce) {
    if (resolver) throw std::logic_error("a move is being resolved");
    resolver = &board;
    if (isBesideTheGame)
        thread = std::thread([this, resolveOnce = std::move(resolveOnce)] { Run(resolveOnce); });
    else
        Run(resolveOnce);
}

void ResolutionWorker::Run(const std::function<void()>& resolveOnce) {
    auto& stages = resolver->AllResolutionStages();
    try {
        do resolveOnce();
        while (stages.back()->AnyEntitiesChanged());
        // Copies the list of shared pointers, not the stages themselves.
        move = Stages(stages.begin(), stages.end());
    } catch (...) { move = std::unexpected(std::current_exception()); }
    // Must come last: whoever sees the flag set may read move.
    isDone = true;
}

std::optional<ResolutionWorker::Move> ResolutionWorker::TryTake() {
    if (!isDone) return std::nullopt;
    // Taken out before Join, which empties move and makes the worker ready for Start.
    Move taken = std::move(move);
    Join();
    return taken;
}

void ResolutionWorker::Join() {
    if (thread.joinable()) thread.join();
    move = {};
    isDone = false;
    resolver = nullptr;
}
