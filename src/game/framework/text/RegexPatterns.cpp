/*
 * Tests whether a whole text has the form of an e-mail address.
 */
#include "RegexPatterns.h"

#include <re2/re2.h>

bool RegexPatterns::MatchesEmailRegex(const std::string& text) {
    constexpr std::size_t longestAddress = 254;
    static const RE2 emailRegex(R"([\p{L}\p{Mn}\p{Nd}\p{Pc}.-]+@)"
                                R"((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.|([\p{L}\p{Mn}\p{Nd}\p{Pc}-]+\.)+))"
                                R"(([a-zA-Z]{2,4}|[0-9]{1,3})\]?)");
    // The size, in bytes, comes first, so a longer text never reaches the pattern.
    return text.size() <= longestAddress && RE2::FullMatch(text, emailRegex);
}
