#pragma once
// The game's one generator of random numbers: eight bytes of state, copied at will.  The same seed gives the same
// numbers on every device; each draw is exactly one step, whatever its range.
#include <cstdint>
#include <utility>

class RandomNumberProvider {
public:
    RandomNumberProvider() : RandomNumberProvider(ClockSeed()) {}
    explicit RandomNumberProvider(std::int64_t seed);  // 0 takes the clock's seed, with a warning

    std::uint32_t GetUint();
    int Next() { return int(GetUint() % 2147483647); }
    int Next(int maxValueExclusive) { return Remainder(Next(), maxValueExclusive); }
    int Next(int minValue, int maxValueExclusive);
    double NextDouble();                                // within (0, 1)
    float NextSingle() { return (float)NextDouble(); }  // within (0, 1]
    float NextSingle(float minValue, float maxValueExclusive);

    // Shuffles the first `limit` places, drawing from the whole list; all of it when the limit is below 1.
    template<class List> void ShuffleList(List& list, int limit = 0) {
        int count = (int)std::size(list);
        for (int i = 0; i < (limit < 1 || limit > count ? count : limit); ++i) std::swap(list[i], list[Next(i, count)]);
    }

    bool operator==(const RandomNumberProvider&) const = default;

private:
    static std::int64_t ClockSeed();
    static int Remainder(int number, int range) { return range == 0 ? number : range == -1 ? 0 : number % range; }
    std::uint32_t a, b;
};
