#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "game/save/models/social/LocalPlayerProfile.h"

// The player's experience and avatars.  A merge takes the further of each.
struct MetaProgressModel : SaveDataModel<MetaProgressModel> {
    int LevelRewardProgression = 0;  // the last level that counted towards a level reward
    int XP = 0;
    std::optional<LocalPlayerProfile> Profile;

    void Describe(Fields& fields) override {
        fields("LevelRewardProgression", LevelRewardProgression);
        fields("XP", XP);
        fields("Profile", Profile);
    }

    MergeResult Merge(const MetaProgressModel& other) {
        TakeLarger(LevelRewardProgression, other.LevelRewardProgression);
        TakeLarger(XP, other.XP);
        if (!Profile)
            Profile = other.Profile;
        else if (other.Profile)
            Profile->Merge(*other.Profile);
        return MergeResult::WithMerge();
    }

    void Reset() override { *this = {}; }
};
