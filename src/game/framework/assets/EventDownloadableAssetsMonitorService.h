#pragma once
#include "packages/services/ServiceManager.h"

// What the monitor needs from the download service and from the events of the catalogue.
class IEventAssets : public Tracked {
public:
    virtual std::vector<std::string> EventIds() const = 0;
    virtual bool AreInstalled(const std::string& eventId) const = 0;  // all that the event has to download
    virtual void RefreshEvents() = 0;
};

// Activates an event once the last of its downloads has been installed.
class EventDownloadableAssetsMonitorService : public IService {
public:
    explicit EventDownloadableAssetsMonitorService(Ref<IEventAssets> assets) : assets(assets) {}
    void OnContentEngineDataUpdated();  // a new catalogue has arrived
    void HandleUpdate(float elapsedSeconds) override;

private:
    void CheckForChanges();
    Ref<IEventAssets> assets;
    std::set<std::string> eventIdsConfirmedDownloaded;
    bool shouldPerformRegularCheckForChanges = false;
    float regularCheckTimer = 0;
};
