/*
 * Ranks the device's running interfaces into one answer, which is kept for a second, and picks
 * from the settings the function that a game should ask.
 */
#include "NetworkReachability.h"

#include "packages/CommunicationServices/NetworkSettings.h"

#include <ifaddrs.h>
#include <net/if.h>

static NetworkReachability Look() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return NetworkReachability::ReachableViaLocalAreaNetwork;  // nobody knows: try
    auto found = NetworkReachability::NotReachable;
    for (ifaddrs* entry = all; entry; entry = entry->ifa_next) {
        // The address is null for an interface that has none.
        bool isIp =
            entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        if (!isIp || !(entry->ifa_flags & IFF_RUNNING) || entry->ifa_flags & IFF_LOOPBACK) continue;
        std::string_view name = entry->ifa_name;
        bool isCarrier = name.starts_with("rmnet") || name.starts_with("wwan") || name.starts_with("ppp");
        // Rests on the order of the enum, where the local network is highest: rmnet0 and wlan0
        // together give ReachableViaLocalAreaNetwork.
        found = std::max(found, isCarrier ? NetworkReachability::ReachableViaCarrierDataNetwork
                                          : NetworkReachability::ReachableViaLocalAreaNetwork);
    }
    freeifaddrs(all);
    return found;
}

NetworkReachability SystemReachability() {
    static NetworkReachability known;
    static std::chrono::steady_clock::time_point expiry;
    // The expiry begins at the clock's epoch, so the first call looks.
    if (auto now = std::chrono::steady_clock::now(); now >= expiry) {
        known = Look();
        expiry = now + 1s;
    }
    return known;
}

std::function<NetworkReachability()> ReachabilityFor(const NetworkSettings& settings) {
    // Comes first, so that offline wins even when a host is on loopback.
    if (settings.offline) return [] { return NetworkReachability::NotReachable; };
    if (std::ranges::any_of(settings.hosts, [](auto& host) { return host.second.starts_with("127."); }))
        return [] { return NetworkReachability::ReachableViaLocalAreaNetwork; };
    return &SystemReachability;
}
