/*
 * Taps something on the board each time the delay has passed, either a special or a cell of a
 * valid group.
 */
#include "AutoPlayController.h"

#include "game/board/rules/GroupMatchers.h"

void AutoPlayController::Update(float seconds) {
    if (!settings.enabled) return;
    timer += seconds;
    if (timer < settings.delayBetweenMoves) return;
    PerformMove();
    timer = 0;
}

bool AutoPlayController::PerformMove() {
    if (controller.IsResolving()) return false;
    GridResolver& board = *controller.level.resolver;
    GridResolutionStage& stage = board.CurrentResolutionStage();
    auto specials = stage.model.EntitiesWithRule(GridEntityRuleID::Activatable);
    std::vector<GridEntity> moves;
    // Groups go in cell by cell, so a group of 6 is three times as likely to be tapped as one of
    // 2.
    for (const EntityGroup& group : GetValidPlayerMatchActions(board))
        moves.insert(moves.end(), group.begin(), group.end());

    // With both on offer, Next(0, 2) gives 0 or 1, so a special is tapped about half the time.
    if (!specials.empty() && (moves.empty() || stage.random.Next(0, 2) == 0))
        return controller.OnTapped((*specials.begin()).Origin());
    return !moves.empty() && controller.OnTapped(moves[stage.random.Next(0, (int)moves.size())].Origin());
}
