#pragma once
// Files by path without extension, below several folders: what was downloaded lies over what ships.
#include <filesystem>

class Resources {
public:
    explicit Resources(std::filesystem::path shipped) : folders{std::move(shipped)} {}
    void AddFolder(std::filesystem::path folder) { folders.push_back(std::move(folder)); }

    std::optional<std::filesystem::path> Find(const std::string& path, const char* extension) const;
    std::optional<std::string> ReadText(const std::string& path, const char* extension) const;
    std::vector<std::string> List(const std::string& below, const char* extension) const;  // without extension, sorted

private:
    std::vector<std::filesystem::path> folders;
};
