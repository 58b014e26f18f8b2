#pragma once
#include "ContentCatalogManager.h"
#include "packages/DLCService/DLCService.h"

// Leads from the names of packs to the files of the download service, and keeps the catalogue up to date with them.
class QJContentDownloader : public Tracked {
public:
    QJContentDownloader(ContentCatalogManager& catalog, DLCService& files);

    static std::optional<std::string> PackOf(const std::string& file);  // nothing, and an error, for a strange name

    struct PackDownload {
        DLCFileState State = DLCFileState::None;
        DLCFileError Error = DLCFileError::None;
        float Progress = 0;  // 0 to 1, of the download
        std::int64_t Size = 0;
    };
    // The catalogue's packs only.  Of others these log an error, and know nothing.
    PackDownload GetPackDownload(const std::string& pack) const;
    void SetPackPriority(const std::string& pack, float priority);
    void ClearPackError(const std::string& pack);
    Event<> OnPackStateChanged;

    bool IsCatalogReady() const;  // and it is known of each pack whether it is installed
    // The bytes that all packs still need; nothing while that is not known.
    std::optional<std::int64_t> TryGetRemainingDownloadSize() const;

private:
    std::optional<std::string> FileOf(const std::string& pack, const char* wish) const;
    void OnManifestUpdated();
    void OnDLCFileStateChanged(const std::string& file, DLCFileState state, ManifestType type);
    std::set<std::string> fetchedAnew;  // each damaged pack once: it may have come so from the server
    ContentCatalogManager& catalog;
    DLCService& files;
};
