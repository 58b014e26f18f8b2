/*
 * Collects complaints about the kitchen's definition, pictures and tasks as plain sentences, and
 * changes nothing of what it is given. CheckKitchen starts from the complaints that the definition
 * already carries and hands the same list to the helpers, which append to it. Pictures, tasks and
 * default looks are checked one by one, while the requirements need the whole task list, because
 * they depend on what earlier groups have completed.
 */
#include "KitchenCheck.h"

#include "CustomizationTasksSetModel.h"
#include "KitchenCustomizationUtils.h"

static void CheckPictures(const KitchenCustomizationSO& kitchen, std::vector<std::string>& complaints,
                          const std::function<bool(const std::string& picture)>& hasPicture) {
    for (const KitchenCustomizationThemeSO& theme : kitchen.Themes)
        for (const KitchenCustomizationOptionSO* look : theme.ThemeOptions) {
            std::string themeId, option;
            // Both paths below are built from the keys in the look's id, not from the theme that
            // the loop is at.
            KitchenCustomizationUtils::TryGetThemeAndOptionKeyFromOptionID(look->OptionID, themeId, option);
            for (const std::string& picture :
                 {KitchenCustomizationUtils::ThemeOptionVirtualPath(themeId, option) + "_Main",
                  KitchenCustomizationUtils::ThemeOptionThumbnailVirtualPath(themeId, option)})
                if (!hasPicture(picture))
                    complaints.push_back(fmt::format("{}: there is no picture \"{}\"", look->OptionID, picture));
        }
}

static void CheckTask(const CustomizationTaskModel& task, const KitchenCustomizationSO& kitchen,
                      std::vector<std::string>& complaints) {
    if (task.UnlockedOptionsIds.empty()) complaints.push_back(fmt::format("the task {} unlocks no look", task.TaskId));
    for (const std::string& option : task.UnlockedOptionsIds)
        if (!kitchen.GetOptionSoByOptionId(option))
            complaints.push_back(fmt::format("the task {} unlocks \"{}\", which does not exist", task.TaskId, option));
}

// Buys group after group, as a player would, and names the tasks at which that ends.
static void CheckRequirements(const std::vector<CustomizationTaskModel>& tasks, std::vector<std::string>& complaints) {
    std::set<std::string> completed;
    for (const CustomizationTasksSetModel& set : MakeTasksSets(tasks))
        for (const CustomizationTasksGroupModel& group : set.SetGroups) {
            // At this point completed holds the tasks of the groups before this one, as the
            // group's own are added further down.
            const auto reached = KitchenCustomizationUtils::GetTaskIDsThatUnlockWithPrerequisites(
                group.GroupTasks, std::numeric_limits<int>::max(), completed, int(group.GroupTasks.size()));
            std::set<std::string> ids;
            for (const CustomizationTaskModel& task : reached) ids.insert(task.TaskId);
            for (const CustomizationTaskModel& task : group.GroupTasks) {
                if (!ids.contains(task.TaskId))
                    complaints.push_back(fmt::format("the requirements of the task {} can't be met", task.TaskId));
                // A task is added even if it could not be reached, so that later groups find it
                // completed and the complaint stays with the broken one. The insertion fails for
                // an id that is there already, as when two groups both list T1.
                if (!completed.insert(task.TaskId).second)
                    complaints.push_back(fmt::format("the task {} is there twice", task.TaskId));
            }
        }
}

std::vector<std::string> CheckKitchen(const KitchenCustomizationSO& kitchen,
                                      const KitchenCustomizationSettingsModel& settings,
                                      const std::function<bool(const std::string& picture)>& hasPicture) {
    std::vector<std::string> complaints = kitchen.complaints;
    CheckPictures(kitchen, complaints, hasPicture);
    for (const CustomizationTaskModel& task : settings.AllTasks) CheckTask(task, kitchen, complaints);
    CheckRequirements(settings.AllTasks, complaints);
    for (const std::string& option : settings.KitchenDefaults)
        if (!kitchen.GetOptionSoByOptionId(option))
            complaints.push_back(fmt::format("KitchenDefaults: \"{}\" does not exist", option));
    return complaints;
}
