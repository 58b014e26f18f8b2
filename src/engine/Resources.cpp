#include "Resources.h"

#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

std::optional<fs::path> Resources::Find(const std::string& path, const char* extension) const {
    for (const fs::path& folder : std::views::reverse(folders)) {
        fs::path file = folder / (path + extension);
        std::error_code error;
        if (fs::is_regular_file(file, error)) return file;
    }
    return std::nullopt;
}

std::optional<std::string> Resources::ReadText(const std::string& path, const char* extension) const {
    auto file = Find(path, extension);
    if (!file) return std::nullopt;
    std::ifstream stream(*file, std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    return stream ? std::optional(text.str()) : std::nullopt;
}

std::vector<std::string> Resources::List(const std::string& below, const char* extension) const {
    std::set<std::string> found;
    for (const fs::path& folder : folders) {
        std::error_code error;
        for (auto& entry : fs::recursive_directory_iterator(folder / below, error))
            if (entry.path().extension() == extension)
                found.insert(fs::relative(entry.path(), folder).replace_extension().generic_string());
    }
    return {found.begin(), found.end()};
}
