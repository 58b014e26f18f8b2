#include "ServerContent.h"

std::string ServerContentFolder(const std::string& name) {
    const char* content = std::getenv("BREVLIN_SERVER_CONTENT");
    return std::string(content ? content : DATA_FOLDER "/../server/content") + "/" + name;
}
