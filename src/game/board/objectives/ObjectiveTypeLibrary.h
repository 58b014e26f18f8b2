#pragma once
// The goals that there are to choose from, read from "ObjectiveTypes": what each may ask for, and the picture that
// stands for it.
#include "GameObjectives.h"
#include "game/board/content/Complaints.h"

struct ObjectivesData {
    struct ObjectiveOption {
        std::string Name, ViewID;
        std::vector<GridEntityData> Entries;
    };
    struct Objective {
        std::string Name;
        ObjectiveType Type{};
        std::vector<ObjectiveOption> Options;
        int Quota = 0;  // this and the next for whoever makes a level
        float AdditionalTimeSeconds = 0;
    };
    std::vector<Objective> Entries;
};

class ObjectiveTypeLibrary {
public:
    ObjectiveTypeLibrary() = default;
    ObjectiveTypeLibrary(const Json& json, Complaints& complaints);

    // The name of the picture for a goal; nothing when there is none.
    std::optional<std::string> GetViewID(const GameObjective& objective) const;

    std::vector<ObjectivesData::Objective> Objectives;
};
