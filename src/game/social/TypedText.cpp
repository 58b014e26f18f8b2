#include "TypedText.h"

#include "base/Text.h"
#include "engine/Emoji.h"

// Names and descriptions are counted in 16-bit units, messages in bytes, as the server does.
static bool HasGoodLength(const std::string& text, TypedText::Kind kind) {
    constexpr std::size_t longestName = 24, longestDescription = 250, longestMessage = 500;
    if (kind == TypedText::Kind::Message) return !text.empty() && text.size() <= longestMessage;
    return !text.empty() && Utf16Length(text) <= (kind == TypedText::Kind::Name ? longestName : longestDescription);
}

TypedText::Result TypedText::Check(const std::string& typed, Kind kind) const {
    std::string text = Replaced(Replaced(typed, "\r", ""), "\n", " ");
    if (kind == Kind::Name) text = WithoutEmoji(text);
    text = Trimmed(text);
    if (!HasGoodLength(text, kind)) return {Verdict::WrongLength, text};
    return {isRude(text, kind) ? Verdict::Rude : Verdict::Accepted, text};
}
