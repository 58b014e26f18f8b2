#include "AudioDispatcher.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"

#include <unordered_set>

// The table of sounds calls its bundles like these.
template<class Enum> static std::string NameOf(Enum value) { return KeyText(&value, fieldType<Enum>); }

void AudioDispatcher::PreloadClips(LoadStrategy strategy, const std::vector<LoadStrategyData>& data) {
    UnloadClips(strategy);
    Sounds& sounds = Engine::Current().sounds;
    if (strategy >= LoadStrategy::NonDynamic) sounds.Load(NameOf(strategy));
    if (strategy != LoadStrategy::LoadOnLevelLoad) return;
    for (LoadStrategyData each : data) sounds.Load(BundleOf(each));
    loadedLevelClips = data;
}

void AudioDispatcher::UnloadClips(LoadStrategy strategy) {
    if (strategy != LoadStrategy::LoadOnLevelLoad) return;
    for (LoadStrategyData each : loadedLevelClips) Engine::Current().sounds.Unload(BundleOf(each));
}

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

std::vector<LoadStrategyData> AudioDispatcher::LevelMechanics2AudioMechanics(const std::vector<RawGridData>& grids,
                                                                             bool isTutorial) {
    using enum LoadStrategyData;
    static const std::unordered_map<Name, LoadStrategyData> mechanics = {
        {"Cage", MechanicIce},
        {"MultiColoredStaticBlocker", MechanicFruitbowl},
        {"MultiSingleColoredStaticBlocker", MechanicFruitbowl},
        {"MovingObjectiveHittingBlocker", MechanicGarlic},
        {"ConsecutiveHitMovingBlocker", MechanicTimer},
        {"DropToken", MechanicBurger},
        {"DropTokenLarge", MechanicBurger},
        {"MovingBlocker3HP", MechanicCorn},
        {"LeapingBlocker5HP", MechanicCauliflower},
        {"ShrinkingBlockerLarge", MechanicCucumber},
        {"BlockerBomb", MechanicStirFry},
        {"ColoredStaticBlocker", MechanicCrate},
        {"StaticBlocker", MechanicCrate},
        {"MovingBlocker2HP", MechanicGrapefruit},
        {"MovingBlockerSpecial", MechanicCasserole},
        {"LargeBlockerSpecial", MechanicCasserole},
        {"RowTokenMovingBlocker", MechanicFish},
        {"ColoredMovingBlocker", MechanicPepper},
        {"ObjectiveTokenSpawned", MechanicBlueberry},
        {"ObjectiveTokenSpawner", MechanicBlueberry},
        {"StaticBlockerLarge", MechanicBeefWellington},
        {"SpreadingToken", MechanicSteam},
        {"StaticLinkedBlocker", MechanicEgg},
        {"MovingBlockerSpecial2State", MechanicChocfondant},
        {"AlternateDamageableMovingBlocker", MechanicOyster},
        {"CoveringTile", MechanicCupboard},
        {"BubbleSpawner", MechanicBubble},
        {"Bubble", MechanicBubble},
        {"MovingBlocker", MechanicOnion},
        {"TokenSpawner", MechanicOnion},
        {"MovingBlocker4HP", MechanicWatermelon},
        {"RowTokenMovingDropToken", MechanicFish},
        {"SplitHPBlocker", MechanicSteak},
        {"ShuffleBlocker", MechanicBlender},
        {"Shelf", MechanicShelf},
        {"ContainerBlocker", MechanicChocfondant},
        {"CoveringLayer", MechanicChutneyJar},
        {"Chain", MechanicChutneyJar},
        {"ChainSpawner", MechanicChutneyJar},
        {"RotarySpawnerQuick", MechanicChutneyJar},
        {"RotarySpawner", MechanicSaltedCubes},
    };
    std::vector<LoadStrategyData> needed = {Always};
    if (isTutorial) needed.push_back(TutorialLevel);
    std::unordered_set<Name> seen;
    auto add = [&](const GridEntityData& entity) {
        auto mechanic = mechanics.find(entity.TemplateID);
        if (seen.insert(entity.TemplateID).second && mechanic != mechanics.end()) needed.push_back(mechanic->second);
    };
    for (const RawGridData& grid : grids) {
        std::ranges::for_each(grid.tiles, add);
        std::ranges::for_each(grid.tokens, add);
        for (const GridEntityDistributionSetModel& set : grid.distributionSets) {
            for (auto& item : set.fixedItems) add(item.entity);
            for (auto& item : set.randomItems) add(item.entity);
        }
    }
    return needed;
}
