#pragma once
// Name: a text that is met again and again (the id of a template, a colour), kept once and compared as a number.
// Names may be made and read on any thread.
#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

class Name {
public:
    Name() = default;  // ""
    Name(std::string_view text);
    Name(const std::string& text) : Name(std::string_view(text)) {}
    Name(const char* text) : Name(std::string_view(text)) {}

    const std::string& ToText() const;
    static Name FromText(const std::string& text) { return text; }

    bool empty() const { return number == 0; }
    bool operator==(const Name&) const = default;
    bool operator==(std::string_view text) const { return ToText() == text; }
    bool operator==(const char* text) const { return ToText() == text; }

    std::uint32_t Number() const { return number; }  // differs from run to run: nothing may be ordered or stored by it
    static Name FromNumber(std::uint32_t number);

private:
    std::uint32_t number = 0;
};

template<> struct std::hash<Name> {
    std::size_t operator()(Name name) const { return name.Number(); }
};
