#pragma once
// Texts are UTF-8.  Where a limit or a peer counts characters, it counts UTF-16 units.
#include "Fields.h"

#include <string>
#include <string_view>
#include <vector>

char32_t
TakeCodePoint(std::string_view& text);  // off the front of a text that is not empty; U+FFFD for a byte that is no UTF-8
void AddCodePoint(std::string& text, char32_t codePoint);
std::string ValidUtf8(std::string_view text);  // with U+FFFD for each byte that is no UTF-8
std::size_t Utf16Length(std::string_view text);
std::string Utf16Prefix(std::string_view text, std::size_t length);  // at most so long, never half a character

std::string ToLower(std::string_view text);  // these three know the letters of ASCII only
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

std::string Trimmed(std::string_view text);  // without white space around it
std::vector<std::string> Split(std::string_view text,
                               std::string_view separator);  // "a,,b" has three parts, "" has one
std::string Replaced(std::string text, std::string_view old, std::string_view with);
std::string ToHex(std::string_view bytes);  // lower case, two digits a byte

inline const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }  // as log lines and records spell it

// fmt::format("{}", value) for enums by their names, and for dates and the like.
template<class T>
concept PrintsAsKey = TextType<T> || requires(T value) { NamesOf(value); };
template<PrintsAsKey T> struct fmt::formatter<T> : fmt::formatter<std::string> {
    template<class Context> auto format(const T& value, Context& context) const {
        return fmt::formatter<std::string>::format(KeyText(&value, fieldType<T>), context);
    }
};
