#pragma once
#include "KitchenCustomizationSO.h"
#include "game/records/CustomizationTaskModel.h"

// How the parts of the kitchen's content are called, and questions about the options that need no controller.
namespace KitchenCustomizationUtils {
inline constexpr auto k_baseContentVirtualPath = "Kitchen", k_assetThumbnailSuffix = "Thumbnail",
                      K_noneOptionKey = "None", mtfIdNone = "Heading[Customization_None]";

// "Coastal_Window" is the theme Coastal's option Window.  False: a none option, or no id at all; both are then empty.
bool TryGetThemeAndOptionKeyFromOptionID(const std::string& id, std::string& theme, std::string& option);

// ---- The names of pictures.  Those of an option begin with ThemeOptionVirtualPath ----
std::string ThemeVirtualPath(const std::string& theme);
std::string ThemeOptionVirtualPath(const std::string& theme, const std::string& option);
std::string ThemeOptionThumbnailFileName(const std::string& theme, const std::string& option);
std::string ThemeOptionThumbnailVirtualPath(const std::string& theme, const std::string& option);
std::string GetCategoryIconForCategory(KitchenCustomizationCategoriesEnum category);  // a picture that ships
std::string ThemePreviewImageFileName(const std::string& theme);
std::string KitchenThemePreviewVirtualPath(const std::string& theme);

// What a player at that level can reach.  Each pass adds the tasks that only wait for those of the passes before.
std::vector<CustomizationTaskModel> GetTaskIDsThatUnlockWithPrerequisites(std::vector<CustomizationTaskModel> allTasks,
                                                                          int level, std::set<std::string> completed,
                                                                          int passes);
std::vector<std::string> GetOptionIDsThatUnlockWithPrerequisites(const std::vector<CustomizationTaskModel>& allTasks,
                                                                 int level, const std::set<std::string>& completed,
                                                                 int passes);
}
