#pragma once
#include "base/Base.h"

// Keeps what is expensive to make, as the views of a long list, to use it again.  The last one given back is the first
// to be rented.
template<class T> class ObjectPool : public Tracked {
public:
    using Action = std::function<void(T&)>;
    explicit ObjectPool(std::function<T()> factory, Action onRent = nullptr, Action onReturn = nullptr)
        : factory(std::move(factory)),
          onRent(std::move(onRent)),
          onReturn(std::move(onReturn)) {}

    // Has an item until it is gone itself.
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
        ~Owner() {
            if (item && pool) pool->Return(std::move(*item));
        }
        T& Item() { return item.value(); }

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
