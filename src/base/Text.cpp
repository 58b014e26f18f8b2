#include "Text.h"

#include <algorithm>

char32_t TakeCodePoint(std::string_view& text) {
    unsigned char first = text[0];
    std::size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    char32_t codePoint = length == 1 ? first : first & (0x7F >> length);
    bool isValid = first < 0x80 || (first >= 0xC0 && first < 0xF8 && text.size() >= length);
    for (std::size_t i = 1; i < length && isValid; ++i) {
        isValid = (text[i] & 0xC0) == 0x80;
        codePoint = codePoint << 6 | (text[i] & 0x3F);
    }
    static constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    bool isSurrogate = codePoint >= 0xD800 && codePoint < 0xE000;
    if (codePoint < least[length] || codePoint > 0x10FFFF || isSurrogate) isValid = false;
    text.remove_prefix(isValid ? length : 1);
    return isValid ? codePoint : 0xFFFD;
}

void AddCodePoint(std::string& text, char32_t codePoint) {
    auto add = [&](int shift) { text += char(0x80 | (codePoint >> shift & 0x3F)); };
    if (codePoint < 0x80)
        text += char(codePoint);
    else if (codePoint < 0x800)
        text += char(0xC0 | codePoint >> 6), add(0);
    else if (codePoint < 0x10000)
        text += char(0xE0 | codePoint >> 12), add(6), add(0);
    else
        text += char(0xF0 | codePoint >> 18), add(12), add(6), add(0);
}

std::string ValidUtf8(std::string_view text) {
    std::string valid;
    while (!text.empty()) AddCodePoint(valid, TakeCodePoint(text));
    return valid;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    while (!text.empty()) length += TakeCodePoint(text) > 0xFFFF ? 2 : 1;
    return length;
}

std::string Utf16Prefix(std::string_view text, std::size_t length) {
    auto rest = text;
    while (!rest.empty()) {
        auto after = rest;
        std::size_t units = TakeCodePoint(after) > 0xFFFF ? 2 : 1;
        if (units > length) break;
        length -= units;
        rest = after;
    }
    return std::string(text.substr(0, text.size() - rest.size()));
}

static char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }
static char Upper(char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; }

std::string ToLower(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), Lower);
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    std::ranges::transform(upper, upper.begin(), Upper);
    return upper;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return std::ranges::equal(a, b, {}, Lower, Lower); }

std::string Trimmed(std::string_view text) {
    static constexpr auto blanks = " \t\r\n\v\f";
    auto first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return std::string(text.substr(first, text.find_last_not_of(blanks) + 1 - first));
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size()))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

std::string Replaced(std::string text, std::string_view old, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(old, at)) != text.npos; at += with.size())
        text.replace(at, old.size(), with);
    return text;
}

std::string ToHex(std::string_view bytes) {
    std::string text;
    for (unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
    return text;
}
