// The recipe book: unlocks recipes, raises their medals, and prints them.
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class RecipeDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<RecipeController> recipes = Project().RecipeController;
        if (!recipes || recipes->RecipeList().empty()) return void(AddLabel("There are no recipes."));
        const Recipe* featured = MainMenu().FeaturedDishController->CurrentRecipe();
        AddLabel("Featured: " + (featured ? NameOf(*featured) : "none"));
        AddButton("Raise all", [=, this] {
            for (const Recipe& recipe : recipes->RecipeList()) recipes->UnlockOrIncreaseMasteryLevelForRecipe(recipe);
            Refresh();
        });
        AddButton("Mark all as shown", [=] { recipes->MarkAllRecipesForUpdatedMasteryShown(); });
        AddButton("Print all, in both units", [=] { (void)PrintAll(recipes); })->MarkDangerous();

        AddHeading("Recipes and their medals");
        for (const Recipe& recipe : recipes->RecipeList())
            AddButton(fmt::format("{}: {}", NameOf(recipe), recipes->GetMasteryLevelForRecipe(&recipe)), [=, this] {
                recipes->UnlockOrIncreaseMasteryLevelForRecipe(recipe);
                Refresh();
            });
    }

    static std::string NameOf(const Recipe& recipe) {
        return LocalisationUtils::GetLocalisedTextFromKey(recipe.recipeNameKey);
    }

    static Task<> PrintAll(Ref<RecipeController> recipes) {
        for (const Recipe& recipe : std::vector(recipes->RecipeList()))
            for (IngredientUnit unit : {IngredientUnit::Metric, IngredientUnit::Imperial}) {
                auto file = co_await recipes->cards->GeneratePdfForRecipe(recipe, unit);
                Log(LogLevel::Info, file ? "Printed " + *file : file.error().ToText());
            }
    }
};
DEBUG_PAGE(RecipeDebugPage);
