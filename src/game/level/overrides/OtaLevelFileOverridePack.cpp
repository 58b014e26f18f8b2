/*
 * Follows one downloadable archive through the DLC service and reads level and tutorial files from
 * it. Events from the service lead to UpdateInstalledPath, which works out the state afresh and
 * stores the path on which IsValid and Read depend. Files are read from disk at each request;
 * nothing is cached.
 */
#include "OtaLevelFileOverridePack.h"

#include "packages/DLCService/DLCService.h"

#include <fstream>

OtaLevelFileOverridePack::OtaLevelFileOverridePack(DLCService& dlcService, OtaZipLevelOverridePackFileInfo info)
    : dlcService(&dlcService),
      info(std::move(info)) {}

// ---- Getting it ----

void OtaLevelFileOverridePack::Initialise() {
    dlcService->OnOtaManifestUpdated.Add(this, &OtaLevelFileOverridePack::UpdateInstalledPath);
    dlcService->OnDLCFileStateChange.Add(this, &OtaLevelFileOverridePack::OnDLCFileStateChange);
    // The archive may be installed already, in which case no event need come; this call finds it.
    UpdateInstalledPath();
}

void OtaLevelFileOverridePack::OnDLCFileStateChange(const std::string&, DLCFileState, ManifestType type) {
    if (type == ManifestType::OTAContent) UpdateInstalledPath();
}

void OtaLevelFileOverridePack::UpdateInstalledPath() {
    auto fileId = GetDlcFileID();
    DLCFileState state = fileId ? dlcService->GetDLCFileState(*fileId) : DLCFileState::None;
    // This relies on the order of DLCFileState: listed files with a state before Installed count
    // as on their way, those after it as failed.
    bool isInstalled = state == DLCFileState::Installed, isOnItsWay = fileId && state < DLCFileState::Installed;
    if (isOnItsWay) dlcService->SetDLCFileDownloadPriority(*fileId, std::max(info.DownloadPriority, 1.0f));
    // Once true it stays true, even if a newer archive is on its way later.
    isInitialiseFinished |= !isOnItsWay;
    std::filesystem::path path = isInstalled ? dlcService->GetDLCFileInstallationPath(*fileId) : "";
    // The new path is stored before the event, so listeners that read from the pack at once get
    // the new files. An unchanged path raises nothing.
    if (std::exchange(installedPackPath, path) != path) OnInstalledPathChanged.Raise();
}

std::optional<std::string> OtaLevelFileOverridePack::GetDlcFileID() const {
    for (const std::string& id : dlcService->GetAllDLCFileIds({.type = ManifestType::OTAContent}))
        if (EqualsIgnoringCase(dlcService->GetDLCFileName(id), OtaZipContentName())) return id;
    return {};
}

bool OtaLevelFileOverridePack::IsValid() const {
    // The criteria are asked at each call, so the answer can change while the archive stays
    // installed.
    if (installedPackPath.empty()) return false;
    return !info.ValidationCriteria || info.ValidationCriteria->IsValid(true);
}

// ---- Reading it ----

std::optional<std::string> OtaLevelFileOverridePack::TryLoadLevelFileOverride(const std::string& levelID) const {
    return Read("levels", levelID);
}

std::optional<std::string> OtaLevelFileOverridePack::TryLoadTutorialForFileOverride(const std::string& levelID) const {
    return Read("tutorials", levelID);
}

std::optional<std::string> OtaLevelFileOverridePack::Read(const char* folder, const std::string& levelID) const {
    // The ID becomes part of a path, so one with a separator or two dots in a row is refused: "12"
    // leads to levels/12.json, "../12" to nothing.
    bool isPlainName = !levelID.contains("..") && levelID.find_first_of("/\\") == std::string::npos;
    if (installedPackPath.empty() || !isPlainName) return {};
    std::filesystem::path path = installedPackPath / folder / (levelID + ".json");
    try {
        // A pack needn't hold every level, so an absent file is not logged. One that exists but
        // can't be opened throws and is logged below.
        if (!std::filesystem::exists(path)) return {};
        std::ifstream file(path, std::ios::binary);
        if (!file) throw std::system_error(errno, std::generic_category());
        std::string text(std::istreambuf_iterator<char>(file), {});
        if (!text.empty()) return text;
    } catch (const std::exception& error) {
        Log(LogLevel::Error, "Error loading Ota Level File Override for file " + path.string() + ": " + error.what());
    }
    return {};
}
