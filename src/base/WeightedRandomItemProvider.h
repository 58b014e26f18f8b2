#pragma once
// Draws items by their weights.  Weights below 1 never win.
#include "RandomNumberProvider.h"

#include <climits>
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

private:
    struct Item {
        T item;
        int cumulativeWeight;
    };
    std::vector<Item> items;
    int total = 0;
};
