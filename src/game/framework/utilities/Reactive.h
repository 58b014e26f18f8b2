#pragma once
#include "base/Event.h"
#include "game/framework/utilities/ListUtils.h"

// Something that tells its listeners when it changes.  A new listener is called at once with the current value.
template<class T> class IReactive : public Tracked {
public:
    virtual const T& Value() const = 0;

    template<class Target, class Method> void Add(Target* target, Method method) {
        auto handler = MakeHandler<const T&>(target, method);
        changed.EventBase::Add(handler);
        void* arguments[] = {(void*)std::addressof(Value()), nullptr};
        handler.call(handler, arguments);
    }
    template<class Target, class Method> void Remove(Target* target, Method method) { changed.Remove(target, method); }

protected:
    void Tell() { changed.Raise(Value()); }

private:
    Event<const T&> changed;
};

template<class T> class ReactiveProp : public IReactive<T> {
public:
    explicit ReactiveProp(T value = T()) : value(std::move(value)) {}
    const T& Value() const override { return value; }
    void Set(T newValue) {
        if (newValue == value) return;
        value = std::move(newValue);
        this->Tell();
    }

private:
    T value;
};

// A value that is computed from another one, and follows it for as long as both exist.
template<class T, class ParentValue> class ReactiveChild : public ReactiveProp<T> {
public:
    ReactiveChild(IReactive<ParentValue>& parent, std::function<T(const ParentValue&)> transformer)
        : ReactiveProp<T>(transformer(parent.Value())),
          transformer(std::move(transformer)) {
        parent.Add(this, &ReactiveChild::OnParentChanged);
    }

private:
    void OnParentChanged(const ParentValue& value) { this->Set(transformer(value)); }
    std::function<T(const ParentValue&)> transformer;
};

// A list that tells its listeners of each change.
template<class T> class ReactivePropList : public IReactive<ReactivePropList<T>> {
public:
    const ReactivePropList& Value() const override { return *this; }
    const std::vector<T>& List() const { return list; }
    int Count() const { return int(list.size()); }
    int IndexOf(const T& item) const { return ListUtils::FindFirstIndex(list, item); }  // -1: it is not there
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }

    void Set(std::vector<T> newList) {
        list = std::move(newList);
        this->Tell();
    }
    void SetAt(int index, T item) {
        list.at(std::size_t(index)) = std::move(item);
        this->Tell();
    }
    void Add(T item) { Insert(Count(), std::move(item)); }
    void Insert(int index, T item) {
        if (index < 0 || index > Count()) throw std::out_of_range("ReactivePropList");
        list.insert(list.begin() + index, std::move(item));
        this->Tell();
    }
    void RemoveAt(int index) {
        (void)list.at(std::size_t(index));
        list.erase(list.begin() + index);
        this->Tell();
    }
    bool Remove(const T& item) {  // the first one; it tells its listeners also when there was none
        const int index = IndexOf(item);
        if (index >= 0) list.erase(list.begin() + index);
        this->Tell();
        return index >= 0;
    }
    void Clear() { Set({}); }

    using IReactive<ReactivePropList>::Add, IReactive<ReactivePropList>::Remove;

private:
    std::vector<T> list;
};
