#pragma once
#include "base/Base.h"

// The player's card has 25 numbers, ascending: five columns of five, one after another.  It is never stored.  It
// follows from a seed, so what Generate... does must never change: players would find other numbers on their cards.
namespace BingoCard {
inline constexpr int Side = 5, Size = Side * Side, Centre = 12;

// `highest` is the highest number that is called, which is always on the card.  The old method made the cards of older
// saves; where it can't fill a column, the new one does.
std::vector<int> GenerateBoardNumbersFromSeed(int seed, int highest, bool useOldGenerationMethod);

struct CompletedPatternData {
    int PatternId;             // its place among the patterns, from 1
    std::vector<int> Squares;  // places on the card
};

// A pattern is written like "XOX|OOO|XOX": rows of squares, of which those with an O have to be covered.  It may lie
// anywhere on the card, and is found once.  `isCovered` goes by the place on the card.
std::vector<CompletedPatternData> GetPatternsCompleted(const std::vector<std::string>& patterns,
                                                       const std::function<bool(int place)>& isCovered);
}
