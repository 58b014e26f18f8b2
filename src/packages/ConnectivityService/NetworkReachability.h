#pragma once
struct NetworkSettings;

// What the device knows of its network without asking anybody.
ENUM(NetworkReachability, NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork);
NetworkReachability SystemReachability();  // at most a second old

// What a game with these settings should ask: an offline one has no network, and a server on loopback is reachable even
// on a machine without one.
std::function<NetworkReachability()> ReachabilityFor(const NetworkSettings& settings);
