#pragma once
#include "DLCManifest.h"
#include "base/Semaphore.h"
#include "packages/ContentEngineService/CatalogModels.h"
#include "packages/FileManagement/FileSystem.h"

class ContentEngineService;
class DLCService;

// The files that the player's content catalogue names.
DLCManifest OTAContentManifest(const ContentCatalogModel& catalogue);    // the archives of its OTA configurations
DLCManifest EventContentManifest(const ContentCatalogModel& catalogue);  // the assets of its events

// One of them, as the device keeps it for a start without a catalogue.
struct OTAContentFile {
    static constexpr auto manifestType = ManifestType::OTAContent;
    static constexpr auto storedIn = "OTA/OTAContentManifest.json";
    ZipPayloadContentModel otaPayload;

    static std::vector<OTAContentFile> ListedIn(const ContentCatalogModel& catalogue);
    DLCFileManifest ToDLCFileManifest() const;
    void Describe(Fields& fields) { fields("otaPayload", otaPayload).Required(); }
};
struct EventContentFile {
    static constexpr auto manifestType = ManifestType::EventContent;
    static constexpr auto storedIn = "Events/EventsContentManifest.json";
    AssetsModel assetModel;

    static std::vector<EventContentFile> ListedIn(const ContentCatalogModel& catalogue);
    DLCFileManifest ToDLCFileManifest() const;
    void Describe(Fields& fields) { fields("assetModel", assetModel).Required(); }
};

// Lists one of these kinds anew whenever a catalogue is published.  A start without a catalogue goes by the last list
// of the same player; where there is none, nothing is listed, and what is on the device stays there.
template<class File> class CatalogueManifestProvider : public IDlcManifestProvider {
public:
    CatalogueManifestProvider(Ref<DLCService> dlcService, Ref<ContentEngineService> contentEngineService,
                              std::function<std::string()> playerId, UnencryptedFileSystem fileSystem)
        : dlcService(dlcService),
          contentEngineService(contentEngineService),
          playerId(std::move(playerId)),
          fileSystem(std::move(fileSystem)) {}

    Task<> Initialise() override;

private:
    void OnDataUpdated(const ContentCatalogModel& catalogue) {
        (void)Publish(File::ListedIn(catalogue), catalogue.UserId);
    }
    Task<> Publish(std::vector<File> files, std::string userId);
    std::optional<DLCManifest> ReadStored() const;

    const Ref<DLCService> dlcService;
    const Ref<ContentEngineService> contentEngineService;
    const std::function<std::string()> playerId;
    const UnencryptedFileSystem fileSystem;
    Semaphore saving;  // so that the latest list stays
};
