/*
 * Loads the backdrop for the player's current place on the side map and puts it under this layer.
 * Init() can run repeatedly, as the header calls it whenever a loaded layer is enabled again, and
 * it replaces the screen only when the place has changed.
 */
#include "SideMapMenuEnvironment.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/level/LevelServices.h"

void SideMapMenuEnvironment::Init() {
    Ref<ISideMapEvent> sideMap = LevelServices::Current().sideMap;
    auto place = sideMap ? sideMap->TryGetEnvironmentForCurrentLevel() : std::nullopt;
    if (!place)
        return Log(LogLevel::Error,
                   "Side Map Event: Trying to initialise side map environment when no side map event is active.");
    // The usual case on a return to the page: the place is the same and the screen stays.
    if (loaded && *place == currentEnvironmentFilename) return;
    if (loaded) loaded->Destroy();
    // The name comes from the server, so it only chooses among the screens that are there.
    std::string path = fmt::format("Events/SideMap/{}/{}", *place, prefabName);
    if (std::ranges::count(Engine::Current().resources.List("Events/SideMap", ".xml"), path) == 0) return;
    loaded = LoadObject(path, &Object());
    // Recorded only after loading, for the comparison at the next call.
    currentEnvironmentFilename = *place;
}
