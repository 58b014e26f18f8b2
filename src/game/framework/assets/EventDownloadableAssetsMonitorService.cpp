/*
 * Polls whether the downloads of events are installed, and refreshes the events when some newly
 * are. A new catalogue starts the polling, which ends with the first check that finds nothing
 * missing.
 */
#include "EventDownloadableAssetsMonitorService.h"

static constexpr float regularCheckTime = 2;

void EventDownloadableAssetsMonitorService::OnContentEngineDataUpdated() {
    // All events count as unconfirmed again, so those already installed lead to a refresh as well.
    eventIdsConfirmedDownloaded.clear();
    shouldPerformRegularCheckForChanges = true;
    regularCheckTimer = regularCheckTime;
}

void EventDownloadableAssetsMonitorService::HandleUpdate(float elapsedSeconds) {
    if (!shouldPerformRegularCheckForChanges || (regularCheckTimer -= elapsedSeconds) > 0) return;
    regularCheckTimer = regularCheckTime;
    CheckForChanges();
}

void EventDownloadableAssetsMonitorService::CheckForChanges() {
    bool isNew = false, isMissing = false;
    for (const std::string& id : assets.eventIds()) {
        if (eventIdsConfirmedDownloaded.contains(id)) continue;
        bool isInstalled = assets.areInstalled(id);
        if (isInstalled) eventIdsConfirmedDownloaded.insert(id);
        (isInstalled ? isNew : isMissing) = true;
    }
    shouldPerformRegularCheckForChanges = isMissing;
    if (isNew) assets.refreshEvents();
}
