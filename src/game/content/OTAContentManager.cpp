#include "OTAContentManager.h"

#include "packages/DLCService/DLCService.h"

void OTAContentManager::CompleteInitialisation(DLCService& service) {
    dlcService = &service;
    service.OnOtaManifestUpdated.Add(this, &OTAContentManager::OnOtaManifestUpdated);
    service.OnDLCFileStateChange.Add(this, &OTAContentManager::OnDLCFileStateChange);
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
        const DLCFileState state = dlcService->GetDLCFileState(fileId);
        return state >= DLCFileState::Initialise && state < DLCFileState::Installed && Fits(wanted, fileId);
    });
}

bool OTAContentManager::Fits(const Request& request, const std::string& fileId) const {
    const std::string name = InLowerCase(dlcService->GetDLCFileName(fileId)), wanted = InLowerCase(request.name);
    return request.isPartOf ? name.contains(wanted) : name == wanted;
}

void OTAContentManager::OnOtaManifestUpdated() {
    if (!dlcService) return;
    for (const std::string& fileId : dlcService->GetAllDLCFileIds({.type = ManifestType::OTAContent}))
        for (StandingRequest& request : requests)
            if (Fits(request, fileId)) Apply(request, fileId);
}

void OTAContentManager::Apply(StandingRequest& request, const std::string& fileId) {
    if (dlcService->GetDLCFileState(fileId) != DLCFileState::Installed) {
        const float priority = std::max(request.priority, dlcService->GetDLCFileDownloadPriority(fileId));
        return dlcService->SetDLCFileDownloadPriority(fileId, priority);
    }
    auto [file, isNews] = request.installed.emplace(fileId, dlcService->GetDLCFileInstallationPath(fileId));
    if (isNews && request.installationCallback)
        request.installationCallback(dlcService->GetDLCFileName(fileId), file->second);
}

void OTAContentManager::OnDLCFileStateChange(const std::string& fileId, DLCFileState state, ManifestType type) {
    if (type != ManifestType::OTAContent) return;
    for (StandingRequest& request : requests) {
        if (!Fits(request, fileId)) continue;
        if (state == DLCFileState::Installed) {
            Apply(request, fileId);
        } else if (auto gone = request.installed.extract(fileId); gone && request.removalCallback) {
            request.removalCallback(dlcService->GetDLCFileName(fileId), gone.mapped());
        }
    }
}
