/*
 * Reads a level's record into the caller's object, from what has arrived if its key is there and
 * otherwise from the shipped file.
 */
#include "LevelRemoteSettings.h"

void LevelRemoteSettings::Update(std::map<std::string, Json> settings) {
    // Replaced as a whole before the event, so listeners read the new records and a key that is
    // gone falls back to the shipped file.
    received = std::move(settings);
    OnRemoteSettingsUpdated.Raise();
}

bool LevelRemoteSettings::Read(const std::string& key, void* record, const FieldType& type) const {
    try {
        if (auto found = received.find(key); found != received.end())
            FromJson(found->second, record, type, {});
        else if (auto shipped = readText("Settings/Remote/" + key))
            FromJson(ParseJson(*shipped), record, type, {});
        else
            return false;
    } catch (const DataError& error) {
        Log(LogLevel::Error, key + ": " + error.what());
        return false;
    }
    return true;
}
