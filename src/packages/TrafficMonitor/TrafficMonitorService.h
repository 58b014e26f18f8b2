#pragma once
#include "ITrafficMonitorService.h"
#include "packages/CommunicationServices/Http/HttpTrafficMonitor.h"

// Takes over, once a frame, what the HTTP layer has logged.  It keeps as many exchanges as that log does.
class TrafficMonitorService : public ITrafficMonitorService {
public:
    explicit TrafficMonitorService(Ref<KavonHttpRequestProvider> provider) : httpTrafficMonitor(provider) {}

    void Init() override;
    void OnStartMonitor() override { httpTrafficMonitor.StartMonitoring(); }
    void OnStopMonitor() override { httpTrafficMonitor.StopMonitoring(); }
    bool IsInitialized() const override { return isInitialized; }
    bool IsMonitoring() const override { return httpTrafficMonitor.IsMonitoring(); }
    int LastRequestIndex() const override { return lastRequestIndex; }
    int RequestCount() const override { return int(items.size()); }

    void HandleUpdate(float elapsedSeconds) override;

private:
    HttpTrafficMonitor httpTrafficMonitor;
    bool isInitialized = false;
    int lastRequestIndex = 0;
};
