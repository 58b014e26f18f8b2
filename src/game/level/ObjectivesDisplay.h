#pragma once
#include "engine/Widgets.h"
#include "game/board/GameObjectives.h"
#include "game/framework/AnimatedGameComponent.h"

struct LevelContent;

// A goal: its picture and how many are still missing.  The number falls with each that arrives.
class ObjectiveView : public AnimatedGameComponent {
public:
    int Amount = 0;

    void Initialise(int count, const std::string& picture, bool isCompleteWhenNoneLeft = true);
    void DecrementObjectiveCounter() { SetObjectiveCounter(Amount - 1); }
    void IncrementObjectiveCounter() { SetObjectiveCounter(Amount + 1); }
    void SetObjectiveCounter(int count);
    Vec2 IconPosition() const { return icon->Object().Position(); }  // on the canvas

    void Describe(Fields& fields) override;

private:
    void OnPunched();
    Ref<Image> icon;
    Ref<Label> objectiveCounter;
    bool isPunching = false;  // meanwhile the number stays; then it takes the newest amount
};

// The goals of a level side by side.
class ObjectivesDisplay : public Component {
public:
    void SetUpObjectives(const GameObjectiveModel& objectives, const LevelContent& content);
    void ClearObjectives();
    ObjectiveView* Find(NumericID objective) const;  // null: it has none

    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> objectiveViews;
    std::string objectivePrefab = "Prefabs/UI/Match/ObjectiveView";
    std::map<std::uint32_t, Ref<ObjectiveView>> views;  // by objective
};
