#pragma once
#include "base/RandomNumberProvider.h"

namespace ListUtils {
int FindFirstIndex(const auto& list, const auto& entry) {  // -1: it is not there
    auto found = std::ranges::find(list, entry);
    return found == std::end(list) ? -1 : int(found - std::begin(list));
}

// Shuffles from the end, with one random draw less than there are entries.  The same seed gives another order than
// ShuffleList does, so the two are not interchangeable where players have seen the order.
void Shuffle(auto& list, RandomNumberProvider& random) {
    for (int count = int(list.size()); count > 1; --count)
        std::iter_swap(list.begin() + random.Next(count), list.begin() + (count - 1));
}

int GetRandomIndex(const auto& list, RandomNumberProvider& random) {
    return list.empty() ? 0 : random.Next(int(list.size()));
}

template<class T> T RandomElement(const std::vector<T>& list, RandomNumberProvider& random) {  // of an empty list: T()
    return list.empty() ? T() : list[GetRandomIndex(list, random)];
}

// Returns the last element, and removes the first one that equals it.  Throws for an empty list.
template<class T> T Pop(std::vector<T>& list) {
    T last = list.at(list.size() - 1);
    list.erase(std::ranges::find(list, last));
    return last;
}
}
