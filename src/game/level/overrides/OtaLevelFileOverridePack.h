#pragma once
#include "game/settings/models/level/LevelFileOverrideSettingsModel.h"

#include <filesystem>

class DLCService;

// An archive of levels that take the place of shipped ones:  levels/<level id>.json, tutorials/<level id>.json
class OtaLevelFileOverridePack : public Tracked {
public:
    OtaLevelFileOverridePack(DLCService& dlcService, OtaZipLevelOverridePackFileInfo info);

    void Initialise();           // asks for the archive, as soon as the manifest lists it
    Event<> OnPackInitComplete;  // it is installed now, or will not be
    bool IsInitialiseFinished() const { return isInitialiseFinished; }
    // Waits while the archive is on its way.  It is no member, as the settings may drop the pack meanwhile.
    static Task<> UpdateInstalledPath(Ref<OtaLevelFileOverridePack> pack, std::string fileId);

    const std::string& OtaZipContentName() const { return info.OtaZipContentFileName; }
    std::optional<std::string> GetDlcFileID() const;
    bool IsValid() const;  // installed, and meant for this player

    // An empty file is none.
    std::optional<std::string> TryLoadLevelFileOverride(const std::string& levelID) const;
    std::optional<std::string> TryLoadTutorialForFileOverride(const std::string& levelID) const;

private:
    static Task<> Install(Ref<OtaLevelFileOverridePack> pack);
    void OnDlcManifestUpdated();
    std::optional<std::string> Read(const char* folder, const std::string& levelID) const;

    const Ref<DLCService> dlcService;
    const OtaZipLevelOverridePackFileInfo info;
    std::filesystem::path installedPackPath;  // empty while it is not there
    bool isInitialiseFinished = false;
};
