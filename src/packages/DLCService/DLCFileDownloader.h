#pragma once
#include "DLCFile.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/CommunicationServices/Utils/BackOff.h"

// Fetches files.  A download that brings nothing for a while is broken off, and one that fails is tried again after a
// random delay that grows.
class DLCFileDownloader : public Tracked {
public:
    explicit DLCFileDownloader(Ref<KavonHttpRequestProvider> provider) : provider(provider) {}

    bool CanMakeAttempt(const DLCFile& file) const;
    bool HadNoAnswer(const DLCFile& file) const { return unanswered.contains(file.Id()); }  // to its last attempt
    Task<> DownloadFileAsync(Ref<DLCFile> file);  // never throws: the file hears how it ended

    unsigned maxDownloadAttempts = 3;
    unsigned downloadRequestTimeoutInSeconds = 5;  // without a new byte; 0: none

private:
    Task<> Fetch(Ref<DLCFile> file, std::shared_ptr<HttpDownload> download);
    Task<> AbortWhenStalled(AnyTask answer, std::shared_ptr<HttpDownload> download);
    DownloadResult ResultOfFailure(const DLCFile& file, const std::string& problem);

    const Ref<KavonHttpRequestProvider> provider;
    std::set<std::string> unanswered;
    BackOffTracker<std::string> backOffTracker = BackOffTracker<std::string>::CreateBackOffTrackerFullJitter(5, 120);
};
