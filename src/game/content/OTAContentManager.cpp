/*
 * Matches standing requests with the over-the-air files that DLCService lists. A new manifest
 * checks every request against every file, a change of state checks the requests against that one
 * file, and both lead to Apply, which either raises the download priority or tells of the
 * installation. The map of installed files in each request remembers what it was told, so that an
 * installation is told once and a removal only after it.
 */
#include "OTAContentManager.h"

#include "packages/DLCService/DLCService.h"

void OTAContentManager::CompleteInitialisation(DLCService& service) {
    dlcService = &service;
    service.OnOtaManifestUpdated.Add(this, &OTAContentManager::OnOtaManifestUpdated);
    service.OnDLCFileStateChange.Add(this, &OTAContentManager::OnDLCFileStateChange);
    // Catches up on requests that were made before there was a service, and on a manifest that
    // came before the subscription.
    OnOtaManifestUpdated();
}

void OTAContentManager::RequestDownload(Request request) {
    requests.push_back({std::move(request)});
    OnOtaManifestUpdated();
}

static std::string InLowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

bool OTAContentManager::IsUnderWay(const std::string& name) const {
    if (!dlcService) return false;
    const Request wanted = {.name = name, .isPartOf = false};
    return std::ranges::any_of(dlcService->GetAllDLCFileIds({.type = ManifestType::OTAContent}), [&](auto& fileId) {
        // Relies on the order of DLCFileState: whatever comes before Installed counts as under
        // way.
        return dlcService->GetDLCFileState(fileId) < DLCFileState::Installed && Fits(wanted, fileId);
    });
}

bool OTAContentManager::Fits(const Request& request, const std::string& fileId) const {
    const std::string name = InLowerCase(dlcService->GetDLCFileName(fileId)), wanted = InLowerCase(request.name);
    // A request for part of a name, such as "loca-zip", fits "Loca-ZIP-2"; one for the whole name
    // doesn't.
    return request.isPartOf ? name.contains(wanted) : name == wanted;
}

void OTAContentManager::OnOtaManifestUpdated() {
    if (!dlcService) return;
    const std::vector<std::string> fileIds = dlcService->GetAllDLCFileIds({.type = ManifestType::OTAContent});
    if (fileIds.empty()) return;  // the list has not come yet
    for (StandingRequest& request : requests) {
        bool isListed = false;
        for (const std::string& fileId : fileIds) {
            if (!Fits(request, fileId)) continue;
            isListed = true;
            Apply(request, fileId);
        }
        // The exchange empties the complaint, so it is logged once and not with every new
        // manifest.
        if (!isListed && !request.complaint.empty()) Log(LogLevel::Warn, std::exchange(request.complaint, ""));
    }
}

void OTAContentManager::Apply(StandingRequest& request, const std::string& fileId) {
    if (dlcService->GetDLCFileState(fileId) != DLCFileState::Installed) {
        // Never lowers a priority: a file at 2 stays there when a request asks for 1.
        const float priority = std::max(request.priority, dlcService->GetDLCFileDownloadPriority(fileId));
        return dlcService->SetDLCFileDownloadPriority(fileId, priority);
    }
    // Recorded before the callback runs. If that makes a request of its own, all requests are gone
    // through again, and this file is no longer news.
    auto [file, isNews] = request.installed.emplace(fileId, dlcService->GetDLCFileInstallationPath(fileId));
    if (isNews) Tell(request.installationCallback, fileId, file->second);
}

void OTAContentManager::Tell(const Request::Callback& callback, const std::string& fileId, const std::string& path) {
    if (callback) Guard("an over-the-air file", [&] { callback(dlcService->GetDLCFileName(fileId), path); });
}

void OTAContentManager::OnDLCFileStateChange(const std::string& fileId, DLCFileState state, ManifestType type) {
    if (type != ManifestType::OTAContent) return;
    for (StandingRequest& request : requests) {
        if (!Fits(request, fileId)) continue;
        // The path comes from the record of the installation. A request that was never told of the
        // file has no record, and hears nothing of its going.
        if (state != DLCFileState::Installed)
            if (auto gone = request.installed.extract(fileId)) Tell(request.removalCallback, fileId, gone.mapped());
        // A file that starts over has forgotten its priority.
        if (state == DLCFileState::Installed || state == DLCFileState::ReadyToDownload) Apply(request, fileId);
    }
}
