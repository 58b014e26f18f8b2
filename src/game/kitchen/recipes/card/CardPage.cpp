/*
 * Breaks texts into lines with Pango and collects the drawings of a page as closures that need a
 * cairo context. Fill, Write and Place only store these closures; Draw runs them in the order they
 * were added, so later ones cover earlier ones. Mirroring is settled while a drawing is stored,
 * through Left. The closures share ownership of their layouts and pixels, so the caller's texts
 * and textures need not live until Draw.
 */
#include "CardPage.h"

#include <fstream>
#include <numbers>

// ---- Texts ----

template<class T> static std::shared_ptr<T> Owned(T* object) { return {object, g_object_unref}; }

// It has a font map of its own, as it works beside the game.
CardTypesetter::CardTypesetter(const std::string& language) : readsFromRight(language.starts_with("ar")) {
    // The context takes its own reference to the font map, so the map survives the end of this
    // constructor.
    auto fonts = Owned(pango_cairo_font_map_new());
    context = Owned(pango_font_map_create_context(fonts.get()));
    std::string code = language;
    std::ranges::replace(code, '_', '-');
    pango_context_set_language(context.get(), pango_language_from_string(code.c_str()));
    pango_context_set_base_dir(context.get(), readsFromRight ? PANGO_DIRECTION_RTL : PANGO_DIRECTION_LTR);
    // Without rounding and hinting, letters keep their true widths at any size, as a PDF has no
    // pixel grid to fit.
    pango_context_set_round_glyph_positions(context.get(), false);
    std::shared_ptr<cairo_font_options_t> options(cairo_font_options_create(), cairo_font_options_destroy);
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context.get(), options.get());
}

CardText CardTypesetter::Wrap(const std::string& text, const char* font, float size, float lineHeight,
                              float width) const {
    auto layout = Owned(pango_layout_new(context.get()));
    std::shared_ptr<PangoFontDescription> description(pango_font_description_from_string(font),
                                                      pango_font_description_free);
    pango_font_description_set_absolute_size(description.get(), double(size) * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), description.get());
    // In a language read from the right, the base direction of the context holds even for a text
    // that starts with Latin letters; otherwise the text itself decides.
    pango_layout_set_auto_dir(layout.get(), !readsFromRight);
    pango_layout_set_width(layout.get(), int(width * PANGO_SCALE));
    // Breaks between words where it can, and inside a word only if that word is wider than the
    // line.
    pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);
    pango_layout_set_text(layout.get(), text.data(), int(text.size()));
    return {layout, size, lineHeight, width};
}

// ---- Pages ----

static void SetColor(cairo_t* target, Color color) {
    cairo_set_source_rgb(target, color.red / 255.0, color.green / 255.0, color.blue / 255.0);
}

// Four quarter circles, which cairo joins with straight edges. A radius of 0 gives a plain
// rectangle, and half the size of a square gives a circle.
void CardPage::Fill(const Rect& where, Color color, float radius) {
    drawings.push_back([x = Left(where.x, where.width), where, color, radius](cairo_t* target) {
        constexpr double quarter = std::numbers::pi / 2;
        const double left = x + radius, right = x + where.width - radius;
        const double top = where.y + radius, bottom = where.y + where.height - radius;
        SetColor(target, color);
        cairo_new_path(target);
        cairo_arc(target, right, top, radius, -quarter, 0);
        cairo_arc(target, right, bottom, radius, 0, quarter);
        cairo_arc(target, left, bottom, radius, quarter, 2 * quarter);
        cairo_arc(target, left, top, radius, 2 * quarter, 3 * quarter);
        cairo_fill(target);
    });
}

void CardPage::Write(const CardText& text, float x, float row, Color color, Align align) {
    // Start gives 0 and End gives 1; on a mirrored page they change places, and Center stays 0.5.
    const float room = align == Align::Center ? 0.5f : float((align == Align::End) != isMirrored);  // left of the text
    drawings.push_back([text, left = Left(x, text.width), row, color, room](cairo_t* target) {
        SetColor(target, color);
        // With size 10 and line height 11 the baseline lies (11 + 7) / 2 = 9 below the row, which
        // leaves 2 points above and below capitals 7 points high.
        const float baseline = row + (text.lineHeight + text.size * 0.7f) / 2;  // centres the capitals in their line
        for (int line = 0; line < pango_layout_get_line_count(text.layout.get()); ++line) {
            PangoLayoutLine* words = pango_layout_get_line_readonly(text.layout.get(), line);
            PangoRectangle extents;
            pango_layout_line_get_extents(words, nullptr, &extents);
            // Each line is aligned by its own width, which Pango gives in units of 1/PANGO_SCALE
            // point.
            const double space = text.width - double(extents.width) / PANGO_SCALE;
            cairo_move_to(target, left + room * space, baseline + text.lineHeight * float(line));
            pango_cairo_show_layout_line(target, words);
        }
    });
}

// Only the part of the texture that the picture shows.  The largest version of the pixels comes first.
static std::vector<std::uint32_t> ReadPixels(const Picture& picture, int& width, int& height) {
    const Texture& texture = *picture.texture;
    const int left = int(std::lround(picture.uv.x * float(texture.width))),
              top = int(std::lround(picture.uv.y * float(texture.height)));
    width = int(std::lround(picture.uv.width * float(texture.width)));
    height = int(std::lround(picture.uv.height * float(texture.height)));
    std::vector<std::uint32_t> pixels(std::size_t(width) * std::size_t(height));
    std::ifstream file;
    if (!texture.file.empty()) file.open(texture.file, std::ios::binary);
    for (int row = 0; row < height; ++row) {
        // Index of the first wanted pixel in this row: in a texture 512 wide, top 2 and left 10
        // give 2 * 512 + 10 = 1034, or byte 4136 in a file.
        const std::size_t from = std::size_t(top + row) * std::size_t(texture.width) + std::size_t(left);
        std::uint32_t* to = pixels.data() + std::size_t(row) * std::size_t(width);
        if (texture.file.empty())
            std::copy_n(texture.pixels.data() + from, width, to);
        else if (!file.seekg(std::streamoff(from * 4)).read(reinterpret_cast<char*>(to), std::streamsize(width) * 4))
            return {};
    }
    return pixels;
}

// The pixels are read now and not in Draw. A missing picture, or one whose file can't be read,
// adds no drawing.
void CardPage::Place(const std::shared_ptr<const Picture>& picture, const Rect& where) {
    if (!picture || !picture->texture) return;
    int width, height;
    auto pixels = std::make_shared<std::vector<std::uint32_t>>(ReadPixels(*picture, width, height));
    if (pixels->empty()) return;
    drawings.push_back([pixels, width, height, x = Left(where.x, where.width), where](cairo_t* target) {
        // Cairo uses this memory without copying it at creation, so the closure must own the
        // pixels. The stride of width * 4 matches rows packed without padding.
        std::shared_ptr<cairo_surface_t> image(
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels->data()), CAIRO_FORMAT_ARGB32,
                                                width, height, width * 4),
            cairo_surface_destroy);
        // Saving and restoring keeps this shift and scale away from the drawings that follow.
        cairo_save(target);
        cairo_translate(target, x, where.y);
        cairo_scale(target, where.width / width, where.height / height);
        cairo_set_source_surface(target, image.get(), 0, 0);
        cairo_paint(target);
        cairo_restore(target);
    });
}

void CardPage::Draw(cairo_t* target) const {
    for (const auto& drawing : drawings) drawing(target);
    cairo_show_page(target);
}
