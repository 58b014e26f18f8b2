/*
 * Builds a snapshot of the player's kitchen progress as one Json object. The lists are gathered
 * first from the player's models and the kitchen controller, then put together with the totals,
 * and the featured dish is added last if there is one. Nothing is cached, so each call reads the
 * current state.
 */
#include "KitchenUserProperties.h"

#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"

Json KitchenUserProperties::GetUserProperties() const {
    // The model is used without a check, so the player must already have one.
    const KitchenCustomizationModel& model = *player.Model<KitchenCustomizationModel>();
    Json recipes = Json::array(), tasks = Json::array(), looks = Json::array();
    for (const UnlockedRecipe& recipe : player.Model<RecipeModel>()->UnlockedRecipeNumbers)
        recipes.push_back(recipe.recipeNumber);
    for (const CustomizationTaskModel& task : kitchen.GetAvailableTasks()) tasks.push_back(task.TaskId);
    // Slots without a selected look are left out, so this list can be shorter than the list of
    // slots.
    for (const KitchenCustomizationCategorySO& slot : kitchen.KitchenCustomizationData.Categories)
        if (std::string look = kitchen.SelectedOption(slot.CustomizationCategory); !look.empty()) looks.push_back(look);
    std::size_t groups = 0;
    for (const CustomizationTasksSetModel& set : kitchen.TasksSetModels()) groups += set.SetGroups.size();

    // The count must stand before the list: a braced list is evaluated from left to right, and the
    // move leaves nothing reliable to count.
    Json properties = {{"recipe_unlock_count", recipes.size()},
                       {"recipe_unlock_list", std::move(recipes)},
                       {"current_cash", kitchen.GetCurrentCash()},
                       {"total_tasks_completed", model.CompletedTasksIds.size()},
                       {"total_task_groups_completed", model.CompletedTaskGroupsIds.size()},
                       {"kitchen_sets_collected", model.CompletedTaskSetIds.size()},
                       {"max_task_count", kitchen.GetAllTasks().size()},
                       {"max_task_group", groups},
                       {"current_task_list", std::move(tasks)},
                       {"current_custom_kitchen_selection", std::move(looks)}};
    // With no dish shown the key is missing altogether, not empty.
    if (const std::string& dish = featured.CurrentlyShownFeaturedDishId(); !dish.empty())
        properties["featured_dish"] = dish;
    return properties;
}
