#pragma once
#include "HttpTrafficMonitorItem.h"
#include "packages/services/ServiceManager.h"

#include <deque>

// The game's HTTP exchanges, for the debug menu.
class ITrafficMonitorService : public IService {
public:
    virtual void Init() = 0;  // starts monitoring; only the first call counts
    virtual void OnStartMonitor() = 0;
    virtual void OnStopMonitor() = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsMonitoring() const = 0;

    virtual int LastRequestIndex() const = 0;  // the number of the newest item
    virtual int RequestCount() const = 0;      // how many items are kept
    const std::deque<HttpTrafficMonitorItem>& TrafficMonitorList() const { return items; }  // oldest first

    Event<> OnMonitorListUpdated;  // for each new item, once it is listed and counted

protected:
    std::deque<HttpTrafficMonitorItem> items;
};

// Records nothing: what a production build has.
class DummyTrafficMonitorService : public ITrafficMonitorService {
public:
    void Init() override {}
    void OnStartMonitor() override {}
    void OnStopMonitor() override {}
    bool IsInitialized() const override { return false; }
    bool IsMonitoring() const override { return false; }
    int LastRequestIndex() const override { return -1; }
    int RequestCount() const override { return -1; }
};
