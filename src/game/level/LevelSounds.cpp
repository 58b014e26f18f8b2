/*
 * Works out which groups of sounds a level needs before it starts, by looking at what its boards
 * hold. A fixed table leads from template names to mechanics. The function starts from the group
 * that is needed in any case, adds the tutorial's if there is one, and then passes tiles, tokens
 * and possible spawns of every grid through the same lambda.
 */
#include "LevelSounds.h"

#include <unordered_set>

std::vector<LoadStrategyData> LevelMechanics2AudioMechanics(const std::vector<RawGridData>& grids, bool isTutorial) {
    using enum LoadStrategyData;
    // Built once, on the first call. Several names may share a mechanic, and a name that is not in
    // here adds no sounds.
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
    // Remembers template names, not mechanics: a thousand "Cage" tiles add MechanicIce once, but
    // "DropToken" and "DropTokenLarge" together add MechanicBurger twice.
    std::unordered_set<Name> seen;
    auto add = [&](const GridEntityData& entity) {
        auto mechanic = mechanics.find(entity.TemplateID);
        // The name is noted even if it has no mechanic. The comparison with end() must stay before
        // the use of mechanic->second.
        if (seen.insert(entity.TemplateID).second && mechanic != mechanics.end()) needed.push_back(mechanic->second);
    };
    for (const RawGridData& grid : grids) {
        std::ranges::for_each(grid.tiles, add);
        std::ranges::for_each(grid.tokens, add);
        // These entities need not be on the board at the start, but may be dealt out later.
        for (const GridEntityDistributionSetModel& set : grid.distributionSets) {
            for (auto& item : set.fixedItems) add(item.entity);
            for (auto& item : set.randomItems) add(item.entity);
        }
    }
    return needed;
}
