/*
 * Turns a string and a style into placed glyphs, and draws them. Shape looks in a cache and
 * otherwise cleans the string, reads its marks and calls LayOut. There Prepare loads the one
 * shared Pango layout, Fit finds a size and line breaks, and AddLine turns Pango's runs into cells
 * with glyphs from the game's textures. Lines are measured as parts of the text's size and become
 * canvas units in LayOut. They borrow from the Pango layout, so they must be used up before it is
 * prepared or broken again. Draw needs just the finished result.
 */
#include "Text.h"

#include "Glyphs.h"
#include "TextMarks.h"
#include "base/Text.h"

#include <hb.h>
#include <pango/pango.h>
#include <re2/re2.h>

// The text library lays everything out at this size, in its own units; what it says is scaled.
static constexpr int fullSize = 100 * PANGO_SCALE;
static constexpr float pictureHeight = 1.15f;  // of inline pictures, by the size of the text
// In parts of the style's size. With `smallest` at 0.7, Fit tries 1, 0.95 and so on down to 0.7:
// seven layouts, before a word that is still too wide gets further ones.
static constexpr float shrinkStep = 0.05f;
static constexpr std::size_t mostCached = 500, mostPages = 8;

namespace {
struct Line {
    // Owned by the Pango layout and valid until its text, attributes, width or ellipsis change;
    // nothing here frees it.
    GSList* runs;
    float width;  // by the size of the text
    float scale;  // of its biggest letters
    bool isFromTheRight;
};

struct Cached {
    std::string text;
    TextStyle style;
    Vec2 box;
    std::shared_ptr<const ShapedText> shaped;
};
}

struct TextShaper::State {
    State(std::function<const Picture*(const std::string& name)> pictures, const std::vector<std::string>& directories);
    ~State();
    void Forget();

    ShapedText LayOut(const MarkedText& text, TextStyle style, Vec2 box);
    void Prepare(const MarkedText& text, const TextStyle& style, bool keepsWords = true);
    const std::string& LanguageOf(const TextStyle& style) const {
        return style.language.empty() ? language : style.language;
    }
    bool IsFromTheRight(const MarkedText& text, const TextStyle& style) const;
    std::vector<Line> Fit(const MarkedText& text, const TextStyle& style, Vec2 box, const Font& font, float& shrunk);
    std::vector<Line> Break(const MarkedText& text, float width, PangoWrapMode wrap);
    std::vector<Line> Divide(const MarkedText& text, const TextStyle& style, float width);
    std::vector<Line> Balance(const MarkedText& text, std::vector<Line> lines);
    void AddLine(ShapedText& result, const Line& line, const MarkedText& text, const TextStyle& style, const Font& font,
                 const Rect& where);
    ShapedText::Shape Find(GlyphKey key, Vec2 pen, float scale);

    std::function<const Picture*(const std::string& name)> pictures;
    std::function<bool(const std::string& name)> isEmojiAllowed;
    Fonts fonts;
    Glyphs glyphs;
    PangoContext* context;
    PangoLayout* layout;
    float scale = 1;
    std::string language = "en";
    std::unordered_map<std::size_t, Cached> recent, older;  // by hash; what is asked for again becomes recent
};

TextShaper::TextShaper(std::function<const Picture*(const std::string& name)> pictures,
                       const std::vector<std::string>& fontDirectories)
    : state(std::make_unique<State>(std::move(pictures), fontDirectories)) {}
TextShaper::~TextShaper() = default;

TextShaper::State::State(std::function<const Picture*(const std::string& name)> pictures,
                         const std::vector<std::string>& directories)
    : pictures(std::move(pictures)),
      fonts(directories) {
    context = pango_font_map_create_context(fonts.Map());
    // Positions stay fractional: the layout is made at one big size and scaled afterwards, so
    // rounding here would misplace letters at their real size. Find rounds to pixels instead.
    pango_context_set_round_glyph_positions(context, false);
    layout = pango_layout_new(context);
}

TextShaper::State::~State() {
    g_object_unref(layout);
    g_object_unref(context);
}

// Both go together: cached texts share ownership of the glyph textures and would keep the old ones
// in memory. A text that a caller still holds keeps its textures in the same way.
void TextShaper::State::Forget() {
    glyphs.Clear();
    recent.clear();
    older.clear();
}

void TextShaper::SetScale(float scale) {
    // Glyphs are made for the pixels of the screen, and the scale is no part of the cache's key,
    // so a new value has to empty everything. Setting the same value again keeps it all.
    if (std::exchange(state->scale, scale) != scale) state->Forget();
}

void TextShaper::SetLanguage(const std::string& code) {
    // A style with an empty language takes this one, and its cached entry does not tell which that
    // was. If the entries stayed, such texts would keep the letter forms and the direction of the
    // former language.
    if (std::exchange(state->language, code) != code) state->Forget();
}

void TextShaper::SetFontGroups(const std::vector<FontGroup>& groups) { state->fonts.SetGroups(groups); }

// Loads the text into the shared layout, much as Shape would, and lets Pango count the letters for
// which it found no glyph. Broken UTF-8, or a font name that yields no font, gives false.
bool TextShaper::CanDraw(const std::string& text, const TextStyle& style) {
    if (text != ValidUtf8(text) || state->fonts.For(style.font, "", "").empty()) return false;
    state->Prepare(ReadMarks(text, state->pictures, style.hasMarks, style.hasEmoji), style);
    return pango_layout_get_unknown_glyphs_count(state->layout) == 0;
}

// ---- The cache ----

void TextShaper::SetEmojiFilter(std::function<bool(const std::string& name)> isAllowed) {
    state->isEmojiAllowed = std::move(isAllowed);
    ForgetShapedTexts();
}

void TextShaper::ForgetShapedTexts() {
    state->recent.clear();
    state->older.clear();
}

// Leaves out fields such as `align`, `wraps` and the language. Texts that differ in these alone
// share a hash; Shape compares the whole entry and lays the text out anew, so a clash costs time
// but gives no wrong result.
static std::size_t Hash(const std::string& text, const TextStyle& style, Vec2 box) {
    std::size_t result = std::hash<std::string>()(text) ^ std::hash<std::string>()(style.font);
    for (float value : {style.size, style.outline, style.magnification, box.x, box.y})
        result = result * 1099511628211u + std::hash<float>()(value);
    return result;
}

// Evens out the fields that Draw reads from its own style argument, so that a text changing colour
// is not shaped again. A field added to TextStyle counts as part of the shape unless it is listed
// here. The outline's width has to count, as outline glyphs are made for it.
static bool HasSameShape(TextStyle a, const TextStyle& b) {
    a.color = b.color, a.outlineColor = b.outlineColor, a.outlineDrop = b.outlineDrop;
    return a == b;
}

// What players write has no end.  On one line it must neither run over its neighbours nor begin a second one.
static bool IsName(const TextStyle& style) { return !style.hasMarks && !style.wraps && style.smallest < 1; }

std::shared_ptr<const ShapedText> TextShaper::Shape(const std::string& text, const TextStyle& style, float width,
                                                    float height) {
    auto& recent = state->recent;
    auto& older = state->older;
    Vec2 box = {width, height};
    std::size_t hash = Hash(text, style, box);
    if (auto old = older.find(hash); old != older.end()) recent.insert(older.extract(old));
    if (auto found = recent.find(hash); found != recent.end()) {
        const Cached& entry = found->second;
        if (entry.text == text && entry.box == box && HasSameShape(entry.style, style)) return entry.shaped;
    }
    // Done before the layout, since glyphs must not be dropped halfway through a text. With
    // `mostPages` at 8, the ninth page leads to this.
    if (state->glyphs.Pages() > mostPages) state->Forget();

    std::string read = ValidUtf8(text);
    if (read != text)  // what players write stays out of the log
        LogOnce(LogLevel::Warn, "a text is no valid UTF-8" + (style.hasMarks ? ": " + read : ""));
    // The cast matters: the bytes of letters beyond ASCII are 0x80 and up, and as signed
    // characters they would be less than a space and be wiped out. A line break or tab in a name
    // becomes a space.
    if (IsName(style)) std::ranges::replace_if(read, [](unsigned char letter) { return letter < ' '; }, ' ');
    // A refused emoji is treated like a picture that does not exist. For "emoji-1f373" the filter
    // is asked about "1f373"; pictures without that prefix do not go through it.
    auto allowedPictures = [this](const std::string& name) {
        constexpr std::string_view emoji = "emoji-";
        bool isBlocked =
            state->isEmojiAllowed && name.starts_with(emoji) && !state->isEmojiAllowed(name.substr(emoji.size()));
        return state->pictures && !isBlocked ? state->pictures(name) : nullptr;
    };
    MarkedText marked = ReadMarks(read, allowedPictures, style.hasMarks, style.hasEmoji);
    auto shaped = std::make_shared<const ShapedText>(state->LayOut(marked, style, box));
    if (marked.lacksPicture) return shaped;  // not cached: the picture may arrive later
    // A full `recent` becomes `older` as a whole, and what was left in the former `older`, not
    // asked for since the last swap, is dropped. So no time of use needs to be kept.
    if (recent.size() >= mostCached) older = std::exchange(recent, {});
    // Stored under the string as it came, not the cleaned one, so that the next request with it is
    // found before any cleaning.
    recent.insert_or_assign(hash, Cached{text, style, box, shaped});
    return shaped;
}

// ---- Layout ----

static bool HasLettersFromTheRight(const std::string& text) {
    for (const char* at = text.c_str(); *at; at = g_utf8_next_char(at)) {
        hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), g_utf8_get_char(at));
        if (hb_script_get_horizontal_direction(script) == HB_DIRECTION_RTL) return true;
    }
    return false;
}

// Korean lines end between words.  Those in Chinese and Japanese may end anywhere but in a foreign word in katakana and
// between a number and what it counts; Japanese is easier to read when a noun also keeps its particle, and a verb the
// beginning of its ending.  The last word of a sentence stays whole, and other hiragana in twos and threes, or lines
// would begin or end with one letter.
static void KeepWordsWhole(const std::string& text, bool isJapanese, PangoAttrList* attributes) {
    // Compiled once. In Japanese, コインを集める is held together as コインを and 集める: katakana with its
    // particle, then a kanji with two hiragana. The long mark ー is listed by itself, as it is
    // outside the script class Katakana.
    static const re2::RE2 common(R"((\S*\p{Hangul}\S*|[\p{Katakana}ー]{2,}|\d+\p{Han}{1,2}))"),
        japanese(
            R"(((?:\d*[\p{Katakana}ー]{2,}|お?\d*\p{Han}+)(?:\p{Hiragana}{1,6}[、。！？：]|[はをのに]|[ぁ-えぉ-ゖ]{0,2}))"
            R"(|\p{Hiragana}{2,9}[、。！？：]|\d+\p{Hiragana}{1,3}|\p{Hiragana}{2,3}))");
    const re2::RE2& words = isJapanese ? japanese : common;
    re2::StringPiece rest = text, word;
    while (re2::RE2::FindAndConsume(&rest, words, &word)) {
        PangoAttribute* attribute = pango_attr_allow_breaks_new(false);
        // `word` points into `text`, so the difference is the byte offset that Pango expects.
        // Neither pattern matches an empty string, so each round moves `rest` on and the loop
        // ends.
        attribute->start_index = guint(word.data() - text.data());
        attribute->end_index = attribute->start_index + guint(word.size());
        pango_attr_list_insert(attributes, attribute);
    }
}

bool TextShaper::State::IsFromTheRight(const MarkedText& text, const TextStyle& style) const {
    static const std::set<std::string> fromTheRight = {"ar", "fa", "he", "ur"};
    // Both conditions are needed: in an Arabic game, a label of Latin letters alone still reads
    // from the left. Two letters of the code suffice, so "ar_EG" counts as "ar".
    return fromTheRight.contains(LanguageOf(style).substr(0, 2)) && HasLettersFromTheRight(text.plain);
}

// Sets what the shared layout needs except width, wrapping and ellipsis, which Break and Fit set
// afterwards. Its settings are made anew on each call, because those of the former text are still
// in place.
void TextShaper::State::Prepare(const MarkedText& text, const TextStyle& style, bool keepsWords) {
    const std::string& code = LanguageOf(style);
    PangoLanguage* const language = pango_language_from_string(code.c_str());
    pango_context_set_language(context, language);
    const bool isFromTheRight = IsFromTheRight(text, style);
    pango_context_set_base_dir(context, isFromTheRight ? PANGO_DIRECTION_RTL : PANGO_DIRECTION_LTR);
    // Where the game's language reads from the right, the direction is fixed. Otherwise Pango
    // takes it from the first letter that has one, so an Arabic name in an English game still
    // reads from the right.
    pango_layout_set_auto_dir(layout, !isFromTheRight);

    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, Fonts::FamilyFor(style.font, pango_language_to_string(language)).c_str());
    pango_font_description_set_absolute_size(font, fullSize);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);

    PangoAttrList* attributes = pango_attr_list_new();
    for (std::size_t i = 0; i < text.pieces.size(); ++i) {
        const MarkedText::Piece& piece = text.pieces[i];
        auto add = [&](PangoAttribute* attribute) {
            attribute->start_index = guint(piece.begin);
            attribute->end_index = guint(i + 1 < text.pieces.size() ? text.pieces[i + 1].begin : text.plain.size());
            pango_attr_list_insert(attributes, attribute);
        };
        int size = int(fullSize * piece.size);
        if (size != fullSize) add(pango_attr_size_new_absolute(size));
        if (piece.picture) {
            // The room is as wide as the picture will be drawn: one of 64 by 32 gets 1.15 * 2 =
            // 2.3 times the size of the text. The height is guarded against zero, and the
            // proportion is capped at 10 so that a long strip cannot take endless room.
            Vec2 shape = piece.picture->size;
            float width = pictureHeight * float(size) * std::min(shape.x / std::max(shape.y, 1.0f), 10.0f);
            PangoRectangle room = {0, -size, int(width), size};
            add(pango_attr_shape_new(&room, &room));
        }
    }
    if (keepsWords) KeepWordsWhole(text.plain, code == "ja", attributes);
    pango_layout_set_attributes(layout, attributes);
    pango_attr_list_unref(attributes);
    pango_layout_set_single_paragraph_mode(layout, IsName(style));
    pango_layout_set_text(layout, text.plain.data(), int(text.plain.size()));
}

// The width is a part of the text's size, such as 5 for a box of 200 at size 40. So shrinking a
// text means giving it more width, not another font size. Zero or less means no limit.
std::vector<Line> TextShaper::State::Break(const MarkedText& text, float width, PangoWrapMode wrap) {
    // The cap keeps the product inside an int: 10000 * 102400 is 1,024,000,000, about half of what
    // fits.
    int exactly = int(std::min(width, 10000.0f) * fullSize);
    pango_layout_set_width(layout, width > 0 ? exactly + PANGO_SCALE / 10 : -1);  // the size that it asked for will do
    pango_layout_set_wrap(layout, wrap);
    std::vector<Line> lines;
    for (GSList* entry = pango_layout_get_lines_readonly(layout); entry; entry = entry->next) {
        auto* line = static_cast<PangoLayoutLine*>(entry->data);
        // An empty line has no runs to take a size from, so the markup at its beginning decides;
        // otherwise it would have no height.
        float scale = line->runs ? 0 : text.At(std::size_t(line->start_index)).size;
        int units = 0;
        for (GSList* run = line->runs; run; run = run->next) {
            auto* item = static_cast<PangoLayoutRun*>(run->data);
            units += pango_glyph_string_get_width(item->glyphs);
            scale = std::max(scale, text.At(std::size_t(item->item->offset)).size);
        }
        const bool isFromTheRight = pango_layout_line_get_resolved_direction(line) == PANGO_DIRECTION_RTL;
        lines.push_back({line->runs, float(units) / fullSize, scale, isFromTheRight});
    }
    return lines;
}

// Arabic letters reach further up and down than those of the game's fonts, by which lines are spaced otherwise.
static float HeightOf(const Line& line, const std::vector<Line>& lines, const Font& font) {
    constexpr float heightOfArabic = 1.5f;
    bool isArabic = false;
    for (GSList* run = line.runs; run; run = run->next)
        isArabic |= static_cast<PangoLayoutRun*>(run->data)->item->analysis.script == PANGO_SCRIPT_ARABIC;
    return line.scale * (isArabic && lines.size() > 1 ? std::max(font.lineHeight, heightOfArabic) : font.lineHeight);
}

static Vec2 Measure(const std::vector<Line>& lines, const TextStyle& style, const Font& font) {
    Vec2 size;
    for (const Line& line : lines) {
        size.x = std::max(size.x, line.width);
        // Spacing counts between lines and not after the last: three lines of 1.2 with a spacing
        // of 0.9 make 1.08 + 1.08 + 1.2 = 3.36. LayOut moves down by the same amounts, so the two
        // must change together.
        size.y += HeightOf(line, lines, font) * (&line == &lines.back() ? 1 : style.lineSpacing);
    }
    return size;
}

// So that no short word is left alone in the last line, all lines become as narrow as their number allows.
std::vector<Line> TextShaper::State::Balance(const MarkedText& text, std::vector<Line> lines) {
    constexpr float lonely = 1 / 3.0f, narrower = 0.01f;
    const std::size_t count = lines.size();
    auto widest = [&lines] { return std::ranges::max(lines, {}, &Line::width).width; };
    float width = widest();
    if (count < 2 || lines.back().width > width * lonely) return lines;
    for (;; width = widest()) {
        lines = Break(text, width - narrower, PANGO_WRAP_WORD);
        // Each round asks for slightly less than the widest line, so that a word has to move down.
        // When that takes a line more, or nothing gets narrower, the last good width is broken
        // once more, because the failed try has replaced its runs in the layout.
        if (lines.size() > count || widest() >= width) return Break(text, width, PANGO_WRAP_WORD);
    }
}

// Shrinks the text until it fits.  A word that is still too wide shrinks further, and is divided only if that would
// make it hard to read.  A name then ends with an ellipsis.
std::vector<Line> TextShaper::State::Fit(const MarkedText& text, const TextStyle& style, Vec2 box, const Font& font,
                                         float& shrunk) {
    constexpr float smallestWord = 0.5f;
    // The ellipsis of a former name may still be set, and it would hide that this text is too
    // wide.
    pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_NONE);
    // Set when ordinary shrinking has reached its limit and a word is still too wide; from then on
    // the loop shrinks for that word alone.
    std::optional<float> smallest;
    for (;; shrunk -= shrinkStep) {
        // The 0.001 absorbs rounding errors of the repeated subtraction: at 0.75 the next step,
        // 0.7, is still allowed, while at 0.7 the next, 0.65, is not. The floor of 0.1 keeps the
        // size above zero, as the box is divided by it.
        bool isSmallest = smallest || shrunk - shrinkStep < std::max(style.smallest, 0.1f) - 0.001f;
        float size = style.size * shrunk;
        auto lines = Break(text, style.wraps ? box.x / size : 0, PANGO_WRAP_WORD);
        Vec2 needed = Measure(lines, style, font) * size;
        bool isTooWide = box.x > 0 && needed.x > box.x + 0.1f;
        bool isTooHigh = box.y > 0 && needed.y > box.y + 0.1f && lines.size() > 1;
        if (!isSmallest && (isTooWide || isTooHigh)) continue;

        if (isTooWide && style.wraps) {
            if (!smallest) smallest = shrunk;
            // From 0.7 this goes on to 0.5 at the least. If the word fits on the way, say at 0.6,
            // that size is kept; if not, 0.7 comes back and the word is divided. A style with
            // `smallest` at 1 divides at once.
            if (style.smallest < 1 && shrunk - shrinkStep > smallestWord - 0.001f) continue;
            shrunk = *smallest;
            return Divide(text, style, box.x / (style.size * shrunk));
        }
        constexpr float harmless = 1.05f;  // an amount may stand out of its box a little, but must be read whole
        if (IsName(style) && box.x > 0 && needed.x > box.x * harmless) {
            pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
            lines = Break(text, box.x / size, PANGO_WRAP_WORD);
        }
        bool isCentred = style.align == Align::Center && style.wraps && box.x > 0;
        return isCentred && !isSmallest ? Balance(text, std::move(lines)) : lines;
    }
}

// What KeepWordsWhole holds together is divided only if nothing else helps.
std::vector<Line> TextShaper::State::Divide(const MarkedText& text, const TextStyle& style, float width) {
    auto lines = Break(text, width, PANGO_WRAP_WORD_CHAR);
    if (std::ranges::max(lines, {}, &Line::width).width <= width + 0.001f) return lines;
    Prepare(text, style, /*keepsWords=*/false);
    return Break(text, width, PANGO_WRAP_WORD_CHAR);
}

static void AddLink(ShapedText& text, const MarkedText::Link& link) {
    auto& where = text.links.emplace_back(link.id, link.begin, link.end).where;
    // Needs the glyphs in reading order, and so must run after the sort in LayOut: a cell is
    // compared with the last rectangle alone.
    for (const ShapedText::Glyph& glyph : text.glyphs) {
        const Rect& cell = glyph.cell;
        if (glyph.character < link.begin || glyph.character >= link.end || cell.width == 0) continue;
        bool isSameLine = !where.empty() && where.back().y == cell.y;
        // Looks on both sides, as letters that read from the right arrive leftwards. Cells from 0
        // to 10 and from 10 to 18 have no gap and join into one from 0 to 18; another at 30 opens
        // a second rectangle, as does a new line.
        float gap = isSameLine ? std::max(cell.x - where.back().Max().x, where.back().x - cell.Max().x) : INFINITY;
        if (gap > 0.01f)
            where.push_back(cell);
        else
            where.back() = Rect::Between({std::min(where.back().x, cell.x), cell.y},
                                         {std::max(where.back().Max().x, cell.Max().x), cell.Max().y});
    }
}

ShapedText TextShaper::State::LayOut(const MarkedText& text, TextStyle style, Vec2 box) {
    constexpr float sizeOfTallLetters = 0.9f;  // Arabic ones and their accents reach further up and down than ours
    if (IsFromTheRight(text, style)) style.size *= sizeOfTallLetters;
    ShapedText result;
    result.plain = text.plain;
    result.pixelScale = scale * style.magnification;
    result.magnification = style.magnification;
    const auto& known = fonts.For(style.font, "", "");
    // The result then has its plain text but no lines and no glyphs. A size of zero would be a
    // divisor in Fit.
    if (known.empty() || style.size <= 0) return result;

    const Font& font = *known[0];
    Prepare(text, style);
    auto lines = Fit(text, style, box, font, result.shrunk);
    float size = style.size * result.shrunk, top = 0;
    result.size = Measure(lines, style, font) * size;
    for (const Line& line : lines) {
        float height = HeightOf(line, lines, font) * size;
        Align align = style.align == Align::Left && line.isFromTheRight ? Align::Right : style.align;
        // Left, Center and Right count as 0, 1 and 2: where the widest line is 200, one of 120
        // begins at 0, 40 or 80.
        float left = (result.size.x - line.width * size) * float(align) / 2;
        AddLine(result, line, text, style, font, {left, top - height, line.width * size, height});
        top -= height * style.lineSpacing;
        result.endsFromTheRight = line.isFromTheRight;
        // Counted after AddLine, which takes this number as the index of the line it adds.
        ++result.lines;
    }
    // Pango hands over glyphs from left to right as seen. Sorting by byte brings them into reading
    // order, on which AddLink relies, and so does the text entry when it looks for the last
    // letter.
    std::ranges::sort(result.glyphs, {}, [](const auto& glyph) { return std::pair(glyph.character, glyph.cell.x); });
    for (const MarkedText::Link& link : text.links) AddLink(result, link);
    return result;
}

void TextShaper::State::AddLine(ShapedText& result, const Line& line, const MarkedText& text, const TextStyle& style,
                                const Font& font, const Rect& where) {
    float size = style.size * result.shrunk, unit = size / fullSize, left = where.x;
    // Puts the middle of the capitals on the middle of the line: with that at -20, capitals of 0.7
    // and a size of 40, the baseline lies at -34.
    float baseline = where.Center().y - font.capitals * size * line.scale / 2;
    for (GSList* entry = line.runs; entry; entry = entry->next) {
        auto& run = *static_cast<PangoLayoutRun*>(entry->data);
        for (int i = 0; i < run.glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo& info = run.glyphs->glyphs[i];
            // Cluster offsets count from the beginning of the run, hence the sum. Glyphs of one
            // cluster get the same number. An odd embedding level means that the run reads from
            // the right.
            ShapedText::Glyph glyph = {.character = std::size_t(run.item->offset + run.glyphs->log_clusters[i]),
                                       .line = result.lines,
                                       .cell = {left, where.y, float(info.geometry.width) * unit, where.height},
                                       .isFromTheRight = run.item->analysis.level % 2 == 1};
            const MarkedText::Piece& piece = text.At(glyph.character);
            glyph.color = piece.color;
            if (piece.picture) {
                float height = pictureHeight * size * piece.size;
                float middle = baseline + font.capitals * size * piece.size / 2;
                glyph.isPicture = true;
                glyph.letter = {
                    piece.picture->texture, piece.picture->uv, {left, middle - height / 2, glyph.cell.width, height}};
            } else if (info.glyph != PANGO_GLYPH_EMPTY) {
                Vec2 pen = {left + float(info.geometry.x_offset) * unit,
                            baseline - float(info.geometry.y_offset) * unit};
                // Sizes are whole 64ths of a pixel, so that equal letters share an entry: size 38
                // at a pixel scale of 2 gives 4864. Glyph 0 is the font's own sign for a missing
                // letter.
                GlyphKey key = {.font = &Fonts::Of(run.item->analysis.font),
                                .glyph = info.glyph & PANGO_GLYPH_UNKNOWN_FLAG ? 0 : info.glyph,
                                .size = int(std::lround(size * piece.size * result.pixelScale * 64)),
                                .isBold = piece.isBold};
                glyph.letter = Find(key, pen, result.pixelScale);
                // Find works on its own copy of the key, so the letter is not affected by the
                // outline added here. The outline shrinks with the text, and one that rounds to
                // zero is left out.
                key.outline = int(std::lround(style.outline * result.shrunk * result.pixelScale * 64));
                if (key.outline > 0) glyph.outline = Find(key, pen, result.pixelScale);
            }
            left += glyph.cell.width;
            result.glyphs.push_back(std::move(glyph));
        }
    }
}

// Letters stand on whole pixels and are drawn anew for each quarter between them, big ones only for whole pixels.
ShapedText::Shape TextShaper::State::Find(GlyphKey key, Vec2 pen, float scale) {
    // Below 64 pixels there are four places to a pixel: a pen at 10.3 goes to 10.25, which is
    // pixel 10 with a shift of 16 64ths. The height is rounded to whole pixels for all sizes.
    float parts = key.size < 64 * 64 ? 4 : 1;
    float x = std::round(pen.x * scale * parts) / parts, left = std::floor(x), bottom = std::round(pen.y * scale);
    key.shift = int((x - left) * 64);
    const Glyphs::Entry& entry = glyphs.Get(key);
    const Rect& where = entry.where;
    return {entry.texture,
            entry.uv,
            {(left + where.x) / scale, (bottom + where.y) / scale, where.width / scale, where.height / scale}};
}

const ShapedText::Link* ShapedText::LinkAt(Vec2 point) const {
    auto isHit = [&](const Rect& rect) { return rect.Contains(point); };
    auto link = std::ranges::find_if(links, [&](const Link& link) { return std::ranges::any_of(link.where, isHit); });
    return link == links.end() ? nullptr : &*link;
}

std::string TextShaper::Literal(const std::string& text) {
    static constexpr auto joiner = "\u2060";  // is never seen
    std::string result;
    // Going by bytes works, since in UTF-8 the value of '<' does not occur inside a longer letter.
    // "<b>" gets a joiner after its '<' and one more at the end; an empty text stays empty.
    for (char letter : text) {
        result += letter;
        if (letter == '<') result += joiner;  // no mark begins with it
    }
    return result.empty() ? result : result + joiner;  // and no key ends with it
}

// ---- Drawing ----

static void DrawShape(Painter& painter, const ShapedText::Shape& shape, const Transform& move, Color color) {
    if (!shape.texture || color.alpha == 0) return;
    const auto& [texture, uv, where] = shape;
    // Textures count downwards while places count upwards, so the lower corners take the greater
    // v.
    Vertex corners[] = {{move * where.Min(), {uv.x, uv.y + uv.height}, color},
                        {move * Vec2{where.x + where.width, where.y}, uv.Max(), color},
                        {move * where.Max(), {uv.x + uv.width, uv.y}, color},
                        {move * Vec2{where.x, where.y + where.height}, uv.Min(), color}};
    static constexpr std::uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
    painter.Draw(texture, corners, triangles);
}

void TextShaper::Draw(Painter& painter, const ShapedText& text, Vec2 upperLeft, const TextStyle& style) {
    Transform before = painter.transform, &now = painter.transform;
    now = now * Transform::Of(upperLeft);
    auto isExact = [&](float scale) { return std::abs(scale - text.magnification) < 1e-4f; };
    if (isExact(now.xx) && isExact(now.yy) && now.xy == 0 && now.yx == 0) {  // at rest, letters stand on whole pixels
        // This leaves the pixels per canvas unit: at 2, an offset of 10.3 is 20.6 pixels, rounded
        // to 21, and becomes 10.5. Turned or scaled texts skip the rounding, which would make them
        // jerk as they move.
        float screenScale = text.pixelScale / text.magnification;
        now.dx = std::round(now.dx * screenScale) / screenScale;
        now.dy = std::round(now.dy * screenScale) / screenScale;
    }
    auto drawOutlines = [&](float drop) {
        for (const ShapedText::Glyph& glyph : text.glyphs) {
            Color color = style.outlineColor.Faded(float(glyph.color.value_or(style.color).alpha) / 255);
            // The drop stands left of the glyph's own move and so is applied after it: the outline
            // of a turned letter still falls straight down.
            DrawShape(painter, glyph.outline, Transform::Of({0, -drop}) * glyph.move, color);
        }
    };
    if (style.outlineDrop > 0) drawOutlines(style.outlineDrop * text.shrunk);
    drawOutlines(0);
    for (const ShapedText::Glyph& glyph : text.glyphs) {
        Color color = glyph.color.value_or(style.color);
        // White leaves the picture's colours as they are, while the alpha still lets it fade with
        // the text.
        if (glyph.isPicture) color = {255, 255, 255, color.alpha};
        DrawShape(painter, glyph.letter, glyph.move, color);
    }
    now = before;
}
