#pragma once
#include "LevelData.h"

#include <atomic>

// How a level runs out: of moves, of time, or never.  Any thread may read it while a move is resolved.
class LossCondition {
public:
    explicit LossCondition(const RawModeData& mode);

    const LossConditionType Type;
    const Duration StartingTime;  // of a level against the clock

    bool IsMet() const;
    std::optional<int> MovesRemaining() const;  // none: the level does not count them
    Duration TimeRemaining() const { return timeRemaining; }

    // These do nothing where the level runs out in another way.
    bool AddMoves(int moves);  // takes them when negative
    bool SetMoveCount(int count);
    void AddTime(Duration time);
    void DecrementRemainingTime(Duration time);
    void SetRemainingTimeToZero() { timeRemaining = Duration(); }

private:
    std::atomic<int> movesRemaining;
    std::atomic<Duration> timeRemaining;
};
