/*
 * Starts a refresh only if none is running and the login is online; a changed player needn't wait
 * for the pause to end.
 */
#include "SeasonalBoards.h"

#include "game/framework/time/TimeUtils.h"

void SeasonalBoards::RequestUpdate() {
    const bool isDue = owner != login.Id() || TimeUtils::GetUtcNow() >= nextUpdate;
    if (updating.IsEnded() && login.AuthenticatedAndOnline() && isDue) updating = Update();
}

void SeasonalBoards::OnUpdateEnded() {
    // Cleared before the event, so that its listeners find UpdatingLeaderboards() false.
    updating = {};
    OnLeaderboardsUpdated.RaiseGuarded("the end of the leaderboards' update");
}
