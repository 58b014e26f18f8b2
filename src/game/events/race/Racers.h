#pragma once
#include "RaceRecords.h"
#include "packages/gamemanager/LeaderboardModels.h"

struct Racer {
    std::string PlayerId;
    bool IsLocalPlayer = false;
    int Rank = 0, Score = 0;
    ScoreModel board;  // his row on the event's board
};

// The race is decided on this device: a racer's points are what he has won on the event's board since he joined.
namespace Racers {
inline constexpr int count = 5;

// Draws others from the board until the race is full.  `collected`: the player's points, which may be ahead of it.
void AddTo(CompetitiveRaceSaveData& race, const std::vector<ScoreModel>& board, int collected);
// What he has won in the whole event; nothing while the board lacks him.
std::optional<int> PointsOf(const CompetitiveRacePlayerSaveData& racer, const std::vector<ScoreModel>& board,
                            int collected);
// In the order in which they joined.  Of those at the goal, who was seen there first is ahead.
std::vector<Racer> Rank(CompetitiveRaceSaveData& race, const std::vector<ScoreModel>& board, int collected, int goal,
                        std::int64_t now);
// The player has reached the goal, or three others have.
bool IsDecided(const std::vector<Racer>& racers, int goal);
}
