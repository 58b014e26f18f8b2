/*
 * Keeps one file object for each address listed, and leads the set from one manifest to the next.
 * A load adds what is new, asks what is no longer listed to purge itself, cleans the folder, and
 * then starts the new files. Update later drops those that have finished purging.
 */
#include "DLCFileCatalog.h"

#include "DLCFileZip.h"
#include "YieldAlarmClock.h"

DLCFileCatalog::DLCFileCatalog(std::filesystem::path installFolder, DLCFile::Options options)
    : installFolder(installFolder),
      options(std::move(options)),
      names(std::move(installFolder)) {}

Task<> DLCFileCatalog::LoadDLCManifest(std::vector<DLCFileManifest> listed) {
    std::set<std::string> ids;
    for (const DLCFileManifest& manifest : listed)
        if (ids.insert(manifest.sourceURL).second) Add(manifest);
    // Gathered first, because RequestPurge calls the listener, and that code could change files
    // during the loop.
    std::vector<Ref<DLCFile>> unlisted;
    for (auto& file : files)
        if (!ids.contains(file->Id())) unlisted.push_back(file.get());
    for (Ref<DLCFile> file : unlisted) file->RequestPurge();

    Semaphore::Slot slot = co_await loading.Acquire();
    std::vector<Ref<DLCFile>>
        newFiles;  // those that come while this waits are for the next load, which cleans for them
    for (auto& file : files)
        if (file->State() == DLCFileState::None) newFiles.push_back(file.get());
    co_await DeleteUnreferencedFiles();
    co_await Start(std::move(newFiles));
}

void DLCFileCatalog::Add(const DLCFileManifest& manifest) {
    if (DLCFile* known = GetDLCFile(manifest.sourceURL)) return known->WithdrawPurge();
    auto [file, unpacked] = names.NamesFor(manifest);
    files.push_back(
        manifest.type == DLCFileType::Zip
            ? std::make_unique<DLCFileZip>(manifest, installFolder / file, installFolder / unpacked, options)
            : std::make_unique<DLCFile>(manifest, installFolder / file, options));
    filesById[manifest.sourceURL] = files.back().get();
}

Task<> DLCFileCatalog::DeleteUnreferencedFiles() {
    std::set<std::string> ids;
    // Files still being purged are in here as well, so the cleaning leaves them to their own
    // deletion.
    for (auto& file : files) ids.insert(file->Id());
    return names.Clean(std::move(ids));
}

Task<> DLCFileCatalog::Start(std::vector<Ref<DLCFile>> newFiles) {
    YieldAlarmClock clock;
    for (Ref<DLCFile> file : newFiles) {
        // The file may be gone or started since the last yield.
        if (file && file->State() == DLCFileState::None) file->Start();
        co_await clock.YieldIfDue();
    }
}

void DLCFileCatalog::Update() {
    // The entry in filesById goes first, so it never points to a destroyed file.
    std::erase_if(files, [&](auto& file) { return file->MayBeDropped() && filesById.erase(file->Id()) > 0; });
}

DLCFile* DLCFileCatalog::GetDLCFile(const std::string& id) const {
    auto found = filesById.find(id);
    return found == filesById.end() ? nullptr : found->second;
}
