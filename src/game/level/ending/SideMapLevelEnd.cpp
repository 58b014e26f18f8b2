#include "SideMapLevelEnd.h"

#include "game/framework/scenes/MusicTriggers.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/level/LevelAccounts.h"

void SideMapLevelEnd::OnLevelComplete(bool) {
    CloseLevelAccount(match.level, scene.Way());
    if (services.events) {
        services.events->CompleteCollectibleCurrencyLevel();
        services.events->AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::SideMapCompletedLevels, 1);
    }
    Fire(LevelAccountSignal{match.level.account});
    if (services.sideMap) services.sideMap->UpdateLevelConfigurationData();
    if (services.social) services.social->SyncProfile();
    Music(&MusicTriggers::TriggerLevelWonPostHeroModeCelebrationStart);
    OnLevelCompletePopupComplete();
    LoadHomeScene();
}

// The event may have ended while its level was played.
void SideMapLevelEnd::TryRestartLevel() {
    if (services.sideMap && services.sideMap->IsActive())
        LevelEnd::TryRestartLevel();
    else
        LoadHomeScene();
}
