/*
 * Lists the engine's counts of loaded objects and its heap size, all read once when the page
 * opens.
 */
#include "ResourcePage.h"

#include "engine/Engine.h"

DEBUG_PAGE(ResourcePage);

std::string ResourcePage::MemoryText(std::uint64_t bytes) {
    for (const char* unit : {"B", "KB", "MB", "GB"}) {
        // Moves up a unit only above 1024, and the shift drops the remainder: 12582912 becomes
        // 12288 KB, then "12 MB", while 2047 gives "1 KB".
        if (bytes <= 1024) return fmt::format("{} {}", bytes, unit);
        bytes >>= 10;
    }
    return fmt::format("{} TB", bytes);
}

void ResourcePage::OnPageOpened() {
    auto loaded = Engine::Current().CountLoaded();
    for (auto [name, count] : {std::pair("Textures", loaded.textures),
                               {"AudioClips", loaded.audioClips},
                               {"ScreenFiles", loaded.screenFiles},
                               {"SceneObjects", loaded.sceneObjects},
                               {"Components", loaded.components}})
        AddLabel(fmt::format("{}: {}", name, count));
    AddLabel("Approximate Allocated Memory: " + MemoryText(loaded.heapBytes));
}
