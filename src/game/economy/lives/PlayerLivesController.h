#pragma once
#include "LivesSettingsModel.h"
#include "game/menu/IPlayerLivesController.h"
#include "game/save/Player.h"

class GlobalRemoteSettingsProvider;
class PlayerLivesStatusModel;
class PlayerStateController;
class UpdateController;

// The player's lives: the item "Heart", which grows back by the game's clock up to a soft maximum, also while the game
// is closed.  A level that begins is promised a life.  The promise is saved at once, so killing the game in a level
// costs that life at the next start.
class PlayerLivesController : public IPlayerLivesController {
public:
    PlayerLivesController(UpdateController& pump, Player& player, PlayerStateController& save,
                          GlobalRemoteSettingsProvider& remoteSettings);
    void Initialise();  // once the save has been read

    const LivesSettingsModel& LivesSettings() const { return settings; }
    int Lives() const;  // as shown: without those that are still flying to the counter
    PlayerLivesMode GetLivesState() const override;
    bool LivesValueIsBelowMaximum() const;
    std::int64_t GetTimeOfNextLifeAward() const override;
    std::optional<DateTime> TryGetTimeOfLivesRefill() const;  // when they are full again; nothing unless they grow

    void TrySetLifeDeductionPromise() override;
    bool WasLevelCutOff() const { return wasLevelCutOff; }  // by the end of the last run; until the next level begins
    void ResetLifeDeductionPromises() override;
    void ApplyLifeDeductionPromises() override { ApplyPromise(/*useTimeStamp=*/false); }

    void DeductLives(int numberOfLives);
    bool TryAwardLives(int livesDelta);  // refused if that would pass the soft maximum
    void AwardExtraLives(int livesDelta);
    std::optional<int> TryBuyRefill();  // one transaction; returns the lives bought, or nothing if no coin was spent

    // OnInfiniteLivesTriggeredEvent follows every change of the item "InfiniteLives", whoever has made it.
    Duration InfiniteLivesTimeRemaining() const override;

    std::function<Ref<AbstractPopupController>()> createLivesPopup;
    Ref<AbstractPopupController> CreateLivesPopup() override;

private:
    Ref<PlayerLivesStatusModel> Model() const;  // empty before Initialise
    void UpdateSettings();
    void OnDataModelsUpdated();
    void OnItemChanged(const std::string& item);

    void Update();
    void LookAtSaveIfLivesAreGone();
    void RegenerateLives();
    std::int64_t GetSanitisedTimeOfLastRegenerationCheck() const;
    void SetRegenerationCheck(std::int64_t time);
    void SetPromise(std::int64_t time);
    void ApplyPromise(bool useTimeStamp);
    void SaveIfDirty();

    UpdateController& pump;
    Player& player;
    PlayerStateController& save;
    GlobalRemoteSettingsProvider& remoteSettings;
    LivesSettingsModel settings;
    bool isInitialised = false;
    bool areFull = false;
    bool wasLevelCutOff = false;
    bool hasPromise = false;  // what this device knows, whatever a merge brings
};
