/*
 * Counts the stars collected towards the recipe of a dish, decides how many it takes, and sells
 * past recipes for coins. Progress is kept in one entry for each dish, added when stars are first
 * given, and the entry holds on to its goal. Winning a recipe goes through the recipe controller,
 * whose unlock event comes back to Restart, which empties the stars and sets the next goal. Stamps
 * from older saves are turned into stars when the recipes have loaded.
 */
#include "RecipeEventController.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/PlayerInventory.h"

void RecipeEventConfig::Describe(Fields& fields) {
    fields("unlockLevel", unlockLevel);
    fields("recipeBookUnlock", recipeBookUnlock);
    fields("starsPerAd", starsPerAd);
    fields("starsToCollectAtLevel", starsToCollectAtLevel);
    fields("starsToCollectForMasteryLevels", starsToCollectForMasteryLevels);
    fields("masteryLevelUpgradeLevel", masteryLevelUpgradeLevel);
}

RecipeEventController::RecipeEventController(const Surroundings& game, RecipeEventConfig config,
                                             const Neighbours& neighbours)
    : EventController(game),
      config(std::move(config)),
      neighbours(neighbours) {
    neighbours.recipes.OnRecipeUnlocked.Add(this, &RecipeEventController::Restart);
    neighbours.recipes.OnRecipesLoaded.Add(this, &RecipeEventController::ConvertStamps);
}

// ---- Which dish ----

std::string RecipeEventController::DishToCook() const {
    // The player stays with the last dish until its recipe is won, even if another is featured by
    // then.
    const std::string& last = GetLastDishId();
    return last.empty() || IsWon(last) ? neighbours.featured.CurrentlyShownFeaturedDishId() : last;
}

bool RecipeEventController::HasDishChanged() const {
    const std::string& served = neighbours.featured.CurrentlyShownFeaturedDishId();
    return !served.empty() && served != GetLastDishId();
}

void RecipeEventController::MarkDishAsSeen() {
    if (!HasDishChanged()) return;
    const std::string served = neighbours.featured.CurrentlyShownFeaturedDishId();
    if (RecipeEventProgress* before = Find(served)) before->StarsCount = 0;  // from another time
    // The last dish has to move to the previous one before it is overwritten, or both would name
    // the served dish.
    Progress().SetPreviousDishIdStamped(GetLastDishId());
    Progress().SetLastDishIdStamped(served);
    game.player.RequestWriteProgressSaveDataToExternal("Recipe Event", {.forceOfflineSave = true});
}

// ---- Stars ----

RecipeEventProgress* RecipeEventController::Find(const std::string& dishId) const {
    // The result points into the saved entries, so don't hold it across a call of FindOrAdd, which
    // may append one.
    auto& dishes = Progress().RecipeEventProgressData;
    auto found = std::ranges::find(dishes, dishId, &RecipeEventProgress::DishId);
    return found == dishes.end() ? nullptr : &*found;
}

RecipeEventProgress& RecipeEventController::FindOrAdd(const std::string& dishId) {
    const int needed = GetStarsMaxCountForDish(dishId);
    RecipeEventProgress* dish = Find(dishId);
    if (!dish) dish = &Progress().RecipeEventProgressData.emplace_back(RecipeEventProgress{.DishId = dishId});
    dish->NeededStarsToComplete = needed;
    return *dish;
}

int RecipeEventController::GetStarsForDish(const std::string& dishId) const {
    const RecipeEventProgress* dish = Find(dishId);
    return dish ? dish->StarsCount : 0;
}

int RecipeEventController::GetStarsMaxCountForDish(const std::string& dishId) const {
    const RecipeEventProgress* dish = Find(dishId);
    // A goal that was set stays: a player who passes the upgrade level halfway through a dish
    // doesn't find it changed. A missing entry, or one with a goal of zero, gets its goal from the
    // current mastery and level.
    if (dish && dish->NeededStarsToComplete > 0) return dish->NeededStarsToComplete;
    return StarsNeededAtMastery(neighbours.recipes.GetMasteryLevelForRecipeByDishId(dishId));
}

int RecipeEventController::StarsNeededAtMastery(int masteryLevel) const {
    int needed = 1;
    if (const auto& rows = config.starsToCollectForMasteryLevels; masteryLevel >= 0 && !rows.empty()) {
        // Mastery beyond the table uses its last row: with three rows, level 5 takes index 2. A
        // negative level, or an empty table, goes by the player's level below.
        const auto& row = rows[std::min(std::size_t(masteryLevel), rows.size() - 1)];  // that of the next medal
        needed = HasReachedLevel(config.masteryLevelUpgradeLevel) ? row.AboveUpgradeLevel : row.BelowUpgradeLevel;
    } else {
        const bool isFirstRecipe = neighbours.recipes.AllUnlockedRecipesCount() == 0;
        // The first row holds whatever its level, and each later one that is reached replaces it,
        // so the rows must be sorted by level. With levels 1, 10 and 20 and totals 3, 5 and 8, a
        // player at level 12 needs 5 stars, but only 3 while no recipe is unlocked.
        for (const StarsToCollectAtLevel& row : config.starsToCollectAtLevel)
            if (&row == &config.starsToCollectAtLevel[0] || (!isFirstRecipe && HasReachedLevel(row.level)))
                needed = row.total;
    }
    // A goal is at least one star; GetCoinsCostForPastDish divides by it.
    return std::max(needed, 1);
}

bool RecipeEventController::IsWon(const std::string& dishId) const {
    return neighbours.recipes.HasRecentlyUnlockedRecipe(neighbours.recipes.GetRecipeForDishId(dishId));
}

bool RecipeEventController::IsReady(const std::string& dishId) const {
    return neighbours.recipes.GetRecipeForDishId(dishId) && !IsWon(dishId)
           && GetStarsForDish(dishId) >= GetStarsMaxCountForDish(dishId);
}

static std::int64_t Today() {
    return TimeUtils::GetPreviousUtcMidnight(TimeUtils::GetLocalOffsetToUtc(/*capToDayDifference=*/true));
}

void RecipeEventController::GiveStars(const std::string& dishId, int stars) {
    if (!IsActive() || IsWon(dishId)) return;
    RecipeEventProgress& dish = FindOrAdd(dishId);
    if (dish.StarsCount < dish.NeededStarsToComplete) {
        // Stars beyond the goal are dropped: 4 of 5 and 3 more make 5.
        dish.StarsCount = std::min(dish.StarsCount + stars, dish.NeededStarsToComplete);
        dish.LastClaimed = Today();
        Progress().MarkUpdated();
    }
    // This also happens for a dish that was full already, so DishToCook stays with it.
    Progress().SetLastDishIdStamped(dishId);
}

int RecipeEventController::GiveAdStars(const std::string& dishId) {
    if (!IsActive()) return 0;
    RecipeEventProgress& dish = FindOrAdd(dishId);
    if (dish.StarsCount < dish.NeededStarsToComplete) {
        dish.StarsCount += config.starsPerAd;
        dish.LastAdClaimed = Today();
        Progress().MarkUpdated();
    }
    Progress().SetLastDishIdStamped(dishId);
    // GiveStars merely marks the progress as updated; here the save is requested at once, so that
    // the reward for an ad isn't left waiting for a later one.
    game.player.RequestWriteProgressSaveDataToExternal("Recipe Event Ad Watched",
                                                       {.immediate = true, .forceOfflineSave = true});
    return dish.StarsCount;
}

// Older versions collected ten stamps for a dish.
void RecipeEventController::ConvertStamps() {
    // The exchange clears the stamps, so loading the recipes again converts nothing twice. Seven
    // stamps for a dish of 5 stars give 7 * 5 / 10 = 3, rounded down; a dish that has more stars
    // already keeps them.
    for (RecipeEventProgress& dish : Progress().RecipeEventProgressData)
        if (const int stamps = std::clamp(std::exchange(dish.StampCount, 0), 0, 10); stamps > 0)
            dish.StarsCount = std::max(dish.StarsCount, stamps * GetStarsMaxCountForDish(dish.DishId) / 10);
}

// ---- The recipe ----

std::string RecipeEventController::PrizeFor(const Recipe& recipe) const {
    if (recipe.recipeNumber == RecipeController::InitialDishNumber
        && !neighbours.recipes.HasUnlockedRecipe(recipe.recipeNumber))
        return RecipeController::MasteryLevelToMedallionImage(3);
    const std::string medal = neighbours.recipes.GetNextMedallionImage(recipe.dishID);
    return medal.empty() ? "recipe-card" : medal;
}

void RecipeEventController::WinRecipe(const Recipe& recipe) {
    neighbours.recipes.UnlockOrIncreaseMasteryLevelForRecipe(recipe);
}

// The save that holds the new medal also holds this.
void RecipeEventController::Restart(const Recipe& recipe, int masteryLevel) {
    RecipeEventProgress* dish = Find(recipe.dishID);
    // A dish without an entry has no stars to clear, and its goal is worked out when it is asked
    // for.
    if (!dish) return;
    dish->StarsCount = 0;
    // The goal is computed directly, as GetStarsMaxCountForDish would return the old one that is
    // still stored.
    dish->NeededStarsToComplete = StarsNeededAtMastery(masteryLevel);
    Progress().MarkUpdated();
}

int RecipeEventController::GetCoinsCostForPastDish(const Recipe& recipe) const {
    const PurchasableRecipe* details = neighbours.pastRecipes.GetPurchaseDetailsForRecipe(recipe);
    if (details && details->recipeCoinCostOverride > 0) return details->recipeCoinCostOverride;
    // Multiplying first keeps the integer division useful: 3 of 5 stars are 12 / 5 = 2 quarters,
    // so the price is 200. Three quarters is the most that counts, so even a complete dish costs
    // 100.
    const int quarters = 4 * GetStarsForDish(recipe.dishID) / GetStarsMaxCountForDish(recipe.dishID);
    return 400 - 100 * std::clamp(quarters, 0, 3);
}

// The receipt names the medal: whoever is cut off between payment and medal gets it without paying again.
bool RecipeEventController::BuyRecipe(const Recipe& recipe) {
    // The medal is one above the present mastery level. A second try after a cut-off builds the
    // same receipt, while the medal after it gets its own: recipe 12 at level 1 gives
    // "recipe:12:2".
    const int medal = neighbours.recipes.GetMasteryLevelForRecipe(&recipe) + 1;
    const std::string receipt = fmt::format("recipe:{}:{}", recipe.recipeNumber, medal);
    // Payment comes first, so if it is refused nothing is unlocked and the stars stay.
    if (!neighbours.inventory.TryPayOnce({"Coin", GetCoinsCostForPastDish(recipe)}, receipt)) return false;
    WinRecipe(recipe);
    return true;
}
