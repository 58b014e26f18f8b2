#include "RandomNumberProvider.h"

RandomNumberProvider::RandomNumberProvider(std::int64_t seed) {
    if (seed == 0) {
        Log(LogLevel::Warn, "Attempted to instantiate RandomNumberProvider with seed value 0");
        seed = ClockSeed();
    }
    a = std::uint32_t(std::uint64_t(seed) >> 16);
    b = std::uint32_t(seed);
}

// Seeds that differ in their last digits only, as those of a clock do, would all begin with nearly the same number.
static std::int64_t Mixed(std::uint64_t seed) {
    seed = (seed ^ seed >> 30) * 0xBF58476D1CE4E5B9;
    seed = (seed ^ seed >> 27) * 0x94D049BB133111EB;
    return std::int64_t(seed ^ seed >> 31);
}

std::int64_t RandomNumberProvider::ClockSeed() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    constexpr std::int64_t from1601To1970 = 11'644'473'600 * 10'000'000;
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return Mixed(std::uint64_t(from1601To1970 + std::chrono::duration_cast<Ticks>(now).count()));
}

std::uint32_t RandomNumberProvider::GetUint() {
    a = 18000 * (a & 0xFFFF) + (a >> 16);
    b = 36969 * (b & 0xFFFF) + (b >> 16);
    return (b << 16) + a;
}

int RandomNumberProvider::Next(int minValue, int maxValueExclusive) {
    auto range = int(std::uint32_t(maxValueExclusive) - std::uint32_t(minValue));
    return int(std::uint32_t(Remainder(Next(), range)) + std::uint32_t(minValue));
}

double RandomNumberProvider::NextDouble() { return (GetUint() + 1.0) * 2.328306435454494e-10; }

float RandomNumberProvider::NextSingle(float minValue, float maxValueExclusive) {
    return (maxValueExclusive - minValue) * NextSingle() + minValue;
}
