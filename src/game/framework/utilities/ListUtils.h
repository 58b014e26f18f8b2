#pragma once
#include "base/RandomNumberProvider.h"

namespace ListUtils {
int FindFirstIndex(const auto& list, const auto& entry) {  // -1: it is not there
    auto found = std::ranges::find(list, entry);
    return found == std::end(list) ? -1 : int(found - std::begin(list));
}

// From the end, with one draw less than there are entries.  The same seed gives another order than ShuffleList does,
// and orders that players have seen depend on which of the two made them.
void Shuffle(auto& list, RandomNumberProvider& random) {
    for (int count = int(list.size()); count > 1; --count)
        std::iter_swap(list.begin() + random.Next(count), list.begin() + (count - 1));
}
}
