/*
 * Translates between pack names and the file ids of the download service. The constructor
 * subscribes to two events: a new manifest fills the catalogue in bulk, while a change of one file
 * updates its pack and is then passed on to listeners. Calls for single packs go the other way:
 * they look up the file in the catalogue, then ask the service about it.
 */
#include "QJContentDownloader.h"

#include "packages/FileManagement/FileSystem.h"

using enum DLCFileState;

QJContentDownloader::QJContentDownloader(ContentCatalogManager& catalog, DLCService& files)
    : catalog(catalog),
      files(files) {
    files.OnContentManifestUpdated.Add(this, &QJContentDownloader::OnManifestUpdated);
    files.OnDLCFileStateChange.Add(this, &QJContentDownloader::OnDLCFileStateChanged);
}

// ---- The catalogue follows the files ----

// ".../V1_ALL_ANY_UNI_MATCH_DATA_9f3c.zip" holds the pack V1_ALL_ANY_UNI_MATCH_DATA; what follows is its hash.
std::optional<std::string> QJContentDownloader::PackOf(const std::string& file) {
    std::string name = FileSystem::GetFileNameWithoutExtension(file);
    std::size_t end = name.rfind('_');
    // Both halves must hold something: "_9f3c" has its last underscore at 0 and "DATA_" has
    // nothing after it, so both are refused, as is a name without an underscore.
    bool isPack = end != name.npos && end > 0 && end + 1 < name.size();
    if (!isPack) Log(LogLevel::Error, fmt::format("can't break filename {} into pack and hash", name));
    return isPack ? std::optional(name.substr(0, end)) : std::nullopt;
}

static std::optional<ContentCatalogPack> AsPack(const DLCService& files, const std::string& file) {
    auto name = QJContentDownloader::PackOf(file);
    if (!name) return std::nullopt;
    bool isInstalled = files.GetDLCFileState(file) == Installed;
    // The file id serves as the request key. The path stays empty in every state but Installed,
    // which also makes the catalogue drop a folder that it had for this pack.
    return ContentCatalogPack{*name, file, isInstalled ? files.GetDLCFileInstallationPath(file) : ""};
}

void QJContentDownloader::OnManifestUpdated() {
    std::vector<ContentCatalogPack> packs;
    for (const std::string& file : files.GetAllDLCFileIds({.type = ManifestType::GameContent}))
        if (auto pack = AsPack(files, file)) packs.push_back(std::move(*pack));
    (void)catalog.PopulateFromContentCatalogPackList(std::move(packs));
}

void QJContentDownloader::OnDLCFileStateChanged(const std::string& file, DLCFileState, ManifestType type) {
    if (type != ManifestType::GameContent) return;
    auto pack = AsPack(files, file);
    bool isDamaged = pack && !catalog.AddOrUpdatePackInCatalog(*pack);
    // The insertion succeeds only the first time for a file, and is tried only for a damaged one.
    // A second damaged copy therefore stays where it is, instead of being removed and fetched in
    // an endless loop.
    if (isDamaged && fetchedAnew.insert(file).second) files.RequestDLCFileUninstall(file);
    // Raised after the catalogue has been updated, so that listeners who ask about the pack find
    // its new entry.
    OnPackStateChanged.Raise();
}

bool QJContentDownloader::IsCatalogReady() const {
    // A filled catalogue is not enough: files still in Initialise have yet to settle into another
    // state, so there must be none of them.
    return catalog.Ready() && files.GetAllDLCFileIds({ManifestType::GameContent, Initialise}).empty();
}

// ---- Single packs ----

std::optional<std::string> QJContentDownloader::FileOf(const std::string& pack, const char* wish) const {
    auto file = catalog.TryGetRequestKeyForPack(pack);
    if (!file)
        Log(LogLevel::Error, fmt::format("Couldn't {} for {} because ContentCatalogManager didn't return a request key "
                                         "for that name",
                                         wish, pack));
    return file;
}

QJContentDownloader::PackDownload QJContentDownloader::GetPackDownload(const std::string& pack) const {
    auto file = FileOf(pack, "get pack download state");
    if (!file) return {};
    DLCFileState state = files.GetDLCFileState(*file);
    // These states come after the download, so progress is 1 without asking; elsewhere an unknown
    // progress counts as 0.
    bool isOnDevice = state == ReadyToInstall || state == Installing || state == Installed;
    return {.State = state,
            .Error = files.GetDLCFileError(*file),
            .Progress = isOnDevice ? 1 : files.TryGetDownloadProgressForFile(*file).value_or(0),
            .Size = files.GetDLCFileDownloadSize(*file)};
}

void QJContentDownloader::SetPackPriority(const std::string& pack, float priority) {
    if (auto file = FileOf(pack, "set pack priority")) files.SetDLCFileDownloadPriority(*file, priority);
}

void QJContentDownloader::ClearPackError(const std::string& pack) {
    if (auto file = FileOf(pack, "try clear error")) files.ResetDLCFileErrorState(*file);
}

std::optional<std::int64_t> QJContentDownloader::TryGetRemainingDownloadSize() const {
    if (!IsCatalogReady()) return std::nullopt;
    double size = 0;
    for (const std::string& name : catalog.GetAllPackNames()) {
        PackDownload pack = GetPackDownload(name);
        // A pack of 100 bytes at progress 0.25 adds 75. One that is downloaded adds 0, even before
        // it is installed.
        size += double(pack.Size) * (1 - pack.Progress);
    }
    return std::int64_t(size);
}
