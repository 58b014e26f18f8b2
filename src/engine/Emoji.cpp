#include "Emoji.h"

static constexpr char32_t joiner = 0x200D, pictureSign = 0xFE0F, textSign = 0xFE0E, keycap = 0x20E3;

namespace {
struct Range {
    char32_t first, last;
};
}

static bool IsIn(std::span<const Range> ranges, char32_t character) {
    return std::ranges::any_of(ranges,
                               [&](auto& range) { return character >= range.first && character <= range.last; });
}

static bool IsSkin(char32_t character) { return character >= 0x1F3FB && character <= 0x1F3FF; }
static bool IsFlagLetter(char32_t character) { return character >= 0x1F1E6 && character <= 0x1F1FF; }
static bool IsTag(char32_t character) { return character >= 0xE0020 && character <= 0xE007F; }

// Those that are pictures by themselves.  Others, as a heart or a sun, are signs of a text unless they ask for a
// picture.
static bool IsPicture(char32_t character) {
    static constexpr Range pictures[] = {
        {0x231A, 0x231B},   {0x23E9, 0x23EC},   {0x23F0, 0x23F0},   {0x23F3, 0x23F3},   {0x25FD, 0x25FE},
        {0x2614, 0x2615},   {0x2648, 0x2653},   {0x267F, 0x267F},   {0x2693, 0x2693},   {0x26A1, 0x26A1},
        {0x26AA, 0x26AB},   {0x26BD, 0x26BE},   {0x26C4, 0x26C5},   {0x26CE, 0x26CE},   {0x26D4, 0x26D4},
        {0x26EA, 0x26EA},   {0x26F2, 0x26F3},   {0x26F5, 0x26F5},   {0x26FA, 0x26FA},   {0x26FD, 0x26FD},
        {0x2705, 0x2705},   {0x270A, 0x270B},   {0x2728, 0x2728},   {0x274C, 0x274C},   {0x274E, 0x274E},
        {0x2753, 0x2755},   {0x2757, 0x2757},   {0x2795, 0x2797},   {0x27B0, 0x27B0},   {0x27BF, 0x27BF},
        {0x2B1B, 0x2B1C},   {0x2B50, 0x2B50},   {0x2B55, 0x2B55},   {0x1F004, 0x1F004}, {0x1F0CF, 0x1F0CF},
        {0x1F18E, 0x1F18E}, {0x1F191, 0x1F19A}, {0x1F201, 0x1F201}, {0x1F21A, 0x1F21A}, {0x1F22F, 0x1F22F},
        {0x1F232, 0x1F236}, {0x1F238, 0x1F23A}, {0x1F250, 0x1F251}, {0x1F300, 0x1F64F}, {0x1F680, 0x1F6FF},
        {0x1F7E0, 0x1F7EB}, {0x1F7F0, 0x1F7F0}, {0x1F90C, 0x1F9FF}, {0x1FA70, 0x1FAFF}};
    return character >= pictures[0].first && IsIn(pictures, character);
}

std::size_t EmojiLength(std::string_view text) {
    std::string_view rest = text;
    auto skipIf = [&](auto isFitting) {
        if (rest.empty()) return false;
        std::string_view after = rest;
        if (!isFitting(TakeCodePoint(after))) return false;
        rest = after;
        return true;
    };
    auto skip = [&](char32_t wanted) { return skipIf([=](char32_t found) { return found == wanted; }); };
    auto length = [&] { return text.size() - rest.size(); };

    char32_t first = text.empty() ? 0 : TakeCodePoint(rest);
    if (IsFlagLetter(first)) return skipIf(IsFlagLetter) ? length() : 0;
    if (first < 0x80) {  // a digit on a key
        bool canBeKey = (first >= '0' && first <= '9') || first == '#' || first == '*';
        return canBeKey && (skip(pictureSign), skip(keycap)) ? length() : 0;
    }
    if (first < 0x2000) return 0;
    if (skip(textSign)) return 0;
    for (bool isPicture = IsPicture(first);; TakeCodePoint(rest)) {
        if (skip(pictureSign) || skipIf(IsSkin)) isPicture = true;
        if (!isPicture) return 0;
        while (skipIf(IsTag)) {}
        if (!skip(joiner) || rest.empty() || (unsigned char)rest[0] < 0xE2) return length();
    }
}

const Picture* FindEmoji(std::string_view emoji,
                         const std::function<const Picture*(const std::string& name)>& pictures) {
    if (!pictures) return nullptr;
    std::string whole = "emoji", plain = whole, first;
    while (!emoji.empty()) {
        char32_t part = TakeCodePoint(emoji);
        if (part == pictureSign) continue;
        std::string code = fmt::format("-{:x}", std::uint32_t(part));
        whole += code;
        if (!IsSkin(part)) plain += code;
        if (first.empty()) first = "emoji" + code;
    }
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
        length > 0 ? rest.remove_prefix(length) : void(TakeCodePoint(rest));
    }
    return positions;
}
