/*
 * Turns JSON text into recipes, and derives a recipe's short name key and the picture to show.
 */
#include "Recipe.h"

#include "engine/Engine.h"

// "Recipe[Pie]" becomes "Recipe[Pie_Shortened]".
std::string Recipe::ShortenedRecipeNameKey() const { return Replaced(recipeNameKey, "]", "_Shortened]"); }

std::string Recipe::PictureOfDish() const {
    // Falls back to the covered dish while the picture cannot be found.
    return Engine::Current().pictures.TryFind(imagePath) ? imagePath : CoveredDish;
}

std::vector<Recipe> ParseRecipes(const std::string& json, const std::function<void(const std::string&)>& complain) {
    std::vector<Recipe> recipes;
    try {
        std::vector<Json> entries;
        FromJson(ParseJson(json), entries);
        // The inner try keeps one bad entry from costing the rest: it is reported with its index,
        // counted from 0, and skipped. Text that cannot be read at all is reported once and gives
        // an empty list.
        for (std::size_t i = 0; i < entries.size(); ++i) try {
                Recipe recipe;
                FromJson(entries[i], recipe);
                recipes.push_back(std::move(recipe));
            } catch (const DataError& error) { complain(fmt::format("[{}].{}", i, error.what())); }
    } catch (const DataError& error) { complain(error.what()); }
    return recipes;
}
