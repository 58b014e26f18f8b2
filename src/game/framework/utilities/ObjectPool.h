#pragma once
#include "base/Base.h"

// Reuses objects that are expensive to create, such as the rows of a long list.  The one returned last is rented first.
template<class T> class ObjectPool : public Tracked {
public:
    using Action = std::function<void(T&)>;
    explicit ObjectPool(std::function<T()> factory, Action onRent = nullptr, Action onReturn = nullptr)
        : factory(std::move(factory)),
          onRent(std::move(onRent)),
          onReturn(std::move(onReturn)) {}

    // Holds a rented item, and returns it to the pool when it is destroyed.
    class Owner {
    public:
        Owner() = default;
        Owner(Ref<ObjectPool> pool, T item) : pool(pool), item(std::move(item)) {}
        Owner(Owner&& other) noexcept { *this = std::move(other); }
        Owner& operator=(Owner&& other) noexcept {
            std::swap(pool, other.pool);
            std::swap(item, other.item);
            return *this;
        }
        ~Owner() { Dispose(); }
        void Dispose() {  // gives it back now
            if (auto given = std::exchange(item, std::nullopt); given && pool) pool->Return(std::move(*given));
        }
        auto& Item(this auto& self) {
            return self.item ? *self.item : throw std::logic_error("[ObjectPoolOwner] was disposed.");
        }

    private:
        Ref<ObjectPool> pool;
        std::optional<T> item;
    };

    Owner Rent() {
        if (pool.empty()) Return(factory());
        T item = std::move(pool.back());
        pool.pop_back();
        if (onRent) onRent(item);
        return Owner(this, std::move(item));
    }
    void Return(T item) {
        if (onReturn) onReturn(item);
        pool.push_back(std::move(item));
    }

private:
    std::function<T()> factory;
    Action onRent, onReturn;
    std::vector<T> pool;
};

// Of views, such as the rows of a list, which are hidden while nobody has rented them.
template<class T> struct ViewPool : ObjectPool<Ref<T>> {
    explicit ViewPool(std::function<Ref<T>()> factory)
        : ObjectPool<Ref<T>>(
              std::move(factory), [](Ref<T>& view) { view->Object().SetActive(true); },
              [](Ref<T>& view) {
                  if (view) view->Object().SetActive(false);  // it may have gone with its list
              }) {}
};
