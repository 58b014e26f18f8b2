#include "TypedText.h"

#include "base/Text.h"
#include "engine/Emoji.h"

#include <unicode/uchar.h>

// Names and descriptions are counted in 16-bit units, messages in bytes, as the server does.
static bool HasGoodLength(const std::string& text, TypedText::Kind kind) {
    constexpr std::size_t longestName = 24, longestDescription = 250, longestMessage = 500;
    if (kind == TypedText::Kind::Message) return !text.empty() && text.size() <= longestMessage;
    return !text.empty()
           && Utf16Length(text) <= (kind == TypedText::Kind::Description ? longestDescription : longestName);
}

// A tower of accents would stand over the neighbours' rows on every board.  Thai and Hindi need two on a letter.
static bool HasSignsOrTowers(std::string_view text) {
    constexpr int mostMarks = 2;
    int marks = 0;
    while (!text.empty()) {
        const auto type = u_charType(UChar32(TakeCodePoint(text)));
        if (type == U_MODIFIER_SYMBOL || type == U_OTHER_SYMBOL) return true;
        marks = type == U_NON_SPACING_MARK || type == U_ENCLOSING_MARK ? marks + 1 : 0;
        if (marks > mostMarks) return true;
    }
    return false;
}

TypedText::Result TypedText::Check(const std::string& typed, Kind kind) const {
    std::string text = Replaced(Replaced(typed, "\r", ""), "\n", " ");
    if (kind == Kind::ClanName) text = WithoutEmoji(text);
    text = Trimmed(text);
    if (!HasGoodLength(text, kind)) return {Verdict::WrongLength, text};
    const bool isRefused = isRude(text, kind) || (kind == Kind::PlayerName && HasSignsOrTowers(text));
    return {isRefused ? Verdict::Rude : Verdict::Accepted, text};
}
