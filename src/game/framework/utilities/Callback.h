#pragma once
#include "base/Event.h"

#include <optional>
#include <vector>

// The base of all Callback<...> types.
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) = delete;

    void Clear(bool clearAfterCall = false);  // true: also those added during the current call
    int Count() const;
    bool IsCallInProgress() const { return callCount > 0; }

protected:
    using Handler = EventBase::Handler;
    void Add(const Handler& handler);
    void Remove(const Handler& handler);
    bool Has(const Handler& handler) const;
    void Call(void* const* arguments);

private:
    void Tidy();
    std::vector<std::optional<Handler>> delegates;  // empty: removed during a call
    int callCount = 0;
    bool requiresClearAfterCall = false;
};

// Like an Event, but a handler is registered at most once, and one that is removed during a call is not called any
// more.
template<class... Args> class Callback : public CallbackList {
public:
    template<class Target, class Method> void Add(Target* target, Method method) {
        CallbackList::Add(MakeHandler<Args...>(target, method));
    }
    template<class Target, class Method> void Remove(Target* target, Method method) {
        CallbackList::Remove(MakeHandler<Args...>(target, method));
    }
    template<class Target, class Method> bool HasCallback(Target* target, Method method) const {
        return Has(MakeHandler<Args...>(target, method));
    }
    void Call(Args... args) {
        void* arguments[] = {(void*)std::addressof(args)..., nullptr};
        CallbackList::Call(arguments);
    }
};
