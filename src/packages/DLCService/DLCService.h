#pragma once
#include "DLCFileCatalog.h"
#include "DLCFileDownloader.h"
#include "packages/ConnectivityService/Retry.h"

// Keeps on this device the files that the manifests list.  It downloads only those to which somebody has given a
// priority above 0, the highest first, and unpacks archives.  What has failed is taken up again once it can work: the
// host may be back, or the disk have room.  A file's id is its whole address.
class DLCService : public IService {
public:
    struct Surroundings {
        std::filesystem::path folder;  // the player's, in which "DLC", "OTA", "Events" and "NextDLC" lie
        Ref<KavonHttpRequestProvider> requestProvider;
        Ref<ConnectivityService> connectivityService;
        std::filesystem::path builtInFolder = {};  // of copies that ship: <the end of the address>
        bool useFileChecksum = false;              // each start reads all installed files, and compares them
    };
    explicit DLCService(const Surroundings& surroundings);

    // ---- Manifests ----

    GameContentRequest gameContentRequest;  // for the provider of game content: set it before Initialise
    GameContentStatus gameContentStatus;    // which that provider keeps
    std::vector<Ref<IDlcManifestProvider>> manifestProviders;  // of game content, over-the-air content and events

    Task<> Initialise();  // starts the providers, one after the other; throws what one throws
    bool Initialised() const { return isInitialised; }
    Event<> OnInitialised;

    // The files exist when this returns, so that they can be given priorities.  The task ends when all are started.
    Task<> LoadDLCManifest(DLCManifest manifest);
    Event<> OnContentManifestUpdated, OnOtaManifestUpdated, OnEventManifestUpdated;  // after each load
    // Such a file stays until the next load, though it is no longer listed: what replaces it has yet to come.
    std::function<bool(const std::string& id)> isInUse = [](auto&) { return false; };

    // ---- Files ----

    struct Filter {
        std::optional<ManifestType> type;
        std::optional<DLCFileState> state;
    };
    std::vector<std::string> GetAllDLCFileIds(Filter filter = {}) const;
    std::int64_t GetDownloadSizeOfAllDLCFiles(Filter filter = {}) const;
    Event<const std::string&, DLCFileState, ManifestType> OnDLCFileStateChange;

    // An unknown id is logged.  It reads as a nameless file in the state None, and what is asked of it does nothing.
    bool DLCFileExists(const std::string& id) const;
    std::string GetDLCFileName(const std::string& id) const;
    DLCFileState GetDLCFileState(const std::string& id) const;
    DLCFileError GetDLCFileError(const std::string& id) const;
    std::string GetDLCFileInstallationPath(const std::string& id) const;  // of an archive: the folder of its files
    std::int64_t GetDLCFileDownloadSize(const std::string& id) const;
    float GetDLCFileDownloadPriority(const std::string& id) const;
    bool IsDLCFileUninstallRequested(const std::string& id) const;
    std::optional<float> TryGetDownloadProgressForFile(const std::string& id) const;  // only while it is downloading

    void SetDLCFileDownloadPriority(const std::string& id, float priority);  // up to 1
    // After either, the file starts over with the priority 0.
    void RequestDLCFileUninstall(const std::string& id);
    void ResetDLCFileErrorState(const std::string& id);

    void SetDownloadSlots(unsigned count) { downloadSlots = std::clamp(count, 1u, 10u); }
    void SetInstallSlots(unsigned count) { installSlots = std::clamp(count, 1u, 5u); }
    void SetMaxDownloadAttempts(unsigned count) { fileDownloader.maxDownloadAttempts = std::clamp(count, 1u, 10u); }
    void SetDownloadRequestTimeoutInSeconds(unsigned seconds) {  // without a new byte; 0: none
        fileDownloader.downloadRequestTimeoutInSeconds = seconds;
    }

    void HandleUpdate(float elapsedSeconds) override;

private:
    DLCFileCatalog CatalogOf(ManifestType type, const char* folder, const Surroundings& surroundings);
    Ref<DLCFile> GetDLCFile(const std::string& id) const;
    template<class Function> void ForEach(const Filter& filter, Function function) const;
    void StartNextFiles();
    void OnFileStateChanged(const DLCFile& file, ManifestType type);
    void TakeUpFailedDownloads();

    std::array<DLCFileCatalog, 4> fileCatalogs;  // by ManifestType
    DLCFileDownloader fileDownloader;
    Retry failedDownloads;
    unsigned downloadSlots = 3, installSlots = 1;
    bool isInitialised = false;
};
