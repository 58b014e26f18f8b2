#pragma once
#include "game/save/BaseSaveDataModel.h"

struct UnlockedRecipe {
    int recipeNumber = 0;
    bool isNew = false;  // not yet seen in the book
    int masteryLevel = 0;
    std::int64_t lastUnlocked = 0;   // or raised
    bool hasUpdatedMastery = false;  // and the player has not been shown it
    bool wasJustUnlocked = false;    // its animation is due

    void SetStatus(bool isStillNew) { isNew = isStillNew; }
    void Describe(Fields& fields);
};

// The player's recipe book, by recipe number.  A merge keeps the recipes of both copies, each with
// its higher medal.
struct RecipeModel : SaveDataModel<RecipeModel> {
    std::vector<UnlockedRecipe> UnlockedRecipeNumbers;  // in the order of unlocking
    float TotalTimeSpentViewingRecipes = 0;             // in seconds

    bool UnlockRecipeAtMastery(int recipeNumber, int masteryLevel);  // true: it was locked until now

    int NumberOfNewRecipes() const;
    bool HasRecentlyUnlockedRecipe(int recipeNumber) const;  // or raised, within nearly four weeks
    int GetMedalForRecipe(int recipeNumber) const;           // -1: it is locked
    std::array<int, 4> GetAllMedals() const;  // the numbers of recipes with at least bronze, silver, gold and platinum

    std::vector<std::string> GetDishIdsForRecipesWithUpdates(const std::function<std::string(int)>& dishIdOf) const;
    bool DoesRecipeHaveUpdateMastery(int recipeNumber) const;
    void MarkAllRecipesForUpdatedMasteryShown();
    bool ShouldShowUnlockAnimation(int recipeNumber) const;
    void ShowedUnlockAnimation(int recipeNumber);

    void Describe(Fields& fields) override;
    MergeResult Merge(const RecipeModel& other);
    void Reset() override { UnlockedRecipeNumbers.clear(); }
};
