#include "SeasonalCustomizationOptionsFlow.h"

#include "game/menu/HomeServices.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/save/Player.h"

Routine SeasonalCustomizationOptionsFlow::Run() {
    Ref<ISeasonalKitchen> kitchen = home.seasonalKitchen;
    const Season* season = seasons.GetCurrentSeason();
    if (!kitchen || !season || player.ReachedLevel() < kitchen->SeasonalOptionsUnlockLevel()) co_return;
    bool hasNewOptions = false;
    for (const std::string& option : season->seasonCustomizationOptions)
        hasNewOptions |= kitchen->TryUnlockOption(option);
    if (hasNewOptions && !home.IsFurnishing()) co_await kitchen->AnnounceNewSeasonalOptions();
}
