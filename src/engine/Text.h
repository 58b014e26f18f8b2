#pragma once
// Shapes texts with a text library and keeps the glyphs in a texture of the game's own.
#include "FontGroup.h"
#include "Painter.h"

ENUM(Align, Left, Center, Right);

struct TextStyle {
    std::string font = "Quicksand Bold";  // by the name of its file; letters that it lacks come from fallback fonts
    float size = 38;
    Color color = {75, 33, 66, 255};
    float outline = 0;  // width, in pixels of the canvas
    Color outlineColor;
    float outlineDrop = 0;        // the same outline once more, that much lower
    Align align = Align::Center;  // of the lines to each other; where they read from the right, Left means Right
    float lineSpacing = 1;
    bool wraps = true;
    float smallest = 0.7f;    // part of its size to which a text may shrink until it fits
    bool hasMarks = true;     // reads markup; false for what players write
    bool hasEmoji = true;     // false: they are left out
    std::string language;     // where it is not that of the game
    float magnification = 1;  // the scale at which it is drawn: its glyphs are made that much larger, to stay sharp

    bool operator==(const TextStyle&) const = default;
};

// A text laid out: glyphs in reading order, places relative to the upper left corner of its box with y upwards.  A line
// is as high as its font says, with the middle of the capitals in its middle: who centres the box centres the letters
// (on buttons 6 above the middle, as their lower edge is thicker).
// To make letters dance, change their colours and moves in a copy.
struct ShapedText {
    struct Shape {
        std::shared_ptr<Texture> texture;  // none: nothing to draw
        Rect uv, where;
    };
    struct Glyph {
        std::size_t character = 0;  // first byte of its cluster in the plain text
        int line = 0;
        Rect cell;  // its room in the line, also of a space
        bool isFromTheRight = false;
        Shape letter, outline;
        std::optional<Color> color;  // from the markup; otherwise the style's
        bool isPicture = false;      // an inline picture keeps its own colours
        Transform move;
    };
    struct Link {
        std::string id;
        std::size_t begin, end;  // in the plain text
        std::vector<Rect> where;
    };
    std::string plain;  // the text without its markup; a picture is the character U+FFFC
    std::vector<Glyph> glyphs;
    std::vector<Link> links;
    Vec2 size;
    int lines = 0;
    bool endsFromTheRight = false;  // the last line reads so, even while it is empty
    float shrunk = 1;               // part of the style's size
    float pixelScale = 1;           // for which the glyphs were drawn
    float magnification = 1;        // the style's; part of `pixelScale`

    const Link* LinkAt(Vec2 point) const;
};

class TextShaper {
public:
    // `pictures` finds inline pictures by name.  A directory given first goes first.
    explicit TextShaper(std::function<const Picture*(const std::string& name)> pictures,
                        const std::vector<std::string>& fontDirectories = {"data/fonts", "/usr/share/fonts"});
    ~TextShaper();

    // How many pixels of the screen one pixel of the canvas is: glyphs are drawn in that size.  A change empties the
    // cache.
    void SetScale(float scale);

    // Of the game, like "de" or "zh_Hans".  It decides on the forms of Chinese characters, and that a sentence in
    // Arabic reads from the right even when it begins with a Latin name.
    void SetLanguage(const std::string& code);
    void SetFontGroups(const std::vector<FontGroup>& groups);
    // Emoji that it refuses get no picture.  It is asked with their characters: "1f469-200d-1f373".
    void SetEmojiFilter(std::function<bool(const std::string& name)> isAllowed);
    void ForgetShapedTexts();  // when inline pictures have changed

    // Whether the style's font and its fallbacks have every letter of the text, such as a player's name.
    bool CanDraw(const std::string& text, const TextStyle& style);

    // Markup in the text: <color=#FF8800>...</color>, <b>, <size=120%>, <sprite name="coin">, <link="id">...</link>,
    // <br>.  Unknown tags are shown as they stand.  Lines break at \n, and at `width` where the style wraps.  What does
    // not fit in width and height shrinks first; 0 is endless, and one line is never too high.  Broken UTF-8 and
    // missing fonts cost a replacement sign and a logged line.
    std::shared_ptr<const ShapedText> Shape(const std::string& text, const TextStyle& style, float width,
                                            float height = 0);

    // All outlines first, then all letters, so that no outline lies over a letter.  Colours and the outline's drop may
    // differ from those that the text was shaped with.
    static void Draw(Painter& painter, const ShapedText& text, Vec2 upperLeft, const TextStyle& style);

    // Escapes what players write, so that it is read neither as markup nor as the key of a localised text.
    static std::string Literal(const std::string& text);

private:
    struct State;
    std::unique_ptr<State> state;
};
