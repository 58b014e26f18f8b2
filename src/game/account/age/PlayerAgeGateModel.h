/*
 * Holds an age, a status that says whether it counts, and a mark that social accounts are still to
 * be unlinked. Merge folds another copy of the save into this one.
 */
#pragma once
#include "game/save/BaseSaveDataModel.h"

// Only AgeProvided makes the age count. Merge acts on RemoteOverride in the other copy, and the
// result here is AgeProvided.
ENUM(AgeGateStatus, Unset, AgeProvided, RemoteOverride);

// The age that the player gave.  Of two ages the lower holds, unless the server's copy overrides it.
struct PlayerAgeGateModel : SaveDataModel<PlayerAgeGateModel> {
    static constexpr int InvalidPlayerAge = 0;

    int PlayerAge = InvalidPlayerAge;
    AgeGateStatus PlayerAgeGateStatus = AgeGateStatus::Unset;
    bool ShouldUnlinkSocials = false;  // of a player who is too young for them

    bool IsAgeSet() const { return PlayerAgeGateStatus == AgeGateStatus::AgeProvided; }
    void SetPlayerAge(int age) {
        PlayerAge = age;
        PlayerAgeGateStatus = AgeGateStatus::AgeProvided;
    }

    void Describe(Fields& fields) override {
        fields("PlayerAge", PlayerAge);
        fields("PlayerAgeGateStatus", PlayerAgeGateStatus);
        fields("ShouldUnlinkSocials", ShouldUnlinkSocials);
    }

    MergeResult Merge(const PlayerAgeGateModel& other) {
        const bool isOnlyTheirsSet = other.IsAgeSet() && PlayerAgeGateStatus == AgeGateStatus::Unset;
        // With 20 here, an override of 25 gives 25, while a plain 12 gives 12 by the minimum
        // below. An Unset copy takes the other's age as it is.
        if (isOnlyTheirsSet || other.PlayerAgeGateStatus == AgeGateStatus::RemoteOverride)
            SetPlayerAge(other.PlayerAge);
        else if (other.IsAgeSet() && IsAgeSet())
            PlayerAge = std::min(PlayerAge, other.PlayerAge);
        // Due in either copy means due in the result, so a merge can't lose an unlinking that is
        // still to be done.
        ShouldUnlinkSocials |= other.ShouldUnlinkSocials;
        return MergeResult::WithMerge();
    }

    void Reset() override {
        PlayerAge = InvalidPlayerAge;
        PlayerAgeGateStatus = AgeGateStatus::Unset;
    }
};
