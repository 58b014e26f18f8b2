/*
 * Downloads a file next to its final place and moves it there once it is whole. DownloadFileAsync
 * tells the file that it has started, lets Fetch do the transfer while AbortWhenStalled watches
 * the incoming bytes, and reports how it ended. Failures travel up to there as exceptions, and
 * ResultOfFailure decides whether to try again, give up, or treat the download as cancelled.
 */
#include "DLCFileDownloader.h"

#include "DLCFileNames.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/FileSystem.h"

namespace fs = std::filesystem;

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.DLCService.DLCFileDownloader");

// Fetch puts this in front of its message, and ResultOfFailure knows a missing answer by it.
static constexpr auto noConnection = "no connection: ";

// The player can set the device's clock, and a wait must not grow by that.
static DateTime Now() {
    return DateTime() + std::chrono::milliseconds(std::int64_t(MainLoop::Current().realTime * 1000));
}

bool DLCFileDownloader::CanMakeAttempt(const DLCFile& file) const {
    return backOffTracker.CanMakeAttempt(file.Id(), Now());
}

Task<> DLCFileDownloader::DownloadFileAsync(Ref<DLCFile> file) {
    auto download = std::make_shared<HttpDownload>(DLCFileNames::Unfinished(file->destinationFilePath));
    file->OnDownloadStarted(download);
    unanswered.erase(file->Id());
    std::string problem;
    try {
        co_await Fetch(file, download);
        backOffTracker.TrackAttemptSuccessful(file->Id());
    } catch (const std::exception& error) { problem = error.what(); }
    // A handler can't contain co_await, so this comes after it. It also comes before the file
    // hears of the failure, since the next attempt writes to the same path.
    if (!problem.empty())
        co_await RunOnWorker([path = download->path] { Guard("a download", [&] { fs::remove(path); }); });
    file->OnDownloadCompleted(problem.empty() ? DownloadResult::Success : ResultOfFailure(*file, problem));
}

// Only what is whole takes its place.
static void MoveIntoPlace(const fs::path& unfinished, const fs::path& destination, const std::string& checksum) {
    if (!HasChecksum(unfinished, checksum)) throw DataError("the file is damaged");
    // Flushed before the rename, or a power cut could leave the final name on a file whose bytes
    // never reached the disk.
    if (auto flushed = FileSystem::Flush(unfinished); !flushed) throw std::system_error(flushed.error().code);
    fs::rename(unfinished, destination);
}

Task<> DLCFileDownloader::Fetch(Ref<DLCFile> file, std::shared_ptr<HttpDownload> download) {
    Task<HttpResponse> answer = provider->Download({.Method = "GET", .Url = file->Id()}, download);
    // Returns once the answer has ended, so the next line only collects the result or its
    // exception.
    co_await AbortWhenStalled(answer, download);
    HttpResponse response = co_await answer;
    if (response.ResultCode == 0) throw std::runtime_error(noConnection + response.ErrorResultString);
    if (response.ResultCode != 200)
        throw std::runtime_error(fmt::format("status {} {}", response.ResultCode, response.ErrorResultString));
    co_await RunOnWorker([from = download->path, to = file->destinationFilePath, checksum = file->manifest.checksum] {
        MoveIntoPlace(from, to, checksum);
    });
}

Task<> DLCFileDownloader::AbortWhenStalled(AnyTask answer, std::shared_ptr<HttpDownload> download) {
    std::int64_t received = 0;
    double deadline = 0;
    for (; !answer.IsEnded(); co_await NextFrame()) {
        double now = MainLoop::Current().realTime;
        // New bytes move the deadline. With a timeout of 5 and the last bytes seen at 12.0, the
        // first frame after 17.0 aborts.
        if (deadline == 0 || download->receivedBytes > received) deadline = now + downloadRequestTimeoutInSeconds;
        received = download->receivedBytes;
        if (now <= deadline || downloadRequestTimeoutInSeconds == 0 || download->isAborted) continue;
        debug.Warn("[DLCService] KavonWebRequest aborted due to time out");
        download->isAborted = true;
    }
}

DownloadResult DLCFileDownloader::ResultOfFailure(const DLCFile& file, const std::string& problem) {
    // Comes first, so a download broken off by a wish to uninstall isn't counted as a failed
    // attempt.
    if (file.UninstallRequested()) {
        debug.Verbose("[DLCService] Download task for file '{}' cancelled", file.Id());
        backOffTracker.RemoveTracker(file.Id());
        return DownloadResult::Cancelled;
    }
    const bool hadNoAnswer = problem.starts_with(noConnection);
    if (hadNoAnswer) unanswered.insert(file.Id());
    const auto& log = hadNoAnswer ? debug.Info : debug.Warn;  // many players are offline at times
    backOffTracker.TrackAttemptFailed(file.Id(), Now());
    if (backOffTracker.GetAttemptsCount(file.Id()) < maxDownloadAttempts) {
        log("[DLCService] Download task for file '{}' failed with error: {}", file.Id(), problem);
        return DownloadResult::FailureToRetry;
    }
    log("[DLCService] The download of the file '{}' failed too many times. Stop retrying. The last error: {}",
        file.Id(), problem);
    // With a limit of 3, counts 1 and 2 are retried and 3 ends here. The tracker goes, so that a
    // file which is reset begins with a new count.
    backOffTracker.RemoveTracker(file.Id());
    return DownloadResult::CriticalFailure;
}
