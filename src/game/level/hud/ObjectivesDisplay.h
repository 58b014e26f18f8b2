#pragma once
#include "ObjectiveView.h"
#include "game/board/objectives/GameObjectives.h"

struct LevelContent;
struct RawLevelData;

// The goals of a level side by side.  What is said about a goal that it does not show is ignored.
class ObjectivesDisplay : public Component {
public:
    void SetUpObjectives(const GameObjectiveModel& objectives, const LevelContent& content);
    void RegisterView(const GameObjective& objective, const LevelContent& content);  // before those that are there
    void SetUpDishes(const RawLevelData& level, const LevelContent& content);        // that win it against the clock
    void ClearObjectives();

    void ClaimObjective(NumericID objective);
    void UnclaimObjective(NumericID objective);
    std::optional<Vec2> GetLocationOfObjectiveView(NumericID objective) const;  // on the canvas
    ObjectiveView* Find(NumericID objective) const;                             // null: it has none

    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> objectiveViews;
    std::string objectivePrefab = "Prefabs/UI/Match/ObjectiveView";
    std::map<std::uint32_t, Ref<ObjectiveView>> views;  // by objective
};
