#include "OtaLevelFileOverridePack.h"

#include "packages/DLCService/DLCService.h"

#include <fstream>

OtaLevelFileOverridePack::OtaLevelFileOverridePack(DLCService& dlcService, OtaZipLevelOverridePackFileInfo info)
    : dlcService(&dlcService),
      info(std::move(info)) {}

// ---- Getting it ----

void OtaLevelFileOverridePack::Initialise() { (void)Install(this); }

// Finishes whatever happens: the start of the game may wait for that.
Task<> OtaLevelFileOverridePack::Install(Ref<OtaLevelFileOverridePack> pack) {
    try {
        if (auto fileId = pack->GetDlcFileID()) {
            pack->dlcService->SetDLCFileDownloadPriority(*fileId, std::max(pack->info.DownloadPriority, 1.0f));
            co_await UpdateInstalledPath(pack, *fileId);
            if (pack) pack->OnPackInitComplete.Raise();
        } else {
            pack->dlcService->OnOtaManifestUpdated.Add(pack.Get(), &OtaLevelFileOverridePack::OnDlcManifestUpdated);
        }
    } catch (const std::exception&) { LogError(std::current_exception(), "a pack of levels"); }
    if (pack) pack->isInitialiseFinished = true;
}

void OtaLevelFileOverridePack::OnDlcManifestUpdated() {
    dlcService->OnOtaManifestUpdated.Remove(this, &OtaLevelFileOverridePack::OnDlcManifestUpdated);
    if (installedPackPath.empty()) Initialise();
}

Task<> OtaLevelFileOverridePack::UpdateInstalledPath(Ref<OtaLevelFileOverridePack> pack, std::string fileId) {
    Ref<DLCService> downloads = pack->dlcService;
    auto isOnItsWay = [&] {
        return downloads->DLCFileExists(fileId) && downloads->GetDLCFileState(fileId) < DLCFileState::Installed;
    };
    while (isOnItsWay()) {
        co_await NextFrame();
        if (!pack) co_return;
    }
    bool isInstalled = downloads->GetDLCFileState(fileId) == DLCFileState::Installed;
    pack->installedPackPath = isInstalled ? downloads->GetDLCFileInstallationPath(fileId) : "";
}

std::optional<std::string> OtaLevelFileOverridePack::GetDlcFileID() const {
    for (const std::string& id : dlcService->GetAllDLCFileIds({.type = ManifestType::OTAContent}))
        if (EqualsIgnoringCase(dlcService->GetDLCFileName(id), OtaZipContentName())) return id;
    return {};
}

bool OtaLevelFileOverridePack::IsValid() const {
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
    bool isPlainName = !levelID.contains("..") && levelID.find_first_of("/\\") == std::string::npos;
    if (installedPackPath.empty() || !isPlainName) return {};
    std::filesystem::path path = installedPackPath / folder / (levelID + ".json");
    try {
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
