// How long a recipe takes until it is a PDF file, in scripts with few and with many letters.
#include "game/Bot.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"

#include <benchmark/benchmark.h>

static void RecipeToPdf(benchmark::State& state) {
    static constexpr const char* languages[] = {"en", "ar", "zh_Hans"};
    Bot bot({.art = "build/play/art"});
    const RecipeController& recipes = *Project().RecipeController;
    const std::string language = languages[state.range()];
    state.SetLabel(language);
    for (auto _ : state) {
        bool isWritten = false;
        (void)[ =, cards = recipes.cards, recipe = *recipes.GetDishByRecipeNumber(3), end = &isWritten ](this auto)
            ->Task<> {
            *end = (co_await cards->GeneratePdfForRecipe(recipe, IngredientUnit::Metric, language)).has_value();
        }
        ();
        while (!isWritten) bot.game.engine.Step();
    }
}
BENCHMARK(RecipeToPdf)->Unit(benchmark::kMillisecond)->UseRealTime()->DenseRange(0, 2);
