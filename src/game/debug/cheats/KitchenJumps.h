#pragma once
#include "game/kitchen/customization/KitchenCustomizationController.h"

// The jumps of testers through the kitchen's progress.  None of them brings presents.
class KitchenJumps {
public:
    explicit KitchenJumps(KitchenCustomizationController& controller) : controller(controller) {}

    void BeginAnew();  // the first set-up once more, after a jump to another level
    void SetCash(int amount);

    void CompleteAllTasks();
    void ResetAllTasks();
    void GoToTask(const std::string& taskId);

    void UnlockAllLooks();
    void LockLooks(bool resetDefaultOptions);
    void ShowDefaultLooks();
    void ShowDirtyLooks(bool resetUnlocks);
    void UnlockTheme(const std::string& themeId);
    void ApplyTheme(const std::string& themeId);

private:
    void CompleteForFree(const std::function<bool()>& isDone);
    bool UnlockAndComplete(const std::string& themeId);

    KitchenCustomizationController& controller;
};
