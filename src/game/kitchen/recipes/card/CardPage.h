#pragma once
#include "engine/Painter.h"

#include <pango/pangocairo.h>

// Text that has been broken into lines.  `row` of a page is a distance from its top edge, in points of 1/72 inch.
struct CardText {
    std::shared_ptr<PangoLayout> layout;
    float size = 0, lineHeight = 0, width = 0;

    float Height() const { return lineHeight * float(pango_layout_get_line_count(layout.get())); }
};

// Breaks texts into lines, in the game's fonts and those of other scripts.
class CardTypesetter {
public:
    explicit CardTypesetter(const std::string& language);

    static constexpr const char *Regular = "Quicksand,Noto Sans Bold", *Header = "Cherry Bomb,Noto Sans Bold";
    CardText Wrap(const std::string& text, const char* font, float size, float lineHeight, float width) const;
    bool ReadsFromRight() const { return readsFromRight; }

private:
    std::shared_ptr<PangoContext> context;
    bool readsFromRight;
};

// What stands on one page.  It is collected first and drawn when the number of pages is known.  In languages that are
// read from the right, the whole page is mirrored, so that their readers find everything where they expect it.
class CardPage {
public:
    static constexpr float Width = 612, Height = 792;
    enum class Align { Start, Center, End };

    explicit CardPage(bool isMirrored) : isMirrored(isMirrored) {}

    void Fill(const Rect& where, Color color, float radius = 0);  // y is the row of its upper edge
    void Write(const CardText& text, float x, float row, Color color, Align align = Align::Start);
    void Place(const std::shared_ptr<const Picture>& picture, const Rect& where);
    void Draw(cairo_t* target) const;

    float ingredientsBottom = 0;  // row below the box of the ingredients; 0 on a page without one

private:
    float Left(float x, float width) const { return isMirrored ? Width - x - width : x; }
    const bool isMirrored;
    std::vector<std::function<void(cairo_t*)>> drawings;
};
