#pragma once
#include "Widgets.h"

// Shows the text of the label on the same object page by page instead of shrinking it, and can reveal it letter by
// letter: <Label PagedText.enabled="true"/>.  Letters count from the start of the text, with spaces and without markup.
class PagedText : public TextEffect {
public:
    struct Page {
        int firstLetter = 0, endLetter = 0;  // the end is the first letter of the next page
        float top = 0, bottom = 0;           // within the shaped text
    };

    int page = 0;                          // from 0; beyond the last, the last is shown
    std::optional<int> maxVisibleLetters;  // none: all.  Hidden letters keep their room.

    std::vector<Page> Pages() const;  // of the label's present text and size; at least one

    void Created() override;
    void Change(ShapedText& text, Vec2 upperLeft) override;
    void Describe(Fields& fields) override;
};
