/*
 * Checks what was typed field by field, the name by its length and the two addresses by a pattern
 * and against each other; the ticks aren't looked at here.
 */
#include "GiveawayEntry.h"

#include "game/framework/text/RegexPatterns.h"

static constexpr std::size_t tooLongName = 100;  // in UTF-16 units

// How the server counts: letters beyond U+FFFF are two.
static std::size_t CountUtf16(std::string_view text) {
    std::size_t count = 0;
    // Continuation bytes (10xxxxxx) add nothing, lead bytes from 0xF0 add two, others one: "é" (C3
    // A9) gives 1, a letter of four bytes 2.
    for (unsigned char c : text) count += (c & 0xC0) == 0x80 ? 0 : c >= 0xF0 ? 2 : 1;
    return count;
}

bool GiveawayEntry::IsValid(InputFieldType field) const {
    const std::string& text = Text(field);
    switch (field) {
    case InputFieldType::Name: return text.find_first_not_of(" \t\n") != text.npos && CountUtf16(text) < tooLongName;
    case InputFieldType::Email: return RegexPatterns::MatchesEmailRegex(text);
    case InputFieldType::EmailConfirmation:
        return EqualsIgnoringCase(text, Text(InputFieldType::Email)) && RegexPatterns::MatchesEmailRegex(text);
    }
    return false;
}

std::optional<InputFieldType> GiveawayEntry::FirstInvalidField() const {
    for (InputFieldType field : fields)
        if (!IsValid(field)) return field;
    return std::nullopt;
}
