/*
 * Turns the text keys of a recipe into finished words for one system of units. The constructor
 * does all the work, group by group, and keeps the order of the recipe.
 */
#include "RecipeTexts.h"

#include "game/framework/text/LocalisationUtils.h"

static std::string Words(const std::string& key) {
    // An empty key means that there is no text, so it is not looked up.
    return key.empty() ? "" : LocalisationUtils::GetLocalisedTextFromKey(key);
}

static std::string TextOfStep(const MethodStep& step, IngredientUnit unit) {
    auto values = std::ranges::find(step.units, unit, &StepUnit::unit);
    // Without quantities for this unit the text is used as it is.
    if (values == step.units.end()) return Words(step.method);
    LocalisationUtils::NamedParams quantities;
    // Three keys with two values give two pairs; the shorter list sets the end.
    for (std::size_t i = 0; i < std::min(values->keys.size(), values->values.size()); ++i)
        quantities.emplace_back(values->keys[i], Words(values->values[i]));
    return LocalisationUtils::GetLocalisedTextWithNamedParamsFromKey(step.method, quantities);
}

RecipeTexts::RecipeTexts(const Recipe& recipe, IngredientUnit unit)
    : name(Words(recipe.recipeNameKey)),
      yield(Words(recipe.outputKey)) {
    // Without a list in this unit the ingredients stay empty, while the method is still filled.
    if (auto list = std::ranges::find(recipe.ingredients, unit, &Ingredient::unit); list != recipe.ingredients.end())
        for (const IngredientElement& element : list->ingredientsElements) {
            Group& group = ingredients.emplace_back(Words(element.ingredientElementKey));
            for (const std::string& key : element.ingredientKeyConcatenate) group.lines.push_back({"", Words(key)});
        }
    for (const Method& part : recipe.method) {
        Group& group = method.emplace_back(Words(part.methodElement));
        for (const MethodStep& step : part.steps)
            group.lines.push_back({Words(step.stepNumber), TextOfStep(step, unit)});  // a number is no key, and stays
    }
}
