/*
 * Ends a won side-map level by closing and sending its account, counting it for the events and
 * going straight home, and allows a restart only while the side-map event is active.
 */
#include "SideMapLevelEnd.h"

#include "game/framework/scenes/MusicTriggers.h"
#include "game/level/LevelAccounts.h"

void SideMapLevelEnd::OnLevelComplete(bool) {
    CloseLevelAccount(match.level);
    if (services.events)
        services.events->AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::SideMapCompletedLevels, 1);
    SendAccount();
    if (services.sideMap) services.sideMap->UpdateLevelConfigurationData();
    if (services.social) services.social->SyncProfile();
    Music(&MusicTriggers::TriggerLevelWonPostHeroModeCelebrationStart);
    // Called directly, since no popup is opened here whose closing could do it.
    OnLevelCompletePopupComplete();
    LoadHomeScene();
}

// The event may have ended while its level was played.
void SideMapLevelEnd::TryRestartLevel(bool isChosen) {
    if (services.sideMap && services.sideMap->IsActive())
        LevelEnd::TryRestartLevel(isChosen);
    else
        GiveLevelUp();
}
