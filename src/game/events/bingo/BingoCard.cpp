/*
 * Turns a seed into the 25 numbers of a bingo card, and finds the patterns that are covered on it.
 * The card's numbers come column by column from a generator that is seeded anew for each card, so
 * equal arguments give equal cards. The pattern search slides each pattern over the card and asks
 * the caller's function about places.
 */
#include "BingoCard.h"

namespace {
// A subtractive generator of random numbers.
class CardDraws {
public:
    explicit CardDraws(int seed);
    int Draw(int from, int to) { return from + int(Sample() * (to - from)); }  // never `to` itself

private:
    static constexpr int largest = std::numeric_limits<int>::max(), size = 55, lag = 21;
    static int Difference(int a, int b) {  // wraps, and then comes back above 0
        const int difference = int(unsigned(a) - unsigned(b));
        return difference < 0 ? difference + largest : difference;
    }
    static int Next(int index) { return index == size ? 1 : index + 1; }
    double Sample();
    std::array<int, size + 1> entries{};  // from 1
    int first = 0, second = lag;
};
}

CardDraws::CardDraws(int seed) {
    int last = 161803398 - (seed == std::numeric_limits<int>::min() ? largest : std::abs(seed)), next = 1;
    entries[size] = last;
    for (int i = 1; i < size; ++i) {
        // 21 and 55 have no common factor, so i from 1 to 54 reaches each entry from 1 to 54 once:
        // 21, 42, 8 and so on. Entry 55 is set before.
        int& entry = entries[lag * i % size];
        entry = next;
        next = Difference(last, next);
        last = entry;
    }
    for (int round = 0; round < 4; ++round)
        for (int i = 1; i <= size; ++i) entries[i] = Difference(entries[i], entries[1 + (i + 30) % size]);
}

double CardDraws::Sample() {
    first = Next(first), second = Next(second);
    int value = int(unsigned(entries[first]) - unsigned(entries[second]));
    // Keeps the quotient below 1, so that Draw() can't return its upper bound.
    if (value == largest) --value;
    if (value < 0) value += largest;
    entries[first] = value;
    return value * (1.0 / largest);
}

// Single precision belongs to it: other bounds would change cards.
static int LastOfColumn(int column, int highest) { return int(float(column + 1) * float(highest) / 5.0f); }

// A drawn number leaves its pool, so none comes twice. With 33 as the highest number the columns
// end at 6, 13, 19, 26 and 33; with 25, the least allowed, each pool holds just the five it needs.
static std::vector<int> DrawFromColumns(CardDraws& draws, int highest) {
    std::vector<int> numbers;
    for (int column = 0, from = 1; column < BingoCard::Side; ++column) {
        std::vector<int> pool;
        while (from <= LastOfColumn(column, highest)) pool.push_back(from++);
        for (int i = 0; i < BingoCard::Side; ++i) {
            const auto drawn = pool.begin() + draws.Draw(0, int(pool.size()));
            numbers.push_back(*drawn);
            pool.erase(drawn);
        }
    }
    return numbers;
}

// A column stops short of `to`, and the next begins with it: with 75, the first draws from 1 to
// 14, the second from 15 to 29. A repeat costs a draw, which shapes the rest of the card.
static std::vector<int> DrawFromColumnsInTheOldWay(CardDraws& draws, int highest) {
    std::vector<int> numbers;
    for (int column = 0, from = 1; column < BingoCard::Side; ++column) {
        const int to = LastOfColumn(column, highest);
        while (int(numbers.size()) < BingoCard::Side * (column + 1)) {
            const int number = draws.Draw(from, to);
            if (std::ranges::find(numbers, number) == numbers.end()) numbers.push_back(number);
        }
        from = to;
    }
    return numbers;
}

std::vector<int> BingoCard::GenerateBoardNumbersFromSeed(int seed, int highest, bool useOldGenerationMethod) {
    // At 30 the first column can draw 1 to 5. At 29 it would have only 1 to 4, and the loop for
    // its fifth number would never end.
    constexpr int leastForTheOldWay = 30;
    highest = std::max(highest, Size);
    CardDraws draws(seed);
    std::vector<int> numbers = useOldGenerationMethod && highest >= leastForTheOldWay
                                   ? DrawFromColumnsInTheOldWay(draws, highest)
                                   : DrawFromColumns(draws, highest);
    std::ranges::sort(numbers);
    // The order stays ascending and without a repeat, since no drawn number is greater;
    // DoesBoardContainNumber() searches by that order.
    numbers.back() = highest;
    return numbers;
}

// ---- Patterns ----

using IsCovered = std::function<bool(int place)>;

static std::optional<std::vector<int>> TryPatternAt(const std::vector<std::string>& rows, int top, int left,
                                                    const IsCovered& isCovered) {
    std::vector<int> squares;
    for (int row = 0; row < int(rows.size()); ++row)
        for (int column = 0; column < int(rows[row].size()); ++column) {
            if (rows[row][column] != 'O') continue;
            // Places run down the columns: "XOX|OOO|XOX" in the top left corner needs 5, then 1, 6
            // and 11, then 7.
            const int place = (left + column) * BingoCard::Side + top + row;
            if (!isCovered(place)) return std::nullopt;
            squares.push_back(place);
        }
    return squares;
}

static std::optional<std::vector<int>> FindPattern(const std::vector<std::string>& rows, const IsCovered& isCovered) {
    if (!rows[0].starts_with('X') && !rows[0].starts_with('O')) return std::nullopt;
    const int height = int(rows.size()), width = int(std::ranges::max(rows, {}, &std::string::size).size());
    for (int top = 0; top + height <= BingoCard::Side; ++top)
        for (int left = 0; left + width <= BingoCard::Side; ++left)
            if (auto squares = TryPatternAt(rows, top, left, isCovered)) return squares;
    return std::nullopt;
}

auto BingoCard::GetPatternsCompleted(const std::vector<std::string>& patterns, const IsCovered& isCovered)
    -> std::vector<CompletedPatternData> {
    std::vector<CompletedPatternData> completed;
    for (int id = 1; const std::string& pattern : patterns) {
        if (auto squares = FindPattern(Split(pattern, "|"), isCovered)) completed.push_back({id, std::move(*squares)});
        ++id;
    }
    return completed;
}
