#pragma once
#include "base/RandomNumberProvider.h"
#include "game/match/LevelLibrary.h"
#include "game/settings/records/QJEventDefinition.h"

// Numbers and order as the files and saves have them.
ENUM(EocShuffleMode, FullyRandom, SawtoothRandom);
ENUM(EocLevelDifficulty, Unknown, Easy, Medium, MediumWsb, Hard, HardWsb);  // Wsb: with boosts of the win streak

// The league's document: levels by their difficulty, and the rhythm in which those follow each other.
struct EndOfContentEventData {
    EocShuffleMode ShuffleMode = EocShuffleMode::FullyRandom;
    std::vector<int> easyLevels, mediumLevels, mediumWsbLevels, hardLevels, hardWsbLevels;
    std::vector<EocLevelDifficulty> introLevelsDifficulties, loopingLevelsDifficulties;

    const std::vector<int>& LevelsOf(EocLevelDifficulty difficulty) const;
    EocLevelDifficulty DifficultyAt(int stage) const;
    void Describe(Fields& fields);
};

// The levels that return as stages once the last one is won.  All players of a cycle meet them in the same order.
class ReplayLevels {
public:
    // `rhythm` may be null: then the order is random alone.
    ReplayLevels(const QJEventDefinition& event, int barrier, const LevelLibrary& library, std::int64_t cycleStart,
                 const EndOfContentEventData* rhythm);

    struct Stage {
        int level = 0;  // its number in the library, from 1
        EocLevelDifficulty difficulty = EocLevelDifficulty::Unknown;
    };
    std::optional<Stage> At(int stage);  // from 0; empty: no level may return

private:
    std::vector<int> Shuffled(std::vector<int> levels, RandomNumberProvider random) const;
    std::optional<Stage> InRhythm(int stage) const;

    const int keptForLast;
    const std::int64_t seed;
    std::vector<int> order;
    std::optional<EndOfContentEventData> rhythm;  // with the levels that may return, shuffled
};
