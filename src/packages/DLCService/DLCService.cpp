/*
 * Spreads the listed files over four catalogs, one for each kind of manifest, and decides in each
 * frame which file is downloaded or unpacked next. LoadDLCManifest hands a list to its catalog;
 * HandleUpdate then updates the catalogs and lets StartNextFiles choose by state and priority. The
 * catalogs report changes of state to OnFileStateChanged, which feeds the retry of failed files
 * and tells the listeners. Calls that read or change one file by its id go through GetDLCFile.
 */
#include "DLCService.h"

#include "packages/CoreDebugLayer/DebugManager.h"

using enum DLCFileState;

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.DLCService");

static constexpr auto nextFolder = "NextDLC";

// The catalogs must stand in the order of ManifestType, because its value is used as the index
// into the array.
DLCService::DLCService(const Surroundings& surroundings)
    : fileCatalogs{CatalogOf(ManifestType::GameContent, "DLC", surroundings),
                   CatalogOf(ManifestType::OTAContent, "OTA", surroundings),
                   CatalogOf(ManifestType::EventContent, "Events", surroundings),
                   CatalogOf(ManifestType::NextGameContent, nextFolder, surroundings)},
      fileDownloader(surroundings.requestProvider),
      failedDownloads(surroundings.connectivityService, [this] { TakeUpFailedDownloads(); },
                      {.firstSeconds = 60, .longestSeconds = 3600}) {}

DLCFileCatalog DLCService::CatalogOf(ManifestType type, const char* folder, const Surroundings& surroundings) {
    auto onStateChange = [this, type](const DLCFile& file) { OnFileStateChanged(file, type); };
    // Only the catalog of the running game's content is told of the folder for the next start.
    // What an earlier run has fetched there can thus serve this one.
    const bool isInUse = type == ManifestType::GameContent;
    return DLCFileCatalog(surroundings.folder / folder,
                          {.fetchedFolder = isInUse ? surroundings.folder / nextFolder : "",
                           .builtInFolder = surroundings.builtInFolder,
                           .useChecksum = surroundings.useFileChecksum,
                           .onStateChange = onStateChange});
}

// ---- Manifests ----

Task<> DLCService::Initialise() {
    // The loop runs over a copy, so a provider added or removed while one of them is awaited can't
    // invalidate the iteration.
    for (Ref<IDlcManifestProvider> provider : std::vector(manifestProviders)) co_await provider->Initialise();
    isInitialised = true;
    OnInitialised.RaiseGuarded("the start of the downloads");
    debug.Verbose("DLCService Initialise method complete.");
}

Task<> DLCService::LoadDLCManifest(DLCManifest manifest) {
    // Indexed by ManifestType, and one shorter than the list of catalogs: NextGameContent has the
    // value 3 and so raises no event.
    static constexpr Event<> DLCService::* events[] = {
        &DLCService::OnContentManifestUpdated, &DLCService::OnOtaManifestUpdated, &DLCService::OnEventManifestUpdated};
    std::size_t type = std::size_t(manifest.type);
    // Files in use are added to the new list before the catalog sees it. The catalog therefore
    // can't tell them from listed ones, and they keep the manifest entry they had.
    for (const auto& file : fileCatalogs.at(type).Files())
        if (isInUse(file->Id())) manifest.files.push_back(file->manifest);
    co_await fileCatalogs.at(type).LoadDLCManifest(std::move(manifest.files));
    if (type < std::size(events)) (this->*events[type]).RaiseGuarded("a new manifest of downloads");
}

// ---- Each frame ----

void DLCService::HandleUpdate(float) {
    for (DLCFileCatalog& catalog : fileCatalogs) catalog.Update();
    StartNextFiles();
}

// What is wanted less does not overtake what is wanted more and only waits for the line to be better.
void DLCService::StartNextFiles() {
    // One pass over all files counts the busy slots and finds the best candidate for each kind of
    // work. At most one download and one installation start per frame, so the counts can't be
    // overshot by several starts at once.
    unsigned downloading = 0, installing = 0;
    float mostUrgent = 0;
    DLCFile *toDownload = nullptr, *toInstall = nullptr;
    auto isBefore = [](const DLCFile& file, const DLCFile* other) {
        // The comparison is strict, so among equal priorities the file found first stays, which
        // favours the earlier catalog.
        return !other || file.DownloadPriority() > other->DownloadPriority();
    };
    for (DLCFileCatalog& catalog : fileCatalogs)
        for (auto& file : catalog.Files()) {
            DLCFileState state = file->State();
            downloading += state == Downloading;
            installing += state == Installing;
            // This counts files that got no answer even while they may not try again yet. Say one
            // with priority 0.8 is waiting: a file with 0.5 is then held back, while one with 0.9
            // may start. Once the first may try again it is the candidate itself, and 0.8 >= 0.8
            // lets it through.
            if (state == ReadyToDownload && fileDownloader.HadNoAnswer(*file))
                mostUrgent = std::max(mostUrgent, file->DownloadPriority());
            // Priority only orders the installations. Unlike a download, a file with the priority
            // 0 is still installed.
            if (state == ReadyToInstall && isBefore(*file, toInstall)) toInstall = file.get();
            if (state == ReadyToDownload && file->DownloadPriority() > 0 && isBefore(*file, toDownload)
                && fileDownloader.CanMakeAttempt(*file))
                toDownload = file.get();
        }
    // Lowering the number of slots stops no running download; new ones wait until the count has
    // fallen below it.
    if (toDownload && toDownload->DownloadPriority() >= mostUrgent && downloading < downloadSlots)
        (void)fileDownloader.DownloadFileAsync(toDownload);
    if (toInstall && installing < installSlots) toInstall->Install();
}

// The retry counts as succeeded only when no file in any catalog is left in CriticalError. One
// file that gets installed must not call off the retry that others still need.
void DLCService::OnFileStateChanged(const DLCFile& file, ManifestType type) {
    if (file.State() == CriticalError) failedDownloads.Failed();
    if (file.State() == Installed && GetAllDLCFileIds({.state = CriticalError}).empty()) failedDownloads.Succeeded();
    OnDLCFileStateChange.RaiseGuarded("the state of a download", file.Id(), file.State(), type);
}

// The ids are collected before the first reset, as each reset changes the very state by which they
// are found. The priority is read first because the reset sets it to 0, and a file with 0 would
// not be downloaded again. One that had 0 keeps it and waits until somebody asks for it.
void DLCService::TakeUpFailedDownloads() {
    for (const std::string& id : GetAllDLCFileIds({.state = CriticalError})) {
        float priority = GetDLCFileDownloadPriority(id);
        ResetDLCFileErrorState(id);
        SetDLCFileDownloadPriority(id, priority);
    }
}

// ---- Files ----

template<class Function> void DLCService::ForEach(const Filter& filter, Function function) const {
    // An unset field of the filter matches everything. With only the state CriticalError set, the
    // files of all four catalogs are looked at; with a type as well, just those of one.
    for (std::size_t type = 0; type < fileCatalogs.size(); ++type) {
        if (filter.type && std::size_t(*filter.type) != type) continue;
        for (auto& file : fileCatalogs[type].Files())
            if (!filter.state || file->State() == *filter.state) function(*file);
    }
}

std::vector<std::string> DLCService::GetAllDLCFileIds(Filter filter) const {
    std::vector<std::string> ids;
    ForEach(filter, [&](const DLCFile& file) { ids.push_back(file.Id()); });
    return ids;
}

// Adds up whole files, whatever part of them is already here. Files of unknown size add 0, so the
// sum can be too low.
std::int64_t DLCService::GetDownloadSizeOfAllDLCFiles(Filter filter) const {
    std::int64_t size = 0;
    ForEach(filter, [&](const DLCFile& file) { size += file.manifest.downloadSize; });
    return size;
}

// If two catalogs hold the same id, the earlier one wins: a file of GameContent hides its namesake
// in NextGameContent. Whoever waits for a file of the latter has to leave out those that are
// already in the former.
Ref<DLCFile> DLCService::GetDLCFile(const std::string& id) const {
    for (const DLCFileCatalog& catalog : fileCatalogs)
        if (DLCFile* file = catalog.GetDLCFile(id)) return file;
    debug.Warn("[DLCService] Impossible to find the DLC file with id: {}", id);
    return {};
}

// Asks the catalogs directly, so that a mere question about an unknown id leaves no warning in the
// log.
bool DLCService::DLCFileExists(const std::string& id) const {
    return std::ranges::any_of(fileCatalogs, [&](const DLCFileCatalog& catalog) { return catalog.GetDLCFile(id); });
}

std::string DLCService::GetDLCFileName(const std::string& id) const {
    auto file = GetDLCFile(id);
    return file ? file->manifest.assetId : "";
}
DLCFileState DLCService::GetDLCFileState(const std::string& id) const {
    auto file = GetDLCFile(id);
    // The bare None is the one of DLCFileState, which the using declaration above brings in. That
    // of DLCFileError has to be written in full.
    return file ? file->State() : None;
}
DLCFileError DLCService::GetDLCFileError(const std::string& id) const {
    auto file = GetDLCFile(id);
    return file ? file->Error() : DLCFileError::None;
}
std::string DLCService::GetDLCFileInstallationPath(const std::string& id) const {
    auto file = GetDLCFile(id);
    return file ? file->InstallationFilePath() : "";
}
std::int64_t DLCService::GetDLCFileDownloadSize(const std::string& id) const {
    auto file = GetDLCFile(id);
    return file ? file->manifest.downloadSize : 0;
}
float DLCService::GetDLCFileDownloadPriority(const std::string& id) const {
    auto file = GetDLCFile(id);
    return file ? file->DownloadPriority() : 0;
}
bool DLCService::IsDLCFileUninstallRequested(const std::string& id) const {
    auto file = GetDLCFile(id);
    return file && file->UninstallRequested();
}
std::optional<float> DLCService::TryGetDownloadProgressForFile(const std::string& id) const {
    auto file = GetDLCFile(id);
    // Empty also for an unknown id, so callers can't tell that from a file which isn't
    // downloading.
    return file ? file->DownloadProgress() : std::nullopt;
}
void DLCService::SetDLCFileDownloadPriority(const std::string& id, float priority) {
    if (auto file = GetDLCFile(id)) file->SetDownloadPriority(priority);
}
void DLCService::RequestDLCFileUninstall(const std::string& id) {
    if (auto file = GetDLCFile(id)) file->RequestUninstall();
}
void DLCService::ResetDLCFileErrorState(const std::string& id) {
    if (auto file = GetDLCFile(id)) file->ResetErrorState();
}
