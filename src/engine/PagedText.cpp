#include "PagedText.h"

// The number of each glyph's letter.  A letter with its accents may be several glyphs.
static std::vector<int> LetterNumbers(const ShapedText& text) {
    std::vector<int> numbers;
    for (std::size_t i = 0; i < text.glyphs.size(); ++i)
        numbers.push_back(i == 0 ? 0 : numbers.back() + (text.glyphs[i].character != text.glyphs[i - 1].character));
    return numbers;
}

// A page takes the lines that fit into the height, and always one.
static std::vector<PagedText::Page> SplitIntoPages(const ShapedText& text, float height) {
    std::vector<PagedText::Page> pages(1);
    std::vector<int> letters = LetterNumbers(text);
    for (std::size_t i = 0; i < text.glyphs.size(); ++i) {
        const ShapedText::Glyph& glyph = text.glyphs[i];
        bool beginsLine = i > 0 && glyph.line != text.glyphs[i - 1].line;
        if (beginsLine && pages.back().top - glyph.cell.y > height + 0.1f)
            pages.push_back({.firstLetter = letters[i], .top = glyph.cell.Max().y});
        pages.back().endLetter = letters[i] + 1;
        pages.back().bottom = glyph.cell.y;
    }
    return pages;
}

void PagedText::Created() { Object().Get<Label>()->smallest = 1; }

std::vector<PagedText::Page> PagedText::Pages() const {
    TextStyle style;
    return SplitIntoPages(*Object().Get<Label>()->Shaped(Object().Size(), style), Object().Size().y);
}

void PagedText::Change(ShapedText& text, Vec2) {
    std::vector<Page> pages = SplitIntoPages(text, Object().Size().y);
    Page shown = pages[std::size_t(std::clamp(page, 0, int(pages.size()) - 1))];
    int end = std::min(shown.endLetter, maxVisibleLetters.value_or(shown.endLetter));

    // The label has centred the whole text: the page takes that place, on whole pixels.
    float lift = std::round(-(text.size.y + shown.top + shown.bottom) / 2 * text.pixelScale) / text.pixelScale;
    std::vector<int> letters = LetterNumbers(text);
    for (std::size_t i = 0; i < text.glyphs.size(); ++i) {
        ShapedText::Glyph& glyph = text.glyphs[i];
        glyph.move = Transform::Of({0, lift}) * glyph.move;
        if (letters[i] < shown.firstLetter || letters[i] >= end) glyph.letter = glyph.outline = {};
    }
}

void PagedText::Describe(Fields& fields) {
    fields("page", page);
    fields("maxVisibleLetters", maxVisibleLetters);
}
