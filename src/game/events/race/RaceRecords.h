#pragma once
#include "packages/EventService/EventRecord.h"

ENUM(CompetitiveRaceState, None, Active, Won, Lost);

// Who runs in a race.  A racer counts from the score that he had on the event's board when he joined.
struct CompetitiveRacePlayerSaveData {
    std::string Id;
    int ScoreOffset = 0;
    bool IsCurrentPlayer = false;
    int LastScoreUpdateUtcTime = 0;  // when this device saw his score change
    std::optional<int> Score = {};   // in the race, when it was last looked at; other clients may not have kept it
    void Describe(Fields& fields) {
        fields("Id", Id);
        fields("ScoreOffset", ScoreOffset);
        fields("IsCurrentPlayer", IsCurrentPlayer);
        fields("LastScoreUpdateUtcTime", LastScoreUpdateUtcTime);
        fields("Score", Score).OmitEmpty();
    }
};

// In the order in which they joined.  They are stored by their ids, and were once stored as a list.
struct RaceParticipants : std::vector<CompetitiveRacePlayerSaveData> {
    Json ToJson() const;
    static RaceParticipants FromJson(const Json& stored);
};

struct CompetitiveRaceSaveData {
    int RaceIndex = 0;  // from 0
    RaceParticipants Participants;
    CompetitiveRaceState State = CompetitiveRaceState::None;
    int RankWhenRaceWon = 0;
    std::optional<bool> IsRewardClaimed = {};  // only in old saves, in place of the event's RewardSaveData
    int HowFar() const;                        // a better end counts more, and any more than none
    void Describe(Fields& fields) {
        fields("RaceIndex", RaceIndex);
        fields("Participants", Participants);
        fields("State", State);
        fields("RankWhenRaceWon", RankWhenRaceWon);
        fields("IsRewardClaimed", IsRewardClaimed).OmitEmpty();
    }
};

struct CompetitiveRaceEventSaveData : EventRecord {
    static constexpr auto Name = "CompetitiveRaceEventSaveData";
    bool SubmittedScoreToLeaderboard = false;  // kept for other clients
    int CurrentRaceIndex = 0;
    std::vector<CompetitiveRaceSaveData> RaceDataArray;  // those that have not begun have no state, or are missing
    bool HasShownEventCompletedPopup = false;
    bool HasShownRaceCompletedPopup = true;     // of the race that has ended last
    std::map<int, std::string> RewardSaveData;  // the reward that was claimed, by race
    struct Shown {
        int Rank = 0, Score = 0;
        void Describe(Fields& fields) {
            fields("Rank", Rank);
            fields("Score", Score);
        }
    };
    std::map<std::string, Shown> LastShownEntries;  // where the player has last seen each racer
    bool CanBeTerminated = false;                   // the event is over for this player
    void List(RecordMembers& members) override;

    const CompetitiveRaceSaveData* RaceAt(int index) const;  // null: it has not begun
    bool IsRewardClaimed(int race) const;
};
