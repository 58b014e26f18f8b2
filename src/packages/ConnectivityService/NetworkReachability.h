#pragma once

// What the device knows of its network without asking anybody.
ENUM(NetworkReachability, NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork);
NetworkReachability SystemReachability();  // at most a second old
