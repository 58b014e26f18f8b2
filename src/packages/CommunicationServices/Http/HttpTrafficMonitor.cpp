/*
 * Subscribes to the provider's finished exchanges and keeps the newest; a second start or stop in
 * a row does nothing.
 */
#include "HttpTrafficMonitor.h"

void HttpTrafficMonitor::StartMonitoring() {
    if (std::exchange(isMonitoring, true)) return;
    provider->OnLoggedRequest.Add(this, &HttpTrafficMonitor::HandleOnRequestLogged);
    Log(LogLevel::Info, "[HTTP Traffic Monitor] Starting HTTP traffic monitor");
}

void HttpTrafficMonitor::StopMonitoring() {
    if (!std::exchange(isMonitoring, false)) return;
    provider->OnLoggedRequest.Remove(this, &HttpTrafficMonitor::HandleOnRequestLogged);
    Log(LogLevel::Info, "[HTTP Traffic Monitor] Stopping HTTP traffic monitor");
}

void HttpTrafficMonitor::HandleOnRequestLogged(const HttpReport& report) {
    // The copy is needed: once this event is over, the provider moves the answer out of its report
    // to the sender.
    RequestList.push_back(std::make_shared<HttpReport>(report));
    if (RequestList.size() > requestsKept) RequestList.pop_front();
    ++totalRequests;
    OnUpdated.Raise();
}
