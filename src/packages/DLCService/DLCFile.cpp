/*
 * Leads one downloadable file through its states, from the first look at the disk to installed,
 * purged or failed. NextState makes each change: it stores the state, tells the listener, and lets
 * Enter begin what the new state needs. Work and Delete do the disk work on a worker thread and
 * lead on to the next state, while downloads and installs are set going from outside. A wish that
 * comes at a bad moment stays as a flag for later steps to read.
 */
#include "DLCFile.h"

#include "DLCFileNames.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/FileSystem.h"

#include <fstream>

namespace fs = std::filesystem;
using enum DLCFileState;

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.DLCFile");

DLCFile::DLCFile(DLCFileManifest manifest, fs::path destination, const Options& options)
    : manifest(std::move(manifest)),
      destinationFilePath(std::move(destination)),
      options(options) {}

// ---- States ----

void DLCFile::NextState(DLCFileState next, DLCFileError why) {
    // A repeated state does nothing at all: the listener isn't called, no work begins twice, and
    // the stored error stays.
    if (next == state) return;
    debug.Verbose("[DLCService] File '{}' is changing state from '{}' to '{}' - Error: {}", Id(), state, next, why);
    if (next == Initialise && state != None) {  // before the first start, somebody may have given it a priority
        downloadPriority = 0;
        uninstallRequested = purgeRequested = false;
    }
    state = next;
    error = why;
    options.onStateChange(*this);
    // The listener may have moved the file on already. Its nested call has then entered the newer
    // state, and entering this one as well would start work for a state that is over.
    if (state == next) Enter();
}

void DLCFile::Enter() {
    switch (state) {
    case Initialise: return void(Work(&DLCFile::LookAtDisk, DLCFileError::InstallationFailure));
    case ReadyToDownload:
        uninstallRequested = false;  // there is nothing to uninstall
        return purgeRequested ? NextState(ReadyToPurge) : void();
    case Installing: return void(Work(&DLCFile::VerifyAndUnpack, DLCFileError::InstallationFailure));
    case Installed: return uninstallRequested ? NextState(Uninstalling) : void();
    case Uninstalling:
    // A failed file is deleted too, since one left damaged would fail again at the next look after
    // ResetErrorState.
    case CriticalError: return void(Delete());
    default: return;
    }
}

Task<> DLCFile::Work(Outcome (DLCFile::*work)() const, DLCFileError whenItThrows) {
    Semaphore::Slot slot = co_await working.Acquire();
    // Stays as it is when the work throws, so an exception ends in CriticalError with the caller's
    // reason.
    Outcome outcome{CriticalError, whenItThrows};
    try {
        outcome = co_await RunOnWorker([this, work] { return (this->*work)(); });
    } catch (const std::exception& problem) {
        debug.Error("[DLCService] Encountered problems with '{}' - Error: {}", destinationFilePath.string(),
                    problem.what());
    }
    // Given back before the state changes, because RequestPurge and MayBeDropped take a free slot
    // to mean that no work is under way.
    slot.Release();
    NextState(outcome.state, outcome.error);
}

Task<> DLCFile::Delete() {
    Semaphore::Slot slot = co_await working.Acquire();
    try {
        co_await RunOnWorker([this] { DeleteAllFiles(); });
    } catch (const std::exception& problem) {
        debug.Error("[DLCService] Encountered problems deleting the installed files in '{}' - Error: {}",
                    InstallationFilePath(), problem.what());
    }
    slot.Release();
    // ResetErrorState can have moved a failed file to Initialise during the deletion, and then
    // neither branch applies. After a failed deletion the file goes on all the same, as Initialise
    // looks at what is really there.
    if (purgeRequested && (state == Uninstalling || state == CriticalError))
        NextState(ReadyToPurge);
    else if (state == Uninstalling)
        NextState(Initialise);
}

// ---- Wishes ----

void DLCFile::RequestUninstall() {
    if (state == ReadyToDownload) return;
    uninstallRequested = true;  // while it is being installed, this waits
    if (state == Downloading) webDownloadRequest->isAborted = true;
    if (state == ReadyToInstall || state == Installed) NextState(Uninstalling);
}

void DLCFile::RequestPurge() {
    purgeRequested = true;
    RequestUninstall();
    bool hasNothing = state == None || state == ReadyToDownload || state == CriticalError;
    // A failed file may still be in deletion. Then no slot is free, and Delete itself moves it to
    // ReadyToPurge.
    if (hasNothing && working.FreeSlots() > 0) NextState(ReadyToPurge);
}

// During an uninstall this just clears the flag, so Delete ends in Initialise and not in
// ReadyToPurge, and the file starts over.
void DLCFile::WithdrawPurge() {
    purgeRequested = false;
    if (state == ReadyToPurge) NextState(Initialise);
}

void DLCFile::ResetErrorState() {
    if (state == CriticalError) NextState(Initialise);
}

// ---- Downloading ----

static DLCFileError WhyDownloadFailed(const DLCFile& file) {
    std::error_code error;
    fs::space_info space = fs::space(file.destinationFilePath.parent_path(), error);
    // With 50 MB free and 80 MB in the manifest the disk is blamed; if the space can't be read, it
    // is DownloadFailure. The downloader removes the partial file before it reports, so those
    // bytes count as free again.
    bool isFull = !error && space.available < std::uintmax_t(file.manifest.downloadSize);
    return isFull ? DLCFileError::DiskFull : DLCFileError::DownloadFailure;
}

void DLCFile::OnDownloadStarted(std::shared_ptr<HttpDownload> download) {
    webDownloadRequest = std::move(download);
    NextState(Downloading);
}

void DLCFile::OnDownloadCompleted(DownloadResult result) {
    webDownloadRequest.reset();
    switch (result) {
    case DownloadResult::Success: return NextState(ReadyToInstall);
    case DownloadResult::FailureToRetry: return NextState(ReadyToDownload);
    case DownloadResult::CriticalFailure: return NextState(CriticalError, WhyDownloadFailed(*this));
    case DownloadResult::Cancelled: return NextState(purgeRequested ? ReadyToPurge : Initialise);
    }
}

std::optional<float> DLCFile::DownloadProgress() const {
    if (!webDownloadRequest) return {};
    // The larger size counts, so 50 bytes received, with 0 expected and 200 in the manifest, give
    // 0.25. More bytes than either promised stay at 1.
    std::int64_t whole = std::max(webDownloadRequest->expectedBytes.load(), manifest.downloadSize);
    return whole > 0 ? std::min(float(webDownloadRequest->receivedBytes) / float(whole), 1.0f) : 0;
}

// ---- On the disk ----

// Some networks, and servers in maintenance, send one in place of every file.
static bool IsWebPage(const fs::path& file) {
    char first = 0;
    // Reading a char skips leading white space, so a page may begin with empty lines. An empty or
    // unreadable file leaves 0 and is no page.
    std::ifstream(file) >> first;
    return first == '<';
}

bool HasChecksum(const fs::path& file, const std::string& checksum) {
    if (checksum.empty()) return !IsWebPage(file);
    auto found = UnencryptedFileSystem("/").CalculateFileChecksum(file);
    return found && EqualsIgnoringCase(*found, checksum);
}

// The two failures part ways in LookAtDisk: MissingFiles makes it look for another copy,
// VerificationFailure ends in CriticalError. Without a checksum in the manifest, a web page counts
// as missing, whatever useChecksum says.
DLCFileError DLCFile::VerifyDestinationFile() const {
    const bool isThere = fs::is_regular_file(destinationFilePath);
    if (!isThere || (manifest.checksum.empty() && IsWebPage(destinationFilePath))) return DLCFileError::MissingFiles;
    bool isWhole = !options.useChecksum || HasChecksum(destinationFilePath, manifest.checksum);
    return isWhole ? DLCFileError::None : DLCFileError::VerificationFailure;
}

DLCFile::Outcome DLCFile::LookAtDisk() const {
    DeleteLeftover(DLCFileNames::Unfinished(destinationFilePath));
    DLCFileError problem = VerifyDestinationFile();
    if (problem == DLCFileError::None) return {Installed};
    if (problem != DLCFileError::MissingFiles) return {CriticalError, problem};
    return {TryToTakeFromDevice() ? Installed : ReadyToDownload};
}

DLCFile::Outcome DLCFile::VerifyAndUnpack() const {
    DLCFileError problem = VerifyDestinationFile();
    if (problem == DLCFileError::None) return Unpack();
    debug.Error("[DLCService] Integrity check of the file '{}' failed, error: '{}'", destinationFilePath.string(),
                problem);
    return {CriticalError, problem};
}

// It is called like the end of its address there.  Here a file from another address may have had that name first.
std::optional<fs::path> DLCFile::FindIn(const fs::path& folder) const {
    if (folder.empty()) return std::nullopt;
    for (const fs::path& name : {destinationFilePath.filename(), fs::path(Id()).filename()}) {
        const fs::path path = folder / name;
        // One that has the name alone is of another version.
        if (fs::is_regular_file(path) && HasChecksum(path, manifest.checksum)) return path;
    }
    return std::nullopt;
}

bool DLCFile::TryToTakeFromDevice() const {
    DeleteLeftover(destinationFilePath);  // a folder, say
    if (auto fetched = FindIn(options.fetchedFolder)) {
        // Moved, while the built-in file below is copied, as it has to stay with the build. A
        // failure of either throws, and Work turns it into CriticalError.
        fs::rename(*fetched, destinationFilePath);
        return true;
    }
    const auto shipped = FindIn(options.builtInFolder);
    if (!shipped) return false;
    if (auto copied = UnencryptedFileSystem("/").CopyFileAndOverwrite(*shipped, destinationFilePath); !copied)
        throw std::system_error(copied.error().code, copied.error().path);
    debug.Verbose("[DLCService] Using asset embedded in the build for file: {}", destinationFilePath.string());
    return true;
}

void DLCFile::DeleteAllFiles() const {
    fs::remove_all(destinationFilePath);
    fs::remove_all(DLCFileNames::Unfinished(destinationFilePath));
}

void DLCFile::DeleteLeftover(const fs::path& path) {
    std::error_code error;
    fs::remove_all(path, error);
    if (error) debug.Warn("[DLCService] '{}' can't be deleted: {}", path.string(), error.message());
}
