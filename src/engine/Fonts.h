#pragma once
// The fonts that texts are set in, found by the names of their files.  The text library is shown these and no others,
// so that a text looks the same on every machine.
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "FontGroup.h"

struct hb_face_t;
struct _PangoCoverage;
struct _PangoFont;
struct _PangoFontMap;

struct Font {
    hb_face_t* face = nullptr;
    float lineHeight = 1.25f, capitals = 0.7f;  // parts of the font's size
    _PangoCoverage* coverage = nullptr;         // made when first asked for
    bool leavesOutCjk = false;
};

class Fonts {
public:
    explicit Fonts(const std::vector<std::string>& directories);
    ~Fonts();

    // "Quicksand Bold" is Quicksand-Bold.ttf, "Cherry Bomb" is CherryBomb-Regular.otf.  Missing ones are null, and
    // logged.
    const Font* Find(const std::string& name);

    // What letters of a language are set in, in a line of another one or the same: first the font that the group of
    // `name` has for them, or else for the line, so that "x200" matches "200"; then that font, then those that know
    // other scripts.
    const std::vector<const Font*>& For(const std::string& name, const std::string& letters, const std::string& line);
    // The text library passes on the language of the letters by itself, and that of the line with the font's name.
    static std::string FamilyFor(const std::string& name, const std::string& line) { return name + "/" + line; }
    void SetGroups(const std::vector<FontGroup>& groups);

    _PangoFontMap* Map() { return map; }
    static const Font& Of(_PangoFont* font);

private:
    const Font* WithoutCjk(const std::string& name);
    static std::string Plain(const std::string& name);
    std::map<std::string, std::string> files;  // by plain name
    std::map<std::string, std::unique_ptr<Font>> fonts;
    using Key = std::pair<std::string, std::string>;  // font and language
    std::map<Key, std::vector<const Font*>> sets;
    std::map<Key, std::string> overrides;
    _PangoFontMap* map;
};
