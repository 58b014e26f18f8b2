#pragma once
#include "KavonHttpRequestProvider.h"

#include <deque>

// Keeps the newest exchanges that finish while it is monitoring, bodies and all, for the developers' views.
class HttpTrafficMonitor : public Tracked {
public:
    static constexpr std::size_t requestsKept = 500;

    explicit HttpTrafficMonitor(Ref<KavonHttpRequestProvider> provider) : provider(provider) {}
    void StartMonitoring();
    void StopMonitoring();
    bool IsMonitoring() const { return isMonitoring; }
    std::size_t TotalRequests() const { return totalRequests; }  // also those that are no longer kept

    std::deque<std::shared_ptr<const HttpReport>> RequestList;  // in the order in which they finished
    Event<> OnUpdated;

private:
    void HandleOnRequestLogged(const HttpReport& report);
    Ref<KavonHttpRequestProvider> provider;
    std::size_t totalRequests = 0;
    bool isMonitoring = false;
};
