/*
 * Finds font files by plain name, opens each on first request with HarfBuzz, and offers them to
 * Pango through a font map class of its own. When Pango needs fonts, LoadFontset splits the family
 * name into font and line language, asks Fonts::For for the ordered list, and wraps each entry as
 * a FontObject of the wanted size. The wrappers only point to Font records, which Fonts owns, so
 * nothing loaded from the map may be used after Fonts is gone. Lists and font sets are kept once
 * made, so SetGroups must run before the first text is laid out.
 */
#include "Fonts.h"

#include <filesystem>

#include <hb-ot.h>
#include <pango/pango.h>

// Letters that a font lacks are taken from the first of these that has them.
static const char* const fallbacks[] = {
    "Noto Sans Bold",         "Noto Sans Arabic Bold",   "Noto Sans CJK Bold",      "Noto Sans Hebrew Bold",
    "Noto Sans Thai Bold",    "Noto Sans Georgian Bold", "Noto Sans Armenian Bold", "Noto Sans Devanagari Bold",
    "Noto Sans Bengali Bold", "Noto Sans Tamil Bold",    "Noto Sans Telugu Bold",   "Noto Sans Symbols Bold",
    "Noto Sans Symbols2",     "Noto Sans Math",
};

// The text library asks for fonts through classes of its own object system.
namespace {
// `base` must stay the first member, because pointers are cast between PangoFont and FontObject.
// GObject allocates the memory and runs no C++ constructor, so only plain pointers and numbers may
// live here.
struct FontObject {
    PangoFont base;
    const Font* font;
    int size;
};

struct MapObject {
    PangoFontMap base;
    Fonts* fonts;
    // A pointer, because g_object_new would leave a map held by value unconstructed. The Fonts
    // constructor makes it and the destructor deletes it.
    std::map<std::tuple<std::string, int, std::string>, PangoFontset*>* sets;
};
}

extern "C" PangoFontMetrics* pango_font_metrics_new(void);  // exported, but in no header

static GType Derive(GType base, const char* name, std::size_t classSize, std::size_t size, GClassInitFunc init) {
    return g_type_register_static_simple(base, name, guint(classSize), init, guint(size), nullptr, GTypeFlags(0));
}

static PangoFontDescription* Describe(PangoFont* font) {
    PangoFontDescription* description = pango_font_description_new();
    pango_font_description_set_absolute_size(description, reinterpret_cast<FontObject*>(font)->size);
    return description;
}

// Made once for each Font and shared by its wrappers of all sizes, hence the const_cast. Each call
// hands out one more reference for the caller to release; the Font's own is released in ~Fonts.
static PangoCoverage* GetCoverage(PangoFont* object, PangoLanguage*) {
    auto* font = const_cast<Font*>(reinterpret_cast<FontObject*>(object)->font);
    if (!font->coverage) {
        font->coverage = pango_coverage_new();
        hb_set_t* characters = hb_set_create();
        hb_face_collect_unicodes(font->face, characters);
        constexpr hb_codepoint_t firstOfCjk = 0x3000;
        // Removes everything from U+3000 to the end, so kana, Hangul and full-width forms go along
        // with the kanji. Pango then looks for them in the next font of the set.
        if (font->leavesOutCjk) hb_set_del_range(characters, firstOfCjk, HB_SET_VALUE_INVALID);
        // Starting from the invalid value makes hb_set_next deliver the smallest member first.
        for (hb_codepoint_t character = HB_SET_VALUE_INVALID; hb_set_next(characters, &character);)
            pango_coverage_set(font->coverage, int(character), PANGO_COVERAGE_EXACT);
        hb_set_destroy(characters);
    }
    return static_cast<PangoCoverage*>(g_object_ref(font->coverage));
}

// Every glyph gets a box as high as the font's size, standing on the baseline, whatever its real
// shape; only the width comes from the font. Characters without a glyph are measured as glyph 0,
// and the empty glyph has no width. Pango may pass null for either rectangle.
static void GetExtents(PangoFont* font, PangoGlyph glyph, PangoRectangle* ink, PangoRectangle* logical) {
    int size = reinterpret_cast<FontObject*>(font)->size, width = 0;
    if (glyph & PANGO_GLYPH_UNKNOWN_FLAG) glyph = 0;
    if (glyph != PANGO_GLYPH_EMPTY) width = hb_font_get_glyph_h_advance(pango_font_get_hb_font(font), glyph);
    for (PangoRectangle* rect : {ink, logical})
        if (rect) *rect = {0, -size, width, size};
}

// Ascent equals height and descent stays zero, which agrees with the boxes of GetExtents.
static PangoFontMetrics* GetMetrics(PangoFont* font, PangoLanguage*) {
    PangoFontMetrics* metrics = pango_font_metrics_new();
    metrics->height = metrics->ascent = reinterpret_cast<FontObject*>(font)->size;
    return metrics;
}

static hb_font_t* CreateShapingFont(PangoFont* object) {
    auto* font = reinterpret_cast<FontObject*>(object);
    hb_font_t* result = hb_font_create(font->font->face);
    // The scale is the size in Pango units, so advances need no conversion: at 20 pixels, which is
    // 20480, a glyph half as wide as the size advances 10240.
    hb_font_set_scale(result, font->size, font->size);
    return result;
}

static PangoFontset* LoadFontset(PangoFontMap* object, PangoContext*, const PangoFontDescription* description,
                                 PangoLanguage* language) {
    static const GType type =
        Derive(PANGO_TYPE_FONT, "GameFont", sizeof(PangoFontClass), sizeof(FontObject), [](void* type, void*) {
            auto* font = static_cast<PangoFontClass*>(type);
            font->describe = font->describe_absolute = Describe;
            font->get_coverage = GetCoverage;
            font->get_glyph_extents = GetExtents;
            font->get_metrics = GetMetrics;
            font->create_hb_font = CreateShapingFont;
        });
    auto* map = reinterpret_cast<MapObject*>(object);
    const std::string family = pango_font_description_get_family(description);
    int size = pango_font_description_get_size(description);
    const std::string letters = language ? pango_language_to_string(language) : "";
    // A reference into the map, so that the assignment below stores the new set. The map keeps one
    // reference to each set, and every caller gets another.
    PangoFontset*& set = (*map->sets)[{family, size, letters}];
    if (!set) {
        PangoFontsetSimple* fonts = pango_fontset_simple_new(language);
        const std::vector<std::string> nameAndLine = Split(family, "/");  // the library's own "emoji" has no line
        for (const Font* font : map->fonts->For(nameAndLine.front(), letters, nameAndLine.back())) {
            auto* entry = static_cast<FontObject*>(g_object_new(type, nullptr));
            entry->font = font;
            entry->size = size;
            // The set takes over the reference that g_object_new returned, so it is not released
            // here.
            pango_fontset_simple_append(fonts, &entry->base);
        }
        set = PANGO_FONTSET(fonts);
    }
    return static_cast<PangoFontset*>(g_object_ref(set));
}

static PangoFont* LoadFont(PangoFontMap* map, PangoContext* context, const PangoFontDescription* description) {
    PangoFontset* set = LoadFontset(map, context, description, pango_context_get_language(context));
    PangoFont* first = nullptr;
    // Returning true ends the walk at the first font. The reference taken here keeps that font
    // alive when the set is released; with an empty set the result stays null.
    auto take = [](PangoFontset*, PangoFont* font, void* result) -> gboolean {
        *static_cast<PangoFont**>(result) = static_cast<PangoFont*>(g_object_ref(font));
        return true;
    };
    pango_fontset_foreach(set, take, &first);
    g_object_unref(set);
    return first;
}

Fonts::Fonts(const std::vector<std::string>& directories) {
    namespace fs = std::filesystem;
    // With an error code, a folder that is missing yields no files instead of an exception. Where
    // two files have the same plain name, the one found first stays, so earlier directories win.
    std::error_code error;
    for (const std::string& directory : directories)
        for (fs::recursive_directory_iterator file(directory, error), end; file != end; file.increment(error))
            if (std::string type = file->path().extension(); type == ".ttf" || type == ".otf" || type == ".ttc")
                files.try_emplace(Plain(file->path().stem()), file->path());

    // GObject registers a type name once in a process, so a second Fonts object has to reuse this
    // type.
    static const GType type =
        Derive(PANGO_TYPE_FONT_MAP, "GameFontMap", sizeof(PangoFontMapClass), sizeof(MapObject), [](void* type, void*) {
            auto* map = static_cast<PangoFontMapClass*>(type);
            map->load_font = LoadFont;
            map->load_fontset = LoadFontset;
        });
    auto* object = static_cast<MapObject*>(g_object_new(type, nullptr));
    object->fonts = this;
    object->sets = new std::remove_reference_t<decltype(*object->sets)>;
    map = &object->base;
}

// The sets go before the faces that their wrappers point to. The map object runs no C++
// destructor, so its `sets` are deleted by hand. Null entries in `fonts` are names that were not
// found.
Fonts::~Fonts() {
    auto* sets = reinterpret_cast<MapObject*>(map)->sets;
    for (auto& [key, set] : *sets) g_object_unref(set);
    delete sets;
    g_object_unref(map);
    for (auto& [name, font] : fonts) {
        if (!font) continue;
        if (font->coverage) g_object_unref(font->coverage);
        hb_face_destroy(font->face);
    }
}

// "CherryBomb-Regular" and "Cherry Bomb" both become "cherrybomb". The cast is needed because
// bytes of non-ASCII text can be negative as char, which isalnum does not allow.
std::string Fonts::Plain(const std::string& name) {
    std::string result;
    for (char letter : name)
        if (std::isalnum(static_cast<unsigned char>(letter))) result += char(std::tolower(letter));
    if (result.ends_with("regular")) result.resize(result.size() - 7);
    return result;
}

const Font* Fonts::Find(const std::string& name) {
    // The entry is made before the file is opened and stays null on failure, so a missing font is
    // searched for and logged only once.
    auto [entry, isNew] = fonts.try_emplace(Plain(name));
    if (!isNew) return entry->second.get();
    auto file = files.find(entry->first);
    hb_blob_t* content = file == files.end() ? hb_blob_get_empty() : hb_blob_create_from_file(file->second.c_str());
    hb_face_t* face = hb_face_create(content, 0);
    hb_blob_destroy(content);
    // A missing file gives an empty blob and so a face without glyphs, which lets missing and
    // unreadable files end here alike.
    if (hb_face_get_glyph_count(face) == 0) {
        Log(LogLevel::Warn, "there is no font \"" + name + "\"");
        hb_face_destroy(face);
        return nullptr;
    }
    auto font = std::make_unique<Font>(face);
    hb_font_t* measured = hb_font_create(face);
    // At a scale of 1000 the metrics are thousandths of the size. The descender is negative, hence
    // the subtraction: 1000, -250 and a gap of 0 give a line height of 1.25. Without such metrics
    // the defaults of Font remain.
    hb_font_set_scale(measured, 1000, 1000);
    hb_font_extents_t extents;
    if (hb_font_get_h_extents(measured, &extents))
        font->lineHeight = float(extents.ascender - extents.descender + extents.line_gap) / 1000;
    hb_position_t capitals;
    if (hb_ot_metrics_get_position(measured, HB_OT_METRICS_TAG_CAP_HEIGHT, &capitals))
        font->capitals = float(capitals) / 1000;
    hb_font_destroy(measured);
    return (entry->second = std::move(font)).get();
}

const Font* Fonts::WithoutCjk(const std::string& name) {
    const Font* whole = Find(name);
    if (!whole) return nullptr;
    // The space and capitals in this key cannot come out of Plain, so it never meets a real font's
    // name. The copy has its own reference to the face and its own coverage, and is released like
    // the others.
    auto& font = fonts[Plain(name) + " without CJK"];
    if (!font)
        font = std::make_unique<Font>(Font{.face = hb_face_reference(whole->face),
                                           .lineHeight = whole->lineHeight,
                                           .capitals = whole->capitals,
                                           .leavesOutCjk = true});
    return font.get();
}

void Fonts::SetGroups(const std::vector<FontGroup>& groups) {
    for (const FontGroup& group : groups)
        for (auto& [language, font] : group.fontOverrides) {
            // Pango's spelling of the code, such as "zh-tw" for "zh_TW", is what LoadFontset later
            // looks up. The font key is compared as written, without Plain.
            std::string code = pango_language_to_string(pango_language_from_string(language.c_str()));
            overrides.try_emplace({group.fontKey, code}, font);
        }
}

const std::vector<const Font*>& Fonts::For(const std::string& name, const std::string& letters,
                                           const std::string& line) {
    // Digits tagged "en" in an "ar" line use the "ar" override if the font has none for "en".
    const std::string& language = overrides.contains({name, letters}) ? letters : line;
    auto [entry, isNew] = sets.try_emplace({name, language});
    if (isNew) {
        // The game's font has its characters from U+3000 up withheld, so even where it comes
        // first, as for "ja", kanji are taken from the override.
        if (auto font = overrides.find({name, language}); font != overrides.end()) {
            entry->second = {WithoutCjk(name), Find(font->second)};
            // Beside kanji the game's own digits look well; those of an alphabet's line are of its kind.
            if (language != "ja") std::ranges::reverse(entry->second);
        } else if (name != "emoji")  // the text library asks for that by itself; emoji are inline pictures here
            entry->second = {Find(name)};
        for (const char* fallback : fallbacks) entry->second.push_back(Find(fallback));
        // Missing fonts must go, since LoadFontset wraps each entry unchecked.
        std::erase(entry->second, nullptr);
    }
    return entry->second;
}

// Holds only for fonts that LoadFontset made; another PangoFont has no such fields behind its
// base.
const Font& Fonts::Of(PangoFont* font) { return *reinterpret_cast<FontObject*>(font)->font; }
