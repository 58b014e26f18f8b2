/*
 * Counts the player's wins in a row and turns them into boosts for the next level. Update()
 * settles which group of the settings applies, and the level callbacks then raise or clear the
 * streak in the saved progress model. Entering a level leaves a promise in the save, and its end
 * takes the promise back; one still there at Init() costs the streak. lastSeen trails behind the
 * streak, so that screens can move from the old value to the new one.
 */
#include "WinStreakEventController.h"

// ---- The player's group ----

void WinStreakEventController::UpdateSettings() {
    settings = game.remoteSettings.GetDataModelCopy<WinStreakSettingsModel>();
    for (const std::string& complaint : settings.Check()) Log(LogLevel::Warn, complaint);
}

// Once chosen, it stays as it is for as long as the settings name it.
void WinStreakEventController::Update() {
    const std::string own = Progress().CachedGroupId;
    auto known = std::ranges::find(settings.WinStreakGroups, own, &WinStreakGroup::WinStreakGroupId);
    if (!own.empty() && known != settings.WinStreakGroups.end()) {
        // The copy is taken only while there is none, such as after UpdateProgressModel() has
        // cleared it.
        if (!group) group = *known;
        return;
    }
    // An id that the settings don't name is kept until HoldsServedBlocks() is true; only then may
    // another group replace it.
    if (!own.empty() && !game.remoteSettings.HoldsServedBlocks()) return;
    auto fits = [this](const WinStreakGroup& each) {
        return !each.WinStreakGroupId.empty() && HasReachedLevel(each.VisibleLevel)
               && each.ValidationCriteria.IsValid(/*forceUpdateCache=*/true);
    };
    // The search runs from the back: if the first and third of three groups fit, the third is
    // chosen.
    auto lastFirst = settings.WinStreakGroups | std::views::reverse;
    if (auto last = std::ranges::find_if(lastFirst, fits); last != lastFirst.end()) Choose(*last);
}

void WinStreakEventController::Choose(const WinStreakGroup& fitting) {
    // An inactive group ends the streak, while an active one takes it over as it stands.
    if (!fitting.Active) Reset();
    Progress().CachedGroupId = fitting.WinStreakGroupId;
    group = fitting;
    Save();
}

// ---- The streak ----

// A mark that an earlier run has left is a level that was abandoned.
Task<> WinStreakEventController::Init() {
    if (Progress().DeductionPromise()) {
        Progress().LoseAbandonedLevel();
        Save();
    }
    return EventController::Init();
}

// The save of an account that this device has just taken on may bear the mark of another device's level.
void WinStreakEventController::UpdateProgressModel() {
    group.reset();  // it may be another player's save
    // The promise is made to match this run: set while a level is open here, cleared otherwise.
    Progress().SetDeductionPromise(isLevelOpen);
    lastSeen = Progress().Streak();
}

// True only when a group is set, since IsDisabled() covers a missing one; LevelWon() relies on
// this when it reads the group.
bool WinStreakEventController::Counts(GameProgressionMode mode) const {
    return mode != GameProgressionMode::SideMap && !game.isPlayingMiniGame() && !IsDisabled();
}

void WinStreakEventController::LevelEntered(GameProgressionMode mode) {
    if (!Counts(mode)) return;
    isLevelOpen = true;
    Progress().SetDeductionPromise(true);
    Save();
}

void WinStreakEventController::LevelWon(GameProgressionMode mode) {
    if (!Counts(mode)) return;
    isLevelOpen = false;
    WinStreakProgressModel& progress = Progress();
    // With a longest streak of 3, a win at 2 makes lastSeen 2 and the streak 3; a further win
    // leaves both alone.
    if (progress.Streak() < group->LongestStreak()) {
        lastSeen = progress.Streak();
        progress.SetStreak(lastSeen + 1);
    }
    // Needed at the longest streak too, or the next Init() would take this won level for an
    // abandoned one.
    progress.SetDeductionPromise(false);
    Save();
}

void WinStreakEventController::LevelLost(GameProgressionMode mode) {
    if (!Counts(mode)) return;
    isLevelOpen = false;
    Reset();
}

void WinStreakEventController::LevelCutShort(GameProgressionMode) {
    // Asks whether this run opened a counted level, not whether the mode counts now. The streak
    // stays, and a second call does nothing.
    if (!std::exchange(isLevelOpen, false)) return;
    Progress().SetDeductionPromise(false);
    Save();
}

void WinStreakEventController::Reset() {
    WinStreakProgressModel& progress = Progress();
    if (progress.Streak() == 0 && !progress.DeductionPromise()) return;
    // A streak that is already 0 leaves lastSeen alone, so a loss not yet shown can still be
    // shown.
    if (progress.Streak() != 0) lastSeen = progress.Streak();
    progress.SetStreak(0);
    progress.SetDeductionPromise(false);
    Save();
}

int WinStreakEventController::GetState() const {
    // The saved streak may exceed what the group allows: 5 saved with a longest of 3 gives 3.
    // IsActive() comes first because it rules out a missing group.
    return IsActive() ? std::clamp(Progress().Streak(), 0, group->LongestStreak()) : 0;
}

WinStreakEventController::History WinStreakEventController::GetStateHistory(bool reset) {
    const int current = Progress().Streak();
    // With lastSeen 2 and a streak of 3, a call with reset returns {3, 2} and the next one {3, 3}.
    // The streak here is the saved one, not limited as in GetState().
    return {current, reset ? std::exchange(lastSeen, current) : lastSeen};
}

void WinStreakEventController::Save() {
    game.player.RequestWriteProgressSaveDataToExternal("Win Streak Controller", {.forceOfflineSave = true});
}

// ---- What it gives ----

const std::vector<SegmentedBoostData>& WinStreakEventController::BoostData() const {
    // Outlives the call, so a reference to it can be returned when there is no group.
    static const std::vector<SegmentedBoostData> none;
    return group ? group->BoostData : none;
}

void WinStreakEventController::PopulateLevelBoostList(std::map<std::string, int>& boosts) const {
    const int streak = GetState();
    // Replaces an amount already in the map for the same boost rather than adding to it; a
    // quantity of 0 leaves the map as it was.
    for (const SegmentedBoostData& boost : BoostData())
        if (int quantity = boost.QuantityAt(streak); quantity > 0) boosts[boost.GameBoostID] = quantity;
}

std::vector<std::string> WinStreakEventController::GetListOfActiveBoosts() const {
    std::vector<std::string> boosts;
    // Two of one boost and one of another give three entries. The cast to an unsigned size relies
    // on QuantityAt() never being negative.
    for (const SegmentedBoostData& boost : BoostData())
        boosts.insert(boosts.end(), std::size_t(boost.QuantityAt(GetState())), boost.GameBoostID);
    return boosts;
}

void WinStreakEventController::GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const {
    const int streak = GetState();
    // A streak above 0 implies a group, and GetState() keeps it within the number of icons, so the
    // index is in range.
    if (streak > 0 && HasFlags(accepted, WinLossRewardIconFlag::WinStreak))
        items.push_back({group->StateSpritePath + group->StateSpriteID[std::size_t(streak - 1)]});
}

// ---- For testers ----

void WinStreakEventController::ForceState(int streak) {
    streak = std::clamp(streak, 0, group ? group->LongestStreak() : 0);
    if (streak == Progress().Streak()) return;
    // Both values change together, so screens find no difference to animate.
    Progress().SetStreak(lastSeen = streak);
    Progress().SetDeductionPromise(false);
    Save();
}

// Later calls of Update() keep this choice, because the settings name its id.
void WinStreakEventController::DebugSetWinStreakGroup(const std::string& id) {
    for (const WinStreakGroup& each : settings.WinStreakGroups)
        if (!id.empty() && each.WinStreakGroupId == id) Choose(each);
}
