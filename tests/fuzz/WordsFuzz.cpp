// What players write, and words that are downloaded: marks, emoji, places for values.
#include "base/TextFormat.h"
#include "engine/Emoji.h"
#include "engine/Painter.h"
#include "engine/TextMarks.h"

#include <cstdlib>

// Reads the marks in the input, both as it came and as ValidUtf8 returns it, and fills its places
// with values. There must be a piece that begins at 0, and links must lie within the plain text.
static void Must(bool holds) {
    if (!holds) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    std::string text(data, size), valid = ValidUtf8(text);
    static const Picture picture{};
    // Names such as "ab" have a picture and names such as "abc" have none, so both cases occur.
    auto pictures = [](const std::string& name) { return name.size() % 3 ? &picture : nullptr; };
    for (auto& each : {text, valid}) {
        MarkedText marked = ReadMarks(each, pictures);
        Must(!marked.pieces.empty() && marked.pieces[0].begin == 0);
        for (auto& link : marked.links) Must(link.begin <= link.end && link.end <= marked.plain.size());
        (void)FormatText(each, {1, -2.5, "three"});
    }
    // Only the valid text is held to this: taking out marks must not break a character apart.
    Must(ValidUtf8(ReadMarks(valid, pictures).plain) == ReadMarks(valid, pictures).plain);
    Must(WithoutEmoji(valid).size() <= valid.size());
    return 0;
}
