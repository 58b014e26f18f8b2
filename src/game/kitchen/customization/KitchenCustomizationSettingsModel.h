/*
 * Holds the remote settings of kitchen customization: its tasks, unlock levels, default options
 * and popup timing. Describe ties each field to its name in the data, and the prices are checked
 * once the data has been read.
 */
#pragma once
#include "game/records/CustomizationTaskModel.h"
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct KitchenCustomizationSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.kitchen-customization-settings-model.v1";
    std::vector<CustomizationTaskModel> AllTasks;
    // The numbers start at -1, so one that was never filled in can be told from a real 0.
    int CustomizationModeUnlockLevel = -1, SeasonalOptionsUnlockLevel = -1;
    int TaskCompleteDelay = -1;
    // DebugResetUnlockOptions spares these ids unless it is told to reset them too.
    std::vector<std::string> KitchenDefaults;  // the options of a new kitchen
    int TimeBeforeInitialTasksPopupAutoOpenTriggered = -1, TasksPopupAutoOpenFrequency = -1;  // seconds
    int TasksPopupAutoOpenCap = -1;

    void OnPostDeserialisation() override {
        // BuyWholeGroups takes a task when its price is at most the cash, so a price of -5 would
        // pass even with no cash.
        for (const CustomizationTaskModel& task : AllTasks) RequireRange("CashPrice", task.CashPrice, 0);
    }
    void Describe(Fields& fields) override {
        fields("AllTasks", AllTasks);
        fields("CustomizationModeUnlockLevel", CustomizationModeUnlockLevel);
        fields("SeasonalOptionsUnlockLevel", SeasonalOptionsUnlockLevel);
        fields("TaskCompleteDelay", TaskCompleteDelay);
        fields("KitchenDefaults", KitchenDefaults);
        fields("TimeBeforeInitialTasksPopupAutoOpenTriggered", TimeBeforeInitialTasksPopupAutoOpenTriggered);
        fields("TasksPopupAutoOpenFrequency", TasksPopupAutoOpenFrequency);
        fields("TasksPopupAutoOpenCap", TasksPopupAutoOpenCap);
    }
};
