#pragma once
#include "base/Event.h"

#include <algorithm>

// An observable value.  A new listener is called at once with the current value.
template<class T> class ReactiveProp : public Tracked {
public:
    explicit ReactiveProp(T value = T()) : value(std::move(value)) {}
    const T& Value() const { return value; }
    void Set(T newValue) {
        if (newValue == value) return;
        value = std::move(newValue);
        changed.Raise(value);
    }

    template<class Target, class Method> void Add(Target* target, Method method) {
        auto handler = MakeHandler<const T&>(target, method);
        changed.EventBase::Add(handler);
        void* arguments[] = {&value, nullptr};
        handler.call(handler, arguments);
    }
    template<class Target, class Method> void Remove(Target* target, Method method) { changed.Remove(target, method); }

private:
    T value;
    Event<const T&> changed;
};

// A value that is computed from another one, and follows it for as long as both exist.
template<class T, class ParentValue> class ReactiveChild : public ReactiveProp<T> {
public:
    ReactiveChild(ReactiveProp<ParentValue>& parent, std::function<T(const ParentValue&)> transformer)
        : ReactiveProp<T>(transformer(parent.Value())),
          transformer(std::move(transformer)) {
        parent.Add(this, &ReactiveChild::OnParentChanged);
    }

private:
    void OnParentChanged(const ParentValue& value) { this->Set(transformer(value)); }
    std::function<T(const ParentValue&)> transformer;
};
