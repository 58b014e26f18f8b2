/*
 * Drives the hooks of the derived events: new settings or a new save first refresh the copy they
 * concern, then Update runs, as it does when the clock has moved on.
 */
#include "EventController.h"

#include "game/framework/time/TimeUtils.h"

Task<> EventController::Init() {
    game.remoteSettings.OnRemoteSettingsUpdated.Add(this, &EventController::OnSettingsUpdated);
    game.player.Models.OnNewDataModelsSet.Add(this, &EventController::OnNewDataModelsSet);
    UpdateSettings();
    // Ends with Update, so that runs first when both settings and progress are there.
    OnNewDataModelsSet();
    co_return;
}

void EventController::OnSettingsUpdated() {
    UpdateSettings();
    Update();
}

void EventController::OnNewDataModelsSet() {
    UpdateProgressModel();
    Update();
}

void EventController::OnFrame() {
    const std::int64_t now = TimeUtils::GetUtcNow();
    if (std::exchange(lastUpdate, now) != now) Update();
}

bool EventController::HasReachedLevel(int level) const {
    return game.player.Models.GetFurthestUnlockedLevelIndex() >= level;
}
