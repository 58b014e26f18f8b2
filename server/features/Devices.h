/*
 * Lets other features create a device login, find its player and store its push token.
 */
#pragma once
#include "server/World.h"

struct DeviceLogin {
    // The secret is in plain text here.
    std::string id, secret;
};

DeviceLogin NewDevice(World& world, const std::string& player);
std::optional<std::string> PlayerOfDevice(World& world, const DeviceLogin& device);
bool SetPushToken(World& world, const DeviceLogin& device, const std::string& token);  // false: no such device
