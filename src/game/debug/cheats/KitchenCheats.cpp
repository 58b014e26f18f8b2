/*
 * Adds the debug rows for the kitchen and for its outline effect. Both look their object up first
 * and leave a label if it is not there; otherwise the callbacks keep it for later presses. Jumps
 * in cash, looks and tasks go through a KitchenJumps made for that one press, so nothing is kept
 * between presses, while the toggles write to the kitchen directly.
 */
#include "KitchenCheats.h"
#include "KitchenJumps.h"

#include "game/framework/Refs.h"
#include "game/framework/effects/OutlinePostProcess.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "packages/DebugMenuSystem/DebugRows.h"

void AddKitchenControls(DebugRows& rows) {
    auto kitchen = KitchenCustomizationController::Find();
    if (!kitchen) return void(rows.AddLabel("There is no kitchen."));
    rows.AddLiveLabel([=] {
        // The group can be null, in which case the label says "nothing" instead of reading an id.
        auto group = kitchen->GetCurrentTasksGroup();
        return fmt::format("Cash {}, {} tasks done, now {}", kitchen->GetCurrentCash(),
                           kitchen->GetCompletedTasksIds().size(), group ? group->TaskGroupId : "nothing");
    });
    // The editor gets the cash as it is when the rows are built; the live label above follows
    // later changes.
    rows.AddIntValueEditor("Cash", kitchen->GetCurrentCash(), 0, KitchenCustomizationController::MaxCash,
                           [=](int cash) { KitchenJumps(*kitchen).SetCash(cash); });
    rows.AddButton("Unlock All Options", [=] { KitchenJumps(*kitchen).UnlockAllLooks(); });
    rows.AddButton("Reset All Options", [=] { KitchenJumps(*kitchen).LockLooks(false); });
    rows.AddButton("Complete All Tasks And Groups", [=] { KitchenJumps(*kitchen).CompleteAllTasks(); });
    rows.AddButton("Reset All Tasks And Groups", [=] { KitchenJumps(*kitchen).ResetAllTasks(); });
    rows.AddButton("Reset Kitchen to Default Visuals", [=] { KitchenJumps(*kitchen).ShowDefaultLooks(); });
    rows.AddButton("Reset Kitchen to Dirty Visuals", [=] { KitchenJumps(*kitchen).ShowDirtyLooks(false); });
    rows.AddToggle("Dirty Options", kitchen->DebugDirtyOptionsEnabled,
                   [=](bool isOn) { kitchen->DebugDirtyOptionsEnabled = isOn; });
    rows.AddToggle("Level/Task Progress Linked", kitchen->TaskLevelProgressLinked,
                   [=](bool isOn) { kitchen->TaskLevelProgressLinked = isOn; });

    rows.AddHeading("All Tasks");
    // The id is copied into the callback, because the task is just a reference within the loop.
    for (const CustomizationTaskModel& task : kitchen->GetAllTasks())
        rows.AddButton(fmt::format("Group: {}, Task {}", task.TaskGroupId, task.TaskId),
                       [=, id = task.TaskId] { KitchenJumps(*kitchen).GoToTask(id); });
}

void AddOutlineControls(DebugRows& rows) {
    // The outline is looked up by type and name in the current scene, so the rows depend on which
    // scene is open.
    auto outline = CurrentScene().GetNamedSceneObject<OutlinePostProcess>("KitchenOutline");
    if (!outline) return void(rows.AddLabel("There is no outline in this scene."));
    // Reads the mode each time the label refreshes, so the button below need not rebuild the rows
    // to show its effect.
    rows.AddLiveLabel([=] { return fmt::format("Render Mode: {}", outline->RenderMode); });
    rows.AddButton("Cycle Render Mode", [=] { outline->CycleRenderMode(); });
}
