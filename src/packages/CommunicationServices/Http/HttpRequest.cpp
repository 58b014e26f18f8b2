#include "HttpRequest.h"

static char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }

bool IgnoreCase::operator()(std::string_view a, std::string_view b) const {
    return std::ranges::lexicographical_compare(a, b, {}, Lower, Lower);
}

std::string HttpRequest::ToText() const {
    std::string text = fmt::format("{} {}\nTimeout: {} seconds\n", Method, Url, TimeoutSeconds);
    for (auto& [name, value] : Headers) text += name + ": " + value + "\n";
    if (!Middlewares.empty()) text += "\nMiddleware:\n";
    for (auto& name : Middlewares) text += name + "\n";
    if (!Body.empty()) text.append(LoggedBody()) += "\n";
    return MaskSecrets(text);
}

// ---- Secrets ----

namespace {
struct Range {
    std::size_t begin, end;
};
}

static bool IsNamePart(char c) { return std::isalnum((unsigned char)c) || c == '-' || c == '_'; }

static std::size_t Skip(std::string_view text, std::size_t at, std::string_view what) {
    return std::min(text.find_first_not_of(what, at), text.size());
}

// The first quote that is escaped no deeper than the one that opened the value.  JSON also stands inside JSON texts.
static std::size_t ClosingQuote(std::string_view text, std::size_t at, std::size_t depth) {
    for (std::size_t slashes = 0; at < text.size(); ++at)
        if (text[at] == '\\')
            ++slashes;
        else if (text[at] == '"' && slashes % (2 * depth + 2) <= depth)  // the rest are backslashes of the value
            return at - slashes % (2 * depth + 2);
        else
            slashes = 0;
    return at;
}

// The bracket that closes the list or object whose content begins at `at`.
static std::size_t ClosingBracket(std::string_view text, std::size_t at, std::size_t depth) {
    for (int open = 1; at < text.size(); ++at)
        if (text[at] == '"')
            at = Skip(text, ClosingQuote(text, at + 1, depth), "\\");
        else if (text[at] == '[' || text[at] == '{')
            ++open;
        else if ((text[at] == ']' || text[at] == '}') && --open == 0)
            return at;
    return text.size();
}

// A JSON value without quotes.  A password may be a number, or stand in a file that is malformed.
static Range BareValueAt(std::string_view text, std::size_t begin) {
    std::size_t end = std::min(text.find_first_of(",}] \t\r\n\\", begin), text.size());
    std::string_view value = text.substr(begin, end - begin);
    return {begin, value == "null" || value == "true" || value == "false" ? begin : end};
}

// Where the value lies that belongs to a name ending at `at`: name": "value",  name: value,  name=value&
static Range ValueAfter(std::string_view text, std::size_t at) {
    std::size_t quote = Skip(text, at, "\\");
    bool isJson = quote < text.size() && text[quote] == '"';
    std::size_t separator = Skip(text, isJson ? quote + 1 : at, " ");
    if (separator == text.size() || (text[separator] != ':' && text[separator] != '=')) return {at, at};
    std::size_t begin = Skip(text, separator + 1, " \t");
    if (isJson) {
        begin = Skip(text, begin, " \t\r\n");
        if (begin < text.size() && (text[begin] == '[' || text[begin] == '{'))
            return {begin + 1, ClosingBracket(text, begin + 1, quote - at)};
        std::size_t open = Skip(text, begin, "\\");
        if (open == text.size() || text[open] != '"') return BareValueAt(text, begin);
        return {open + 1, ClosingQuote(text, open + 1, open - begin)};
    }
    std::size_t end = std::min(text.find_first_of(text[separator] == ':' ? "\r\n" : "&# \r\n\"", begin), text.size());
    end = text.substr(0, end).find_last_not_of(' ') + 1;
    for (std::string_view scheme : {"Bearer ", "Basic "})  // these stay readable
        if (begin + scheme.size() < end && text.substr(begin).starts_with(scheme)) begin += scheme.size();
    return {begin, end};
}

std::string MaskSecrets(std::string_view text) {
    static constexpr std::string_view words[] = {"authorization", "token", "secret", "password", "cookie"};
    std::string masked;
    std::size_t done = 0;
    for (std::size_t at = 0; at < text.size(); ++at)
        for (std::string_view word : words) {
            if (Lower(text[at]) != word[0] || !std::ranges::equal(text.substr(at, word.size()), word, {}, Lower))
                continue;
            while (at < text.size() && IsNamePart(text[at])) ++at;
            auto [begin, end] = ValueAfter(text, at);
            if (begin < end) {
                masked.append(text, done, begin - done) += "***";
                done = at = end;
            }
            break;
        }
    return masked.append(text, done);
}
