#pragma once
// Texts with places for values: "{0} of {1}", "{0}:{1:00}", "{0:N0} coins".  Doubled braces stand for themselves.
// "{0,3}" pads with spaces on the left to three characters, "{0,-3}" on the right.
#include "Fields.h"

#include <expected>
#include <string>
#include <variant>
#include <vector>

struct NumberFormat {  // of a language
    std::string group = ",", decimal = ".";
};

class TextParameter {
public:
    TextParameter() = default;
    template<class T> TextParameter(const T& given) {
        if constexpr (__is_floating_point(T))
            value = double(given);
        else if constexpr (__is_integral(T))
            value = std::int64_t(given);
        else
            value = std::string(given);
    }

    // "00", "D2": at least two digits.  "0.0", "F1": one decimal.  "N0", "N2": in groups, with that many decimals.
    // "P0": as a percentage.  Nothing when there is no such format.
    std::optional<std::string> Printed(std::string_view format, const NumberFormat& numbers = {}) const;
    std::string ToText() const { return *Printed({}); }
    static TextParameter FromText(const std::string& text) { return text; }
    bool operator==(const TextParameter&) const = default;

private:
    std::variant<std::string, std::int64_t, double> value;  // a text ignores its format
};
using TextParameters = std::vector<TextParameter>;

// The text with its places filled; or what is wrong with it, as when there are fewer values than places.
std::expected<std::string, std::string> FormatText(std::string_view text, const TextParameters& parameters,
                                                   const NumberFormat& numbers = {});

std::string FormatNumber(double value, int decimals, const NumberFormat& numbers);  // in groups of three digits
