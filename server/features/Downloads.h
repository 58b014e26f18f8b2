#pragma once
#include "server/World.h"

// What the game is told of a file that it can download.  New contents come under a new link.
struct Download {
    std::string name, link, md5;
    std::int64_t size = 0;
};

// Each folder in content/archives/ is served as a ZIP file of that name.
std::vector<Download> ArchivesOf(const World& world);
