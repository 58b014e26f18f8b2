/*
 * Keeps the moves and the time that a level has left and tells when they have run out. Type
 * decides which of the two IsMet looks at; any other type is never met.
 */
#include "LossCondition.h"

// Members are initialised in the order of their declaration, so Type is known to StartingTime, and
// that to timeRemaining. A negative limit becomes 0.
LossCondition::LossCondition(const RawModeData& mode)
    : Type(mode.LossCondition()),
      StartingTime(std::chrono::seconds(Type == LossConditionType::TimeLimit ? std::max(mode.timeLimitSeconds, 0) : 0)),
      movesRemaining(mode.moves),
      timeRemaining(StartingTime) {}

bool LossCondition::IsMet() const {
    switch (Type) {
    case LossConditionType::MoveCount: return movesRemaining < 1;
    case LossConditionType::TimeLimit: return TimeRemaining() <= Duration();
    default: return false;
    }
}

std::optional<int> LossCondition::MovesRemaining() const {
    return Type == LossConditionType::MoveCount ? std::optional<int>(movesRemaining) : std::nullopt;
}

bool LossCondition::AddMoves(int moves) {
    if (Type != LossConditionType::MoveCount) return false;
    movesRemaining += moves;
    return true;
}

bool LossCondition::SetMoveCount(int count) {
    if (Type != LossConditionType::MoveCount) return false;
    movesRemaining = count;
    return true;
}

void LossCondition::AddTime(Duration time) {
    if (time > Duration()) timeRemaining = TimeRemaining() + time;
}

void LossCondition::DecrementRemainingTime(Duration time) {
    // Stops at zero: 5 seconds less 8 leaves 0.
    timeRemaining = std::max(TimeRemaining() - time, Duration());
}
