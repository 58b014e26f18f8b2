/*
 * Keeps the files of the content folder in memory, by their path within it. Refresh lists the
 * folder, forgets vanished files and reads those whose stamp has changed; Dispatch calls it before
 * each route. A file that can't be read or breaks a rule stays as an error, which Find and List
 * pass over and Complaints reports.
 */
#include "ServerContent.h"

#include "packages/FileManagement/FileSystem.h"

#include <sys/stat.h>

ServerContent::ServerContent(std::filesystem::path folder, std::vector<ContentRule> rules)
    : folder(std::move(folder)),
      rules(std::move(rules)) {
    Refresh();
}

std::string ServerContent::StampOf(const std::filesystem::path& file) {
    // Zeroed, so a file that vanishes before stat gets a stamp of zeros rather than random values.
    struct stat status{};
    stat(file.c_str(), &status);
    // The change time moves with every write, even one of equal size, and the inode shows a file
    // that was replaced by another.
    return fmt::format("{} {} {}.{}", status.st_ino, status.st_size, status.st_ctim.tv_sec, status.st_ctim.tv_nsec);
}

std::map<std::string, std::string> ServerContent::Stamps(const std::filesystem::path& folder) {
    std::map<std::string, std::string> stamps;
    // Two codes, because a file that vanishes during the walk is only skipped, while an error of
    // the walk itself ends it.
    std::error_code error, vanished;
    for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        std::string name = entry->path().filename();
        bool isOfAnEditor = name.starts_with('.') || name.ends_with('~');
        if (entry->is_regular_file(vanished) && !isOfAnEditor)
            stamps[entry->path().lexically_relative(folder)] = StampOf(entry->path());
    }
    return stamps;
}

void ServerContent::Refresh() {
    auto stamps = Stamps(folder);
    std::erase_if(entries, [&](auto& entry) { return !stamps.contains(entry.first); });
    for (auto& [path, stamp] : stamps) {
        Entry& entry = entries[path];
        if (entry.stamp == stamp) continue;
        // The stamp is older than the bytes, so a write in between is noticed next time. It is
        // kept for a bad file too, which is therefore logged once per change and not at each
        // Refresh.
        entry = {stamp, Read(path)};
        if (!entry.file) Log(LogLevel::Error, entry.file.error());
    }
}

std::expected<ServerContent::File, std::string> ServerContent::Read(const std::string& path) const {
    auto bytes = UnencryptedFileSystem(folder).LoadFile(path);
    if (!bytes) return std::unexpected(bytes.error().ToText());
    File file{.bytes = *std::move(bytes)};
    if (!path.ends_with(".json")) return file;
    try {
        file.json = ParseJson(file.bytes);
        // Each rule that fits the path is applied, and the first to throw turns the whole file
        // into an error.
        for (const ContentRule& rule : rules)
            if (path.starts_with(rule.pathStart) && path.ends_with(rule.pathEnd)) rule.check(file.json);
    } catch (const std::exception& error) { return std::unexpected((folder / path).string() + ": " + error.what()); }
    return file;
}

const ServerContent::File* ServerContent::Find(const std::string& path) const {
    auto found = entries.find(path);
    // The pointer leads into the entry, so it must not be kept beyond the next Refresh, which may
    // replace or erase the file.
    return found != entries.end() && found->second.file ? &*found->second.file : nullptr;
}

std::vector<std::string> ServerContent::List(const std::string& pathStart) const {
    std::vector<std::string> paths;
    for (auto& [path, entry] : entries)
        if (path.starts_with(pathStart) && entry.file) paths.push_back(path);
    return paths;
}

std::vector<std::string> ServerContent::Complaints() const {
    std::vector<std::string> complaints;
    for (auto& [path, entry] : entries)
        if (!entry.file) complaints.push_back(entry.file.error());
    return complaints;
}
