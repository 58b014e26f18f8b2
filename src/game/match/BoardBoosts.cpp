/*
 * Replaces tokens on the board with boosts, as many as are wanted and find a place. PlaceBoosts
 * goes through the boosts in the order that Prepare gave them and lets a Placer draw a target, a
 * template and, if needed, a colour for each. The Placer only collects the transformations and
 * repairs the icon groups of the tokens it takes; the replacements are queued as resolution
 * actions once all draws are done. The draws use the stage's random numbers, so changing their
 * order changes the outcome for a given seed.
 */
#include "BoardBoosts.h"

#include "TokenIcons.h"

void PreGameBoostEntityData::Describe(Fields& fields) {
    fields("priority", priority);
    fields("hasMatchCategory", hasMatchCategory);
    fields("entitySpawnIDs", entitySpawnIDs);
    fields("preGameBoostID", preGameBoostID);
    fields("purchaseQuantity", purchaseQuantity);
    fields("purchaseCost", purchaseCost);
    fields("coinValue", coinValue);
    fields("name", name);
    fields("description", description);
}

void PreGameBoostData::Describe(Fields& fields) {
    // The key in the data differs from the member's name.
    fields("boostData", PreGameBoostEntitiesData);
    fields("unlockLevel", UnlockLevel);
}

// A boost without templates has to be refused here, because DrawTemplate indexes the list without
// checking that it has an element. The stable sort keeps boosts of equal priority in the order of
// the data.
void PreGameBoostData::Prepare() {
    for (const PreGameBoostEntityData& boost : PreGameBoostEntitiesData)
        if (boost.entitySpawnIDs.empty()) throw DataError(boost.preGameBoostID + " has no entitySpawnIDs");
    std::ranges::stable_sort(PreGameBoostEntitiesData, {}, &PreGameBoostEntityData::priority);
}

// The pointer leads into the vector and holds only until that is sorted or changed; an unknown id
// gives null.
const PreGameBoostEntityData* PreGameBoostData::GetData(const std::string& preGameBoostID) const {
    auto found = std::ranges::find(PreGameBoostEntitiesData, preGameBoostID, &PreGameBoostEntityData::preGameBoostID);
    return found == PreGameBoostEntitiesData.end() ? nullptr : &*found;
}

namespace {
using TransformData = EntityPreGameBoostTransformData::TransformData;

class Placer {
public:
    Placer(GridResolver& resolver, const BoostPlacement& placement)
        : resolver(resolver),
          stage(resolver.CurrentResolutionStage()),
          placement(placement) {
        for (const GridEntity& entity : stage.model.EntitiesWithRule(GridEntityRuleID::ValidPreGameBoostTarget))
            if (!Contains(placement.excludedCells, entity.Origin())) targets.push_back(entity);
    }

    // False means that no target was left for this boost. Nothing has been drawn or recorded by
    // then.
    bool Place(const PreGameBoostEntityData& boost) {
        bool isRocket = boost.preGameBoostID == "PreGameBoostLineBomb";
        auto target = DrawTarget(isRocket);
        if (!target) return false;
        GridEntityData data{DrawTemplate(boost, isRocket), {target->Origin()}, {}};
        if (boost.hasMatchCategory) data.Properties = {{Property::SpecialMatchCategory, DrawColor()}};
        placed.push_back({*target, std::move(data), boost.preGameBoostID, {}});
        UpdateIconGroupOf(*target);
        return true;
    }

    std::vector<TransformData> placed;

private:
    // Those that are taken stand first among the targets.
    std::optional<GridEntity> DrawTarget(bool isRocket) {
        std::vector<std::size_t> candidates;
        for (std::size_t i = 0; i < targets.size(); ++i)
            if (!isRocket || !Contains(placement.cellsExcludedForRockets, targets[i].Origin())) candidates.push_back(i);
        // Indices are collected in ascending order, so the candidate at position k is at least k,
        // and drawing from placed.size() on cannot hit a taken target. With two placed and five
        // targets open to the boost, the draw is among 2, 3 and 4; if it gives 4, targets 2 and 4
        // change places and the third slot is taken.
        if (placed.size() >= candidates.size()) return {};
        auto drawn = candidates[stage.random.Next((int)placed.size(), (int)candidates.size())];
        std::swap(targets[placed.size()], targets[drawn]);
        return targets[placed.size()];
    }

    Name DrawTemplate(const PreGameBoostEntityData& boost, bool isRocket) {
        // An orientation of 0 becomes -1 and, as an unsigned number, larger than any list, so the
        // template is drawn at random. 1 gives index 0; a number beyond the list also falls back
        // to the draw.
        auto forced = std::size_t(placement.forcefulRocketOrientation - 1);
        if (isRocket && forced < boost.entitySpawnIDs.size()) return boost.entitySpawnIDs[forced];
        return boost.entitySpawnIDs[stage.random.Next(0, (int)boost.entitySpawnIDs.size())];
    }

    // Each colour on the board is listed once, so a rare one is as likely as a common one. A board
    // without colours gives "Red" and uses no random number.
    Name DrawColor() {
        static const Name placeholder = "Random";
        std::vector<Name> colors;
        for (const GridEntity& entity : stage.model.Entities()) {
            auto color = stage.model.TryGetProperty(Property::MatchCategory, entity);
            if (color && *color != placeholder && !Contains(colors, *color)) colors.push_back(*color);
        }
        return colors.empty() ? "Red" : colors[stage.random.Next(0, (int)colors.size())];
    }

    // The tokens that are left may make a smaller special together, or none.
    void UpdateIconGroupOf(const GridEntity& target) {
        TokenGroupContainer& icons = stage.model.SpecialTokenIconGroups;
        auto* group = icons.GroupOf(target);
        if (!group) return;
        // The members are copied before the removal, which changes the groups that the pointer
        // leads into.
        std::vector<GridEntity> others = group->groupGridEntities;
        std::erase(others, target);
        icons.RemoveEntityFromGroups(target);
        TokenGroupData rest = GroupOfSpecial(resolver, std::move(others));
        rest.relatedGridIndicesForTiming = {target.GridIndices.begin(), target.GridIndices.end()};
        rest.isPreGameBoostReplacement = true;
        // Without a name the remaining tokens make no special, so they leave their groups too; the
        // update is still queued.
        if (rest.specialTokenName.empty())
            for (const GridEntity& member : rest.groupGridEntities) icons.RemoveEntityFromGroups(member);
        stage.AddResolutionAction(UpdateTokenInfoData{{std::move(rest)}, ++resolver.DataCounter});
    }

    GridResolver& resolver;
    GridResolutionStage& stage;
    const BoostPlacement& placement;
    std::vector<GridEntity> targets;
};
}

std::vector<std::string> PlaceBoosts(GridResolver& resolver, const PreGameBoostData& boostData,
                                     const BoostPlacement& placement) {
    Placer placer(resolver, placement);
    for (const PreGameBoostEntityData& boost : boostData.PreGameBoostEntitiesData) {
        auto wanted = placement.boosts.find(boost.preGameBoostID);
        if (wanted == placement.boosts.end()) continue;
        // A failure ends only this boost's turn: when rockets run out of permitted cells, later
        // boosts may still find a target.
        for (int i = 0; i < wanted->second && placer.Place(boost); ++i) {}
    }

    // The ids have to be copied first, because the transformations are moved into the actions
    // below.
    std::vector<std::string> ids;
    for (const TransformData& boost : placer.placed) ids.push_back(boost.boostId);
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    if (placement.rewardedPrefab.empty())
        for (TransformData& boost : placer.placed)
            stage.AddResolutionAction(EntityPreGameBoostTransformData{{std::move(boost)}, "", placement.context});
    else if (!ids.empty())
        stage.AddResolutionAction(
            EntityPreGameBoostTransformData{std::move(placer.placed), placement.rewardedPrefab, placement.context});
    return ids;
}

std::vector<GridIndex> CellsWithCollectibleCurrency(const GridEntityModel& model) {
    std::vector<GridIndex> cells;
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::HasCollectibleCurrency))
        if (model.GetProperty(Property::CollectibleCurrency, entity) > 0)
            cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    return cells;
}
