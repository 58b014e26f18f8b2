#pragma once
#include "game/records/CustomizationTaskModel.h"

using TaskIds = std::vector<std::string>;

// How many of the tasks are completed, and how many there are.
struct CompletionValues {
    int completed = 0, total = 0;
};

// Tasks that are bought as one step of a set, and end in a present.
struct CustomizationTasksGroupModel {
    std::string TaskGroupId;
    std::vector<CustomizationTaskModel> GroupTasks;

    int GetCompletionPercentage(const TaskIds& completedTasks) const;
    CompletionValues GetCompletionValues(const TaskIds& completedTasks) const;
    int GetTotalCashRequiredForGroup() const;  // for its completed tasks, too
};

// All tasks of one theme.  It is made from the settings and never saved.
struct CustomizationTasksSetModel {
    std::string SetId;  // that of the theme
    std::vector<CustomizationTasksGroupModel> SetGroups;

    int GetCompletionPercentage(const TaskIds& completedTasks) const;  // 100 only if each group is completed
    int GetCompletedGroups(const TaskIds& completedTasks) const;
    int GetCompletionPercentageStartOfCurrentGroup(const TaskIds& completedTasks) const;
    int GetCompletionPercentageEndOfCurrentGroup(const TaskIds& completedTasks) const;
    CompletionValues GetCompletionValues(const TaskIds& completedTasks) const;
};

// In the order in which the list first names each set and group.
std::vector<CustomizationTasksSetModel> MakeTasksSets(const std::vector<CustomizationTaskModel>& allTasks);
