/*
 * Turns what the HTTP log has gained since the last frame into numbered items.
 */
#include "TrafficMonitorService.h"

void TrafficMonitorService::Init() {
    if (!std::exchange(isInitialized, true)) OnStartMonitor();
}

void TrafficMonitorService::HandleUpdate(float) {
    const auto& log = httpTrafficMonitor.RequestList;
    int total = int(httpTrafficMonitor.TotalRequests()), dropped = total - int(log.size());
    // With 10 exchanges so far, 4 of them still in the log and 3 taken over, it starts at position
    // 6: log[0], item 7.
    for (int position = std::max(lastRequestIndex, dropped); position < total; ++position) {
        lastRequestIndex = position + 1;
        items.emplace_back(lastRequestIndex, log[position - dropped]);
        if (items.size() > HttpTrafficMonitor::requestsKept) items.pop_front();
        OnMonitorListUpdated.Raise();
    }
}
