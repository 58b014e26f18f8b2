// The log on the screen, and the folders into which the testers' tools write.
#include "game/debug/log/OnScreenConsoleUtils.h"
#include "game/startup/routine/Startup.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/FileManagement/FileSystem.h"

STARTUP_STEP(CreateOnScreenConsoleUtils) {
    std::filesystem::path data = FileSystem::GetCanonicalPath(startup.setup.data);
    startup.MakeService<DebugFolders>(startup.setup.player, data.parent_path());
    Project().OnScreenConsoleUtils =
        &startup.Make<OnScreenConsoleUtils>(*Project().ApplicationSettings, *startup.console);
}
