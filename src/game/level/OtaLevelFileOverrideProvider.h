#pragma once
#include "LevelConfigurationDataProvider.h"

#include <filesystem>

// Levels and their tutorials from packs that were downloaded:  levels/<level id>.json, tutorials/<level id>.json
class OtaLevelFileOverrideProvider : public ILevelFileOverrides {
public:
    struct Pack {
        std::string OtaZipContentFileName;
        std::filesystem::path installedPath;  // empty while it is not there
        std::function<bool()> isValid = {};   // for this player now; none: always
    };
    void SetPacks(std::vector<Pack> newPacks);  // all there are; the first one that has a level gives it

    std::optional<Override> TryLoadLevelFileOverride(const std::string& levelID) override;
    std::optional<std::string> TryLoadTutorialForLevelFileOverride(const std::string& levelID,
                                                                   const std::string& packName) const;

private:
    std::vector<Pack> packs;
};
