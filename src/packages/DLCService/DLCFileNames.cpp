/*
 * Gives each address a name of its own in the install folder and remembers it across runs in a
 * list stored there. The list is loaded at the first NamesFor or Clean. NamesFor changes only what
 * is in memory; Clean then deletes whatever no stored and wanted entry owns, and writes the list
 * if it has new entries, both on a worker thread.
 */
#include "DLCFileNames.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/Cipher.h"
#include "packages/FileManagement/FileSystem.h"

namespace fs = std::filesystem;

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.DLCService");

static constexpr auto listName = ".addresses.json";
// The manifests lie in the same folders.
static constexpr std::string_view manifests[] = {"GameContentManifest.json", "OTAContentManifest.json",
                                                 "EventsContentManifest.json"};

// Stored names are tested too: without a separator or a leading dot, none can lead out of the
// folder or hit the list itself.
static bool IsPlain(std::string_view name) {
    auto isPlain = [](char c) { return std::isalnum((unsigned char)c) || c == '-' || c == '.' || c == '_'; };
    return !name.empty() && name.size() <= 200 && name[0] != '.' && std::ranges::all_of(name, isPlain);
}

static std::string DigestOf(const std::string& address) {
    Md5 md5;
    md5.Add(address);
    return ToHex(md5.Finish());
}

static std::vector<std::string> WithUnpacked(const std::string& name, DLCFileType type) {
    if (type != DLCFileType::Zip) return {name};
    // "pack.zip" unpacks to "pack", and a bare "pack" to "pack.files", since both lie in the same
    // folder and must differ.
    fs::path path = name;
    return {name, path.has_extension() ? path.stem().string() : name + ".files"};
}

DLCFileNames::Names DLCFileNames::NamesFor(const DLCFileManifest& file) {
    if (!entries) Load();
    std::vector<std::string>& names = (*entries)[file.sourceURL].names;
    // The sizes differ for a new address, which has no names yet, and for one whose type has
    // changed.
    if (names.size() != WithUnpacked("", file.type).size()) {
        auto isTaken = [&](const std::string& name) {
            return taken.contains(name) || name.ends_with(unfinished) || std::ranges::count(manifests, name) > 0;
        };
        std::string name = file.sourceURL.substr(file.sourceURL.find_last_of("/\\") + 1);
        names = WithUnpacked(name, file.type);
        // The digest steps in for an address that ends in a query such as "?v=2", or like another
        // one. "pack.temp.zip" gets it too, as its folder "pack.temp" would look like an
        // unfinished download.
        if (!IsPlain(name) || std::ranges::any_of(names, isTaken))
            names = WithUnpacked(DigestOf(file.sourceURL), file.type);
        taken.insert(names.begin(), names.end());
    }
    return {names.front(), names.back()};
}

// ---- The list, and what lies in the folder ----

void DLCFileNames::Load() {
    entries.emplace();
    std::map<std::string, std::vector<std::string>> stored;
    auto text = UnencryptedFileSystem(folder).LoadFile(listName);
    if (!text && text.error().IsMissing()) return;
    try {
        FromJson(ParseJson(text.value()), stored);
    } catch (const std::exception& error) {
        debug.Error("[DLCService] The files in '{}' are fetched anew: {}", folder.string(), error.what());
    }
    for (auto& [address, names] : stored) {
        std::error_code ignored;
        auto isThere = [&](const std::string& name) { return fs::exists(folder / name, ignored); };
        // An entry with nothing left on the disk is forgotten, which frees its name.
        if (!std::ranges::all_of(names, IsPlain) || std::ranges::none_of(names, isThere)) continue;
        taken.insert(names.begin(), names.end());
        (*entries)[address] = {names, true};
    }
}

// By another thread, at this moment.  What a killed game has left of that kind goes when the next one starts.
static bool IsBeingWritten(const fs::path& path) {
    static const fs::path extension = fs::path(FileSystem::NewTemporaryPath("file")).extension();
    return path.extension() == extension;
}

void DLCFileNames::DeleteAllBut(const std::set<std::string>& own, const fs::path& folder) {
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        std::string name = entry->path().filename();
        if (name.starts_with('.') || std::ranges::count(manifests, name) > 0 || IsBeingWritten(name)) continue;
        // "pack.zip.temp" is spared along with "pack.zip", because a download may be writing it
        // now.
        if (own.contains(name) || (name.ends_with(unfinished) && own.contains(entry->path().stem()))) continue;
        std::error_code failure;
        fs::remove_all(entry->path(), failure);
        if (failure) debug.Error("[DLCService] '{}' can't be deleted: {}", entry->path().string(), failure.message());
    }
}

Task<> DLCFileNames::Clean(std::set<std::string> addresses) {
    if (!entries) Load();
    std::set<std::string> own;
    std::map<std::string, std::vector<std::string>> list;
    bool isChanged = false;
    for (auto& [address, entry] : *entries) {
        // What lies under a name that isn't stored yet can't be known to belong to this address,
        // so it goes.
        if (entry.isStored && addresses.contains(address)) own.insert(entry.names.begin(), entry.names.end());
        isChanged |= !std::exchange(entry.isStored, true);
        list[address] = entry.names;
    }
    co_await RunOnWorker([=, folder = folder] {
        (void)UnencryptedFileSystem(folder.parent_path()).CreateDirectory(folder.filename());  // a file may lie there
        // Deleting must come before saving. If the game were killed between the two the other way
        // round, the next run would take an old file for the new entry's own.
        DeleteAllBut(own, folder);
        if (!isChanged) return;
        if (auto saved = UnencryptedFileSystem(folder).SaveFile(listName, PrintJson(ToJson(list))); !saved)
            debug.Error("[DLCService] {}", saved.error().ToText());
    });
}
