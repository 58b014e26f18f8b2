#pragma once
#include <filesystem>

// Files by path without extension, below several folders, of which a later one hides the earlier ones.  No path leaves
// those folders, be it absolute, by ".." or by a symbolic link: such a file is simply not there.
class Resources {
public:
    explicit Resources(std::filesystem::path shipped) { AddFolder(shipped); }

    // False when nothing changes.  A running game calls Engine::Mount and Unmount, so that its caches follow.
    bool AddFolder(const std::filesystem::path& folder);
    bool RemoveFolder(const std::filesystem::path& folder);
    static std::filesystem::path Normalised(const std::filesystem::path& folder);  // one spelling for each folder

    std::optional<std::filesystem::path> Find(const std::string& path, const char* extension) const;
    std::optional<std::string> ReadText(const std::string& path, const char* extension) const;
    std::vector<std::string> List(const std::string& below, const char* extension) const;  // without extension, sorted

private:
    std::vector<std::filesystem::path> folders;
};
