#include "Paths.h"

std::optional<std::filesystem::path> SafeRelativePath(std::string path) {
    if (path.contains('\0')) return std::nullopt;  // the system would read the path only up to there
    std::ranges::replace(path, '\\', '/');
    auto normal = std::filesystem::path(path).lexically_normal();
    if (normal.empty() || normal == "." || normal.has_root_path() || *normal.begin() == "..") return std::nullopt;
    return normal;
}
