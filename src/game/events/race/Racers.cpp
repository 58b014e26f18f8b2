/*
 * Draws the racers of a race from the event's board and works out their scores and places. AddTo
 * notes what each had when he joined, Rank subtracts that from his present points, and IsDecided
 * looks at the scores that result. Rank also writes scores and times back into the race, so the
 * record has to be kept between calls.
 */
#include "Racers.h"

#include "base/RandomNumberProvider.h"

void Racers::AddTo(CompetitiveRaceSaveData& race, const std::vector<ScoreModel>& board, int collected) {
    std::vector<ScoreModel> others;
    for (const ScoreModel& score : board) {
        const bool isIn = std::ranges::find(race.Participants, score.PlayerId(), &CompetitiveRacePlayerSaveData::Id)
                          != race.Participants.end();
        if (isIn) continue;
        // The player goes in front and takes no part in the draw. With 40 on the board and 45
        // collected he joins at 45, and as PointsOf takes the same maximum, he starts from 0.
        if (score.currentPlayer)
            race.Participants.insert(race.Participants.begin(), {.Id = score.PlayerId(),
                                                                 .ScoreOffset = std::max(score.rankedScore, collected),
                                                                 .IsCurrentPlayer = true,
                                                                 .Score = 0});
        else
            others.push_back(score);
    }
    RandomNumberProvider().ShuffleList(others);
    for (const ScoreModel& score : others)
        if (int(race.Participants.size()) < count)
            race.Participants.push_back({.Id = score.PlayerId(), .ScoreOffset = score.rankedScore, .Score = 0});
}

std::optional<int> Racers::PointsOf(const CompetitiveRacePlayerSaveData& racer, const std::vector<ScoreModel>& board,
                                    int collected) {
    auto row = std::ranges::find(board, racer.Id, &ScoreModel::PlayerId);
    if (row == board.end()) return std::nullopt;
    return racer.IsCurrentPlayer ? std::max(row->rankedScore, collected) : row->rankedScore;
}

std::vector<Racer> Racers::Rank(CompetitiveRaceSaveData& race, const std::vector<ScoreModel>& board, int collected,
                                int goal, std::int64_t now) {
    std::vector<Racer> racers;
    std::map<std::string, int> times;
    for (CompetitiveRacePlayerSaveData& participant : race.Participants) {
        const std::optional<int> points = PointsOf(participant, board, collected);
        // Who is missing from the board is left out of the result, but his record stays as it was.
        if (!points) continue;
        // With a goal of 20, 25 and later 31 points both give 20. The score then no longer
        // changes, so the time of his arrival stands.
        const int score = std::clamp(*points - participant.ScoreOffset, 0, goal);
        // A score that was never kept is no change and sets no time.
        if (score != participant.Score.value_or(score)) participant.LastScoreUpdateUtcTime = int(now);
        participant.Score = score;
        times[participant.Id] = participant.LastScoreUpdateUtcTime;
        racers.push_back({.PlayerId = participant.Id,
                          .IsLocalPlayer = participant.IsCurrentPlayer,
                          .Score = score,
                          .board = *std::ranges::find(board, participant.Id, &ScoreModel::PlayerId)});
    }
    // Sorting pointers lets the racers keep the order in which they joined. They are taken only
    // now, when the vector no longer grows.
    std::vector<Racer*> order;
    for (Racer& racer : racers) order.push_back(&racer);
    std::ranges::stable_sort(order, [&](const Racer* one, const Racer* other) {
        if (one->Score == goal && other->Score == goal) return times[one->PlayerId] < times[other->PlayerId];
        return one->Score > other->Score;
    });
    for (int rank = 1; Racer * racer : order) racer->Rank = rank++;
    return racers;
}

bool Racers::IsDecided(const std::vector<Racer>& racers, int goal) {
    int finished = 0;
    // The player decides the race alone and isn't counted among the three; two others at the goal
    // leave it open.
    for (const Racer& racer : racers)
        if (racer.Score >= goal && (racer.IsLocalPlayer || ++finished == 3)) return true;
    return false;
}
