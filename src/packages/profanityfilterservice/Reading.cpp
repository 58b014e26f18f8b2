/*
 * Turns a text into readings in which differently written words look alike, and records for each
 * byte where it came from. ReadFolded applies ICU's NFKC case folding; LetterVariations::Apply
 * works on that result and hands its origins on, so spans found in either reading map back to the
 * same source text. Both end with one extra origin, which a span that reaches the end of the text
 * needs.
 */
#include "Reading.h"

#include <unicode/bytestream.h>
#include <unicode/edits.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>

static const icu::Normalizer2& Rules(const icu::Normalizer2* (*get)(UErrorCode&)) {
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2* rules = get(error);
    if (!rules) throw std::runtime_error("the rules for composed characters are not installed");
    return *rules;
}

// All bytes of the piece get the same origin. The resize fills only the new entries, which keeps
// the origins as long as the text until the end entry is pushed.
static void Add(Reading& reading, std::string_view piece, std::uint32_t origin) {
    reading.text += piece;
    reading.origins.resize(reading.text.size(), origin);
}

Reading ReadFolded(std::string_view text) {
    static const icu::Normalizer2& folding = Rules(&icu::Normalizer2::getNFKCCasefoldInstance);
    std::string folded;
    icu::StringByteSink<std::string> sink(&folded);
    icu::Edits edits;
    UErrorCode error = U_ZERO_ERROR;
    folding.normalizeUTF8(0, {text.data(), std::int32_t(text.size())}, sink, &edits, error);

    Reading reading;
    reading.text.reserve(folded.size());
    reading.origins.reserve(folded.size() + 1);
    for (auto edit = edits.getFineIterator(); edit.next(error);) {
        const auto piece = std::string_view(folded).substr(edit.destinationIndex(), edit.newLength());
        std::uint32_t origin = edit.sourceIndex();
        for (std::string_view rest = piece; !rest.empty();) {
            const std::string_view before = rest;
            const char32_t character = TakeCodePoint(rest);
            const auto length = std::uint32_t(before.size() - rest.size());
            // ASCII is left alone. A digit of another script, such as the Arabic-Indic three, has
            // the value 3 and is replaced by the single byte "3".
            const int digit = character < 128 ? -1 : u_charDigitValue(character);
            Add(reading, digit < 0 ? before.substr(0, length) : std::string_view("0123456789").substr(digit, 1),
                origin);
            // An unchanged stretch maps byte for byte, so the origin moves along; in a changed one
            // every character keeps the start of the edit. "ﬁx" with its three-byte ligature
            // becomes "fix" with the origins 0, 0, 3 and the end 4.
            if (!edit.hasChange()) origin += length;
        }
    }
    reading.origins.push_back(std::uint32_t(text.size()));
    return reading;
}

LetterVariations::LetterVariations(const std::vector<LanguageLetterVariations>& variations,
                                   const std::string& language) {
    // Each character of an entry's value leads to its key, so "4@" under "a" makes two entries.
    // When a character occurs twice, the later one in the list wins.
    for (const LanguageLetterVariations& each : variations) {
        if (each.key != "_global" && each.key != language) continue;
        for (const LetterVariationEntry& entry : each.value)
            for (std::string_view rest = entry.value; !rest.empty();) letters[TakeCodePoint(rest)] = entry.key;
    }
}

static char32_t WithoutAccents(char32_t character) {
    static const icu::Normalizer2& composing = Rules(&icu::Normalizer2::getNFCInstance);
    UErrorCode error = U_ZERO_ERROR;
    icu::UnicodeString parts;
    // Other scripts must stay whole: a Hangul syllable has a decomposition too, and would shrink
    // to its first consonant.
    if (character < 128 || uscript_getScript(character, &error) != USCRIPT_LATIN) return character;
    return composing.getDecomposition(character, parts) ? parts.char32At(0) : character;
}

// "sh!t" has a letter there, "shut up!" has none.
static bool IsAtEndOfWord(char32_t character, std::string_view rest) {
    if (!u_ispunct(character)) return false;
    // `rest` is a copy, so looking ahead does not move the caller on. The end of the text counts
    // as a blank.
    const char32_t next = rest.empty() ? U' ' : TakeCodePoint(rest);
    return u_isspace(next) || u_ispunct(next);
}

Reading LetterVariations::Apply(const Reading& folded) const {
    Reading reading;
    reading.text.reserve(folded.text.size());
    reading.origins.reserve(folded.origins.size());
    for (std::string_view rest = folded.text; !rest.empty();) {
        // The origin has to be read before TakeCodePoint shortens `rest`, or it would be that of
        // the next character.
        const std::uint32_t origin = folded.origins[folded.text.size() - rest.size()];
        const char32_t character = WithoutAccents(TakeCodePoint(rest));
        auto letter = IsAtEndOfWord(character, rest) ? letters.end() : letters.find(character);
        std::string plain;
        if (letter == letters.end()) AddCodePoint(plain, character);
        Add(reading, letter == letters.end() ? plain : letter->second, origin);
    }
    reading.origins.push_back(folded.origins.back());
    return reading;
}
