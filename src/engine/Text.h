#pragma once
// Shapes texts with a text library and keeps the glyphs in a texture of the game's own.
#include "Painter.h"

ENUM(Align, Left, Center, Right);

struct TextStyle {
    std::string font = "Quicksand Bold";  // scripts that it lacks come from the fallback fonts
    float size = 38;
    Color color = {75, 33, 66, 255};
    float outline = 0;  // width, in pixels of the canvas
    Color outlineColor;
    float outlineDrop = 0;  // the same outline once more, that much lower
    Align align = Align::Center;
    float lineSpacing = 1;
    bool wraps = true;
};

// A text laid out: glyphs in reading order, places relative to the upper left corner of its box with y upwards.
struct ShapedText {
    struct Glyph {
        std::size_t character;  // first byte of its cluster in the plain text
        Picture picture;        // empty for a space
        Picture outline;        // empty without one
        Rect where, outlineWhere;
        Color color;
        int line;
        bool isPicture = false;  // an inline picture keeps its own colours
    };
    struct Link {
        std::string id;
        std::vector<Rect> where;
    };
    std::string plain;  // the text without its marks
    std::vector<Glyph> glyphs;
    std::vector<Link> links;
    Vec2 size;
    int lines = 0;
};

class TextShaper {
public:
    // `pictures` finds inline pictures by name.
    explicit TextShaper(std::function<const Picture*(const std::string& name)> pictures);
    ~TextShaper();

    // How many pixels of the screen one pixel of the canvas is: glyphs are drawn in that size.  A change empties the
    // cache.
    void SetScale(float scale);

    // Marks in the text: <color=#FF8800>...</color>, <b>, <size=120%>, <sprite name="coin">, <link="id">...</link>.
    // Unknown ones are shown as they stand.  Lines break at \n, and at `width` where the style wraps; 0 is endless.
    // Broken UTF-8 and missing fonts cost a replacement sign and a logged line.
    std::shared_ptr<const ShapedText> Shape(const std::string& text, const TextStyle& style, float width);

    // All outlines first, then all letters, so that no outline lies over a letter.
    static void Draw(Painter& painter, const ShapedText& text, Vec2 upperLeft, const TextStyle& style);

private:
    struct State;
    std::unique_ptr<State> state;
};
