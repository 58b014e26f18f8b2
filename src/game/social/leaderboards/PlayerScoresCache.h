#pragma once
#include "game/framework/time/TimeUtils.h"
#include "game/save/BaseSaveDataModel.h"
#include "game/save/models/MergeRules.h"

// The scores that were last sent to the leaderboards, so that they can be sent again when the connection is back.  A
// merge takes the higher scores of a newer copy.
struct PlayerScoresCache : SaveDataModel<PlayerScoresCache> {
    std::map<std::string, int> CachedPlayerScores;
    std::int64_t TimeStamp = 0;

    void UpdateValues(std::map<std::string, int> scores) {
        CachedPlayerScores = std::move(scores);
        TimeStamp = TimeUtils::GetUtcNow();
    }

    void Describe(Fields& fields) override {
        fields("CachedPlayerScores", CachedPlayerScores);
        fields("TimeStamp", TimeStamp);
    }

    MergeResult Merge(const PlayerScoresCache& other) {
        if (!TimeUtils::IsNewer(other.TimeStamp, TimeStamp)) return MergeResult::WithNoMerge();
        TakeLargerByKey(CachedPlayerScores, other.CachedPlayerScores);
        return MergeResult::WithMerge();
    }

    void Reset() override { UpdateValues({}); }
};
