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

static constexpr int mostDigits = 15, widestPlace = 1000;

static std::string WithLeadingZeros(std::string number, std::size_t digits) {
    std::size_t first = number.starts_with('-'),
                end = std::min(number.find_first_not_of("0123456789", first), number.size());
    if (end - first < digits) number.insert(first, digits - (end - first), '0');
    return number;
}

// "00", "0.0"
static std::optional<std::string> PrintByPattern(double number, std::string_view pattern, const NumberFormat& numbers) {
    std::size_t point = std::min(pattern.find('.'), pattern.size());
    std::string_view before = pattern.substr(0, point), after = pattern.substr(std::min(point + 1, pattern.size()));
    for (std::string_view zeros : {before, after})
        if (zeros.find_first_not_of('0') != zeros.npos || zeros.size() > mostDigits) return std::nullopt;
    return WithLeadingZeros(FormatNumber(number, int(after.size()), {"", numbers.decimal}), before.size());
}

std::optional<std::string> TextParameter::Printed(std::string_view format, const NumberFormat& numbers) const {
    if (auto* text = std::get_if<std::string>(&value)) return *text;
    auto* whole = std::get_if<std::int64_t>(&value);
    double number = whole ? double(*whole) : std::get<double>(value);
    if (format.empty())
        return whole ? std::to_string(*whole) : Replaced(fmt::format("{}", number), ".", numbers.decimal);
    if (format[0] == '0') return PrintByPattern(number, format, numbers);

    char letter = ToUpper(format)[0];
    auto digits = format.size() > 1 ? ReadNumber(format.substr(1)) : letter == 'D' ? 1 : 2;
    if (!digits || *digits > mostDigits) return std::nullopt;
    switch (letter) {
    case 'N': return FormatNumber(number, *digits, numbers);
    case 'F': return FormatNumber(number, *digits, {"", numbers.decimal});
    case 'P': return FormatNumber(number * 100, *digits, numbers) + "%";
    case 'D':
        return whole ? std::optional(WithLeadingZeros(std::to_string(*whole), std::size_t(*digits))) : std::nullopt;
    default: return std::nullopt;
    }
}

// Cuts the separator and what follows it off the text.
static std::optional<std::string_view> CutOff(std::string_view& text, char separator) {
    std::size_t at = text.find(separator);
    if (at == text.npos) return std::nullopt;
    return std::exchange(text, text.substr(0, at)).substr(at + 1);
}

// What stands between the braces: "index,width:format".
static std::expected<std::string, std::string> FillPlace(std::string_view place, const TextParameters& parameters,
                                                         const NumberFormat& numbers) {
    std::string_view format = CutOff(place, ':').value_or(""), alignment = CutOff(place, ',').value_or("0");
    bool padsRight = alignment.starts_with('-');
    auto index = ReadNumber(place), width = ReadNumber(alignment.substr(padsRight));
    if (!index) return std::unexpected(fmt::format("{{{}}} is no number of a value", place));
    if (!width || *width > widestPlace) return std::unexpected(fmt::format("\"{}\" is no width", alignment));
    if (std::size_t(*index) >= parameters.size())
        return std::unexpected(fmt::format("there is no value for {{{}}}", *index));
    auto printed = parameters[std::size_t(*index)].Printed(format, numbers);
    if (!printed) return std::unexpected(fmt::format("there is no number format \"{}\"", format));
    std::string padding(std::size_t(std::max(0, *width - int(Utf16Length(*printed)))), ' ');
    return padsRight ? *printed + padding : padding + *printed;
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
        auto filled = FillPlace(text.substr(1, end - 1), parameters, numbers);
        if (!filled) return filled;
        result += *filled;
        text.remove_prefix(end + 1);
    }
    return result;
}
