#pragma once
#include "LevelFileOverrideSettingsModel.h"
#include "packages/DLCService/DLCManifest.h"

#include <filesystem>

class DLCService;
enum class DLCFileState;

// An archive of levels that take the place of shipped ones:  levels/<level id>.json, tutorials/<level id>.json
// It may come, go and come again under another address at any time.
class OtaLevelFileOverridePack : public Tracked {
public:
    OtaLevelFileOverridePack(DLCService& dlcService, OtaZipLevelOverridePackFileInfo info);

    void Initialise();               // asks for the archive, as soon as the manifest lists it
    Event<> OnInstalledPathChanged;  // it has been installed, or goes
    // Installed, failed or not listed, at least once: the start of the game may wait for that.
    bool IsInitialiseFinished() const { return isInitialiseFinished; }

    const std::string& OtaZipContentName() const { return info.OtaZipContentFileName; }
    bool IsValid() const;  // installed, and meant for this player

    // An empty file is none.
    std::optional<std::string> TryLoadLevelFileOverride(const std::string& levelID) const;
    std::optional<std::string> TryLoadTutorialForFileOverride(const std::string& levelID) const;

private:
    std::optional<std::string> GetDlcFileID() const;
    void UpdateInstalledPath();
    void OnDLCFileStateChange(const std::string& fileId, DLCFileState state, ManifestType type);
    std::optional<std::string> Read(const char* folder, const std::string& levelID) const;

    const Ref<DLCService> dlcService;
    const OtaZipLevelOverridePackFileInfo info;
    std::filesystem::path installedPackPath;  // empty while it is not there
    bool isInitialiseFinished = false;
};
