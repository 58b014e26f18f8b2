/*
 * Keeps the player's unlocked recipes as a list with one entry per number, found by a linear
 * search; a number without an entry is locked. Unlocking adds an entry, and a later change of
 * mastery updates it in place. Three marks on an entry live apart: new in the book, medal changed,
 * and animation due, each with its own way of being cleared. Merge brings two copies together by
 * recipe number.
 */
#include "RecipeModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"

// Must agree with RecipeController::InitialDishNumber, which is also 3.
static constexpr int starterRecipeNumber = 3;  // every player is given it, without a ceremony
// 27 days, 21 hours and 20 minutes.
static constexpr int recentUnlockSeconds = 2'409'600;

void UnlockedRecipe::Describe(Fields& fields) {
    // The quoted names are separate from the members, so a member can be renamed while its field
    // name stays.
    fields("m_recipeNumber", recipeNumber);
    fields("m_isNew", isNew);
    fields("m_masteryLevel", masteryLevel);
    fields("m_lastUnlocked", lastUnlocked);
    fields("m_hasUpdatedMastery", hasUpdatedMastery);
    fields("m_wasJustUnlocked", wasJustUnlocked);
}

// Takes the list as auto& so that a const model gets a pointer to const. The pointer is null for a
// locked recipe and goes stale once the list grows.
static auto* FindUnlockedRecipe(auto& recipes, int recipeNumber) {
    auto found = std::ranges::find(recipes, recipeNumber, &UnlockedRecipe::recipeNumber);
    return found == recipes.end() ? nullptr : &*found;
}

bool RecipeModel::UnlockRecipeAtMastery(int recipeNumber, int masteryLevel) {
    if (UnlockedRecipe* recipe = FindUnlockedRecipe(UnlockedRecipeNumbers, recipeNumber)) {
        // Sets the level as given, without comparing it to the old one. isNew and wasJustUnlocked
        // stay as they are, so a raised medal does not make the recipe new again.
        recipe->masteryLevel = masteryLevel;
        recipe->lastUnlocked = TimeUtils::GetUtcNow();
        recipe->hasUpdatedMastery = true;
        return false;
    }
    // The starter recipe is new in the book like others, but gets neither the animation nor the
    // mark of a changed medal.
    const bool isCelebrated = recipeNumber != starterRecipeNumber;
    UnlockedRecipeNumbers.push_back({.recipeNumber = recipeNumber,
                                     .isNew = true,
                                     .masteryLevel = masteryLevel,
                                     .lastUnlocked = TimeUtils::GetUtcNow(),
                                     .hasUpdatedMastery = isCelebrated,
                                     .wasJustUnlocked = isCelebrated});
    return true;
}

int RecipeModel::NumberOfNewRecipes() const {
    return int(std::ranges::count_if(UnlockedRecipeNumbers, &UnlockedRecipe::isNew));
}

bool RecipeModel::HasRecentlyUnlockedRecipe(int recipeNumber) const {
    auto* recipe = FindUnlockedRecipe(UnlockedRecipeNumbers, recipeNumber);
    // The limit is included: an unlock exactly 2409600 seconds ago is still recent.
    return recipe && recipe->lastUnlocked >= TimeUtils::GetUtcNow() - recentUnlockSeconds;
}

int RecipeModel::GetMedalForRecipe(int recipeNumber) const {
    auto* recipe = FindUnlockedRecipe(UnlockedRecipeNumbers, recipeNumber);
    return recipe ? recipe->masteryLevel : -1;
}

std::array<int, 4> RecipeModel::GetAllMedals() const {
    std::array<int, 4> counts = {};
    // A recipe counts for its medal and for those below it: levels 1, 3 and 5 give 3, 2, 2, 1.
    // Level 0 adds nothing.
    for (const UnlockedRecipe& recipe : UnlockedRecipeNumbers)
        for (int medal = 0; medal < std::ssize(counts); ++medal) counts[medal] += recipe.masteryLevel > medal;
    return counts;
}

std::vector<std::string>
RecipeModel::GetDishIdsForRecipesWithUpdates(const std::function<std::string(int)>& dishIdOf) const {
    std::vector<std::string> dishIds;
    for (const UnlockedRecipe& recipe : UnlockedRecipeNumbers)
        if (recipe.hasUpdatedMastery) dishIds.push_back(dishIdOf(recipe.recipeNumber));
    return dishIds;
}

bool RecipeModel::DoesRecipeHaveUpdateMastery(int recipeNumber) const {
    auto* recipe = FindUnlockedRecipe(UnlockedRecipeNumbers, recipeNumber);
    return recipe && recipe->hasUpdatedMastery;
}

void RecipeModel::MarkAllRecipesForUpdatedMasteryShown() {
    // Also calls off animations still due; isNew is left alone.
    for (UnlockedRecipe& recipe : UnlockedRecipeNumbers) recipe.hasUpdatedMastery = recipe.wasJustUnlocked = false;
}

bool RecipeModel::ShouldShowUnlockAnimation(int recipeNumber) const {
    auto* recipe = FindUnlockedRecipe(UnlockedRecipeNumbers, recipeNumber);
    return recipe && recipe->wasJustUnlocked;
}

void RecipeModel::ShowedUnlockAnimation(int recipeNumber) {
    if (auto* recipe = FindUnlockedRecipe(UnlockedRecipeNumbers, recipeNumber)) recipe->wasJustUnlocked = false;
}

void RecipeModel::Describe(Fields& fields) {
    fields("m_unlockedRecipeNumbers", UnlockedRecipeNumbers);
    DescribeVersion(fields);
    fields("TotalTimeSpentViewingRecipes", TotalTimeSpentViewingRecipes);
}

MergeResult RecipeModel::Merge(const RecipeModel& other) {
    // The entry with the higher medal is taken whole, with its time and marks; on a tie ours
    // stays. Ours 3 at 3 and 5 at 1, merged with theirs 5 at 2 and 8 at 0, give 3 at 3, 5 at 2 and
    // 8 at 0.
    for (UnlockedRecipe& recipe : UnlockedRecipeNumbers)
        if (auto* theirs = FindUnlockedRecipe(other.UnlockedRecipeNumbers, recipe.recipeNumber);
            theirs && theirs->masteryLevel > recipe.masteryLevel)
            recipe = *theirs;
    AppendMissing(UnlockedRecipeNumbers, other.UnlockedRecipeNumbers, &UnlockedRecipe::recipeNumber);
    // Not the sum, which would count time known to both copies twice.
    TakeLarger(TotalTimeSpentViewingRecipes, other.TotalTimeSpentViewingRecipes);
    return MergeResult::WithMerge();
}
