#include "TimeSpan.h"

#include <regex>

TimeSpan TimeSpan::FromText(const std::string& text) {
    static const std::regex form(R"((-?)(?:(\d{1,7})\.)?([01]\d|2[0-3]):([0-5]\d):([0-5]\d)(?:\.(\d{1,7}))?)");
    std::smatch parts;
    if (text.size() > 32 || !std::regex_match(text, parts, form))
        throw DataError("expected a time span like 1.02:30:00");
    auto number = [&](int part) { return parts[part].matched ? std::stoll(parts[part]) : 0; };
    Duration fraction(std::stoll((parts[6].str() + "0000000").substr(0, 7)));
    Duration duration = 24h * number(2) + 1h * number(3) + 1min * number(4) + 1s * number(5) + fraction;
    return {parts[1] == "-" ? -duration : duration};
}

std::string TimeSpan::ToText() const {
    Duration size = std::chrono::abs(duration);
    return fmt::format("{}{}{:02}:{:02}:{:02}{}", duration < 0s ? "-" : "",
                       size >= 24h ? fmt::format("{}.", size / 24h) : "", size / 1h % 24, size / 1min % 60,
                       size / 1s % 60, size % 1s > 0s ? fmt::format(".{:07}", (size % 1s).count()) : "");
}
