/*
 * Holds the settings of the win streak: groups of players, each with its levels, its longest
 * streak and its boosts. Streaks count from 1 but the lists from 0, and QuantityAt() and
 * LongestStreak() keep the two in line, so that a streak within LongestStreak() has an icon.
 * Check() reports active groups whose icons fall short.
 */
#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct SegmentedBoostData {
    std::string GameBoostID, SpriteID, AnimatedID;
    std::vector<int> Quantity;  // at a streak of 1, of 2 ...

    int QuantityAt(int streak) const {
        // With {0, 1, 2}, a streak of 2 gives 1, while 0 and 4 lie outside the list and give 0.
        // Negative entries count as 0 too.
        return streak < 1 || streak > std::ssize(Quantity) ? 0 : std::max(Quantity[std::size_t(streak - 1)], 0);
    }
    void Describe(Fields& fields) {
        fields("GameBoostID", GameBoostID);
        fields("SpriteID", SpriteID);
        fields("AnimatedID", AnimatedID);
        fields("Quantity", Quantity);
    }
};

// The streak as one segment of players has it.
struct WinStreakGroup {
    // An inactive group can still be chosen for a player, who then has no streak.
    bool Active = false;
    int UnlockLevel = 0, VisibleLevel = 0, MaxStreak = 0;
    std::vector<SegmentedBoostData> BoostData;
    std::string StateSpritePath;
    std::vector<std::string> StateSpriteID;  // for each length of the streak
    ::ValidationCriteria ValidationCriteria;
    std::string WinStreakGroupId;  // kept in the player's save

    int LongestStreak() const {  // a state without an icon can't be reached; one without boosts can
        // A MaxStreak of 5 with three icons gives 3; a negative one gives 0.
        return std::clamp(MaxStreak, 0, int(StateSpriteID.size()));
    }
    void Describe(Fields& fields) {
        fields("Active", Active);
        fields("UnlockLevel", UnlockLevel);
        fields("VisibleLevel", VisibleLevel);
        fields("MaxStreak", MaxStreak);
        fields("BoostData", BoostData);
        fields("StateSpritePath", StateSpritePath);
        fields("StateSpriteID", StateSpriteID);
        fields("ValidationCriteria", ValidationCriteria);
        fields("WinStreakGroupId", WinStreakGroupId);
    }
};

struct WinStreakSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.winstreak-settings-model.v2";
    std::vector<WinStreakGroup> WinStreakGroups;  // in order of preference
    // The minimum of 1 means that an active group with a MaxStreak of 0 is reported as well. A
    // reported group stays in the list.
    std::vector<std::string> Check() const override {
        std::vector<std::string> complaints;
        for (const WinStreakGroup& group : WinStreakGroups)
            if (group.Active && group.LongestStreak() < std::max(group.MaxStreak, 1))
                complaints.push_back(fmt::format("The win streak \"{}\" has icons for {} wins, but should go up to {}",
                                                 group.WinStreakGroupId, group.LongestStreak(), group.MaxStreak));
        return complaints;
    }
    void Describe(Fields& fields) override { fields("WinStreakGroups", WinStreakGroups); }
};
