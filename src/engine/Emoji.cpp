/*
 * Finds emoji in UTF-8 text and the pictures that stand for them. EmojiLength decides where an
 * emoji ends; WithoutEmoji and EmojiPositions walk through a text with it, and step over a single
 * code point wherever it gives 0. FindEmoji turns the code points into names and asks the caller's
 * lookup for them.
 */
#include "Emoji.h"

#include <unicode/uchar.h>

static constexpr char32_t joiner = 0x200D, pictureSign = 0xFE0F, textSign = 0xFE0E, keycap = 0x20E3;

static bool IsSkin(char32_t character) { return character >= 0x1F3FB && character <= 0x1F3FF; }
static bool IsFlagLetter(char32_t character) { return character >= 0x1F1E6 && character <= 0x1F1FF; }
static bool IsTag(char32_t character) { return character >= 0xE0020 && character <= 0xE007F; }

// Those that are pictures by themselves.  Older ones, as a heart or a sun, are signs of a text unless they ask for a
// picture.
static bool IsPicture(char32_t character) {
    constexpr char32_t firstPicture = 0x1F300;  // what comes from there on was made as pictures
    return u_hasBinaryProperty(UChar32(character), character < firstPicture ? UCHAR_EMOJI_PRESENTATION : UCHAR_EMOJI);
}

std::size_t EmojiLength(std::string_view text) {
    std::string_view rest = text;
    auto skipIf = [&](auto isFitting) {
        if (rest.empty()) return false;
        // TakeCodePoint moves its argument on, so it works on a copy, and `rest` stays put when
        // the character does not fit.
        std::string_view after = rest;
        if (!isFitting(TakeCodePoint(after))) return false;
        rest = after;
        return true;
    };
    auto skip = [&](char32_t wanted) { return skipIf([=](char32_t found) { return found == wanted; }); };
    auto length = [&] { return text.size() - rest.size(); };

    char32_t first = text.empty() ? 0 : TakeCodePoint(rest);
    // Flag letters count in pairs: a third one begins another emoji, and a lone one is text.
    if (IsFlagLetter(first)) return skipIf(IsFlagLetter) ? length() : 0;
    if (first < 0x80) {  // a digit on a key
        bool canBeKey = (first >= '0' && first <= '9') || first == '#' || first == '*';
        // The picture sign may be missing but the keycap may not: '1' with both takes 7 bytes, a
        // bare '1' gives 0.
        return canBeKey && (skip(pictureSign), skip(keycap)) ? length() : 0;
    }
    if (first < 0x2000) return 0;
    if (skip(textSign)) return 0;
    // Each round takes one part of a joined emoji. Only the first part has to prove that it is a
    // picture.
    for (bool isPicture = IsPicture(first);; TakeCodePoint(rest)) {
        if (skip(pictureSign) || skipIf(IsSkin)) isPicture = true;
        if (!isPicture) return 0;
        while (skipIf(IsTag)) {}
        // A part after a joiner has to start at 0x2000 or above, which in UTF-8 means a first byte
        // of at least 0xE2. A letter there ends the emoji, with the joiner still counted in its
        // length.
        if (!skip(joiner) || rest.empty() || (unsigned char)rest[0] < 0xE2) return length();
    }
}

const Picture* FindEmoji(std::string_view emoji,
                         const std::function<const Picture*(const std::string& name)>& pictures) {
    if (!pictures) return nullptr;
    std::string whole = "emoji", plain = whole, first;
    while (!emoji.empty()) {
        char32_t part = TakeCodePoint(emoji);
        // Left out of the names, so an emoji finds the same picture with or without this sign.
        if (part == pictureSign) continue;
        std::string code = fmt::format("-{:x}", std::uint32_t(part));
        whole += code;
        if (!IsSkin(part)) plain += code;
        if (first.empty()) first = "emoji" + code;
    }
    // From the most exact to the least: "emoji-1f469-1f3fd-200d-1f373", then
    // "emoji-1f469-200d-1f373", then "emoji-1f469".
    for (const std::string& name : {whole, plain, first})
        if (const Picture* picture = pictures(name)) return picture;
    return nullptr;
}

std::string WithoutEmoji(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        std::size_t length = EmojiLength(text);
        if (length == 0) {
            std::string_view rest = text;
            TakeCodePoint(rest);
            length = text.size() - rest.size();
            result += text.substr(0, length);
        }
        text.remove_prefix(length);
    }
    return result;
}

std::map<std::size_t, std::size_t> EmojiPositions(std::string_view text) {
    std::map<std::size_t, std::size_t> positions;
    for (std::string_view rest = text; !rest.empty();) {
        std::size_t length = EmojiLength(rest);
        if (length > 0) positions[text.size() - rest.size()] = length;
        // Text that is no emoji has to be stepped over too, or the loop would not end. The cast
        // gives both branches the type void.
        length > 0 ? rest.remove_prefix(length) : void(TakeCodePoint(rest));
    }
    return positions;
}
