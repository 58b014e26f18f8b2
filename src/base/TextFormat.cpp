#include "TextFormat.h"

#include <charconv>

std::string FormatNumber(double value, int decimals, const NumberFormat& numbers) {
    double unit = std::pow(10, decimals);
    if (double scaled = value * unit; std::abs(scaled) < 1e15) value = std::round(scaled) / unit;  // halves go outwards
    std::string digits = fmt::format("{:.{}f}", std::abs(value), decimals);
    std::size_t whole = std::min(digits.find('.'), digits.size());
    if (decimals > 0) digits.replace(whole, 1, numbers.decimal);
    for (std::size_t at = whole; at > 3;) digits.insert(at -= 3, numbers.group);
    return value < 0 ? "-" + digits : digits;
}

static std::optional<int> ReadNumber(std::string_view digits) {
    int number = 0;
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), number);
    if (digits.empty() || digits[0] == '-' || error != std::errc() || end != digits.end()) return std::nullopt;
    return number;
}

std::optional<std::string> TextParameter::Printed(std::string_view format, const NumberFormat& numbers) const {
    if (auto* text = std::get_if<std::string>(&value)) return *text;
    auto* whole = std::get_if<std::int64_t>(&value);
    double number = whole ? double(*whole) : std::get<double>(value);
    if (format.empty())
        return whole ? std::to_string(*whole) : Replaced(fmt::format("{}", number), ".", numbers.decimal);
    if (format[0] == 'N' || format[0] == 'n') {
        auto decimals = format.size() == 1 ? 2 : ReadNumber(format.substr(1));
        if (decimals && *decimals < 16) return FormatNumber(number, *decimals, numbers);
    } else if (format.find_first_not_of('0') == format.npos && format.size() < 16) {
        long long rounded = std::llround(number);
        return fmt::format("{}{:0{}}", rounded < 0 ? "-" : "", std::abs(rounded), format.size());
    }
    return std::nullopt;
}

std::expected<std::string, std::string> FormatText(std::string_view text, const TextParameters& parameters,
                                                   const NumberFormat& numbers) {
    std::string result;
    while (!text.empty()) {
        std::size_t brace = std::min(text.find_first_of("{}"), text.size());
        result += text.substr(0, brace);
        text.remove_prefix(brace);
        if (text.empty()) break;
        if (text.starts_with("{{") || text.starts_with("}}")) {
            result += text[0];
            text.remove_prefix(2);
            continue;
        }
        std::size_t end = text.find('}');
        if (text[0] == '}' || end == text.npos) return std::unexpected("there is a single brace");
        std::string_view place = text.substr(1, end - 1), format;
        if (auto colon = place.find(':'); colon != place.npos) {
            format = place.substr(colon + 1);
            place = place.substr(0, colon);
        }
        auto index = ReadNumber(place);
        if (!index) return std::unexpected(fmt::format("{{{}}} is no number of a value", place));
        if (std::size_t(*index) >= parameters.size())
            return std::unexpected(fmt::format("there is no value for {{{}}}", *index));
        auto printed = parameters[std::size_t(*index)].Printed(format, numbers);
        if (!printed) return std::unexpected(fmt::format("there is no number format \"{}\"", format));
        result += *printed;
        text.remove_prefix(end + 1);
    }
    return result;
}
