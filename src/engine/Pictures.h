#pragma once
// Finds pictures by name.  Sizes are known at once, pixels are read when a picture is first drawn.
#include "Painter.h"

class Pictures {
public:
    // The pictures of a directory that the game's build has baked: its index, and pages of pixels.
    void AddBaked(const std::string& directory);
    // A later one takes the place of an earlier one of the same name.
    void Add(Picture picture);

    // Null without one of that name.
    std::shared_ptr<const Picture> TryFind(const std::string& name) const;
    // A missing picture is logged once, and has no texture.
    std::shared_ptr<const Picture> Find(const std::string& name);
    std::vector<std::string> Missing() const;  // that were looked for in vain

private:
    std::unordered_map<std::string, std::shared_ptr<const Picture>> pictures, missing;
};

// The pixels of a PNG, JPEG or WebP file that is no part of the game, or null.  From any thread.
std::shared_ptr<Texture> DecodePicture(std::string_view file);
bool SavePicture(const Texture& picture, const std::string& file);  // as PNG
// The picture that a part of a texture shows, given in its pixels from the upper left corner.
Picture CutPicture(const std::string& name, const std::shared_ptr<Texture>& texture, const Rect& part);
