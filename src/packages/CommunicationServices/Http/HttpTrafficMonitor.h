#pragma once
#include "KavonHttpRequestProvider.h"

// Keeps every exchange that finishes while it is monitoring, bodies and all, for the developers' views.
class HttpTrafficMonitor : public Tracked {
public:
    explicit HttpTrafficMonitor(Ref<KavonHttpRequestProvider> provider) : provider(provider) {}
    void StartMonitoring();
    void StopMonitoring();
    std::size_t TotalRequests() const { return RequestList.size(); }

    std::vector<HttpReport> RequestList;  // in the order in which they finished
    Event<> OnUpdated;

private:
    void HandleOnRequestLogged(const HttpReport& report);
    Ref<KavonHttpRequestProvider> provider;
    bool isMonitoring = false;
};
