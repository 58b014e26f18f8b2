/*
 * Stores yes-or-no values as the integers 1 and 0 in the engine's preferences, under a common key
 * prefix.
 */
#include "LocalSaveData.h"

#include "engine/Engine.h"

static const std::string prefix = "QJ_";

bool LocalSaveData::IsSet(const std::string& key, bool otherwise) {
    return Engine::Current().preferences.GetInt(prefix + key, otherwise) == 1;
}

void LocalSaveData::Set(const std::string& key, bool value) {
    Engine::Current().preferences.Set(prefix + key, int(value));
    Engine::Current().preferences.Flush();
}
