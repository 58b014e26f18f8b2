#pragma once
// Draws letters and their outlines, each once, and packs them into textures.
#include "Fonts.h"
#include "Painter.h"

struct GlyphKey {
    const Font* font;
    std::uint32_t glyph;  // its number in the font
    int size, outline;    // 1/64 pixels of the screen; outline 0 is the letter itself
    int shift;            // to the right, 1/64 pixels
    bool isBold;          // thicker than the font has it
    auto operator<=>(const GlyphKey&) const = default;
};

class Glyphs {
public:
    struct Entry {
        std::shared_ptr<Texture> texture;  // none: nothing to draw
        Rect uv, where;                    // pixels of the screen, from the point where the letter starts on its line
    };

    Glyphs();
    ~Glyphs();
    const Entry& Get(const GlyphKey& key);
    void Clear();  // who still shows a texture keeps it
    std::size_t Pages() const { return pages; }

private:
    struct Shelf {  // a row of glyphs of about the same height
        int top, height, used;
    };
    Entry Draw(const GlyphKey& key);
    std::pair<int, int> Place(int width, int height);

    struct Tools;
    std::unique_ptr<Tools> tools;
    std::map<GlyphKey, Entry> entries;
    std::shared_ptr<Texture> page;  // the one that is being filled
    std::vector<Shelf> shelves;
    std::size_t pages = 0;
};
