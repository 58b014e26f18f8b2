// The recipe book: unlocks recipes, raises their medals, and prints them.
#include "game/debug/cheats/RecipeCheats.h"
#include "game/framework/Refs.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class RecipeDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<RecipeController> recipes = Project().RecipeController;
        // A missing controller and an empty list end alike, so the rows below can count on at
        // least one recipe.
        if (!recipes || recipes->RecipeList().empty()) return void(AddLabel("There are no recipes."));
        AddRecipeStarsEditor(*this);
        AddButton("Raise all", [=] {
            // Each press takes every recipe one step: the controller either unlocks it or raises
            // its mastery.
            for (const Recipe& recipe : recipes->RecipeList()) recipes->UnlockOrIncreaseMasteryLevelForRecipe(recipe);
        });
        AddButton("Mark all as shown", [=] { recipes->MarkAllRecipesForUpdatedMasteryShown(); });
        // One language, so each recipe gives two cards, one for each system of units.
        AddButton("Print all", [this] { Print({""}); })->MarkDangerous();
        AddButton("Print all, in 6 languages", [this] {
            Print({"en", "fr", "es", "it", "pt_BR", "de"});
        })->MarkDangerous();
        AddLiveLabel([this] { return printed; });
        AddRecipeControls(*this);
    }

    void Print(std::vector<std::string> languages) {
        // A press during a run does nothing, so a run in progress is not replaced by another.
        if (printing.IsEnded()) printing = PrintAll(this, Project().RecipeController, std::move(languages));
    }

    // One card after another, in both systems of units.  It goes on when the menu is closed.
    static Task<> PrintAll(Ref<RecipeDebugPage> page, Ref<RecipeController> recipes,
                           std::vector<std::string> languages) {
        // A copy, so that the loops do not depend on the controller's list while they wait for a
        // card.
        const std::vector<Recipe> all = recipes->RecipeList();
        // Two for the systems of units: 40 recipes in 6 languages make 480 cards.
        const std::size_t total = 2 * all.size() * languages.size();
        std::size_t count = 0;
        for (const std::string& language : languages)
            for (const Recipe& recipe : all)
                for (IngredientUnit unit : {IngredientUnit::Metric, IngredientUnit::Imperial}) {
                    auto file = co_await recipes->cards->GeneratePdfForRecipe(recipe, unit, language);
                    // Either may have gone during the await, so both are tested before the page is
                    // written to.
                    if (!page || !recipes) co_return;
                    // The first failure ends the whole run, and its error takes the place of the
                    // progress.
                    if (!file) co_return void(page->printed = file.error().ToText());
                    page->printed = fmt::format("Printed {} of {}: {}", ++count, total, *file);
                }
    }

    Task<> printing;
    std::string printed;
};
DEBUG_PAGE(RecipeDebugPage);
