/*
 * Tells when a goal is met and builds the goals of a level from raw data. BuildObjectiveModel
 * checks the type of an item, Build reads its data into a RawGoal and keeps what that type needs,
 * and a mistake comes out as a DataError with the item's index.
 */
#include "GameObjectives.h"

bool GameObjective::IsMet() const {
    switch (Type) {
    // RemainingItems starts at 0, so such a goal counts as met until SetRemainingItems or a spawn
    // raises it.
    case ObjectiveType::RemoveAllEntities: return RemainingItems < 1;
    case ObjectiveType::TimeAttackScore: return false;
    default: return !IsTimeAttack && Progress >= Quota;
    }
}

int GameObjective::QuantityMissing() const {
    if (Type == ObjectiveType::TimeAttackScore) return 0;
    return Type == ObjectiveType::RemoveAllEntities ? RemainingItems : std::max(Quota - Progress, 0);
}

void GameObjective::ForceInstantComplete() {
    Progress = Quota;
    RemainingItems = 0;
}

// ---- Building ----

namespace {
struct RawGoal {  // what the types have between them; each reads its own part
    int goal = 0;
    std::vector<GridEntityData> entries;
    std::optional<GridEntityData> entity;
    float additionalTimeSeconds = 0;
    void Describe(Fields& fields) {
        fields("goal", goal);
        fields("entries", entries);
        fields("entity", entity);
        fields("additionalTimeSeconds", additionalTimeSeconds);
    }
};
}

static GameObjective Build(const RawObjectiveData& raw, NumericID id, bool isTimeAttack) {
    using enum ObjectiveType;
    RawGoal data;
    if (raw.data.is_null()) throw DataError("\"data\" is missing");
    FromJson(raw.data, data, {.anyCase = true});
    if (raw.type == SpreadEntity || raw.type == UncoverObjectives) {
        if (!data.entity) throw DataError("\"entity\" is missing");
        // Moving the single entity into the list lets Entity() read the front for these types too.
        data.entries = {*data.entity};
    } else if (raw.type == CollectProgressionObjective) {
        if (data.entries.empty()) throw DataError("\"entries\" is missing");
        data.entries.resize(1);
    }
    GameObjective objective{.ID = id,
                            .Type = raw.type,
                            .entries = std::make_shared<const std::vector<GridEntityData>>(std::move(data.entries))};
    // The two excluded types keep a quota of 0, whatever "goal" says: one counts RemainingItems
    // down, the other is never met.
    if (raw.type != RemoveAllEntities && raw.type != TimeAttackScore) objective.Quota = data.goal;
    objective.IsTimeAttack = isTimeAttack && IsRemoveEntitiesAlike(raw.type);
    objective.AdditionalTimeSeconds = data.additionalTimeSeconds;
    return objective;
}

GameObjectiveModel BuildObjectiveModel(const std::vector<RawObjectiveData>& list, bool isTimeAttack) {
    GameObjectiveModel model;
    for (const RawObjectiveData& raw : list) try {
            // The ID is the place in the list, so a skipped item leaves a gap: when the second of
            // three is skipped, the IDs are 0 and 2.
            NumericID id{std::uint32_t(&raw - &list[0])};
            if (int(raw.type) < 0 || int(raw.type) > int(ObjectiveType::TimeAttackScore))
                throw DataError("there is no such type");
            if (raw.type == ObjectiveType::FindAllHiddenObjects)
                Log(LogLevel::Error, "Unsupported objective type FindAllHiddenObjects");
            else
                model.Objectives.push_back(Build(raw, id, isTimeAttack));
        } catch (const DataError& error) {
            throw DataError(fmt::format("objectives[{}]: {}", &raw - &list[0], error.what()));
        }
    return model;
}
