/*
 * Registers devices and recognises them later by id and secret. NewDevice returns the plain secret
 * but stores only its hash, so the later calls hash what they are given and look for a row that
 * matches both. PutDevice relies on that match when it stores a push token.
 */
#include "Devices.h"

DeviceLogin NewDevice(World& world, const std::string& player) {
    DeviceLogin device{World::NewId("device"), World::NewSecret()};
    // The push token starts out empty and is filled in by SetPushToken.
    world.db.Run("INSERT INTO devices VALUES (?, ?, ?, '')", device.id, World::Hash(device.secret), player);
    return device;
}

std::optional<std::string> PlayerOfDevice(World& world, const DeviceLogin& device) {
    // An unknown id and a wrong secret give the same empty result.
    return world.db.Value<std::string>("SELECT player FROM devices WHERE id = ? AND secret_hash = ?", device.id,
                                       World::Hash(device.secret));
}

bool SetPushToken(World& world, const DeviceLogin& device, const std::string& token) {
    // The condition on the hash makes check and update one statement, and its result tells the
    // caller whether the login fitted.
    return world.db.Run("UPDATE devices SET push_token = ? WHERE id = ? AND secret_hash = ?", token, device.id,
                        World::Hash(device.secret));
}

// The secret decides, not the player: a device keeps its id when it switches to another account.
static Answer PutDevice(World& world, const Call& call) {
    std::string token = call.Member("token");
    if (!SetPushToken(world, {call.parts.at("device"), call.Member("device-secret")}, token))
        throw Refusal{403, "another device"};
    return {200,
            "application/vnd.vantrel.devices.device.v2+json",
            {{"platform", "android"}, {"utc-offset", call.Member("utc-offset", "")}, {"token", token}}};
}

extern const ServerFeature devicesFeature = {
    .name = "devices",
    .tables = {R"(CREATE TABLE devices (
        id TEXT PRIMARY KEY,
        secret_hash TEXT NOT NULL,
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        push_token TEXT NOT NULL))"},
    .routes = {{"PUT /devices/{device}", &PutDevice}},
};
