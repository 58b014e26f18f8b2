#pragma once
// How near a level is to its goals: every entity that a goal counts is worth points, by the hits that it takes.
#include "game/board/content/Complaints.h"
#include "game/board/model/GridEntityModel.h"

class GridResolutionStage;
struct BoardContent;
struct GameObjective;

struct EntityObjectivePoints {
    float now = 0, start = 0;  // as it is, and as it was unharmed
};

struct FrustrationFactorSettings {
    struct Entry {
        std::vector<float> ObjectivePointsPerHp;  // with one health left, with two, ...
        void Describe(Fields& fields) { fields("ObjectivePointsPerHp", ObjectivePointsPerHp); }
    };
    std::map<std::string, Entry> TokenObjectivePoints;  // by template id, or the id of a token's sub-objective
    float SteakSideUpObjectivePoints = 0, SteakSideDownObjectivePoints = 0;  // of two-sided blockers

    float GetEntityObjectivePoints(Name templateID, int health = 0) const;  // no health: all of it
    float GetEntityObjectivePoints(const GridEntityData& description) const;
    EntityObjectivePoints GetEntityObjectivePoints(const GridEntity& entity, const GridEntityModel& model) const;

    void Describe(Fields& fields) {
        fields("TokenObjectivePoints", TokenObjectivePoints);
        fields("SteakSideUpObjectivePoints", SteakSideUpObjectivePoints);
        fields("SteakSideDownObjectivePoints", SteakSideDownObjectivePoints);
    }

private:
    const std::vector<float>* TryGet(Name key) const;  // null when there are none
};

struct ObjectivePointsRate {
    float current = 0, total = 0;
};
ObjectivePointsRate GetObjectivePoints(const GameObjective& objective, const GridResolutionStage& stage,
                                       const BoardContent& content);
ObjectivePointsRate GetCompletionRateForLevel(const GridResolutionStage& stage, const BoardContent& content);

// Each goal under the name of the picture that stands for it.
struct ObjectiveGoalAndProgress {
    std::map<std::string, int> goal, progress;
};
ObjectiveGoalAndProgress GetObjectiveGoalAndProgress(const GridResolutionStage& stage, const BoardContent& content);
