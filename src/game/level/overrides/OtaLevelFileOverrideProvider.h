#pragma once
#include "OtaLevelFileOverridePack.h"

class GlobalRemoteSettingsProvider;

// Levels that were changed after the game was built.  The remote settings list the packs; the first valid one that has
// a level that can be played gives it.
class OtaLevelFileOverrideProvider : public Tracked {
public:
    using Check = std::function<void(const std::string& level)>;  // throws: this version of the game can't play it
    OtaLevelFileOverrideProvider(DLCService& dlcService, GlobalRemoteSettingsProvider& remoteSettings, Check check);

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
    bool CanPlay(const std::string& level, const std::string& name) const;

    const Ref<DLCService> dlcService;
    GlobalRemoteSettingsProvider& remoteSettings;
    const Check check;
    std::vector<std::unique_ptr<Pack>> overridePacks;
};
