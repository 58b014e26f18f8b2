#include "Time.h"

#include "Json.h"

#include <algorithm>
#include <charconv>
#include <ctime>

using namespace std::chrono;

static constexpr sys_days yearOne = year(1) / 1 / 1;
static constexpr std::int64_t epoch = Duration(sys_days() - yearOne).count();
static constexpr std::int64_t second = 10'000'000, millisecond = 10'000;

static DateTime Bounded(__int128 ticks) {
    return {(std::int64_t)std::clamp<__int128>(ticks, 0, DateTime::latest.ticks)};
}

DateTime DateTime::UtcNow() { return {epoch + floor<Duration>(system_clock::now().time_since_epoch()).count()}; }

DateTime DateTime::WallClockNow() {
    DateTime now = UtcNow();
    std::time_t seconds = now.ToEpochSeconds();
    std::tm local{};
    localtime_r(&seconds, &local);
    return now + std::chrono::seconds(local.tm_gmtoff);
}

DateTime DateTime::FromEpochSeconds(std::uint64_t seconds) { return Bounded(epoch + (__int128)seconds * second); }
DateTime DateTime::FromEpochMilliseconds(std::uint64_t milliseconds) {
    return Bounded(epoch + (__int128)milliseconds * millisecond);
}
std::int64_t DateTime::ToEpochSeconds() const { return (ticks - epoch) / second; }
std::int64_t DateTime::ToEpochMilliseconds() const { return (ticks - epoch) / millisecond; }

DateTime DateTime::operator+(Duration duration) const { return Bounded((__int128)ticks + duration.count()); }

std::string DateTime::ToText() const {
    auto days = floor<std::chrono::days>(Duration(ticks));
    year_month_day date(yearOne + days);
    hh_mm_ss time(Duration(ticks) - days);
    auto text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", (int)date.year(), (unsigned)date.month(),
                            (unsigned)date.day(), time.hours().count(), time.minutes().count(), time.seconds().count());
    if (auto fraction = time.subseconds().count()) {
        text += fmt::format(".{:07}", fraction);
        text.erase(text.find_last_not_of('0') + 1);
    }
    return ticks ? text + 'Z' : text;
}

namespace {
struct Malformed {};
struct Parser {
    std::string_view rest;

    bool Take(std::string_view anyOf) {
        if (rest.empty() || !anyOf.contains(rest[0])) return false;
        rest.remove_prefix(1);
        return true;
    }
    void Need(std::string_view anyOf) {
        if (!Take(anyOf)) throw Malformed();
    }
    int Number(std::size_t digits, int most) {
        int number = 0;
        auto part = rest.substr(0, digits);
        if (std::ranges::count_if(part, [](char c) { return c >= '0' && c <= '9'; }) != (int)digits) throw Malformed();
        std::from_chars(part.data(), part.data() + digits, number);
        rest.remove_prefix(digits);
        if (number > most) throw Malformed();
        return number;
    }
    std::int64_t Fraction() {  // in ticks; what is finer is dropped
        std::int64_t ticks = 0, unit = second;
        do ticks += Number(1, 9) * (unit /= 10);
        while (!rest.empty() && rest[0] >= '0' && rest[0] <= '9');
        return ticks;
    }
    Duration Zone() {
        if (rest.empty() || Take("Zz")) return {};
        int sign = rest[0] == '-' ? -1 : 1;
        Need("+-");
        Duration offset = hours(Number(2, 23));
        Take(":");
        if (!rest.empty()) offset += minutes(Number(2, 59));
        return sign * offset;
    }
    DateTime Instant() {
        year year(Number(4, 9999));
        Need("-");
        month month(Number(2, 12));
        Need("-");
        year_month_day date = year / month / Number(2, 31);
        if ((int)year == 0 || !date.ok()) throw Malformed();
        Duration time{};
        if (Take("Tt ")) {
            time += hours(Number(2, 23));
            Need(":");
            time += minutes(Number(2, 59));
            if (Take(":")) time += seconds(Number(2, 59));
            if (Take(".,")) time += Duration(Fraction());
        }
        time -= Zone();
        if (!rest.empty()) throw Malformed();
        return DateTime{Duration(sys_days(date) - yearOne).count()} + time;
    }
};
}

DateTime DateTime::FromText(const std::string& text) {
    try {
        return Parser{text}.Instant();
    } catch (Malformed) { throw DataError("expected a date like 2026-03-01T12:00:00Z, found \"" + text + "\""); }
}
