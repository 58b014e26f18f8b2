/*
 * Tests the two rules of a bingo card: which 25 numbers follow from a seed, and which patterns are
 * complete for a set of covered squares. Both are plain functions without stored state, so each
 * test calls them directly and compares whole results.
 */
#include "game/events/bingo/BingoCard.h"

#include <gtest/gtest.h>

using namespace BingoCard;
using Numbers = std::vector<int>;

// These are on cards of players: they never change.
TEST(BingoCards, FollowFromTheirSeeds) {
    struct {
        int seed, highest;
        bool isOld;
        Numbers card;
    } cards[] = {
        {0, 50, false, {2, 4, 7, 8, 9, 12, 14, 16, 19, 20, 23, 25, 26, 28, 30, 31, 33, 36, 39, 40, 41, 46, 48, 49, 50}},
        {999, 50, false, {1,  3,  7,  8,  10, 14, 15, 16, 17, 18, 22, 23, 24,
                          25, 26, 31, 33, 37, 38, 40, 41, 45, 46, 48, 50}},
        {42, 75, false, {2,  3,  4,  9,  11, 18, 19, 23, 27, 28, 34, 35, 36,
                         38, 39, 46, 49, 54, 55, 58, 62, 63, 66, 72, 75}},
        {42, 75, true, {2,  3,  4,  8,  10, 17, 18, 22, 25, 26, 30, 33, 34,
                        35, 37, 46, 47, 50, 53, 57, 60, 62, 68, 70, 75}},
        {7, 53, false, {1, 4, 5, 7, 9, 11, 17, 18, 19, 21, 22, 25, 26, 30, 31, 32, 35, 36, 40, 41, 44, 46, 47, 48, 53}},
    };
    // Seed 42 up to 75 stands in the table twice, with a different card for each value of isOld.
    // Both methods have to stay, as a card is made anew from its seed.
    for (const auto& [seed, highest, isOld, card] : cards)
        EXPECT_EQ(GenerateBoardNumbersFromSeed(seed, highest, isOld), card) << seed << " " << highest << " " << isOld;
}

TEST(BingoCards, HoldAllNumbersWhereThereAreNoMore) {
    Numbers all(25);
    std::iota(all.begin(), all.end(), 1);
    // With 25 numbers or fewer to choose from, the card falls back to 1 to 25, also for zero and
    // negative limits.
    for (int highest : {-1, 0, 25}) EXPECT_EQ(GenerateBoardNumbersFromSeed(3, highest, false), all);
    EXPECT_EQ(GenerateBoardNumbersFromSeed(3, 29, true), GenerateBoardNumbersFromSeed(3, 29, false));
    // The smallest int has no positive counterpart, so a seed must not simply be negated.
    EXPECT_EQ(GenerateBoardNumbersFromSeed(std::numeric_limits<int>::min(), 75, true).back(), 75);
}

// The card in letters, as the player sees it.
static std::string Find(const std::string& card, const std::vector<std::string>& patterns) {
    // Places count down the columns: place 7 is row 2, column 1, both from 0.
    const std::vector<std::string> rows = Split(card, " ");
    std::string found;
    for (const auto& [id, squares] :
         GetPatternsCompleted(patterns, [&](int place) { return rows[place % 5][place / 5] == 'O'; }))
        found += fmt::format("{}: {}; ", id, fmt::join(squares, " "));
    return found;
}

TEST(BingoPatterns, AreFoundAnywhereOnTheCard) {
    // O must be covered, X may be either. A pattern's id is its position from 1, its squares are
    // listed row by row, and a pattern that fits in several places is reported once.
    const std::vector<std::string> plus = {"XOX|OOO|XOX"}, row = {"OOOOO"}, column = {"O|O|O|O|O"};
    struct {
        const char* card;
        std::vector<std::string> patterns;
        std::string found;
    } cases[] = {
        {"..... ..... ...O. ..OOO ...O.", plus, "1: 17 13 18 23 19; "},
        {"..... ..... ...O. ..O.O ...O.", plus, ""},
        {"..... OOOOO ..... ..... .....", row, "1: 1 6 11 16 21; "},
        {"..... OOOOO ..... ..... .....", column, ""},
        {"..O.. ..O.. ..O.. ..O.. ..O..", column, "1: 10 11 12 13 14; "},
        {"OO... OO... ..... ..... .....", {"OO", "OO|OO", "OX|XO", "OOO"}, "1: 0 5; 2: 0 5 1 6; 3: 0 6; "},
        {"OOOOO OOOOO OOOOO OOOOO OOOOO", {"OOOOOO", "-O", "", "O|O|O|O|O|O"}, ""},  // too large, or no pattern
        {"..... ..... ..... ..... .....", {"X"}, "1: ; "},
    };
    for (const auto& [card, patterns, found] : cases) EXPECT_EQ(Find(card, patterns), found) << card;
}
