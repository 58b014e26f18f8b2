#pragma once
#include "Recipe.h"
#include "RecipeModel.h"
#include "RecipePairModel.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

class AbstractPopupController;
class RecipePdfConvertor;

// The recipe book without its screens: which recipes there are, which of them the player has, and their medals.  The
// first win of a dish unlocks its recipe, each further one earns the next medal.  Main thread only.
class RecipeController : public Tracked {
public:
    static constexpr int InitialDishNumber = 3;  // every player's first recipe, which is gold at once

    RecipeController(Player& player, const GlobalRemoteSettingsProvider& settings);
    Task<> InitialiseAsync(std::string recipesText);  // parses it on a worker; until then there are no recipes

    const std::vector<Recipe>& RecipeList() const { return recipeList; }
    std::vector<RecipePair> RecipePairs() const;
    // Until the player has a recipe, every dish is answered with the first one.  Null for an unknown dish.
    const Recipe* GetRecipeForDishId(const std::string& dishId) const;
    const Recipe* GetDishByRecipeNumber(int number) const;

    int AllUnlockedRecipesCount() const;
    bool HasUnlockedRecipe(int number) const { return GetMasteryLevel(number) >= 0; }
    // -1: locked, 0: no medal yet, 1 to 4 and above: bronze, silver, gold, platinum.
    int GetMasteryLevelForRecipe(const Recipe* recipe) const {
        return recipe ? GetMasteryLevel(recipe->recipeNumber) : -1;
    }
    int GetMasteryLevelForRecipeByDishId(const std::string& dishId) const {
        return GetMasteryLevelForRecipe(GetRecipeForDishId(dishId));
    }
    bool HasRecentlyUnlockedRecipe(const Recipe* recipe) const;  // or raised, within nearly four weeks
    std::array<int, 4> GetAllMedals() const { return Model().GetAllMedals(); }

    static std::string MasteryLevelToMedallionImage(int level);  // empty without a medal
    std::string GetCurrentMedallionImage(const std::string& dishId) const;
    std::string GetNextMedallionImage(const std::string& dishId) const;

    // ---- What the player has yet to see ----
    bool IsRecipeNew(int number) const;
    int GetNumberOfNewRecipes() const { return Model().NumberOfNewRecipes(); }
    void SetRecipeAsSeen(int number);
    bool ShouldShowUnlockAnimation(const std::string& dishId) const;
    void ShowedUnlockAnimation(const std::string& dishId);
    bool DoesRecipeHaveUpdateMastery(const Recipe& recipe) const {
        return Model().DoesRecipeHaveUpdateMastery(recipe.recipeNumber);
    }
    std::vector<std::string> GetDishIdsForRecipesWithUpdates() const;
    void MarkAllRecipesForUpdatedMasteryShown();
    void AddRecipeViewTime(float seconds);

    // ---- Changes, which are saved at once ----
    void UnlockOrIncreaseMasteryLevelForRecipe(const Recipe& recipe);
    void SetMasteryForRecipe(const Recipe& recipe, int masteryLevel);

    // After every change of mastery.  The recipe challenge, the profile's medals and the mascot's memory listen from
    // the start-up on, so they have heard of it when the screens do.
    Event<const Recipe&, int> OnRecipeUnlocked;
    Event<> OnRecipeSeen;
    Event<> OnRecipesLoaded;  // those of the game, or those of the player from another save

    // ---- Of the features that win recipes ----
    int bookUnlockLevel = 1;
    // Of the recipe challenge: set up, but not launched.  Empty: none is running.
    std::function<Ref<AbstractPopupController>()> createChallengePopup;
    // Tells the player when the recipe is won by the dish of the day.  Empty: never.
    std::function<std::string(const Recipe&)> tellDayOfRecipe = [](auto&) { return std::string(); };
    Ref<RecipePdfConvertor> cards;  // prints them

private:
    RecipeModel& Model() const { return *player.Model<RecipeModel>(); }
    void SaveWhatWasSeen();
    int GetMasteryLevel(int number) const { return Model().GetMedalForRecipe(number); }
    const Recipe* FindDish(const std::string& dishId) const;

    Player& player;
    const GlobalRemoteSettingsProvider& settings;
    std::vector<Recipe> recipeList;
};
