// Any JSON as the document of a bingo.  It may be refused; what is not gives a card for every seed, and patterns that
// can be looked for.
#include "game/events/bingo/BingoCard.h"
#include "game/events/bingo/BingoEventData.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    try {
        const BingoEventData document = BingoEventData::Read(ParseJson({data, size}));
        const int seed = int(size * 7919);
        for (const BingoSegmentation& rules : document.Segmentations) {
            std::vector<std::string> patterns;
            for (const BingoConfiguration& each : rules.Configuration) patterns.push_back(each.Pattern);
            for (bool isOld : {false, true}) {
                const auto card = BingoCard::GenerateBoardNumbersFromSeed(seed, rules.HighestBingoNumber, isOld);
                if (card.size() != std::size_t(BingoCard::Size) || !std::ranges::is_sorted(card)) std::abort();
                for (const auto& found :
                     BingoCard::GetPatternsCompleted(patterns, [](int place) { return place % 3 < 2; }))
                    for (int place : found.Squares)
                        if (place < 0 || place >= BingoCard::Size) std::abort();
            }
        }
    } catch (const DataError&) {}
    return 0;
}
