#pragma once
#include "game/content/needs/ContentDependency.h"
#include "packages/DLCService/DLCFile.h"

class ContentCatalogManager;
class DLCService;
class PackPriorityManager;
class QJContentDownloader;

// How far content is from being usable, from worst to best.
ENUM(AvailabilityState, NoInformationAvailable, DoesNotExist, GatheringInformation, NotRequested, NotProgressing,
     Progressing, Available);
ENUM(CatalogAvailabilityState, Uninitialized, Requesting, Retrying, Available);

struct AvailabilityStatus {  // of one pack
    AvailabilityState State = AvailabilityState::NoInformationAvailable;
    DLCFileError ErrorType = DLCFileError::None;  // only while it is not progressing
    std::int64_t ProgressBytes = 0, TotalBytes = 0;
};

struct AggregateAvailabilityStatus {  // of all that a feature needs
    CatalogAvailabilityState CatalogState = CatalogAvailabilityState::Uninitialized;
    std::string CatalogManifestKey;  // the version of the manifest in use
    std::map<std::string, AvailabilityStatus> Packs;

    AvailabilityState State() const;  // that of the worst pack
    bool IsFailing() const;           // and nothing goes on
    std::int64_t ProgressBytes() const;
    std::int64_t TotalBytes() const;
    float Progress() const;                                                        // 0 to 1
    std::map<DLCFileError, std::vector<std::string>> GetErrorInformation() const;  // packs by what stopped them
};

class ContentAvailabilityManager : public Tracked {
public:
    ContentAvailabilityManager(const ContentCatalogManager& catalog, const PackPriorityManager& packPriorities,
                               const QJContentDownloader& downloader, const DLCService& files)
        : catalog(catalog),
          packPriorities(packPriorities),
          downloader(downloader),
          files(files) {}

    AvailabilityStatus GetPackAvailability(const std::string& pack) const;
    AggregateAvailabilityStatus CreateAggregateAvailabilityStatus(const std::vector<PackDependency>& packs) const;
    // Each pack is there, and each essential request has one.
    bool IsUsable(const ContentDependency& dependency) const;

private:
    CatalogAvailabilityState GetCatalogAvailability() const;
    const ContentCatalogManager& catalog;
    const PackPriorityManager& packPriorities;
    const QJContentDownloader& downloader;
    const DLCService& files;
};
