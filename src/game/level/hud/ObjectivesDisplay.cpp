/*
 * Creates one view per goal from a prefab and keeps the views in a map by objective ID, through
 * which later claims and lookups find them. Both set-up methods clear the old views first, so a
 * display holds either the goals of a model or the single dish counter.
 */
#include "ObjectivesDisplay.h"

#include "engine/Screen.h"
#include "game/level/LevelContent.h"

void ObjectivesDisplay::SetUpObjectives(const GameObjectiveModel& objectives, const LevelContent& content) {
    ClearObjectives();
    // RegisterView puts its view in front of the others, so going backwards leaves the views in
    // the model's order.
    for (const GameObjective& objective : std::views::reverse(objectives.Objectives)) RegisterView(objective, content);
}

void ObjectivesDisplay::RegisterView(const GameObjective& objective, const LevelContent& content) {
    // An ID that already has a view is skipped. As SetUpObjectives goes backwards, the last of
    // several goals with the same ID is the one shown.
    if (Find(objective.ID)) return;
    auto view = LoadScreen<ObjectiveView>(objectivePrefab, objectiveViews.Get());
    view->Object().SetSiblingIndex(0);
    // Goals of these two types still get a view and a picture, but their count starts at 0.
    bool isSupported =
        objective.Type != ObjectiveType::FindAllHiddenObjects && objective.Type != ObjectiveType::TimeAttackScore;
    view->Initialise(isSupported ? objective.QuantityMissing() : 0, content.PictureOf(objective));
    views[objective.ID.Value] = view;
}

void ObjectivesDisplay::SetUpDishes(const RawLevelData& level, const LevelContent& content) {
    ClearObjectives();
    auto* dish = content.objectiveViewSettings.FindTimeAttackView(level.timeAttackViewId);
    // The dish counter has no objective of its own and is stored under ID 0, so claims for ID 0
    // reach it.
    auto& view = views[0] = LoadScreen<ObjectiveView>(objectivePrefab, objectiveViews.Get());
    view->Initialise(level.timeAttackDishObjectives.empty() ? 0 : level.timeAttackDishObjectives.front(),
                     dish ? dish->picture : "");
}

void ObjectivesDisplay::ClearObjectives() {
    // The map is emptied before the first view is destroyed, so Find can't return a view that is
    // about to go.
    for (auto& [id, view] : std::exchange(views, {}))
        if (view) view->Object().Destroy();
}

void ObjectivesDisplay::ClaimObjective(NumericID objective) {
    if (auto* view = Find(objective)) view->DecrementObjectiveCounter();
}

void ObjectivesDisplay::UnclaimObjective(NumericID objective) {
    if (auto* view = Find(objective)) view->IncrementObjectiveCounter();
}

std::optional<Vec2> ObjectivesDisplay::GetLocationOfObjectiveView(NumericID objective) const {
    if (auto* view = Find(objective)) return view->IconPosition();
    LogOnce(LogLevel::Error, fmt::format("Failed to retrieve objective view {}", objective.Value));
    return {};
}

ObjectiveView* ObjectivesDisplay::Find(NumericID objective) const {
    auto found = views.find(objective.Value);
    return found == views.end() ? nullptr : found->second.Get();
}

void ObjectivesDisplay::Describe(Fields& fields) {
    fields("objectiveViews", objectiveViews).Required();
    fields("objectivePrefab", objectivePrefab);
}
