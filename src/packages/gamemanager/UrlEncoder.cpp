/*
 * Percent-encodes text and decodes it, and gathers names and values into a query that is put
 * behind an address. Values are encoded when the collection is written out; names go in unchanged.
 */
#include "UrlEncoder.h"

#include <charconv>

static bool IsPlain(char32_t c) {
    // '-', '.' and '_' are not in the set, so "a-b" becomes "a%2Db". The limit of 0x80 comes
    // before the cast, which would otherwise turn U+0121 into '!'.
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9')
           || (c < 0x80 && std::string_view("!'()*~").contains((char)c));
}

std::string UrlEncode(std::string_view input) {
    std::string text;
    while (!input.empty()) {
        std::string_view rest = input;
        char32_t c = TakeCodePoint(rest);
        if (IsPlain(c))
            text += (char)c;
        else if (c <= 0xFF)
            text += fmt::format("%{:02X}", (unsigned)c);
        else
            for (unsigned char byte : input.substr(0, input.size() - rest.size())) text += fmt::format("%{:02X}", byte);
        input = rest;
    }
    return text;
}

std::string UrlDecode(std::string_view input) {
    std::string text;
    for (std::size_t i = 0; i < input.size(); ++i) {
        if (input[i] != '%') {
            text += input[i];
            continue;
        }
        // "ab%4" gives "ab", without an error.
        if (i + 2 >= input.size()) break;  // cut off
        unsigned code = 0;
        auto end = input.data() + i + 3;
        // Both characters must be hex digits: in "%4G" the parser stops one short of end, and that
        // throws.
        if (std::from_chars(input.data() + i + 1, end, code, 16).ptr != end) throw DataError("no escaped text");
        AddCodePoint(text, code);
        i += 2;
    }
    return text;
}

HttpQueryStringCollection& HttpQueryStringCollection::Add(const std::string& name, const std::string& value) {
    // A repeated name keeps its first place, and the joining comma is encoded with the value: 1
    // and 2 under "a" give "a=1%2C2".
    auto found = std::ranges::find(values, name, &std::pair<std::string, std::string>::first);
    if (found == values.end())
        values.emplace_back(name, value);
    else
        found->second += "," + value;
    return *this;
}

std::string HttpQueryStringCollection::ToText() const {
    std::string text;
    for (auto& [name, value] : values) text += (text.empty() ? "" : "&") + name + "=" + UrlEncode(value);
    return text;
}

std::string WithQuery(const std::string& url, const HttpQueryStringCollection& query) {
    const std::string text = query.ToText();
    if (text.empty()) return url;
    return url + (url.contains('?') ? "&" : "?") + text;
}
