/*
 * Sorts a flat list of tasks into sets of groups and works out how far each has come. The models
 * hold no progress of their own: the completed ids are passed in with each question. Percentages
 * are whole numbers rounded down, and a set's are built on those of its groups.
 */
#include "CustomizationTasksSetModel.h"

// Counts the group's tasks, not the completed ids, so foreign or repeated ids do no harm: tasks a,
// b, c with completed a, a, x give 1 of 3.
CompletionValues CustomizationTasksGroupModel::GetCompletionValues(const TaskIds& completedTasks) const {
    return {int(std::ranges::count_if(
                GroupTasks, [&](const std::string& id) { return std::ranges::count(completedTasks, id) > 0; },
                &CustomizationTaskModel::TaskId)),
            int(GroupTasks.size())};
}

int CustomizationTasksGroupModel::GetCompletionPercentage(const TaskIds& completedTasks) const {
    const auto [completed, total] = GetCompletionValues(completedTasks);
    // Multiplies before dividing, or 2 of 3 would give 0 and not 66. An empty group gives 0.
    return total ? completed * 100 / total : 0;
}

int CustomizationTasksGroupModel::GetTotalCashRequiredForGroup() const {
    int cash = 0;
    for (const CustomizationTaskModel& task : GroupTasks) cash += task.CashPrice;
    return cash;
}

int CustomizationTasksSetModel::GetCompletionPercentage(const TaskIds& completedTasks) const {
    int sum = 0;
    for (const CustomizationTasksGroupModel& group : SetGroups) sum += group.GetCompletionPercentage(completedTasks);
    // Each group weighs the same whatever its size, and rounding happens twice: groups at 33 and
    // 66 give 49.
    return SetGroups.empty() ? 0 : sum / int(SetGroups.size());
}

int CustomizationTasksSetModel::GetCompletedGroups(const TaskIds& completedTasks) const {
    // Rounding down means that 100 is reached only when no task is left. An empty group stays at 0
    // and so is not counted.
    return int(std::ranges::count_if(
        SetGroups, [&](const auto& group) { return group.GetCompletionPercentage(completedTasks) >= 100; }));
}

int CustomizationTasksSetModel::GetCompletionPercentageStartOfCurrentGroup(const TaskIds& completedTasks) const {
    return SetGroups.empty() ? 0 : GetCompletedGroups(completedTasks) * 100 / int(SetGroups.size());
}

int CustomizationTasksSetModel::GetCompletionPercentageEndOfCurrentGroup(const TaskIds& completedTasks) const {
    const int groups = int(SetGroups.size());
    // With one of three groups completed the current one runs from 33 to 66. The min keeps the end
    // at 100 when all are done.
    return groups ? std::min(GetCompletedGroups(completedTasks) + 1, groups) * 100 / groups : 0;
}

// Adds up single tasks, so here, unlike in the percentage, large groups weigh more.
CompletionValues CustomizationTasksSetModel::GetCompletionValues(const TaskIds& completedTasks) const {
    CompletionValues sum;
    for (const CustomizationTasksGroupModel& group : SetGroups) {
        const auto [completed, total] = group.GetCompletionValues(completedTasks);
        sum.completed += completed;
        sum.total += total;
    }
    return sum;
}

// The member pointer serves both to compare and to fill in the key of a new entry. The returned
// reference lasts only until the list grows again.
static auto& FindOrAdd(auto& list, auto id, const std::string& value) {
    auto found = std::ranges::find(list, value, id);
    if (found != list.end()) return *found;
    list.emplace_back().*id = value;
    return list.back();
}

// Sets and groups keep the order in which they first appear, and their tasks need not be adjacent.
// Groups are looked up within their set, so one group id under two themes makes two groups.
std::vector<CustomizationTasksSetModel> MakeTasksSets(const std::vector<CustomizationTaskModel>& allTasks) {
    std::vector<CustomizationTasksSetModel> sets;
    for (const CustomizationTaskModel& task : allTasks) {
        auto& set = FindOrAdd(sets, &CustomizationTasksSetModel::SetId, task.ThemeId);
        FindOrAdd(set.SetGroups, &CustomizationTasksGroupModel::TaskGroupId, task.TaskGroupId)
            .GroupTasks.push_back(task);
    }
    return sets;
}
