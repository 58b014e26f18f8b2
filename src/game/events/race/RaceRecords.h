#pragma once
#include "packages/EventService/EventsPlayerState.h"

ENUM(CompetitiveRaceState, None, Active, Won, Lost);

// Who runs in a race.  A racer counts from the score that he had on the event's board when he joined.
struct CompetitiveRacePlayerSaveData {
    std::string Id;
    int ScoreOffset = 0;
    bool IsCurrentPlayer = false;
    int Score = 0;                   // in the race, when it was last looked at
    int LastScoreUpdateUtcTime = 0;  // when this device saw it change
    void Describe(Fields& fields) {
        fields("Id", Id);
        fields("ScoreOffset", ScoreOffset);
        fields("IsCurrentPlayer", IsCurrentPlayer);
        fields("Score", Score);
        fields("LastScoreUpdateUtcTime", LastScoreUpdateUtcTime);
    }
};

struct CompetitiveRaceSaveData {
    std::vector<CompetitiveRacePlayerSaveData> Participants;  // the player first
    CompetitiveRaceState State = CompetitiveRaceState::None;
    int RankWhenRaceWon = 0;
    bool IsRewardClaimed = false;
    void Describe(Fields& fields) {
        fields("Participants", Participants);
        fields("State", State);
        fields("RankWhenRaceWon", RankWhenRaceWon);
        fields("IsRewardClaimed", IsRewardClaimed);
    }
};

struct CompetitiveRaceEventSaveData : Described {
    static constexpr auto Name = "CompetitiveRaceEventSaveData";
    int CurrentRaceIndex = 0;
    std::vector<CompetitiveRaceSaveData> RaceDataArray;  // of the races that have begun
    bool HasShownRaceCompletedPopup = true;              // of the last race
    bool HasShownEventCompletedPopup = false;
    struct Shown {
        int Rank = 0, Score = 0;
        void Describe(Fields& fields) {
            fields("Rank", Rank);
            fields("Score", Score);
        }
    };
    std::map<std::string, Shown> LastShownEntries;  // where the player has last seen each racer
    void Describe(Fields& fields) override {
        fields("CurrentRaceIndex", CurrentRaceIndex);
        fields("RaceDataArray", RaceDataArray);
        fields("HasShownRaceCompletedPopup", HasShownRaceCompletedPopup);
        fields("HasShownEventCompletedPopup", HasShownEventCompletedPopup);
        fields("LastShownEntries", LastShownEntries);
    }
};
