/*
 * Gathers what is wrong with the recipes, their pairs and the schedule of dishes as lines of text,
 * without stopping at the first. CheckRecipes drives one RecipeCheck over the content: each recipe
 * with its steps, then the pairs, then the schedule, so the complaints come out in that order. The
 * check keeps a reference to the content, which must outlive it.
 */
#include "RecipeCheck.h"

#include "RecipeController.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"

static constexpr std::int64_t shortestSchedule = 365 * TimeUtils::kDayInSeconds;

namespace {
struct RecipeCheck {
    const RecipeContent& content;
    std::vector<std::string> complaints = {};

    template<class... Args> void Complain(fmt::format_string<Args...> text, Args&&... args) {
        complaints.push_back(fmt::format(text, std::forward<Args>(args)...));
    }
    // A missing text is noted here and answered with an empty string, so callers that need no text
    // drop the result.
    std::string Text(const Recipe& recipe, const std::string& key) {
        std::optional<std::string> text = content.findText(key);
        if (!text) Complain("recipe {}: there is no English text for {}", recipe.dishID, key);
        return text.value_or("");
    }
    // The member is the projection of the search, so the same function looks up by dishID and by
    // recipeNumber.
    bool Has(auto member, const auto& value) {
        return std::ranges::find(content.recipes, value, member) != content.recipes.end();
    }

    void CheckStep(const Recipe& recipe, const MethodStep& step) {
        std::vector<std::string> places = LocalisationUtils::ExtractParamsFromText(Text(recipe, step.method));
        // With both sides sorted, keys may stand in another order than in the text: places b, a
        // match keys a, b. Doubles still count, as whole lists are compared.
        std::ranges::sort(places);
        for (IngredientUnit unit : {IngredientUnit::Metric, IngredientUnit::Imperial}) {
            auto values = std::ranges::find(step.units, unit, &StepUnit::unit);
            // Stays empty when the step has no entry for this unit, which passes just for a text
            // without placeholders.
            std::vector<std::string> filled;
            if (values != step.units.end()) {
                filled = values->keys;
                for (const std::string& key : values->values) Text(recipe, key);
                // TextOfStep pairs keys and values by index and stops at the shorter list, so a
                // key without a value would leave its placeholder unfilled.
                if (values->values.size() != filled.size())
                    Complain("recipe {}: {} has not one {} value for each key", recipe.dishID, step.method, unit);
            }
            std::ranges::sort(filled);
            if (filled != places)
                Complain("recipe {}: {} needs the {} values {}, and has {}", recipe.dishID, step.method, unit,
                         fmt::join(places, ", "), fmt::join(filled, ", "));
        }
    }

    void CheckRecipe(const Recipe& recipe) {
        for (const std::string& key : {recipe.recipeNameKey, recipe.ShortenedRecipeNameKey()}) Text(recipe, key);
        if (!recipe.outputKey.empty()) Text(recipe, recipe.outputKey);
        for (IngredientUnit unit : {IngredientUnit::Metric, IngredientUnit::Imperial})
            if (std::ranges::find(recipe.ingredients, unit, &Ingredient::unit) == recipe.ingredients.end())
                Complain("recipe {}: there are no {} ingredients", recipe.dishID, unit);
        for (const Ingredient& list : recipe.ingredients)
            for (const IngredientElement& element : list.ingredientsElements)
                for (const std::string& key : element.ingredientKeyConcatenate) Text(recipe, key);
        for (const Method& group : recipe.method)
            for (const MethodStep& step : group.steps) CheckStep(recipe, step);
        // The count includes the recipe itself, so 1 is normal; of two that share a number, each
        // gets a complaint.
        if (std::ranges::count(content.recipes, recipe.recipeNumber, &Recipe::recipeNumber) > 1)
            Complain("recipe {}: number {} is taken", recipe.dishID, recipe.recipeNumber);
    }

    void CheckPairs() {
        for (const RecipePair& pair : content.pairs) {
            if (!content.findText(pair.RecipeNameKey)) Complain("there is no English text for {}", pair.RecipeNameKey);
            if (!Has(&Recipe::recipeNumber, pair.RecipeId1))
                Complain("{}: there is no recipe {}", pair.RecipeNameKey, pair.RecipeId1);
            if (pair.RecipeId2 == RecipeController::InitialDishNumber)
                Complain("{}: the first recipe belongs on the left, where its tutorial points", pair.RecipeNameKey);
        }
    }

    void CheckSchedule(std::int64_t now) {
        const FeaturedDishConfig& schedule = content.schedule;
        // A set, so a dish that comes round several times is reported once.
        std::set dishes(schedule.DishIds.begin(), schedule.DishIds.end());
        dishes.insert(schedule.DefaultDish);
        for (const std::string& dish : dishes)
            if (!Has(&Recipe::dishID, dish)) Complain("the schedule of dishes: there is no recipe for {}", dish);
        // Leaves before the sums below, which mean nothing without a positive interval.
        if (schedule.RepeatTime < 1) return Complain("the schedule of dishes: repeatTime must be above 0");
        // With a RepeatTime of one week, 604800, and a Start of now, 52 dishes last 31449600
        // seconds, short of the 31536000 of a year; 53 are enough.
        if (schedule.Start + schedule.RepeatTime * std::ssize(schedule.DishIds) < now + shortestSchedule)
            Complain("the schedule of dishes ends in less than a year");
        // The test for the end guards the dereference after it. A player without recipes must get
        // the dish of recipe 3, since GetRecipeForDishId answers with that one until something is
        // unlocked.
        auto first = std::ranges::find(content.recipes, RecipeController::InitialDishNumber, &Recipe::recipeNumber);
        if (first == content.recipes.end() || schedule.GetFeaturedDish(now, /*hasRecipe=*/false) != first->dishID)
            Complain("the schedule of dishes: the third must be that of the first recipe");
    }
};
}

std::vector<std::string> CheckRecipes(const RecipeContent& content, std::int64_t now) {
    RecipeCheck check{content};
    for (const Recipe& recipe : content.recipes) check.CheckRecipe(recipe);
    check.CheckPairs();
    check.CheckSchedule(now);
    return check.complaints;
}
