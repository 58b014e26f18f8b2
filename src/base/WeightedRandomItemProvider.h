#pragma once
// Draws items by their weights.  Weights below 1 never win.
#include "RandomNumberProvider.h"

#include <climits>
#include <optional>
#include <vector>

template<class T> class WeightedRandomItemProvider {
public:
    void AddItem(T item, int weight) {
        weight = std::min(weight, INT_MAX - total);
        if (weight < 1) return;
        total += weight;
        items.push_back({std::move(item), total});
    }
    const T* GetRandomItem(RandomNumberProvider& random) const {  // null, without a draw, when there is none
        if (items.empty()) return nullptr;
        int drawn = random.Next(total);
        return &std::ranges::upper_bound(items, drawn, {}, &Item::cumulativeWeight)->item;
    }

    void RemoveItem(const T& item) {  // the first that equals it, if there is one
        auto removed = std::ranges::find(items, item, &Item::item);
        if (removed == items.end()) return;
        const int weight = removed->cumulativeWeight - (removed == items.begin() ? 0 : removed[-1].cumulativeWeight);
        for (auto later = items.erase(removed); later != items.end(); ++later) later->cumulativeWeight -= weight;
        total -= weight;
    }
    std::optional<T> PullRandomItem(RandomNumberProvider& random) {  // draws one that can't be drawn again
        const T* drawn = GetRandomItem(random);
        std::optional<T> item = drawn ? std::optional(*drawn) : std::nullopt;
        if (item) RemoveItem(*item);
        return item;
    }

private:
    struct Item {
        T item;
        int cumulativeWeight;
    };
    std::vector<Item> items;
    int total = 0;
};
