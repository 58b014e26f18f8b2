/*
 * Picks those of the current season's options that the kitchen still has locked, and hands them
 * over in one call once the player has reached the unlock level.
 */
#include "SeasonalCustomizationOptionsFlow.h"

#include "game/menu/HomeServices.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/save/Player.h"

Routine SeasonalCustomizationOptionsFlow::Run() {
    Ref<ISeasonalKitchen> kitchen = home.seasonalKitchen;
    const Season* season = seasons.GetCurrentSeason();
    if (!kitchen || !season || player.ReachedLevel() < kitchen->SeasonalOptionsUnlockLevel()) co_return;
    std::vector<std::string> newOptions = season->seasonCustomizationOptions;
    // This filters a copy; the season's own list stays whole.
    std::erase_if(newOptions, [&](const std::string& option) { return !kitchen->IsLocked(option); });
    if (!newOptions.empty()) co_await kitchen->GiveSeasonalOptions(std::move(newOptions));
}
