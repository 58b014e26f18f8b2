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
}
