#pragma once
#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A globally unique id.  As text, also in JSON, it is "3f2504e0-4f89-41d3-9a0c-0305e82c3301".
struct Guid {
    std::array<std::uint8_t, 16> bytes = {};  // in the order of the text

    static Guid New();  // random (version 4), from the system's secure source
    // 32 hexadecimal digits in either case, with or without the four hyphens, bare or in braces or parentheses.
    static std::optional<Guid> TryParse(std::string_view text);
    static Guid FromText(const std::string& text);  // the same; throws DataError
    std::string ToText() const;

    auto operator<=>(const Guid&) const = default;
};
