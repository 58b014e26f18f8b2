/*
 * Adds up the coin changes of a week by cause, gains apart from losses, and keeps the lowest and
 * the highest balance seen. Book takes one change at a time, and Print writes the totals and then
 * a row for each cause.
 */
#pragma once
#include "base/Base.h"

// Where the coins of a week came from, and what they went for.
class CoinWeek {
public:
    void Book(const std::string& cause, int from, int to) {
        (to > from ? brought : cost)[cause] += std::abs(to - from);
        // Both ends of a change count, so a first booking from 100 to 70 gives least 70 and most
        // 100.
        least = std::min({least, from, to});
        most = std::max({most, from, to});
    }
    void Print(int number) const {
        fmt::print("week {}: {} coins came, {} went, and between {} and {} were there\n", number, Sum(brought),
                   Sum(cost), least, most);
        PrintPart("brought", brought);
        PrintPart("cost", cost);
    }

private:
    using Amounts = std::map<std::string, int>;
    static int Sum(const Amounts& amounts) {
        int sum = 0;
        for (const auto& [cause, coins] : amounts) sum += coins;
        return sum;
    }
    static void PrintPart(const char* verb, const Amounts& amounts) {
        std::vector<std::pair<int, std::string>> rows;
        for (const auto& [cause, coins] : amounts) rows.emplace_back(coins, cause);
        // Pairs compare by coins first, so the largest amounts come on top.
        std::ranges::sort(rows, std::greater());
        for (const auto& [coins, cause] : rows) fmt::print("  {:42} {:7} {:6}\n", cause, verb, coins);
    }
    Amounts brought, cost;
    int least = INT_MAX, most = 0;
};
