#pragma once
// What each kind of entity does: its rules, read once from "GridEntityLibrary" and shared by all boards.
#include "Complaints.h"
#include "game/board/rules/GridAction.h"
#include "game/board/rules/GridActionPredicates.h"

struct GridEntityRule {
    GridEntityRuleID id;
    GridActionRulePredicate predicate = nullptr;
    std::vector<std::unique_ptr<const IGridAction>> actions;  // each is asked for by the predicate, then invoked
};

// How far in front of the board an entity's view stands: grows with its position.
struct GridEntityRuleDataDynamicZ {
    float startPosZ = 0, incrementPosZ = 0, incrementPosZByX = 0;
    void Describe(Fields& fields) {
        fields("startPosZ", startPosZ);
        fields("incrementPosZ", incrementPosZ);
        fields("incrementPosZByX", incrementPosZByX);
    }
};

struct GridEntityRuleDefinition {
    std::vector<GridEntityRule> rules;
    GridEntityRuleSet ids;
    int yOffset = 0;  // of BlocksMove: rows between the cells of an entity and those that it blocks
    std::optional<GridEntityRuleDataDynamicZ> dynamicZ;

    const GridEntityRule* GetRuleByID(GridEntityRuleID id) const;  // the first one
};

class GridEntityLibrary {
public:
    GridEntityLibrary() = default;
    GridEntityLibrary(const Json& definitions, Complaints& complaints);

    const GridEntityRuleDefinition* TryGet(Name templateID) const;
    const GridEntityRuleDefinition* GetGridEntityDefinition(Name templateID) const;  // logs when there is none
    const std::unordered_map<Name, GridEntityRuleDefinition>& Definitions() const { return definitions; }

private:
    std::unordered_map<Name, GridEntityRuleDefinition> definitions;
};
