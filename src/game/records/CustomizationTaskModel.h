#pragma once
#include "base/Base.h"

// One task of furnishing the kitchen.
struct CustomizationTaskModel {
    std::string ThemeId, TaskGroupId;
    std::string TaskGroupMtfKey;  // text key of the group's heading
    std::string TaskId;
    std::string TaskTextMtfKey;
    std::vector<std::string> TaskCompletionRequirements;  // tasks that must be done first
    std::vector<std::string> UnlockedOptionsIds;
    int MinLevelRequirement = 0, CashPrice = 0;
    std::string AssociatedDialogueId;  // what the mascot says afterwards

    void Describe(Fields& fields) {
        fields("ThemeId", ThemeId);
        fields("TaskGroupId", TaskGroupId);
        fields("TaskGroupMtfKey", TaskGroupMtfKey);
        fields("TaskId", TaskId);
        fields("TaskTextMtfKey", TaskTextMtfKey);
        fields("TaskCompletionRequirements", TaskCompletionRequirements);
        fields("UnlockedOptionsIds", UnlockedOptionsIds);
        fields("MinLevelRequirement", MinLevelRequirement);
        fields("CashPrice", CashPrice);
        fields("AssociatedDialogueId", AssociatedDialogueId);
    }
};
