#pragma once
#include "game/match/LevelData.h"
#include "game/records/ItemQuantity.h"
#include "game/records/MiniGameData.h"

class AbstractPopupController;

// Timed levels outside the main progression.
class IMiniGames : public Tracked {
public:
    virtual bool PlayingMiniGame() const = 0;
    virtual std::string CurrentLevelId() const = 0;
    virtual const RawLevelData& LevelData() const = 0;  // of the one that is played
    virtual std::optional<MiniGameData> TryGetMiniGameData(const std::string& levelId) const = 0;
    virtual void TryStartMiniGame(const MiniGameData& miniGame) = 0;  // with the change of scene
    virtual void CompleteMiniGame(const std::string& levelId, MinigameResult result) = 0;

    // ---- On the home screen ----
    virtual std::optional<MiniGameData> AvailableMiniGame() const { return {}; }  // that the play button offers now
    virtual bool HasSeenMiniGame() const { return false; }  // the one before the next level, which may be over by now
    virtual void LoadLevelConfigurationData(const MiniGameData&) {}  // it becomes LevelData()
    virtual void SkipMiniGame(const std::string& /*levelId*/) {}

    struct Prize {
        int medal = 0;  // 3 is gold; 0: the level has none
        std::optional<ItemQuantity> payout;
        std::string titleKey;
    };
    // Set up, but not launched.
    virtual Ref<AbstractPopupController> CreateCompletePopup(const Prize& prize, std::function<void()> onClaim) = 0;
};
