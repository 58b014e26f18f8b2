/*
 * Reads the choice of goals from JSON into plain records and looks up the picture for a given
 * goal. The raw records mirror the JSON only while it is read; the constructor then turns them
 * into the library's own list. The order of that list matters, because a lookup takes the first
 * entry of the goal's type and the first option in it that fits.
 */
#include "ObjectiveTypeLibrary.h"

namespace {
struct RawObjectiveDataEntry {
    GridEntityData kind;
    std::string name, viewID;
    std::vector<GridEntityData> entries;
    void Describe(Fields& fields) {
        fields("id", kind.TemplateID);
        fields("properties", kind.Properties);
        fields("name", name);
        fields("viewID", viewID);
        fields("entries", entries);
    }
};
struct RawObjectiveType {
    std::string name;
    ObjectiveType type{};
    std::vector<RawObjectiveDataEntry> options;
    void Describe(Fields& fields) {
        fields("name", name);
        fields("type", type);
        fields("options", options);
    }
};
struct RawObjectiveTypes {
    std::vector<RawObjectiveType> objectiveTypes;
    void Describe(Fields& fields) { fields("objectiveTypes", objectiveTypes); }
};
}

ObjectiveTypeLibrary::ObjectiveTypeLibrary(const Json& json, Complaints& complaints) {
    RawObjectiveTypes raw;
    // When Collect returns false nothing is taken over, and Objectives stays empty.
    if (!complaints.Collect("ObjectiveTypes", [&] { FromJson(json, raw, complaints.Style("ObjectiveTypes")); })) return;
    for (RawObjectiveType& type : raw.objectiveTypes) {
        auto& objective = Objectives.emplace_back(type.name, type.type);
        for (RawObjectiveDataEntry& option : type.options) {
            // An option that lists no entries offers just its own kind, so that GetViewID has
            // something to compare with.
            if (option.entries.empty()) option.entries = {option.kind};
            objective.Options.push_back({option.name, option.viewID, std::move(option.entries)});
        }
    }
}

std::optional<std::string> ObjectiveTypeLibrary::GetViewID(const GameObjective& objective) const {
    using enum ObjectiveType;
    // For these the template's id itself is the picture's name, so no entry in Objectives is
    // needed.
    if (objective.Type == CollectProgressionObjective || objective.Type == SpreadEntity
        || objective.Type == UncoverObjectives)
        return objective.Entity().TemplateID.ToText();
    if (objective.Type == FindAllHiddenObjects || objective.Type == TimeAttackScore) {
        LogOnce(LogLevel::Error, "Unsupported objective type " + std::string(ToJson(objective.Type)));
        return {};
    }
    auto type = std::ranges::find(Objectives, objective.Type, &ObjectivesData::Objective::Type);
    if (type == Objectives.end()) return {};
    // Each entry of the goal must be among those of the option, in any order. A goal for A and B
    // passes over an option with A alone and takes one with A, B and C.
    for (auto& option : type->Options)
        if (std::ranges::all_of(objective.Entries(), [&](const GridEntityData& entry) {
                return std::ranges::any_of(option.Entries, [&](auto& offered) { return offered.Equals(entry); });
            }))
            return option.ViewID;
    return {};
}
