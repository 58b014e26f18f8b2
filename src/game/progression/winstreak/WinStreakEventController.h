#pragma once
#include "WinStreakProgressModel.h"
#include "WinStreakSettingsModel.h"
#include "game/progression/EventController.h"

// The win streak: each level won in a row lets the next one begin with more free boosts, and a level that is lost,
// given up or never finished ends it.  The groups of the settings tell which players have it, from which level on, and
// with which boosts.
class WinStreakEventController : public EventController, public IWinStreakProvider {
public:
    using EventController::EventController;
    Task<> Init() override;

    bool IsActive() const override { return !IsDisabled() && !IsOnSideMap() && HasReachedLevel(UnlockLevel()); }
    bool IsVisible() const {  // maybe before it is active
        return !IsDisabled() && !IsOnSideMap() && HasReachedLevel(VisibleLevel());
    }
    int UnlockLevel() const { return IsDisabled() ? never : group->UnlockLevel; }
    int VisibleLevel() const { return IsDisabled() ? never : group->VisibleLevel; }

    int GetState() const;  // the wins in a row, 0 while it is not active
    int WinStreakLevel() const override { return GetState(); }
    const std::vector<SegmentedBoostData>& BoostData() const;
    void PopulateLevelBoostList(std::map<std::string, int>& boosts) const override;  // for the level that begins
    std::vector<std::string> GetListOfActiveBoosts() const;                          // an entry for each piece

    struct History {
        int current = 0, lastSeen = 0;  // screens move from what the player saw last to how it is now
        bool operator==(const History&) const = default;
    };
    History GetStateHistory(bool reset);  // with reset, the player has seen the present state

    void LevelEntered(GameProgressionMode mode) override;
    void LevelWon(GameProgressionMode mode) override;
    void LevelLost(GameProgressionMode mode) override;
    void LevelCutShort(GameProgressionMode mode) override;
    void Reset() override;

    bool HasItemsToLose() const override { return GetState() > 0; }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons& accepted) const override {
        GetItemsToLose(items, accepted);
    }

    // ---- For testers ----
    bool DebugOverrideDisable = false;
    void ForceState(int streak);
    void DebugSetWinStreakGroup(const std::string& id);
    const std::optional<WinStreakGroup>& GetCurrentWinStreakGroup() const { return group; }
    const WinStreakSettingsModel& WinStreakSettings() const { return settings; }

private:
    static constexpr int never = std::numeric_limits<int>::max();

    void UpdateSettings() override;
    void UpdateProgressModel() override;
    void Update() override;
    void Choose(const WinStreakGroup& fitting);

    bool IsDisabled() const { return !group || !group->Active || DebugOverrideDisable; }
    bool Counts(GameProgressionMode mode) const;  // a level that is played now, in this mode
    WinStreakProgressModel& Progress() const { return *game.player.Model<WinStreakProgressModel>(); }
    void Save();

    WinStreakSettingsModel settings;
    std::optional<WinStreakGroup> group;  // the player's
    int lastSeen = 0;
    bool isLevelOpen = false;  // by this run of the game
};
