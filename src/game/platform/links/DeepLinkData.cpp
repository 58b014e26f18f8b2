/*
 * Splits a link's query into decoded parameters, keeping the raw text.
 */
#include "DeepLinkData.h"

#include <charconv>

static std::string Decoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        const char* digits = text.data() + i + 1;
        // Both digits must be hexadecimal: "%41" becomes "A", while "%4G" stays as written.
        const bool isEscape =
            text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2;
        decoded += isEscape ? char(code) : text[i] == '+' ? ' ' : text[i];
        if (isEscape) i += 2;
    }
    return decoded;
}

DeepLinkData DeepLinkData::ParseUri(std::string text) {
    const std::size_t query = text.find('?'), end = text.find('#');
    DeepLinkData link = {.RawString = std::move(text)};
    const std::string_view raw = link.RawString;
    // The query must begin before any '#'; a missing '?' gives npos, which fails the same test.
    if (raw.size() > longest || !raw.substr(0, query).contains("://") || query >= end) return link;
    // Splitting comes before decoding, so an escaped "%26" stays inside its value.
    for (const std::string& pair : Split(raw.substr(query + 1, end - query - 1), "&")) {
        const std::size_t equals = pair.find('=');
        const std::string name = ToLower(Decoded(std::string_view(pair).substr(0, equals)));
        // The first of several equal names wins: "a=1&A=2" keeps "1". Pairs without '=' are
        // dropped.
        if (!name.empty() && equals != std::string::npos)
            link.Parameters.try_emplace(name, Decoded(std::string_view(pair).substr(equals + 1)));
    }
    return link;
}

std::string DeepLinkData::Get(const std::string& name) const {
    auto found = Parameters.find(ToLower(name));
    return found == Parameters.end() ? "" : found->second;
}
