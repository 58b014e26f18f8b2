/*
 * Draws glyphs with FreeType into texture pages and remembers where each one lies. Get answers
 * from `entries` or calls Draw, which loads the outline, thickens and strokes it as the key asks,
 * renders it into a Coverage and copies that to the spot that Place reserves. Place fills only the
 * newest page, shelf by shelf. Clear forgets all entries, so references from Get must not be kept
 * across it.
 */
#include "Glyphs.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

static constexpr int pageSize = 1024;

struct Glyphs::Tools {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    // Closed by FT_Done_FreeType together with the library.
    std::map<const Font*, FT_Face> faces;

    // The face reads the font's bytes in place, so fonts must outlive these tools. A face that
    // cannot be opened stays null and is not tried again.
    FT_Face Open(const Font* font) {
        auto [entry, isNew] = faces.try_emplace(font, nullptr);
        if (isNew) {
            hb_blob_t* file = hb_face_reference_blob(font->face);  // the font keeps it in memory
            unsigned size;
            const char* bytes = hb_blob_get_data(file, &size);
            FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(bytes), FT_Long(size),
                               FT_Long(hb_face_get_index(font->face)), &entry->second);
            hb_blob_destroy(file);
        }
        return entry->second;
    }
};

// How much of each pixel is covered, first row at the bottom.
struct Coverage {
    int x, y, width, height;  // in pixels
    std::vector<std::uint8_t> pixels;

    explicit Coverage(const FT_Outline& outline) {
        FT_BBox box;
        // The control box can be larger than the curves but never smaller. Its 64ths of a pixel
        // are rounded outwards: from -10 to 650 gives x = -1 and a width of 12.
        FT_Outline_Get_CBox(&outline, &box);
        x = int(box.xMin >> 6), y = int(box.yMin >> 6);
        width = int((box.xMax + 63) >> 6) - x, height = int((box.yMax + 63) >> 6) - y;
        pixels.resize(std::size_t(width * height));
    }

    void Add(FT_Library library, FT_Outline& outline) {
        // Moves the caller's outline itself, so that the corner of the box becomes pixel 0, 0.
        // Outlines added to the same Coverage stay aligned.
        FT_Outline_Translate(&outline, -x * 64, -y * 64);
        FT_Raster_Params parameters = {};
        parameters.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
        parameters.clip_box = {0, 0, width, height};
        parameters.user = this;
        parameters.gray_spans = [](int row, int count, const FT_Span* spans, void* user) {
            auto* self = static_cast<Coverage*>(user);
            for (const FT_Span& span : std::span(spans, std::size_t(count)))
                for (int i = 0; i < span.len; ++i) {
                    auto& pixel = self->pixels[std::size_t(row * self->width + span.x + i)];
                    // The larger value wins, so a letter and its stroke do not add up where they
                    // overlap.
                    pixel = std::max(pixel, span.coverage);
                }
        };
        FT_Outline_Render(library, &outline, &parameters);
    }
};

Glyphs::Glyphs() : tools(std::make_unique<Tools>()) {
    if (FT_Init_FreeType(&tools->library) || FT_Stroker_New(tools->library, &tools->stroker))
        throw std::runtime_error("FreeType does not start");
}

Glyphs::~Glyphs() {
    // The stroker uses the library's memory, so it goes first.
    FT_Stroker_Done(tools->stroker);
    FT_Done_FreeType(tools->library);
}

void Glyphs::Clear() {
    entries.clear();
    shelves.clear();
    page = nullptr;
    pages = 0;
}

const Glyphs::Entry& Glyphs::Get(const GlyphKey& key) {
    auto found = entries.find(key);
    // Glyphs that cannot be drawn, or have no outline, such as spaces, are remembered too, as
    // empty entries.
    return found != entries.end() ? found->second : entries.emplace(key, Draw(key)).first->second;
}

Glyphs::Entry Glyphs::Draw(const GlyphKey& key) {
    FT_Face face = tools->Open(key.font);
    // At 72 dots per inch a point is a pixel, so the key's size counts 64ths of a pixel.
    if (!face || FT_Set_Char_Size(face, 0, key.size, 72, 72)
        || FT_Load_Glyph(face, key.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)
        || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face->glyph->outline.n_points == 0)
        return {};
    FT_Outline& letter = face->glyph->outline;
    int bolder = key.isBold ? key.size / 32 : 0;
    FT_Outline_Embolden(&letter, bolder);
    // Emboldening grows the letter to the right and upwards, so half of it is taken back to keep
    // the letter centred. At 32 pixels, 2048 / 32 = 64 makes it one pixel bolder.
    FT_Outline_Translate(&letter, key.shift - bolder / 2, -bolder / 2);

    std::optional<Coverage> drawn;
    if (key.outline > 0) {
        FT_Glyph line;
        // A copy, made after thickening and shifting, so the stroke follows the final shape while
        // `letter` stays whole for filling the middle.
        if (FT_Get_Glyph(face->glyph, &line)) return {};
        FT_Stroker_Set(tools->stroker, key.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // On success the stroked glyph replaces `line` and the old one is freed. On failure the
        // letter is drawn without its outline.
        if (!FT_Glyph_Stroke(&line, tools->stroker, true)) {
            FT_Outline& outline = reinterpret_cast<FT_OutlineGlyph>(line)->outline;
            drawn.emplace(outline).Add(tools->library, outline);
        }
        FT_Done_Glyph(line);
    }
    if (!drawn) drawn.emplace(letter);
    drawn->Add(tools->library, letter);

    // A clear pixel all round, so that letters that are turned or scaled have smooth edges.
    int width = drawn->width + 2, height = drawn->height + 2;
    if (width > pageSize || height > pageSize) {
        // Halves until it fits, before any room is taken: a letter 3000 pixels high is drawn at
        // about 750, and `where` is doubled twice.
        Entry half = Draw({key.font, key.glyph, key.size / 2, key.outline / 2, key.shift / 2, key.isBold});
        half.where = {half.where.x * 2, half.where.y * 2, half.where.width * 2, half.where.height * 2};
        return half;
    }
    auto [left, top] = Place(width, height);
    // Coverage starts with the bottom row and the page with the top one, so y = 0 lands just above
    // the clear last row. The factor copies the value into all four bytes: 0x80 becomes
    // 0x80808080.
    for (int y = 0; y < drawn->height; ++y)
        for (int x = 0; x < drawn->width; ++x)
            page->pixels[std::size_t((top + height - 2 - y) * pageSize + left + 1 + x)] =
                drawn->pixels[std::size_t(y * drawn->width + x)] * 0x01010101u;
    ++page->version;
    constexpr float part = 1.0f / pageSize;
    // First the place on the page in parts of its size, then the pixels around the glyph's origin,
    // clear border included.
    return {page,
            {float(left) * part, float(top) * part, float(width) * part, float(height) * part},
            {float(drawn->x - 1), float(drawn->y - 1), float(width), float(height)}};
}

// Width and height must not exceed a page, which Draw ensures.
std::pair<int, int> Glyphs::Place(int width, int height) {
    auto fits = [&](const Shelf& shelf) {
        // A shelf may be at most a third higher than needed, so 30 fits shelves of 30 to 40.
        return shelf.height >= height && shelf.height * 3 <= height * 4 && shelf.used + width <= pageSize;
    };
    auto shelf = std::ranges::find_if(shelves, fits);
    if (shelf == shelves.end()) {
        int top = shelves.empty() ? 0 : shelves.back().top + shelves.back().height;
        // Rounding up to a multiple of 8 lets letters of nearly equal height share a shelf.
        int roomy = std::min((height + 7) / 8 * 8, pageSize);
        if (!page || top + roomy > pageSize) {
            page = std::make_shared<Texture>(pageSize, pageSize, std::vector<std::uint32_t>(pageSize * pageSize));
            // The shelves describe the newest page only; room left on the old one is given up.
            shelves.clear();
            ++pages;
            top = 0;
        }
        shelf = shelves.insert(shelves.end(), {top, roomy, 0});
    }
    int left = shelf->used;
    shelf->used += width;
    return {left, shelf->top};
}
