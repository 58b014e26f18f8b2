#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/kitchen/customization/CustomizationTasksSetModel.h"

// The bar of the task list: how much of a set is done, with a present at the end of each group.
class TasksProgressBar : public Component {
public:
    // While a group is under way the bar stays clear of its presents, so that none looks reached.
    static int FactorInBarDeadzones(const CustomizationTasksSetModel& set, const TaskIds& completedTasks);

    void Show(const CustomizationTasksSetModel& set, const TaskIds& completedTasks);
    void FillTo(const CustomizationTasksSetModel& set, const TaskIds& completedTasks);  // with motion
    void Describe(Fields& fields) override;

private:
    void ShowValues(const CustomizationTasksSetModel& set, const TaskIds& completedTasks);
    Routine Fill(float target);
    void FillNow(float part);

    Ref<Image> fill;
    Ref<Label> count;
    Ref<SceneObject> presents, sparks;
    Template<> present, reachedPresent;
    Routine filling;
};
