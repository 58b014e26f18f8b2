#include "Event.h"

#include "Log.h"

#include <algorithm>
#include <cstring>
#include <vector>

struct EventBase::List {
    int uses = 1;
    std::vector<Handler> handlers;

    void DropDead() {
        std::erase_if(handlers, [](const Handler& handler) { return handler.life.IsOver(); });
    }
};

bool EventBase::Handler::operator==(const Handler& other) const {
    return target == other.target && std::memcmp(method, other.method, sizeof method) == 0;
}

void EventBase::Drop(List* list) {
    if (list && --list->uses == 0) delete list;
}

EventBase::List& EventBase::Writable() {
    if (!list)
        list = new List;
    else if (list->uses > 1) {
        List* copy = new List{1, list->handlers};
        Drop(std::exchange(list, copy));
    }
    return *list;
}

void EventBase::Add(const Handler& handler) {
    List& list = Writable();
    if (list.handlers.size() == list.handlers.capacity())
        list.DropDead();  // so a never raised event cannot grow for ever
    list.handlers.push_back(handler);
}

void EventBase::Remove(const Handler& handler) {
    if (!list || std::ranges::find(list->handlers, handler) == list->handlers.end()) return;
    auto& handlers = Writable().handlers;
    handlers.erase(std::find(handlers.rbegin(), handlers.rend(), handler).base() - 1);
}

void EventBase::Raise(void* const* arguments, const char* guardedAs) {
    if (!list) return;
    if (list->uses == 1) list->DropDead();
    // From here on `this` may be gone: only the snapshot is used.
    std::unique_ptr<List, void (*)(List*)> snapshot(list, &Drop);
    ++list->uses;
    for (const Handler& handler : snapshot->handlers) {
        if (handler.life.IsOver()) continue;
        if (guardedAs)
            Guard(guardedAs, [&] { handler.call(handler, arguments); });
        else
            handler.call(handler, arguments);
    }
}
