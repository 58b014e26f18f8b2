#pragma once
#include "BadWordFilterSettings.h"

#include <unordered_map>

// A part of a text, in bytes.
struct TextSpan {
    std::size_t begin, end;
    bool operator==(const TextSpan&) const = default;
};

// What a text says to a reader who overlooks capitals, accents and the like.  It knows where each of its bytes stands
// in the text itself.
struct Reading {
    std::string text;
    std::vector<std::uint32_t> origins;  // for each byte, and for the end

    TextSpan OriginOf(TextSpan span) const { return {origins[span.begin], origins[span.end]}; }
};

// In lower case and composed form, without invisible characters; digits of all scripts as 0 to 9.  Valid UTF-8 only.
Reading ReadFolded(std::string_view text);

// The letters that other characters stand for: "4" and "@" for "a".  Letters of the Latin alphabet lose their accents.
class LetterVariations {
public:
    LetterVariations(const std::vector<LanguageLetterVariations>& variations, const std::string& language);
    Reading Apply(const Reading& folded) const;

private:
    std::unordered_map<char32_t, std::string> letters;
};
