#include "ResolutionWorker.h"

void ResolutionWorker::Start(GridResolver& board, std::function<void()> resolveOnce) {
    if (resolver) throw std::logic_error("a move is being resolved");
    resolver = &board;
    isDone = false;
    handedOver = 0;
    if (isBesideTheGame)
        thread = std::thread([this, resolveOnce = std::move(resolveOnce)] { Run(resolveOnce); });
    else
        Run(resolveOnce);
}

void ResolutionWorker::Run(const std::function<void()>& resolveOnce) {
    auto& stages = resolver->AllResolutionStages();
    try {
        do {
            resolveOnce();
            HandOver(stages.size() - 1);  // the last one is still open
        } while (stages.back()->AnyEntitiesChanged());
        HandOver(stages.size());
    } catch (...) { error = std::current_exception(); }
    isDone = true;
}

void ResolutionWorker::HandOver(std::size_t count) {
    auto& stages = resolver->AllResolutionStages();
    std::lock_guard lock(mutex);
    finished.insert(finished.end(), stages.begin() + handedOver, stages.begin() + count);
    handedOver = count;
}

ResolutionWorker::Finished ResolutionWorker::Take() {
    Finished result{.isAll = isDone};
    if (result.isAll) {
        if (thread.joinable()) thread.join();
        result.error = std::exchange(error, nullptr);
        resolver = nullptr;
    }
    std::lock_guard lock(mutex);
    result.stages = std::exchange(finished, {});
    return result;
}

void ResolutionWorker::Join() {
    if (thread.joinable()) thread.join();
    finished.clear();
    resolver = nullptr;
}
