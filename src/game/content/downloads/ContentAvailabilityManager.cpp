/*
 * Works out whether packs can be used, from the catalogue, the state of their downloads and their
 * priorities. GetPackAvailability judges one pack, and CreateAggregateAvailabilityStatus collects
 * several into a status that sums up their bytes and takes the lowest of their states. IsUsable
 * builds on that for a whole dependency. Nothing is cached here: each status is a snapshot, and
 * has to be asked for again to see progress.
 */
#include "ContentAvailabilityManager.h"

#include "QJContentDownloader.h"
#include "game/content/needs/PackPriorityManager.h"

#include <numeric>

// ---- All packs together ----

AvailabilityState AggregateAvailabilityStatus::State() const {
    auto states = Packs | std::views::values | std::views::transform(&AvailabilityStatus::State);
    // The lowest state speaks for all, so the order of the enum matters. Without packs there is
    // nothing to wait for, and min must not be given an empty range.
    return Packs.empty() ? AvailabilityState::Available : std::ranges::min(states);
}

bool AggregateAvailabilityStatus::IsFailing() const {
    AvailabilityState state = State();
    // A pack that is still gathering information ranks below Progressing too, but that is no
    // failure.
    return CatalogState == CatalogAvailabilityState::Retrying
           || (state < AvailabilityState::Progressing && state != AvailabilityState::GatheringInformation);
}

static std::int64_t Sum(const AggregateAvailabilityStatus& status, std::int64_t AvailabilityStatus::* bytes) {
    return std::transform_reduce(status.Packs.begin(), status.Packs.end(), std::int64_t(), std::plus(),
                                 [&](auto& pack) { return pack.second.*bytes; });
}

std::int64_t AggregateAvailabilityStatus::ProgressBytes() const {
    return Sum(*this, &AvailabilityStatus::ProgressBytes);
}

std::int64_t AggregateAvailabilityStatus::TotalBytes() const { return Sum(*this, &AvailabilityStatus::TotalBytes); }

float AggregateAvailabilityStatus::Progress() const {
    std::int64_t total = TotalBytes();
    // Without a known size the progress is 0, not a division by zero; 30 of 120 bytes give 0.25.
    return total < 1 ? 0 : float(double(ProgressBytes()) / double(total));
}

std::map<DLCFileError, std::vector<std::string>> AggregateAvailabilityStatus::GetErrorInformation() const {
    std::map<DLCFileError, std::vector<std::string>> packs;
    // Only stalled packs are listed, grouped by their error.
    for (auto& [name, pack] : Packs)
        if (pack.State == AvailabilityState::NotProgressing) packs[pack.ErrorType].push_back(name);
    return packs;
}

// ---- Where it comes from ----

static AvailabilityState AvailabilityOf(DLCFileState state, bool isWanted) {
    switch (state) {
    case DLCFileState::Initialise: return AvailabilityState::GatheringInformation;
    case DLCFileState::ReadyToDownload:  // it waits for its turn
        // The same download state reads as Progressing for a pack with a priority above 0, and as
        // NotRequested for one at 0.
        return isWanted ? AvailabilityState::Progressing : AvailabilityState::NotRequested;
    case DLCFileState::Downloading:
    case DLCFileState::ReadyToInstall:
    case DLCFileState::Installing: return AvailabilityState::Progressing;
    case DLCFileState::Installed: return AvailabilityState::Available;
    case DLCFileState::CriticalError: return AvailabilityState::NotProgressing;
    default: return AvailabilityState::DoesNotExist;
    }
}

AvailabilityStatus ContentAvailabilityManager::GetPackAvailability(const std::string& pack) const {
    // Until the catalogue is ready, an unknown pack can't be told from one that doesn't exist, so
    // the default status is given.
    if (!catalog.Ready()) return {};
    if (!catalog.TryGetRequestKeyForPack(pack)) return {AvailabilityState::DoesNotExist};
    auto download = downloader.GetPackDownload(pack);
    // A quarter of 400 bytes counts as 100. Double keeps large sizes more exact than float would.
    return {.State = AvailabilityOf(download.State, packPriorities.GetPackPriority(pack) > 0),
            .ErrorType = download.Error,
            .ProgressBytes = std::int64_t(double(download.Progress) * double(download.Size)),
            .TotalBytes = download.Size};
}

CatalogAvailabilityState ContentAvailabilityManager::GetCatalogAvailability() const {
    // The order matters: the catalogue is asked only once the service is initialised, and a failed
    // refresh counts only while there is no catalogue.
    if (!files.Initialised()) return CatalogAvailabilityState::Uninitialized;
    if (catalog.Ready()) return CatalogAvailabilityState::Available;
    return files.gameContentStatus.lastRemoteRefreshResult.WasError ? CatalogAvailabilityState::Retrying
                                                                    : CatalogAvailabilityState::Requesting;
}

AggregateAvailabilityStatus
ContentAvailabilityManager::CreateAggregateAvailabilityStatus(const std::vector<PackDependency>& packs) const {
    AggregateAvailabilityStatus status{.CatalogState = GetCatalogAvailability(),
                                       .CatalogManifestKey = files.gameContentRequest.version};
    // Keyed by name, so a pack that is listed twice adds its bytes once.
    for (const PackDependency& pack : packs) status.Packs[pack.Name] = GetPackAvailability(pack.Name);
    return status;
}

bool ContentAvailabilityManager::IsUsable(const ContentDependency& dependency) const {
    // Missing content rules the dependency out only if it is essential. With none missing and no
    // packs listed, it is usable.
    return std::ranges::none_of(dependency.MissingContentInManifest, &VirtualPackDependency::IsEssential)
           && CreateAggregateAvailabilityStatus(dependency.Packs).State() == AvailabilityState::Available;
}
