/*
 * Chooses what a spawner puts on the board. Spawn finds the spawner's distribution set by name,
 * and the set hands out its fixed items before it draws by weight among the random items still
 * within their limits. Counters in each set carry the progress from call to call, so one set
 * serves all spawners that name it as a common sequence.
 */
#include "Spawners.h"

#include "base/WeightedRandomItemProvider.h"

// The counters take their size from the member, which is declared and so initialized before them;
// the parameter has been moved from by then.
GridEntityDistributionSetController::GridEntityDistributionSetController(GridEntityDistributionSetModel given)
    : model(std::move(given)),
      drawn(model.randomItems.size()),
      drawnInResolution(model.randomItems.size()) {}

// Each fixed item in turn, as often as it says.  Without random items the sequence starts over, after one "nothing".
const GridEntityData* GridEntityDistributionSetController::NextFixedItem() {
    // Quantities 2 and 1 give A, A, B. With random items the index then stays at the end, and the
    // fixed part never returns.
    for (; currentFixedItem < model.fixedItems.size(); ++currentFixedItem) {
        auto& item = model.fixedItems[currentFixedItem];
        if (currentFixedItemCount < item.quantity) {
            ++currentFixedItemCount;
            return &item.entity;
        }
        // The next item, or the restarted sequence, must count from zero.
        currentFixedItemCount = 0;
    }
    if (model.randomItems.empty()) currentFixedItem = 0;
    return nullptr;
}

bool GridEntityDistributionSetController::IsValid(std::size_t i, const GridEntityModel& board) const {
    auto& item = model.randomItems[i];
    if (item.maximumPerResolution > 0 && drawnInResolution[i] >= item.maximumPerResolution) return false;
    if (item.maximumTokensForDistribution > 0 && drawn[i] >= item.maximumTokensForDistribution) return false;
    if (item.maximumTokensOnBoard <= 0) return true;
    auto category = item.entity.TryGet(Property::MatchCategory);
    int count = 0;
    // Missing categories count as a match: an item without one counts all tokens of its template,
    // and a token without one counts for any item.
    for (const GridEntity& entity : board.Entities())
        if (entity.GridEntityTemplateID == item.entity.TemplateID
            && (!category || board.TryGetProperty(Property::MatchCategory, entity).value_or(*category) == *category))
            ++count;
    return count < item.maximumTokensOnBoard;
}

const GridEntityData* GridEntityDistributionSetController::GetNextItem(const GridEntityModel& board,
                                                                       RandomNumberProvider& random) {
    if (auto* fixed = NextFixedItem()) return fixed;
    WeightedRandomItemProvider<std::size_t> candidates;
    for (std::size_t i = 0; i < model.randomItems.size(); ++i)
        if (IsValid(i, board)) candidates.AddItem(i, model.randomItems[i].probability);
    auto* item = candidates.GetRandomItem(random);
    if (!item) return nullptr;
    // Only random draws are counted, and only once an item is chosen.
    ++drawn[*item];
    ++drawnInResolution[*item];
    return &model.randomItems[*item].entity;
}

// A spawner without a set, or with an unknown one, does nothing. The chosen item is cloned because
// the set hands it out again later.
void BoardSpawners::Spawn(GridResolutionStage& stage, GridIndex cell, const GridEntity& spawner) {
    if (configurations.empty()) return;
    auto id = stage.model.TryGetProperty(Property::SpawnerConfigurationSet, spawner);
    auto set = id ? distributionSets.find(id->ToText()) : distributionSets.end();
    if (set == distributionSets.end()) return;
    if (auto* item = set->second.GetNextItem(stage.model, stage.random))
        stage.AddResolutionAction(
            EntitySpawnData{.entityData = item->CloneWithCoordinates({cell}),
                            .spawner = spawner,
                            .spawnDirection = stage.model.TryGetProperty(Property::Direction, spawner)});
}

// Clears only the limits per resolution; the counts for the whole distribution go on.
void BoardSpawners::StartNewResolution() {
    for (auto& [id, set] : distributionSets) set.StartNewResolution();
}
