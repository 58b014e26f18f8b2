#pragma once
#include "game/kitchen/recipes/PurchaseHistoricRecipeController.h"
#include "game/kitchen/recipes/RecipesDependencyLoader.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/progression/EventController.h"
#include "game/save/models/events/RecipeEventProgressModel.h"

class PlayerInventory;

struct StarsToCollectAtLevel {
    int level = 0, total = 0;
    void Describe(Fields& fields) {
        fields("level", level);
        fields("total", total);
    }
};
struct StarsToCollectForMasteryLevel {
    int BelowUpgradeLevel = 0, AboveUpgradeLevel = 0;
    void Describe(Fields& fields) {
        fields("BelowUpgradeLevel", BelowUpgradeLevel);
        fields("AboveUpgradeLevel", AboveUpgradeLevel);
    }
};

struct RecipeEventConfig {  // data/EventConfigs/RecipeEventConfig.json
    int unlockLevel = 0, recipeBookUnlock = 0;
    int starsPerAd = 0;
    std::vector<StarsToCollectAtLevel> starsToCollectAtLevel;                   // for a recipe; by level
    std::vector<StarsToCollectForMasteryLevel> starsToCollectForMasteryLevels;  // for each further medal
    int masteryLevelUpgradeLevel = 0;
    void Describe(Fields& fields);
};

// The recipe challenge: stars of levels and of adverts cook the dish that the kitchen serves.  A full dish wins its
// recipe, or the recipe's next medal, for which it then needs more stars.  A dish whose time is over can be bought.
class RecipeEventController : public EventController {
public:
    struct Neighbours {
        RecipeController& recipes;
        const FeaturedDishController& featured;
        const PurchaseHistoricRecipeController& pastRecipes;
        PlayerInventory& inventory;
        RecipesDependencyLoader& dishes;  // their pictures
    };
    RecipeEventController(const Surroundings& game, RecipeEventConfig config, const Neighbours& neighbours);

    bool IsActive() const override { return isForced || HasReachedLevel(config.unlockLevel); }
    void ForceActive() { isForced = true; }  // for testers
    int UnlockLevel() const { return config.unlockLevel; }
    int StarsPerAd() const { return config.starsPerAd; }
    void OpenContentGate(std::function<void()> onPassed) {
        neighbours.dishes.OpenContentGate("RecipeEventHUD", std::move(onPassed), [] {});
    }

    // ---- Which dish ----
    const std::string& GetLastDishId() const { return Progress().LastDishIdStamped(); }
    std::string DishToCook() const;  // the one that the player knows of; when it is won, the one that is served now
    bool IsServedNow(const std::string& dishId) const {
        return dishId == neighbours.featured.CurrentlyShownFeaturedDishId();
    }
    bool HasDishChanged() const;  // and the player has not been told
    void MarkDishAsSeen();        // the one that is served now; if it has changed, it begins without stars

    // ---- Stars.  They are saved with the level, or at once if they were earned by an advert ----
    int GetStarsForDish(const std::string& dishId) const;
    int GetStarsMaxCountForDish(const std::string& dishId) const;  // that it needs
    bool IsWon(const std::string& dishId) const;                   // in these weeks: it takes no more stars
    bool IsReady(const std::string& dishId) const;                 // all stars are there, and it is to be won
    void GiveStars(const std::string& dishId, int stars);
    int GiveAdStars(const std::string& dishId);  // also more than it needs; returns how many it has then

    // ---- The recipe ----
    std::string PrizeFor(const Recipe& recipe) const;  // the picture of the medal, or of the recipe itself
    void WinRecipe(const Recipe& recipe);
    int GetCoinsCostForPastDish(const Recipe& recipe) const;  // less for a dish that was nearly done
    bool BuyRecipe(const Recipe& recipe);                     // false: there are not enough coins

private:
    RecipeEventProgressModel& Progress() const { return *game.player.Model<RecipeEventProgressModel>(); }
    RecipeEventProgress* Find(const std::string& dishId) const;
    RecipeEventProgress& FindOrAdd(const std::string& dishId);
    int StarsNeededAtMastery(int masteryLevel) const;
    void ConvertStamps();
    void Restart(const Recipe& recipe, int masteryLevel);

    const RecipeEventConfig config;
    const Neighbours neighbours;
    bool isForced = false;
};
