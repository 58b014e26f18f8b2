/*
 * Turns a text with tags into plain UTF-8, beside lists of pieces and links that refer to it by
 * byte offset. ReadMarks goes from tag to tag: ReadMark looks the tag up in `marks`, whose
 * function changes the Reader's open colours, sizes, bolds or links, and AddPlain copies what lies
 * between. After a tag that was understood, BeginPiece starts a piece with the styles then in
 * force. A tag whose function returns false is copied as plain text, so that function must leave
 * the open styles alone.
 */
#include "TextMarks.h"

#include "Emoji.h"

// In bytes, with both brackets. A `<` whose `>` lies further on counts as plain text.
static constexpr std::size_t longestMark = 200;

namespace {
struct Reader {
    const std::function<const Picture*(const std::string& name)>& pictures;
    MarkedText result = {.plain = {}, .pieces = {{}}, .links = {}};
    // The first entry holds outside all tags and is never popped, so back() is valid throughout;
    // the same goes for `sizes`.
    std::vector<std::optional<Color>> colors = {{}};
    std::vector<float> sizes = {1};
    std::vector<std::size_t> links = {};  // that are open
    int bolds = 0;

    void BeginPiece(const Picture* picture = nullptr) {
        // A piece without characters is replaced, so no two begin at the same offset:
        // `<b><color=red>x` yields one piece at 0, bold and red.
        if (result.pieces.back().begin == result.plain.size()) result.pieces.pop_back();
        result.pieces.push_back({result.plain.size(), colors.back(), sizes.back(), bolds > 0, picture});
    }

    void AddPicture(const Picture* picture) {
        BeginPiece(picture);
        result.plain += "\uFFFC";
        // The picture's piece spans just the three bytes of U+FFFC; what follows needs one without
        // a picture.
        BeginPiece();
    }

    void AddPlain(std::string_view text, bool hasEmoji) {
        while (!text.empty()) {
            std::size_t length = EmojiLength(text);
            const Picture* picture = length && hasEmoji ? FindEmoji(text.substr(0, length), pictures) : nullptr;
            // An emoji without a picture stays as its characters. If hasEmoji is false it is
            // dropped, but `length` still steps over it.
            if (picture)
                AddPicture(picture);
            else if (length == 0 || hasEmoji)
                result.plain += text.substr(0, length = std::max(length, CharacterLength(text)));
            text.remove_prefix(length);
        }
    }

    static std::size_t CharacterLength(std::string_view text) {
        std::string_view rest = text;
        TakeCodePoint(rest);
        return text.size() - rest.size();
    }
};
}

static std::optional<Color> ReadColor(const std::string& value) {
    static const std::map<std::string, Color> names = {
        {"red", {224, 51, 91, 255}},     {"green", {45, 171, 61, 255}},  {"blue", {60, 128, 240, 255}},
        {"yellow", {255, 203, 43, 255}}, {"grey", {125, 106, 126, 255}}, {"white", {255, 255, 255, 255}},
    };
    if (auto name = names.find(value); name != names.end()) return name->second;
    try {
        return Color::FromText(value);
    } catch (const DataError&) { return {}; }
}

static void Close(auto& open) {
    if (open.size() > 1) open.pop_back();
}

// False when the value makes no sense.
static const std::map<std::string, bool (*)(Reader& reader, const std::string& value)> marks = {
    {"b", [](Reader& reader, const std::string&) { return ++reader.bolds > 0; }},
    {"/b", [](Reader& reader, const std::string&) { return reader.bolds = std::max(0, reader.bolds - 1), true; }},
    {"br", [](Reader& reader, const std::string&) { return reader.result.plain += '\n', true; }},
    {"color",
     [](Reader& reader, const std::string& value) {
         auto color = ReadColor(value);
         if (color) reader.colors.push_back(color);
         return color.has_value();
     }},
    {"/color", [](Reader& reader, const std::string&) { return Close(reader.colors), true; }},
    {"size",
     [](Reader& reader, const std::string& value) {
         int percent;
         char sign, rest;
         // Two conversions mean a number, one sign and nothing behind it: "120%" gives 2, "120"
         // gives 1 and "120%x" gives 3.
         if (std::sscanf(value.c_str(), "%4d%c%c", &percent, &sign, &rest) != 2 || sign != '%') return false;
         // Replaces the outer size instead of multiplying it: 120% within 50% is 1.2.
         reader.sizes.push_back(float(std::clamp(percent, 10, 400)) / 100);
         return true;
     }},
    {"/size", [](Reader& reader, const std::string&) { return Close(reader.sizes), true; }},
    {"link",
     [](Reader& reader, const std::string& value) {
         reader.links.push_back(reader.result.links.size());
         reader.result.links.push_back({value, reader.result.plain.size(), std::string::npos});
         return true;
     }},
    {"/link",
     [](Reader& reader, const std::string&) {
         if (reader.links.empty()) return true;
         reader.result.links[reader.links.back()].end = reader.result.plain.size();
         reader.links.pop_back();
         return true;
     }},
    {"sprite",
     [](Reader& reader, const std::string& value) {
         const Picture* picture = reader.pictures ? reader.pictures(value) : nullptr;
         if (!picture) {
             LogOnce(LogLevel::Warn, "a text asks for a picture that is missing: \"" + value + '"');
             reader.result.lacksPicture = true;
             return false;
         }
         reader.AddPicture(picture);
         return true;
     }},
};

// Reads the mark that `text` begins with.  Returns its length, or 0 when it is none.
static std::size_t ReadMark(Reader& reader, std::string_view text) {
    std::size_t end = text.substr(0, longestMark).find('>');
    if (end == std::string::npos) return 0;
    text = text.substr(1, end - 1);
    std::string name(text.substr(0, text.find_first_of("= "))), value;
    // tolower is undefined for negative values, which a plain char may have in UTF-8, hence the
    // unsigned letter.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    if (std::size_t equals = text.find('='); equals != std::string::npos) {
        value = text.substr(equals + 1);
        // Without a closing quote, find returns npos and the rest of the value is taken.
        if (value.starts_with('"')) value = value.substr(1, value.find('"', 1) - 1);
    }
    auto mark = marks.find(name);
    if (mark == marks.end() || !mark->second(reader, value)) return 0;
    reader.BeginPiece();
    return end + 1;
}

const MarkedText::Piece& MarkedText::At(std::size_t character) const {
    // The last piece that begins at or before the character. It needs a piece at 0, which
    // ReadMarks provides even for an empty text.
    return *std::prev(std::ranges::upper_bound(pieces, character, {}, &Piece::begin));
}

MarkedText ReadMarks(std::string_view text, const std::function<const Picture*(const std::string& name)>& pictures,
                     bool hasMarks, bool hasEmoji) {
    Reader reader = {pictures};
    while (!text.empty()) {
        std::size_t length = hasMarks && text[0] == '<' ? ReadMark(reader, text) : 0;
        if (length == 0) {
            // Searches from 1, so that a `<` which began no tag is itself taken as text and the
            // loop moves on.
            length = hasMarks ? std::min(text.find('<', 1), text.size()) : text.size();
            reader.AddPlain(text.substr(0, length), hasEmoji);
        }
        text.remove_prefix(length);
    }
    // Links that were not closed reach to the end of the text.
    for (std::size_t open : reader.links) reader.result.links[open].end = reader.result.plain.size();
    return std::move(reader.result);
}
