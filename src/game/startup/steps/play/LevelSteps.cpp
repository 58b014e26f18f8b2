// The levels, and what they are made of.
#include "game/content/QJContentSystem.h"
#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "game/match/Level.h"
#include "game/startup/routine/Startup.h"
#include "packages/DLCService/DLCService.h"
#include "packages/FileManagement/FileSystem.h"

// The levels are packs of content.  What they are made of ships, and the editor has no packs.
static std::optional<std::string> ReadLevelText(const Startup& startup, const std::string& name) {
    if (name == startup.looseLevelFile) {
        auto text = UnencryptedFileSystem(".").LoadFile(name);
        return text ? std::optional(*text) : std::nullopt;
    }
    Ref<QJContentSystem> content = Project().ContentSystem;
    auto text = content ? content->CAS.LoadAllText(name + ".json") : std::nullopt;
    return text ? text : Engine::Current().resources.ReadText(name, ".json");
}

STARTUP_STEP(CreateLevelLibrary) {
    auto text = ReadLevelText(startup, "Match/Data/LevelLibrary");
    if (!text) throw DataError(fmt::format("{} is missing", LevelLibrary::file));
    LevelLibrary library;
    library.Load(*text);
    auto& services = startup.Make<LevelServices>(
        std::move(library), [&startup](const std::string& name) { return ReadLevelText(startup, name); },
        *Project().GlobalRemoteSettingsProvider);
    services.player = Project().Player;
    if (services.player) services.inventory = &services.player->Inventory;  // the editor has no player
    Project().MenuServices = Project().LevelServices = &services;
}

STARTUP_STEP(CreateOtaLevelOverrideProvider) {
    LevelServices& services = LevelServices::Current();
    auto check = [&services](const std::string& text) {
        Level(services.Content().match, {.data = ParseLevelData(text)});
    };
    services.levelOverrides =
        &startup.Make<OtaLevelFileOverrideProvider>(startup.Get<DLCService>(), services.remoteSettings, check);
}

STARTUP_STEP(CreateLevelConfigProvider) {
    LevelServices& services = LevelServices::Current();
    services.levels.SetOverrides(services.levelOverrides);
}

// Boosts and objectives are read together.
STARTUP_STEP(ObjectiveTypeLibraryInitialiser) { LevelServices::Current().Content(); }

// A pack may bring more levels than the library that ships, which stays when that one is damaged.
STARTUP_STEP(ReadLevelLibraryFromContent) {
    Guard("the level library of a pack", [&] {
        LevelServices::Current().levels.LoadLibrary(ReadLevelText(startup, "Match/Data/LevelLibrary").value());
    });
}

// One that can't be read leaves the player the one before it.
STARTUP_STEP(SetLevelToPlay) {
    LevelServices& services = LevelServices::Current();
    int level = services.player->LevelToPlay();
    while (!services.levels.SetLevelIndex(level) && level > 1) --level;
}
