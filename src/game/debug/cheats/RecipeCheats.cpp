/*
 * Builds the rows with which testers read and change the mastery of recipes and the stars of the
 * recipe challenge. For each recipe there is a label that is kept up to date and a row of buttons.
 * Both look the recipe up by number at the moment of use and keep no pointer to it. Stars go
 * through TestUtils::GiveStars, which can add but not take away.
 */
#include "RecipeCheats.h"

#include "TestUtils.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/level/LevelServices.h"
#include "game/progression/recipechallenge/RecipeEventController.h"
#include "packages/DebugMenuSystem/DebugRows.h"

static std::string NameOf(const Recipe& recipe) {
    return LocalisationUtils::GetLocalisedTextFromKey(recipe.recipeNameKey);
}

// Mastery starts at -1 for a locked recipe, so it is shifted by one to index the names: -1 gives
// locked, 0 no medal, 1 Bronze and 4 Platinum. The clamp keeps values outside that range on the
// first or last name.
static std::string MedalOf(int masteryLevel) {
    static constexpr const char* names[] = {"locked", "no medal", "Bronze", "Silver", "Gold", "Platinum"};
    return names[std::clamp(masteryLevel + 1, 0, 5)];
}

// The list of recipes may load anew, so a button remembers the number.
static void AddRecipe(DebugRows& rows, Ref<RecipeController> recipes, const Recipe& recipe) {
    const int number = recipe.recipeNumber;
    // Wraps an action into a click handler that finds the current recipe first, and does nothing
    // if the number no longer exists.
    auto change = [=](auto action) {
        return [=] {
            if (const Recipe* current = recipes->GetDishByRecipeNumber(number)) action(*current);
        };
    };
    // The name is worked out once, when the row is built; the medal is read again whenever the
    // label asks for its text, so it follows the buttons below.
    rows.AddLiveLabel([=, name = NameOf(recipe) + " " + recipe.dishID] {
        return fmt::format("{}: {}", name,
                           MedalOf(recipes->GetMasteryLevelForRecipe(recipes->GetDishByRecipeNumber(number))));
    });
    rows.BeginRow();
    rows.AddButton("Unlock", change([=](auto& each) { recipes->UnlockOrIncreaseMasteryLevelForRecipe(each); }));
    for (int level : {1, 2, 3, 4})
        rows.AddButton(MedalOf(level), change([=](auto& each) { recipes->SetMasteryForRecipe(each, level); }));
}

void AddRecipeControls(DebugRows& rows) {
    Ref<RecipeController> recipes = Project().RecipeController;
    // Checked before the featured dish is asked for, so that without recipes the page ends with
    // this one label.
    if (!recipes || recipes->RecipeList().empty()) return void(rows.AddLabel("There are no recipes."));
    const Recipe* featured = MainMenu().FeaturedDishController->CurrentRecipe();
    rows.AddLabel((featured ? NameOf(*featured) : "Mystery Dish") + " Current Featured Recipe");
    for (const Recipe& recipe : recipes->RecipeList()) AddRecipe(rows, recipes, recipe);
}

void AddRecipeStarsEditor(DebugRows& rows) {
    auto challenge = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
    const std::string dish = challenge ? challenge->DishToCook() : "";
    // The row is left out both without a challenge and without a dish, since the challenge is used
    // here with no further check.
    if (!dish.empty())
        rows.AddIntValueEditor("Give Recipe Stars", challenge->GetStarsForDish(dish), 0,
                               challenge->GetStarsMaxCountForDish(dish), TestUtils::GiveStars);
}
