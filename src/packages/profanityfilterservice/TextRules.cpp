/*
 * Finds domain names, phone numbers, long runs of capitals and long runs of punctuation, each as a
 * byte span of the text it was given. The first two collect successive RE2 matches; the other two
 * walk the code points, with one test for what counts and another for what ends a run.
 */
#include "TextRules.h"

#include <re2/re2.h>
#include <unicode/uchar.h>

// A name has up to 24 characters: it may be all capitals.
static constexpr int mostCapitals = 30, mostPunctuation = 12;

static std::vector<TextSpan> FindAll(const RE2& pattern, const std::string& text) {
    std::vector<TextSpan> found;
    re2::StringPiece match;
    for (std::size_t from = 0; pattern.Match(text, from, text.size(), RE2::UNANCHORED, &match, 1);) {
        const std::size_t begin = match.data() - text.data();
        found.push_back({begin, begin + match.size()});
        // Goes on behind the match, but by one byte at least, or an empty match would be found
        // forever.
        from = std::max(begin + match.size(), begin + 1);
        if (from > text.size()) break;
    }
    return found;
}

std::vector<TextSpan> FindDomainNames(const std::string& folded) {
    static const RE2 domains(
        R"((https?://|\bwww\.)[^\s]+|\b[a-z0-9-]+\.(com|net|org|info|biz|xyz|io|gg|ly)\b(/[^\s]*)?)");
    return FindAll(domains, folded);
}

// Amounts and dates have fewer digits, or commas and colons between them.
std::vector<TextSpan> FindPhoneNumbers(const std::string& folded) {
    static const RE2 numbers(R"(\d([ ()/\-]{0,3}\d){8,}|\d([ ()./\-]{0,3}\d){9,}|\b\d{3}-\d{4}\b)");
    return FindAll(numbers, folded);
}

// Runs of characters that count, which others that end no run may interrupt.
template<class Counts, class Ends>
static std::vector<TextSpan> FindRuns(std::string_view text, int most, Counts counts, Ends ends) {
    std::vector<TextSpan> found;
    TextSpan run{};
    int count = 0;
    auto close = [&] {
        if (count > most) found.push_back(run);
        count = 0;
    };
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t begin = text.size() - rest.size();
        const char32_t character = TakeCodePoint(rest);
        if (counts(character)) {
            if (count++ == 0) run.begin = begin;
            run.end = text.size() - rest.size();
        } else if (ends(character)) {
            close();
        }
    }
    close();
    return found;
}

// Capitals are counted first, so only other letters end a run. Blanks and digits neither count nor
// end it: "AB 12 CD" counts four, in one run of eight bytes.
std::vector<TextSpan> FindShouting(std::string_view text) { return FindRuns(text, mostCapitals, u_isupper, u_isalpha); }

std::vector<TextSpan> FindPunctuation(std::string_view text) {
    // Whatever is not punctuation ends the run, so 13 marks must follow each other directly.
    return FindRuns(text, mostPunctuation, u_ispunct, [](char32_t) { return true; });
}
