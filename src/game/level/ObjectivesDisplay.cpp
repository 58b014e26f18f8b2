/*
 * Builds a row of goal views and keeps their numbers up to date while the level runs.
 * ObjectivesDisplay creates a view per objective and hands it out by id through Find. The view
 * then takes new amounts and lets its animation decide when the text changes.
 */
#include "ObjectivesDisplay.h"

#include "LevelContent.h"
#include "engine/Screen.h"

// ---- One goal ----

void ObjectiveView::Initialise(int count, const std::string& picture, bool isCompleteWhenNoneLeft) {
    Amount = count;
    icon->picture = picture;
    objectiveCounter->text = std::to_string(count);
    // A goal with nothing missing from the start goes straight to its completed look, without a
    // punch.
    if (count < 1 && isCompleteWhenNoneLeft) TriggerAnimation("CompleteInstant");
}

void ObjectiveView::SetObjectiveCounter(int count) {
    Amount = count;
    // Changes during a punch alter Amount alone. Going from 5 to 4 starts the punch, a further
    // step to 3 starts none, and OnPunched then writes 3, so 4 is never shown.
    if (!std::exchange(isPunching, true)) TriggerAnimation("Punch", [this] { OnPunched(); });
}

void ObjectiveView::OnPunched() {
    isPunching = false;
    if (Amount < 1)
        TriggerAnimation("Complete");
    else
        objectiveCounter->text = std::to_string(Amount);
}

void ObjectiveView::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("icon", icon).Required();
    fields("objectiveCounter", objectiveCounter).Required();
}

// ---- All of them ----

void ObjectivesDisplay::SetUpObjectives(const GameObjectiveModel& objectives, const LevelContent& content) {
    ClearObjectives();
    for (const GameObjective& objective : objectives.Objectives) {
        auto view = LoadScreen<ObjectiveView>(objectivePrefab, objectiveViews.Get());
        view->Initialise(objective.QuantityMissing(), content.PictureOf(objective));
        // The id is the key, so ids have to be unique within a level for Find and ClearObjectives
        // to reach every view.
        views[objective.ID.Value] = view;
    }
}

void ObjectivesDisplay::ClearObjectives() {
    // The map is emptied before the views are destroyed, so Find no longer returns them. A view
    // that is already gone is skipped.
    for (auto& [id, view] : std::exchange(views, {}))
        if (view) view->Object().Destroy();
}

ObjectiveView* ObjectivesDisplay::Find(NumericID objective) const {
    auto found = views.find(objective.Value);
    return found == views.end() ? nullptr : found->second.Get();
}

void ObjectivesDisplay::Describe(Fields& fields) {
    fields("objectiveViews", objectiveViews).Required();
    fields("objectivePrefab", objectivePrefab);
}
