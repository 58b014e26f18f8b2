#pragma once
#include "DLCManifest.h"
#include "base/Semaphore.h"

#include <filesystem>

struct HttpDownload;

ENUM(DLCFileState, None = -1, Initialise, ReadyToDownload, Downloading, ReadyToInstall, Installing, Installed,
     Uninstalling, ReadyToPurge, CriticalError);
ENUM(DLCFileError, None = -1, MissingFiles, VerificationFailure, DownloadFailure, InstallationFailure, DiskFull);
ENUM(DownloadResult, Success, FailureToRetry, CriticalFailure, Cancelled);

// One file that a manifest lists, on its way to this device and off it again.  Nothing of its state is stored: it looks
// at the disk, where it is whole or absent, whenever the game was killed.
class DLCFile : public Tracked {
public:
    struct Options {
        std::filesystem::path fetchedFolder;  // may hold the file itself, which an earlier run has fetched
        std::filesystem::path builtInFolder;  // may hold a copy under the same name, which saves the download
        bool useChecksum = false;             // each start reads the whole file, and compares it
        std::function<void(const DLCFile& file)> onStateChange;
    };
    DLCFile(DLCFileManifest manifest, std::filesystem::path destination, const Options& options);

    const DLCFileManifest manifest;
    const std::string& Id() const { return manifest.sourceURL; }
    const std::filesystem::path destinationFilePath;                                  // of the downloaded file
    virtual std::string InstallationFilePath() const { return destinationFilePath; }  // what clients read

    DLCFileState State() const { return state; }
    DLCFileError Error() const { return error; }  // of a file in CriticalError
    float DownloadPriority() const { return downloadPriority; }
    void SetDownloadPriority(float priority) { downloadPriority = priority < 0 ? -1 : std::min(priority, 1.0f); }
    std::optional<float> DownloadProgress() const;  // 0 to 1, while it is downloading
    bool UninstallRequested() const { return uninstallRequested; }

    // ---- Wishes ----
    void Start() { NextState(DLCFileState::Initialise); }
    void RequestUninstall();
    void RequestPurge();     // it is no longer listed: uninstalls it, and ends in ReadyToPurge
    void WithdrawPurge();    // it is listed again
    void ResetErrorState();  // starts over, with the priority 0

    // ---- Its way, as the service and the downloader lead it ----
    void OnDownloadStarted(std::shared_ptr<HttpDownload> download);
    void OnDownloadCompleted(DownloadResult result);
    void Install() { NextState(DLCFileState::Installing); }
    bool MayBeDropped() const { return state == DLCFileState::ReadyToPurge && working.FreeSlots() > 0; }

protected:
    struct Outcome {
        DLCFileState state;
        DLCFileError error = DLCFileError::None;
    };
    // The work on the disk is done on worker threads, and reads only what never changes.
    virtual Outcome LookAtDisk() const;
    virtual Outcome Unpack() const { return {DLCFileState::Installed}; }
    virtual void DeleteAllFiles() const;
    bool TryToTakeFromDevice() const;
    static void DeleteLeftover(const std::filesystem::path& path);  // one that stays is no reason to give up the file

    const Options options;

private:
    void NextState(DLCFileState next, DLCFileError why = DLCFileError::None);
    void Enter();
    Task<> Work(Outcome (DLCFile::*work)() const, DLCFileError whenItThrows);
    Task<> Delete();
    Outcome VerifyAndUnpack() const;
    DLCFileError VerifyDestinationFile() const;
    std::optional<std::filesystem::path> FindIn(const std::filesystem::path& folder) const;

    Semaphore working;  // one piece of work at a time
    DLCFileState state = DLCFileState::None;
    DLCFileError error = DLCFileError::None;
    float downloadPriority = 0;
    bool uninstallRequested = false, purgeRequested = false;
    std::shared_ptr<HttpDownload> webDownloadRequest;
};

// MD5 as hexadecimal digits in either case.  No checksum fits every file but a web page.
bool HasChecksum(const std::filesystem::path& file, const std::string& checksum);
