#pragma once
#include "AutobotGameplaySettings.h"

#include "game/board/resolution/GridResolver.h"

// What a move takes when a level against the clock is balanced: about the pace of a person.
constexpr std::chrono::milliseconds timeOfBotsMove{1500};

// A tap, and what the bot thinks it is worth.  Where nothing scores, it is the cell (0, 0) with the lowest score.
struct AutobotMove {
    GridIndex cell;
    int score = std::numeric_limits<int>::min();
};

// The best tap by the bot's fixed heuristic; of equals the first, column by column.  It changes nothing and draws no
// random number.  The board must be at rest.
AutobotMove FindBestMove(const GridResolver& board, const AutobotGameplaySettings& settings);
