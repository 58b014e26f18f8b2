/*
 * Splits option ids, builds the names of pictures and works out which tasks and options a player
 * can reach. The functions share no state. The longer picture names are put together from the
 * shorter ones, and the search for options runs the search for tasks and collects what those
 * unlock.
 */
#include "KitchenCustomizationUtils.h"

namespace KitchenCustomizationUtils {
// Writes both outputs in either case, so nothing old is left in them. "SinkNone" has one part and
// "A_B_C" three, and both fail.
bool TryGetThemeAndOptionKeyFromOptionID(const std::string& id, std::string& theme, std::string& option) {
    const std::vector<std::string> parts = Split(id, "_");
    const bool isSplit = parts.size() == 2;
    theme = isSplit ? parts[0] : "";
    option = isSplit ? parts[1] : "";
    return isSplit;
}

std::string ThemeVirtualPath(const std::string& theme) { return fmt::format("{}/{}", k_baseContentVirtualPath, theme); }
std::string ThemeOptionVirtualPath(const std::string& theme, const std::string& option) {
    return fmt::format("{}/_{}", ThemeVirtualPath(theme), option);
}
std::string ThemeOptionThumbnailFileName(const std::string& theme, const std::string& option) {
    return fmt::format("{}_{}_{}", theme, option, k_assetThumbnailSuffix);
}
// Theme and option appear twice: Coastal and Window give
// "Kitchen/Coastal/_Window_Coastal_Window_Thumbnail".
std::string ThemeOptionThumbnailVirtualPath(const std::string& theme, const std::string& option) {
    return fmt::format("{}_{}", ThemeOptionVirtualPath(theme, option), ThemeOptionThumbnailFileName(theme, option));
}
// Gives the same path as the thumbnail of the theme Classic's option named after the slot, such as
// "Kitchen/Classic/_Sink_Classic_Sink_Thumbnail".
std::string GetCategoryIconForCategory(KitchenCustomizationCategoriesEnum category) {
    return fmt::format("Kitchen/Classic/_{0}_Classic_{0}_Thumbnail", category);
}
std::string ThemePreviewImageFileName(const std::string& theme) {
    return fmt::format("KitchenCustomization_{}Set", theme);
}
std::string KitchenThemePreviewVirtualPath(const std::string& theme) {
    return fmt::format("{}/{}", ThemeVirtualPath(theme), ThemePreviewImageFileName(theme));
}

// The list and the set are copies that the search uses up and extends. An id in `completed` only
// meets requirements; its own task is still returned if it is in the list. With no passes the
// result is empty.
std::vector<CustomizationTaskModel> GetTaskIDsThatUnlockWithPrerequisites(std::vector<CustomizationTaskModel> allTasks,
                                                                          int level, std::set<std::string> completed,
                                                                          int passes) {
    std::vector<CustomizationTaskModel> reached;
    for (int pass = 0; pass < passes; ++pass) {
        const std::size_t before = reached.size();
        // Runs backwards so that erasing doesn't shift the tasks still to be looked at. Tasks of
        // one pass thus come out in reverse order.
        for (std::size_t i = allTasks.size(); i-- > 0;) {
            const CustomizationTaskModel& task = allTasks[i];
            if (task.MinLevelRequirement > level
                || !std::ranges::all_of(task.TaskCompletionRequirements,
                                        [&](const std::string& id) { return completed.contains(id); }))
                continue;
            // Copied before the erase, because `task` refers into the list.
            reached.push_back(task);
            allTasks.erase(allTasks.begin() + std::ptrdiff_t(i));
        }
        // Waits for the end of the pass, so the order of the list doesn't matter: if B needs A and
        // C needs B, reaching C takes three passes.
        for (std::size_t i = before; i < reached.size(); ++i) completed.insert(reached[i].TaskId);
    }
    return reached;
}

// An option that two reached tasks unlock is listed twice.
std::vector<std::string> GetOptionIDsThatUnlockWithPrerequisites(const std::vector<CustomizationTaskModel>& allTasks,
                                                                 int level, const std::set<std::string>& completed,
                                                                 int passes) {
    std::vector<std::string> options;
    for (const CustomizationTaskModel& task : GetTaskIDsThatUnlockWithPrerequisites(allTasks, level, completed, passes))
        std::ranges::copy(task.UnlockedOptionsIds, std::back_inserter(options));
    return options;
}
}
