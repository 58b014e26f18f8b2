#pragma once
#include "packages/services/ServiceManager.h"

// What the monitor needs from the download service and from the events of the catalogue.
struct EventAssets {
    std::function<std::vector<std::string>()> eventIds;
    std::function<bool(const std::string& eventId)> areInstalled;  // all that the event has to download
    std::function<void()> refreshEvents;
};

// Activates an event once the last of its downloads has been installed.
class EventDownloadableAssetsMonitorService : public IService {
public:
    explicit EventDownloadableAssetsMonitorService(EventAssets assets) : assets(std::move(assets)) {}
    void OnContentEngineDataUpdated();  // a new catalogue has arrived
    void HandleUpdate(float elapsedSeconds) override;

private:
    void CheckForChanges();
    const EventAssets assets;
    std::set<std::string> eventIdsConfirmedDownloaded;
    bool shouldPerformRegularCheckForChanges = false;
    float regularCheckTimer = 0;
};
