/*
 * Copies a picture's share of the smallest texture version, from memory or else from the file, and
 * then answers from that copy how opaque a place is.
 */
#include "OpaqueParts.h"

#include <fstream>

OpaqueParts::OpaqueParts(const Picture& picture) {
    if (!picture.texture || picture.repeatsAcross) return;
    const Texture& texture = *picture.texture;
    std::size_t before = 0;  // pixels of the larger versions
    for (int level = 0; level + 1 < texture.levels; ++level)
        before += std::size_t(texture.width >> level) * std::size_t(texture.height >> level);
    const int pageWidth = texture.width >> (texture.levels - 1), pageHeight = texture.height >> (texture.levels - 1);
    const int left = int(picture.uv.x * float(pageWidth)), top = int(picture.uv.y * float(pageHeight));
    width = int(picture.uv.width * float(pageWidth)), height = int(picture.uv.height * float(pageHeight));

    std::ifstream file(texture.file, std::ios::binary);
    pixels.resize(std::size_t(width) * std::size_t(height));
    for (int y = 0; y < height; ++y) {
        // Counted in pixels over all versions: for an 8 x 8 texture with two versions, row 1 and
        // column 2 of the second are at 64 + 1 * 4 + 2 = 70, or byte 280 of the file.
        std::size_t from = before + std::size_t(top + y) * std::size_t(pageWidth) + std::size_t(left);
        std::uint32_t* row = &pixels[std::size_t(y) * std::size_t(width)];
        if (from + std::size_t(width) <= texture.pixels.size())
            std::copy_n(&texture.pixels[from], width, row);
        else
            file.seekg(std::streamoff(from * 4)).read(reinterpret_cast<char*>(row), std::streamsize(width) * 4);
    }
    // No pixels means opaque everywhere. A texture without a file is left out, as its stream never
    // opened.
    if (!texture.file.empty() && !file) pixels.clear();
}

float OpaqueParts::AlphaAt(Vec2 place) const {
    if (pixels.empty()) return 1;
    int x = std::clamp(int(place.x * float(width)), 0, width - 1);
    // Rows run downwards but places upwards: of 4 rows, place 1 gives row 0, and place 0 gives 4,
    // clamped to 3.
    int y = std::clamp(int((1 - place.y) * float(height)), 0, height - 1);
    return float(pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)] >> 24) / 255;
}
