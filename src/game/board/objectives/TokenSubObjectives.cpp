/*
 * Keeps the kinds of tokens that single entities wait for, and counts down the health of these
 * holders as tokens go. Each evaluation gathers the holders from the stage's model afresh and
 * links them to the templates of their tokens. It then runs through the stage's records of
 * removed, spread, transformed and spawned tokens, writing each new count to the model and
 * reporting it as an action. Holders that reach zero are put aside and removed at the end, after
 * the last token is counted.
 */
#include "TokenSubObjectives.h"

#include "ObjectiveResolver.h"
#include "game/board/content/BoardContent.h"
#include "game/board/resolution/GridResolver.h"

TokenSubObjectiveTypes::TokenSubObjectiveTypes(const Json& json, Complaints& complaints) {
    struct {
        // A reference, so that reading fills the member list directly.
        std::vector<RawTokenSubObjectiveData>& tokenSubObjectiveTypes;
        void Describe(Fields& fields) { fields("tokenSubObjectiveTypes", tokenSubObjectiveTypes); }
    } raw{types};
    complaints.Collect("TokenSubObjectiveTypes",
                       [&] { FromJson(json, raw, complaints.Style("TokenSubObjectiveTypes")); });
}

const RawTokenSubObjectiveData* TokenSubObjectiveTypes::TryGetRawDataFromSubID(Name subID) const {
    auto found = std::ranges::find(types, subID, &RawTokenSubObjectiveData::subID);
    // The pointer leads into the list, so it is good only while that list stays unchanged.
    return found == types.end() ? nullptr : &*found;
}

bool RawTokenSubObjectiveEntityData::MatchesPropertyList(std::span<const GridEntityPropertyData> properties) const {
    // The test runs from the description to this kind: a property that the kind does not list
    // rules the token out, while one that the kind lists and the token lacks does not.
    return std::ranges::all_of(properties, [&](const GridEntityPropertyData& property) {
        return property.Is(Property::CollectibleCurrency) || Contains(Properties, property);
    });
}

int RawTokenSubObjectiveData::CountOn(const GridEntityModel& model) const {
    int count = 0;
    for (const GridEntity& entity : model.Entities())
        for (const GridEntityData& kind : entities) count += MatchesEntity(kind, entity, model);
    return count;
}

// ---- Counting ----

namespace {
// Counts down the health of the entities that hold a sub-objective.
class HolderCounts {
public:
    HolderCounts(GridResolutionStage& stage, const TokenSubObjectiveTypes& types) : stage(stage) {
        for (const GridEntity& holder : stage.model.Entities()) {
            auto subID = stage.model.TryGetProperty(Property::TokenSubObjective, holder);
            // A holder whose id is in no loaded type is passed over like one without a
            // sub-objective.
            auto* type = subID ? types.TryGetRawDataFromSubID(*subID) : nullptr;
            if (!type) continue;
            int priority = stage.model.TryGetProperty(Property::Priority, holder).value_or(1);
            for (auto& entity : type->entities) links[entity.TemplateID].push_back({holder, type, priority});
        }
        // The highest priority comes first, and a holder without one ranks as 1. The sort is
        // stable, so equals stay in the order of the model and the choice in Count is repeatable.
        for (auto& [templateID, list] : links) std::ranges::stable_sort(list, std::greater(), &Link::priority);
    }

    void CountEntity(const GridEntity& token, int change) {
        Count(token.GridEntityTemplateID, token.GridIndices, token, change,
              [&](auto& kind) { return stage.model.Matches(token, kind.Properties); });
    }
    void CountSpawned(const GridEntityData& token, const GridEntity& spawner) {
        // The token is given as a description, not as an entity of the model, so its properties
        // are compared one by one: each that the kind wants must be there with the same value. The
        // spawner is passed as the source of a removal that may follow.
        Count(token.TemplateID, token.GridIndices, spawner, -1, [&](auto& kind) {
            return std::ranges::all_of(kind.Properties, [&](const GridEntityPropertyData& wanted) {
                auto* property = token.Find(wanted.type);
                return property && *property == wanted;
            });
        });
    }
    void RemoveFinished() {
        // A holder that this stage removes anyway gets no second removal.
        for (EntityRemovedData& removed : finished)
            if (!stage.WillEntityBeRemoved(removed.entity)) stage.AddResolutionAction(std::move(removed));
    }

private:
    struct Link {
        GridEntity holder;
        const RawTokenSubObjectiveData* type;
        int priority;
    };

    // Of holders of an ordinary type the first one takes the token.
    template<class Fits>
    void Count(Name templateID, const GridIndexList& cells, const GridEntity& source, int change, Fits fits) {
        auto list = links.find(templateID);
        if (list == links.end()) return;
        for (const Link& link : list->second) {
            // Read anew for each token, since an earlier one may have lowered it. With holders at
            // health 1 and 3, in this order, and needToRemoveAll off, two removed tokens finish
            // the first and bring the second to 2.
            auto count = stage.model.TryGetProperty(Property::Health, link.holder);
            if (!count || IsFinished(link.holder) || (change > 0 && !link.type->needToRemoveAll)
                || std::ranges::none_of(link.type->entities, fits))
                continue;
            *count += change;
            stage.model.SetProperty(Property::Health, link.holder, *count);
            stage.AddResolutionAction(CoveringTileEntityUpdateData{link.holder, *count, {cells.begin(), cells.end()}});
            // The holder is still in the links, so this list is also what keeps later tokens from
            // counting on it.
            if (*count <= 0)
                finished.push_back({.entity = link.holder,
                                    .sourceEntityID = source.ID,
                                    .SourceIndex = source.Origin(),
                                    .RemovalCause = EntityRemovalCause::TokenSubObjective});
            if (!link.type->needToRemoveAll) return;
        }
    }
    bool IsFinished(const GridEntity& holder) const {
        return std::ranges::find(finished, holder, &EntityRemovedData::entity) != finished.end();
    }

    GridResolutionStage& stage;
    std::unordered_map<Name, std::vector<Link>> links;  // by the template id of the tokens that count
    std::vector<EntityRemovedData> finished;
};
}

void EvaluateTokenSubObjectives(GridResolver& resolver, GridResolutionStage& stage) {
    auto removed = stage.All<EntityRemovedData>();
    auto spread = stage.All<EntitySpreadData>();
    auto transformed = stage.All<EntityTransformedData>();
    auto spawned = stage.All<SpawnObjectiveTokenActionData>();
    // Spares the walk over all entities when the stage has nothing to count.
    if (removed.empty() && spread.empty() && transformed.empty() && spawned.empty()) return;

    HolderCounts counts(stage, resolver.content->tokenSubObjectiveTypes);
    // Removals count before spreads: a holder at 1 with one of each is finished by the first, and
    // the second no longer raises it.
    for (auto& record : removed) counts.CountEntity(record.entity, -1);
    for (auto& record : spread) counts.CountEntity(record.sourceEntity, +1);
    // When just a property was updated the token counts as still there.
    for (auto& record : transformed)
        if (record.transformType != TransformType::UpdateProperty) counts.CountEntity(record.entity, -1);
    for (auto& record : spawned) counts.CountSpawned(record.spawnedEntityData, record.spawnerEntity);
    counts.RemoveFinished();
}
