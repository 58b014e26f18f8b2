#pragma once
// Parses the markup of a text: <color=#FF8800>, <b>, <size=120%>, <sprite name="coin">, <link="id">, <br>.
#include "Geometry.h"

#include <functional>
#include <string>
#include <vector>

struct Picture;

struct MarkedText {
    struct Piece {  // reaches to the next one
        std::size_t begin = 0;
        std::optional<Color> color;
        float size = 1;
        bool isBold = false;
        const Picture* picture = nullptr;  // drawn in place of one character, U+FFFC
    };
    struct Link {
        std::string id;
        std::size_t begin, end;
    };
    std::string plain;
    std::vector<Piece> pieces;  // the first begins at 0
    std::vector<Link> links;
    bool lacksPicture = false;

    const Piece& At(std::size_t character) const;
};

// A closing tag ends the last one of its kind, in any order.  What is not a tag, or asks for a missing picture, stays
// as it stands.  Emoji become pictures too; where they are not wanted they are left out.
MarkedText ReadMarks(std::string_view text, const std::function<const Picture*(const std::string& name)>& pictures,
                     bool hasMarks = true, bool hasEmoji = true);
