/*
 * Translates objectives between the level file's raw form and the options that the library offers,
 * and decides which may still be added. Reading builds the game's own goal from the raw data and
 * looks for options that count its entries; writing lists the entries of the chosen options. The
 * same matching of entities serves to find options that overlap.
 */
#include "LevelEditorUtils.h"

#include "game/board/model/BoardQueries.h"

namespace LevelEditorUtils {
using enum ObjectiveType;

// The kind must be equal, and then one shared property is enough. Two entities without properties
// match, but one without and one with properties do not.
static bool HaveCommonProperties(const GridEntityData& a, const GridEntityData& b) {
    if (a.TemplateID != b.TemplateID) return false;
    if (a.Properties.empty() && b.Properties.empty()) return true;
    return std::ranges::any_of(a.Properties, [&](auto& property) { return Contains(b.Properties, property); });
}

static bool Counts(ObjectiveType type, const Option& option, const GridEntityData& entry) {
    // Spawned tokens need the same properties throughout, while other goals are content with one
    // in common.
    auto matches = type == CollectSpawnedTokens ? HaveIdenticalProperties : HaveCommonProperties;
    return std::ranges::any_of(option.Entries, [&](auto& offered) { return matches(entry, offered); });
}

// The one option that counts all the entries; against the clock, an option for each.  Empty when there is none.
static std::vector<Option> MatchOptions(const Objective& type, const std::vector<GridEntityData>& entries) {
    std::vector<Option> matched;
    for (const GridEntityData& entry : entries) {
        // Outside TimeAttackScore an option must count all entries, so each pass finds the same
        // one and the result holds a single option.
        auto found = std::ranges::find_if(type.Options, [&](const Option& option) {
            auto isCounted = [&](const GridEntityData& each) { return Counts(type.Type, option, each); };
            return type.Type == TimeAttackScore ? isCounted(entry) : std::ranges::all_of(entries, isCounted);
        });
        // One entry without an option makes the whole objective unknown, rather than showing a
        // part of it and losing the rest when it is written back.
        if (found == type.Options.end()) return {};
        if (std::ranges::count(matched, found->Name, &Option::Name) == 0) matched.push_back(*found);
    }
    return matched;
}

std::optional<Objective> CreateObjectiveFromRawData(const ObjectiveTypeLibrary& library, const RawObjectiveData& raw) {
    // The library may list a type more than once, so the search goes on until one of its
    // objectives has fitting options. A goal without entries matches nothing and gives no
    // objective.
    for (const Objective& type : library.Objectives) {
        if (type.Type != raw.type || raw.type == FindAllHiddenObjects) continue;
        GameObjective goal = BuildObjectiveModel({raw}, false).Objectives.at(0);
        if (auto options = MatchOptions(type, goal.Entries()); !options.empty())
            return Objective{type.Name, type.Type, std::move(options), goal.Quota, goal.AdditionalTimeSeconds};
    }
    return std::nullopt;
}

bool HasQuota(ObjectiveType type) { return type != RemoveAllEntities && type != TimeAttackScore; }

bool HasAdditionalTime(ObjectiveType type) { return IsRemoveEntitiesAlike(type) || type == RemoveAllEntities; }

RawObjectiveData CreateRawObjectiveDataFromObjective(const Objective& objective) {
    Json entries = Json::array();
    // TimeAttackScore writes the entries of all its options, other types those of the first. For
    // them, at(0) throws if there is no option.
    for (std::size_t i = 0; i < (objective.Type == TimeAttackScore ? objective.Options.size() : 1); ++i)
        for (const GridEntityData& entry : objective.Options.at(i).Entries)
            entries.push_back(Json{{"id", entry.TemplateID.ToText()}, {"properties", ToJson(entry.Properties)}});

    Json data = Json::object();
    if (HasQuota(objective.Type)) data["goal"] = objective.Quota;
    // These two types hold a single entity under another key, so just the first entry is written.
    if (objective.Type == SpreadEntity || objective.Type == UncoverObjectives)
        data["entity"] = entries.at(0);
    else
        data["entries"] = entries;
    if (HasAdditionalTime(objective.Type)) data["additionalTimeSeconds"] = objective.AdditionalTimeSeconds;
    return {objective.Type, std::move(data)};
}

bool EntityTypesOverlap(const Option& a, const Option& b) {
    // The looser rule for RemoveEntities is used whatever the objectives' types are, so options
    // overlap as soon as an entity of each shares its kind and a property.
    return std::ranges::any_of(a.Entries,
                               [&](const GridEntityData& entry) { return Counts(RemoveEntities, b, entry); });
}

bool IsAvailableOption(const Option& option, std::span<const Objective> existing) {
    for (const Objective& objective : existing)
        for (const Option& used : objective.Options)
            if (EntityTypesOverlap(used, option)) return false;
    return true;
}

bool IsAvailableObjective(const Objective& type, std::span<const Objective> existing, LossConditionType lossCondition) {
    bool suitsLevel =
        lossCondition == LossConditionType::TimeLimit ? IsRemoveEntitiesAlike(type.Type) : type.Type != TimeAttackScore;
    // One free option is enough for the type to be offered; the taken ones have to be filtered by
    // IsAvailableOption.
    return suitsLevel && std::ranges::any_of(type.Options, [&](const Option& option) {
               return IsAvailableOption(option, existing);
           });
}
}
