#pragma once
#include "Painter.h"

#include <filesystem>

// Finds pictures by the names that images and <sprite name="..."> take.  A later picture hides an earlier one of the
// same name until its `owner` is removed: any text that stands for a pack or a download.
class Pictures {
public:
    // The pictures that the build has baked: an index, and pages of pixels, which are read when they are first drawn.
    void AddBaked(const std::string& directory, const std::string& owner = "");
    // Those of a pack: the baked ones, if it has any, and each PNG, JPEG and WebP file by its path without extension.
    void AddFolder(const std::filesystem::path& folder, const std::string& owner);
    // A downloaded file.  It is decoded when it is first asked for; a damaged one is logged and counts as missing.
    void AddFile(const std::string& name, const std::filesystem::path& file, const std::string& owner);
    void Add(Picture picture, const std::string& owner = "");
    void Remove(const std::string& owner);
    Event<> changed;  // a name may stand for another picture now

    // Null without one of that name.
    std::shared_ptr<const Picture> TryFind(const std::string& name) const;
    // A missing picture is logged once, and has no texture.
    std::shared_ptr<const Picture> Find(const std::string& name);
    std::vector<std::string> Missing() const;  // that were looked for in vain
    int CountTextures() const;

private:
    struct Entry {
        std::string owner;
        mutable std::shared_ptr<const Picture> picture;
        mutable std::filesystem::path file;  // still to be decoded
    };
    void Put(const std::string& name, Entry entry);

    std::unordered_map<std::string, std::vector<Entry>> entries;  // the visible one last
    std::unordered_map<std::string, std::shared_ptr<const Picture>> missing;
};

// The pixels of a PNG, JPEG or WebP file that is no part of the game, or null.  From any thread.
std::shared_ptr<Texture> DecodePicture(std::string_view file);
bool SavePicture(const Texture& picture, const std::string& file);  // as PNG
// The picture that a part of a texture shows, given in its pixels from the upper left corner.
Picture CutPicture(const std::string& name, const std::shared_ptr<Texture>& texture, const Rect& part);
