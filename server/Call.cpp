/*
 * Supplies the lookups behind Call's templates. The body is parsed at its first use and kept,
 * while a query value is searched for in Url each time. What is absent comes back as a null Json,
 * which Convert turns into the caller's default and the one-argument Member refuses.
 */
#include "Call.h"

#include <charconv>

std::string Call::Header(const std::string& name) const {
    auto found = Headers.find(name);
    return found == Headers.end() ? "" : found->second;
}

const Json& Call::JsonBody() const {
    try {
        if (!parsedBody) parsedBody.emplace(ParseJson(Body));
    } catch (const DataError& error) { throw Refusal{400, error.what()}; }
    // A body of just null parses well, but Convert would take it for an absent value and hand out
    // a default record.
    if (parsedBody->is_null()) throw Refusal{422, "the body is null"};
    return *parsedBody;
}

Json Call::MemberValue(const std::string& name) const {
    const Json& body = JsonBody();
    if (!body.is_object()) throw Refusal{422, "the body is no object"};
    return body.contains(name) ? body[name] : Json();
}

Json Call::QueryValue(const std::string& name) const {
    std::size_t mark = Url.find('?');
    if (mark == std::string::npos) return nullptr;
    // The first match wins: "?a=1&a=2" gives "1" for a. "?a=" gives an empty text, but "?a" gives
    // null.
    for (const std::string& pair : Split(Url.substr(mark + 1), "&"))
        if (pair.starts_with(name + "=")) return Unescaped(pair.substr(name.size() + 1));
    return nullptr;
}

static std::string UnescapedBytes(std::string_view text) {
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = text[i];
        if (byte == '%') {
            // Near the end of the text this view is shorter than two characters, so "%4" and a
            // last "%" fail the count below.
            std::string_view digits = text.substr(i + 1, 2);
            if (std::from_chars(digits.begin(), digits.end(), byte, 16).ptr - digits.begin() != 2)
                throw Refusal{400, "a % without two hexadecimal digits"};
            i += 2;
        }
        bytes += char(byte);
    }
    return bytes;
}

std::string Unescaped(std::string_view text) {
    std::string bytes = UnescapedBytes(text), result;
    for (std::string_view rest = bytes; !rest.empty();) {
        std::string_view before = rest;
        char32_t codePoint = TakeCodePoint(rest);
        // One byte taken means that its own value is the code point.
        bool isSingleByte = before.size() - rest.size() == 1;
        AddCodePoint(result, isSingleByte ? (unsigned char)before[0] : codePoint);
    }
    return result;
}
