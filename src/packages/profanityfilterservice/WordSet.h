#pragma once
#include "Reading.h"

namespace re2 {
class RE2;
}

// All word lists, ready to search texts.  It never changes, so any thread may use it.  Making one is slow.
class WordSet {
public:
    WordSet(const BadWordLists& lists, const std::vector<LanguageLetterVariations>& variations);
    ~WordSet();

    // The bad words in a text, where they stand in the text itself.  They stand alone there, with an "s" at most; or
    // `anywhere`, also within longer words.
    std::vector<TextSpan> Find(std::string_view text, const Reading& folded, bool anywhere) const;

private:
    struct Source {
        std::unique_ptr<re2::RE2> alone, anywhere;
        std::size_t variations;
    };
    void Search(std::string_view text, const Reading& reading, const re2::RE2& words,
                std::vector<TextSpan>& found) const;

    std::vector<LetterVariations> variations;  // of each language that occurs
    std::vector<Source> sources;
    std::unique_ptr<re2::RE2> allowed;
};
