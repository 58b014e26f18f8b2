#pragma once
#include "LevelEvents.h"
#include "LossCondition.h"
#include "ScoreController.h"

// How a level stands apart from its board.  The main thread may look at it at any time, also while a move is resolved.
struct GameStateModel {
    explicit GameStateModel(const RawLevelData& data) : lossCondition(data.mode), scoreController(data.starValues) {}

    LossCondition lossCondition;
    ScoreController scoreController;
    LevelEvents events;

    bool IsTimeAttackMode() const { return lossCondition.Type == LossConditionType::TimeLimit; }

    // These answer nothing, and do nothing, where moves are not counted.
    std::optional<int> TryGetRemainingMoves() const { return lossCondition.MovesRemaining(); }
    bool SetMoveCount(int count) { return lossCondition.SetMoveCount(count); }

protected:
    bool TakeMove() {
        bool isCounted = lossCondition.AddMoves(-1);
        if (isCounted) events.Post(events.OnMovesDecremented);
        return isCounted;
    }
};
