/*
 * Loads and unloads bundles of sounds by name. The list given for a level is remembered, which is
 * how its bundles are found again for unloading; those of other strategies stay loaded. Reaching
 * the main menu drops the level's bundles and loads those of the home screen's features.
 */
#include "AudioDispatcher.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"

// The table of sounds calls its bundles like these.
template<class Enum> static std::string NameOf(Enum value) { return KeyText(&value, fieldType<Enum>); }

void AudioDispatcher::PreloadClips(LoadStrategy strategy, const std::vector<LoadStrategyData>& data) {
    UnloadClips(strategy);
    Sounds& sounds = Engine::Current().sounds;
    // Relies on the order of the enum: the strategies before NonDynamic load no bundle here.
    if (strategy >= LoadStrategy::NonDynamic) sounds.Load(NameOf(strategy));
    if (strategy != LoadStrategy::LoadOnLevelLoad) return;
    for (LoadStrategyData each : data) sounds.Load(BundleOf(each));
    loadedLevelClips = data;
}

void AudioDispatcher::UnloadClips(LoadStrategy strategy) {
    if (strategy != LoadStrategy::LoadOnLevelLoad) return;
    for (LoadStrategyData each : loadedLevelClips) Engine::Current().sounds.Unload(BundleOf(each));
}

// Always gives the bundle LoadOnLevelLoad, while MechanicEgg gives MechanicEgg.
std::string AudioDispatcher::BundleOf(LoadStrategyData data) {
    return data == LoadStrategyData::Always ? NameOf(LoadStrategy::LoadOnLevelLoad) : NameOf(data);
}

void AudioDispatcher::LoadUnloadLevelAudio(std::string scene) {
    if (scene != Project().SceneSettings->mainMenuScene) return;
    UnloadClips(LoadStrategy::LoadOnLevelLoad);
    using enum LoadStrategy;
    for (LoadStrategy each : {LoadOnEnterShop, LoadOnEnterLevelUp, LoadOnEnterWinStreak, LoadOnEnterDailyEvent,
                              LoadOnEnterRecipeBook, LoadOnEnterCrossPromo})
        PreloadClips(each);
}
