#pragma once
#include "base/Base.h"

// A folder of what the local game server serves, which may be another server's than the one that ships.
inline std::string ServerContentFolder(const std::string& name) {
    const char* content = std::getenv("BREVLIN_SERVER_CONTENT");
    return std::string(content ? content : DATA_FOLDER "/../server/content") + "/" + name;
}
