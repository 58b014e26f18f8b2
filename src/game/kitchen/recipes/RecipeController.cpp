/*
 * Joins two sources: the parsed recipes, held here, and the player's progress, fetched from the
 * save model at each call and not cached. Look-ups go from dish ID to recipe to recipe number, and
 * by that number into the model. Changes go to the model first, then out as events and save
 * requests, so a listener that asks back already meets the new state.
 */
#include "RecipeController.h"

#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"

RecipeController::RecipeController(Player& player, const GlobalRemoteSettingsProvider& settings)
    : player(player),
      settings(settings) {
    // Another save brings other unlocked recipes, so whoever shows them must read again, though
    // the recipe list itself stays.
    player.Models.OnNewDataModelsSet.Add(this, [this] { OnRecipesLoaded.Raise(); });
}

Task<> RecipeController::InitialiseAsync(std::string recipesText) {
    // The controller may be gone by the time the worker is done, so this reference is tested
    // before any member is touched.
    Ref<RecipeController> self = this;
    std::vector<Recipe> parsed = co_await RunOnWorker([recipesText] {
        return ParseRecipes(recipesText, [](const std::string& complaint) {
            Log(LogLevel::Error, "MetaGameConfigs/Recipes.json: " + complaint);
        });
    });
    if (!self) co_return;
    // Replaces the whole list: recipe pointers handed out before a second call would dangle after
    // it.
    recipeList = std::move(parsed);
    OnRecipesLoaded.Raise();
}

std::vector<RecipePair> RecipeController::RecipePairs() const {
    return settings.GetDataModelCopy<RecipePairModel>().RecipePairs;
}

// ---- Which recipes there are ----

const Recipe* RecipeController::FindDish(const std::string& dishId) const {
    auto found = std::ranges::find(recipeList, dishId, &Recipe::dishID);
    return found == recipeList.end() ? nullptr : &*found;
}

const Recipe* RecipeController::GetRecipeForDishId(const std::string& dishId) const {
    // With nothing unlocked even an unknown dish ID yields recipe 3. The result is null when that
    // recipe is not in the list, as before loading.
    return AllUnlockedRecipesCount() == 0 ? GetDishByRecipeNumber(InitialDishNumber) : FindDish(dishId);
}

const Recipe* RecipeController::GetDishByRecipeNumber(int number) const {
    auto found = std::ranges::find(recipeList, number, &Recipe::recipeNumber);
    return found == recipeList.end() ? nullptr : &*found;
}

int RecipeController::AllUnlockedRecipesCount() const {
    // Goes by the loaded recipes, so a saved number without a recipe does not count and the total
    // is 0 before loading. The set counts a doubled number once.
    std::set<int> numbers;
    for (const Recipe& recipe : recipeList)
        if (HasUnlockedRecipe(recipe.recipeNumber)) numbers.insert(recipe.recipeNumber);
    return int(numbers.size());
}

bool RecipeController::HasRecentlyUnlockedRecipe(const Recipe* recipe) const {
    return recipe && Model().HasRecentlyUnlockedRecipe(recipe->recipeNumber);
}

// ---- Medals ----

std::string RecipeController::MasteryLevelToMedallionImage(int level) {
    static constexpr const char* pictures[] = {"recipe-medal-bronze", "recipe-medal-silver", "recipe-medal-gold",
                                               "recipe-medal-platinum"};
    // Level 1 takes index 0, bronze; level 7 is cut to 4 and takes index 3, platinum; 0 and -1
    // give an empty name.
    return level <= 0 ? "" : pictures[std::min(level, 4) - 1];
}

std::string RecipeController::GetCurrentMedallionImage(const std::string& dishId) const {
    return MasteryLevelToMedallionImage(GetMasteryLevelForRecipeByDishId(dishId));
}

std::string RecipeController::GetNextMedallionImage(const std::string& dishId) const {
    // A locked recipe stands at -1, so its next level is 0 and there is no picture; at 0 the next
    // is bronze.
    return MasteryLevelToMedallionImage(GetMasteryLevelForRecipeByDishId(dishId) + 1);
}

// ---- What the player has yet to see ----

void RecipeController::SaveWhatWasSeen() {
    player.RequestWriteProgressSaveDataToExternal("Recipe Book", {.forceOfflineSave = true});
}

bool RecipeController::IsRecipeNew(int number) const {
    const std::vector<UnlockedRecipe>& unlocked = Model().UnlockedRecipeNumbers;
    auto found = std::ranges::find(unlocked, number, &UnlockedRecipe::recipeNumber);
    return found != unlocked.end() && found->isNew;
}

void RecipeController::SetRecipeAsSeen(int number) {
    // Clears isNew alone; the marks for a raised medal and for the animation have their own
    // methods. The save and the event follow even if the number is not found.
    for (UnlockedRecipe& recipe : Model().UnlockedRecipeNumbers)
        if (recipe.recipeNumber == number) recipe.SetStatus(/*isStillNew=*/false);
    SaveWhatWasSeen();
    OnRecipeSeen.Raise();
}

bool RecipeController::ShouldShowUnlockAnimation(const std::string& dishId) const {
    // FindDish, not GetRecipeForDishId: an unknown dish must not be answered with the first recipe
    // here.
    const Recipe* recipe = FindDish(dishId);
    return recipe && Model().ShouldShowUnlockAnimation(recipe->recipeNumber);
}

void RecipeController::ShowedUnlockAnimation(const std::string& dishId) {
    if (const Recipe* recipe = FindDish(dishId)) Model().ShowedUnlockAnimation(recipe->recipeNumber);
}

std::vector<std::string> RecipeController::GetDishIdsForRecipesWithUpdates() const {
    // The model knows numbers and not dish IDs, so the translation is passed in. A number without
    // a recipe becomes an empty string, which is taken out afterwards.
    std::vector<std::string> dishIds = Model().GetDishIdsForRecipesWithUpdates([this](int number) {
        const Recipe* recipe = GetDishByRecipeNumber(number);
        return recipe ? recipe->dishID : "";
    });
    std::erase(dishIds, "");  // a newer version of the game may know these
    return dishIds;
}

void RecipeController::MarkAllRecipesForUpdatedMasteryShown() {
    Model().MarkAllRecipesForUpdatedMasteryShown();
    SaveWhatWasSeen();
}

void RecipeController::AddRecipeViewTime(float seconds) {
    Model().TotalTimeSpentViewingRecipes += seconds;
    SaveWhatWasSeen();
}

// ---- Changes ----

void RecipeController::UnlockOrIncreaseMasteryLevelForRecipe(const Recipe& recipe) {
    const bool isFirst = recipe.recipeNumber == InitialDishNumber;
    // A locked recipe goes from -1 to 0, unlocked without a medal; the next win makes it 1,
    // bronze. The first recipe skips this count and is set to 3, gold.
    SetMasteryForRecipe(recipe, isFirst ? 3 : GetMasteryLevel(recipe.recipeNumber) + 1);
}

void RecipeController::SetMasteryForRecipe(const Recipe& recipe, int masteryLevel) {
    // The level is the one to set, not a step to add. The model comes first, so that listeners who
    // ask for the level get the new one.
    Model().UnlockRecipeAtMastery(recipe.recipeNumber, masteryLevel);
    OnRecipeUnlocked.RaiseGuarded("a listener to won recipes", recipe, masteryLevel);  // what they change is saved, too
    // A recipe may have been bought: the coins are gone at once, so the recipe must not be lost with a killed game.
    player.RequestWriteProgressSaveDataToExternal("Recipe Mastery", {.immediate = true});
    Fire(EventRewardClaimedSignal{.EventIdentifier = "recipe_event",
                                  .EventRewardCollected = {{recipe.dishID, masteryLevel}}});
}
