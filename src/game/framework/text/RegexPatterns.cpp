#include "RegexPatterns.h"

#include <regex>

bool RegexPatterns::MatchesEmailRegex(const std::string& text) {
    constexpr std::size_t longestAddress = 254;  // matching takes stack for each letter
    static const std::regex emailRegex(
        R"(([\w.-]+)@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.)|(([\w-]+\.)+))([a-zA-Z]{2,4}|[0-9]{1,3})(\]?))");
    return text.size() <= longestAddress && std::regex_match(text, emailRegex);
}
