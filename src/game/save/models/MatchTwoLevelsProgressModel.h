#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "game/save/document/SaveJson.h"

class LevelLibrary;

// How the attempts at one level have ended.
struct MatchTwoLevelProgressModel {
    std::string LevelID;
    int numAttempts = 0, numWins = 0, numFails = 0, numQuits = 0;
    Json UnknownDataFields = {};
    int version = 1;

    void Describe(Fields& fields);
    void Merge(const MatchTwoLevelProgressModel& other);
};

// The player's way through the main levels.  Only the level being played and one before it keep their counters.  In a
// merge the further progress wins.
struct MatchTwoLevelsProgressModel : SaveDataModel<MatchTwoLevelsProgressModel> {
    int FurthestUnlockedLevelIndex = 1;  // from 1; not won yet
    int TotalLevelAttempts = 0;
    std::vector<MatchTwoLevelProgressModel> Models;

    // An entry is valid until the next GetOrCreate.  Null: the library has no such level, or the level has no entry.
    MatchTwoLevelProgressModel& GetOrCreate(const std::string& levelID);
    MatchTwoLevelProgressModel* GetOrCreate(const LevelLibrary& library, int levelIndex);
    MatchTwoLevelProgressModel* GetLevelProgressModelForLevelIndex(const LevelLibrary& library, int levelIndex);

    void Describe(Fields& fields) override;
    void BeforeReading() override { FurthestUnlockedLevelIndex = 0; }
    void AfterReading() override;
    MergeResult Merge(const MatchTwoLevelsProgressModel& other);
    void Reset() override { Models.clear(); }

private:
    MatchTwoLevelProgressModel* Find(const std::string& levelID);
};
