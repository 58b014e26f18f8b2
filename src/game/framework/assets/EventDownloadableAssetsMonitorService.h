#pragma once
#include "packages/services/ServiceManager.h"

// What the downloads and the events of the catalogue know.
class IEventAssets : public Tracked {
public:
    virtual std::vector<std::string> EventIds() const = 0;
    virtual bool AreInstalled(const std::string& eventId) const = 0;  // all that the event has to download
    virtual void RefreshEvents() = 0;
};

// Brings events to life when the last of their downloads has arrived.
class EventDownloadableAssetsMonitorService : public IService {
public:
    explicit EventDownloadableAssetsMonitorService(Ref<IEventAssets> assets) : assets(assets) {}
    void OnContentEngineDataUpdated();  // there is another catalogue
    void HandleUpdate(float elapsedSeconds) override;

private:
    void CheckForChanges();
    Ref<IEventAssets> assets;
    std::set<std::string> eventIdsConfirmedDownloaded;
    bool shouldPerformRegularCheckForChanges = false;
    float regularCheckTimer = 0;
};
