#pragma once
#include "base/Base.h"

// The most moves that a block may grant.  Each move that is left over is played out after a win.
inline constexpr int mostMovesOfBlock = 999;
// The most boosts that one purchase may bring, and the most that one may be worth, so that no sum of them overflows.
inline constexpr int mostBoostsOfBlock = 9999, highestCoinValueOfBlock = 1'000'000;

// For OnPostDeserialisation: refuses a block with a number that would stop the game, pay the player or rob them.
inline void RequireRange(std::string_view member, std::int64_t value, std::int64_t least,
                         std::optional<std::int64_t> most = {}) {
    if (value < least) throw DataError(fmt::format("{}: expected at least {}, found {}", member, least, value));
    if (most && value > *most) throw DataError(fmt::format("{}: expected at most {}, found {}", member, *most, value));
}
