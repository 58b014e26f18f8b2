// The recipe book: unlocks recipes, raises their medals, and prints them.
#include "game/debug/cheats/RecipeCheats.h"
#include "game/framework/Refs.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class RecipeDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<RecipeController> recipes = Project().RecipeController;
        if (!recipes || recipes->RecipeList().empty()) return void(AddLabel("There are no recipes."));
        AddRecipeStarsEditor(*this);
        AddButton("Raise all", [=] {
            for (const Recipe& recipe : recipes->RecipeList()) recipes->UnlockOrIncreaseMasteryLevelForRecipe(recipe);
        });
        AddButton("Mark all as shown", [=] { recipes->MarkAllRecipesForUpdatedMasteryShown(); });
        AddButton("Print all, in both units", [=] { (void)PrintAll(recipes); })->MarkDangerous();
        AddRecipeControls(*this);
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
