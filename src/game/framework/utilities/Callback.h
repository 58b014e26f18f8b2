#pragma once
#include "base/Event.h"

#include <optional>
#include <vector>

// What all Callback<...> have in common.
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) = delete;

    void Clear(bool clearAfterCall = false);  // with those that are added until the present call has ended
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

// Like an Event, but each handler is in it once, and one that is removed during a call is no longer called.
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
