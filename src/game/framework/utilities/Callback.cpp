/*
 * Keeps a list of handlers that may be changed while it is being called. Removal during a call
 * only empties a slot, and Tidy erases the empty slots when the outermost call ends.
 */
#include "Callback.h"

bool CallbackList::Has(const Handler& handler) const {
    return std::ranges::find(delegates, handler) != delegates.end();
}

void CallbackList::Add(const Handler& handler) {
    if (!Has(handler)) delegates.push_back(handler);
}

void CallbackList::Remove(const Handler& handler) {
    // Erasing here would shift the indices that a running Call counts on.
    if (auto found = std::ranges::find(delegates, handler); found != delegates.end()) found->reset();
    Tidy();
}

void CallbackList::Clear(bool clearAfterCall) {
    for (auto& delegate : delegates) delegate.reset();
    requiresClearAfterCall = clearAfterCall && IsCallInProgress();
    Tidy();
}

int CallbackList::Count() const {
    return int(std::ranges::count_if(delegates, [](auto& delegate) { return delegate.has_value(); }));
}

void CallbackList::Tidy() {
    if (IsCallInProgress()) return;
    // Drops handlers added after Clear too, as long as they came before the outermost call ended.
    if (std::exchange(requiresClearAfterCall, false)) delegates.clear();
    std::erase(delegates, std::nullopt);
}

void CallbackList::Call(void* const* arguments) {
    struct Depth {  // also ends when a handler throws
        CallbackList& list;
        explicit Depth(CallbackList& list) : list(list) { ++list.callCount; }
        ~Depth() {
            --list.callCount;
            list.Tidy();
        }
    } depth(*this);
    // The count is fixed beforehand, so handlers added meanwhile wait for the next call. Each
    // handler is copied, since adding may move the vector's storage.
    for (std::size_t i = 0, count = delegates.size(); i < count; ++i)
        if (std::optional<Handler> delegate = delegates[i]; delegate && !delegate->life.IsOver())
            delegate->call(*delegate, arguments);
}
