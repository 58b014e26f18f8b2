// Jumps through the kitchen's tasks and sets, and dresses it.
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class KitchenDebugPage : public DebugMenuPage {
    using Kitchen = KitchenCustomizationController;

    void OnPageOpened() override {
        Ref<Kitchen> kitchen = Kitchen::Find();
        if (!kitchen) return void(AddLabel("There is no kitchen."));
        AddLiveLabel([=] {
            auto group = kitchen->GetCurrentTasksGroup();
            return fmt::format("Cash {}, {} tasks done, now {}", kitchen->GetCurrentCash(),
                               kitchen->GetCompletedTasksIds().size(), group ? group->TaskGroupId : "nothing");
        });
        AddIntValueEditor("Cash", kitchen->GetCurrentCash(), 0, 100, [=](int cash) { kitchen->DebugSetCash(cash); });
        AddTasks(kitchen);
        AddLooks(kitchen);
        AddHeading("Switches");
        AddToggle("List dirty looks", kitchen->DebugDirtyOptionsEnabled,
                  [=](bool isOn) { kitchen->DebugDirtyOptionsEnabled = isOn; });
        AddToggle("The task list reveals a set", kitchen->DebugForceSetReveal,
                  [=](bool isOn) { kitchen->DebugForceSetReveal = isOn; });
        AddToggle("Level jumps set it up anew", kitchen->TaskLevelProgressLinked,
                  [=](bool isOn) { kitchen->TaskLevelProgressLinked = isOn; });
    }

    void AddTasks(Ref<Kitchen> kitchen) {
        AddHeading("Tasks");
        AddTextField("Go to the task, as T5", [=](const std::string& task) { kitchen->DebugSetTaskId(task); });
        AddButton("Complete all", [=] { kitchen->DebugUnlockAllTasksAndGroups(); });
        AddButton("Forget all", [=] { kitchen->DebugResetAllTasksAndGroups(); });
        AddButton("As bought by this level", [=] { kitchen->DebugSyncCustomizationUnlocks(); });
    }

    void AddLooks(Ref<Kitchen> kitchen) {
        AddHeading("Looks");
        AddButton("Unlock all", [=] { kitchen->DebugUnlockAllOptions(); });
        AddButton("Lock all", [=] { kitchen->DebugResetUnlockOptions(false); });
        AddButton("Shabby", [=] { kitchen->DebugResetToDirtyOptions(false); });
        AddButton("Shabby and locked", [=] { kitchen->DebugResetToDirtyOptions(true); });
        for (const KitchenCustomizationThemeSO& theme : kitchen->KitchenCustomizationData.Themes)
            if (!theme.IsHidden) {
                AddButton("Unlock " + theme.ThemeId, [=, id = theme.ThemeId] { kitchen->DebugUnlockThemeByName(id); });
                AddButton("Wear " + theme.ThemeId, [=, id = theme.ThemeId] { kitchen->DebugApplyThemeByName(id); });
            }
    }
};
DEBUG_PAGE(KitchenDebugPage);
