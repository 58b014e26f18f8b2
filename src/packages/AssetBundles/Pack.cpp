/*
 * Reads a pack's Info.json once, while the Pack is constructed, and resolves names to files below
 * its folder. A description that is absent, malformed or without a name is logged and leaves info
 * empty.
 */
#include "Pack.h"

#include "base/Paths.h"
#include "engine/Resources.h"

namespace fs = std::filesystem;

void PackInfo::Bundle::Describe(Fields& fields) {
    fields("UnobfuscatedName", UnobfuscatedName);
    fields("RetentionMode", RetentionMode);
    fields("Dependencies", Dependencies);
}

void PackInfo::Describe(Fields& fields) {
    fields("Name", Name).Required();
    fields("VirtualMap", VirtualMap);
    fields("AssetBundles", AssetBundles);
}

static std::optional<PackInfo> ReadInfo(const fs::path& folder) {
    std::string file = folder / "Info.json";
    auto text = Resources(folder).ReadText("Info", ".json");
    if (!text) {
        Log(LogLevel::Error, "Couldn't find PackInfo file at " + file);
        return {};
    }
    try {
        PackInfo info;
        FromJson(ParseJson(*text), info);
        if (info.Name.empty()) throw DataError("it has no name");
        return info;
    } catch (const DataError& error) {
        Log(LogLevel::Error, fmt::format("PackInfo file at {} failed to deserialize: {}", file, error.what()));
        return {};
    }
}

// FileSystemPath is declared before info, so it is already set when ReadInfo takes it; the order
// of the two members matters.
Pack::Pack(fs::path folder) : FileSystemPath(Resources::Normalised(folder)), info(ReadInfo(FileSystemPath)) {}

std::optional<fs::path> Pack::Find(const char* below, const std::string& path) const {
    auto relative = SafeRelativePath(path);
    std::error_code error;
    if (!relative) return {};
    fs::path file = FileSystemPath / below / *relative;
    // The first check saw only the spelling of the path. fs::relative resolves symbolic links, so
    // this one judges where the file really lies.
    bool isInside = fs::exists(file, error) && SafeRelativePath(fs::relative(file, FileSystemPath, error));
    return isInside ? std::optional(file) : std::nullopt;
}
