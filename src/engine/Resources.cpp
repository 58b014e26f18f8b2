/*
 * Looks up files by relative path in a list of folders. Folders are stored in one normalised
 * spelling, so adding one twice or removing it works however it is written. Find and List both
 * pass candidates through IsFileInside, so they agree on what exists.
 */
#include "Resources.h"

#include "base/Paths.h"

#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

fs::path Resources::Normalised(const fs::path& folder) {
    std::error_code error;
    // The added slash makes all spellings end alike before parent_path takes it off: from /game,
    // both "data" and "mods/../data/" give /game/data.
    return (fs::absolute(folder, error) / "").lexically_normal().parent_path();
}

bool Resources::AddFolder(const fs::path& folder) {
    if (folder.empty() || std::ranges::count(folders, Normalised(folder)) > 0) return false;
    folders.push_back(Normalised(folder));
    return true;
}

bool Resources::RemoveFolder(const fs::path& folder) { return std::erase(folders, Normalised(folder)) > 0; }

// With all symbolic links followed, if there is one on the way.
static bool IsFileInside(const fs::path& folder, const fs::path& relative) {
    std::error_code error;
    const fs::path file = folder / relative;
    if (!fs::is_regular_file(file, error)) return false;
    bool hasLink = false;
    fs::path way = folder;
    for (const fs::path& part : relative) hasLink |= fs::is_symlink(way /= part, error);
    // fs::relative resolves links on both sides, so a target outside the folder yields a path that
    // starts with "..".
    return !hasLink || SafeRelativePath(fs::relative(file, folder, error));
}

std::optional<fs::path> Resources::Find(const std::string& path, const char* extension) const {
    auto relative = SafeRelativePath(path + extension);
    if (!relative) return std::nullopt;
    for (const fs::path& folder : std::views::reverse(folders))
        if (IsFileInside(folder, *relative)) return folder / *relative;
    return std::nullopt;
}

std::optional<std::string> Resources::ReadText(const std::string& path, const char* extension) const {
    auto file = Find(path, extension);
    if (!file) return std::nullopt;
    std::ifstream stream(*file, std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    // An empty file sets the fail bit of `text`, not of `stream`, so it gives an empty text rather
    // than nullopt.
    return stream ? std::optional(text.str()) : std::nullopt;
}

std::vector<std::string> Resources::List(const std::string& below, const char* extension) const {
    auto relative = below.empty() ? fs::path() : SafeRelativePath(below);
    if (!relative) return {};
    // A name found in several folders is listed once.
    std::set<std::string> found;
    for (const fs::path& folder : folders) {
        std::error_code error;
        for (fs::recursive_directory_iterator entry(folder / *relative, error), end; entry != end;
             entry.increment(error))
            if (entry->path().extension() == extension) {
                // Relative to the folder, not to `below`, so that the result can be passed to
                // Find.
                fs::path file = entry->path().lexically_relative(folder);
                if (IsFileInside(folder, file)) found.insert(file.replace_extension().generic_string());
            }
    }
    return {found.begin(), found.end()};
}
