#pragma once
#include "OtaLevelFileOverridePack.h"

class GlobalRemoteSettingsProvider;

// Levels that were changed after the game was built.  The remote settings list the packs; the first valid one that has
// a level gives it.
class OtaLevelFileOverrideProvider : public Tracked {
public:
    OtaLevelFileOverrideProvider(DLCService& dlcService, GlobalRemoteSettingsProvider& remoteSettings);

    Event<> OnOverrideDataUpdated;
    bool AreAllPacksInitialised() const;

    struct Override {
        std::string text, pack;  // the pack's name: the level's tutorial comes from the same one
    };
    std::optional<Override> TryLoadLevelFileOverride(const std::string& levelID) const;
    std::optional<std::string> TryLoadTutorialForLevelFileOverride(const std::string& levelID,
                                                                   const std::string& packName) const;

private:
    using Pack = OtaLevelFileOverridePack;
    void UpdateContentFromRemoteSettings();

    const Ref<DLCService> dlcService;
    GlobalRemoteSettingsProvider& remoteSettings;
    std::vector<std::unique_ptr<Pack>> overridePacks;
};
