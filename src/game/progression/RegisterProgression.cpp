#include "RegisterProgression.h"

#include "game/progression/dailyevent/DailyEventHUD.h"
#include "game/progression/dailyevent/DailyEventPopup.h"
#include "game/progression/piggybank/PiggyBankHUD.h"
#include "game/progression/piggybank/PiggyBankMetaInfo.h"
#include "game/progression/recipechallenge/RecipeEventHUD.h"
#include "game/progression/recipechallenge/RecipeEventPopup.h"
#include "game/progression/recipechallenge/RecipeEventWinPopup.h"
#include "game/progression/winstreak/WinStreakPopup.h"
#include "game/progression/winstreak/WinStreakThermometer.h"

void RegisterProgression(Types& types) {
    types.Add<DailyEventDish>("Vantrel.Progression.DailyEventDish");
    types.Add<DailyEventHUD>("Vantrel.Progression.DailyEventHUD");
    types.Add<DailyEventInactivePopup>("Vantrel.Progression.DailyEventInactivePopup");
    types.Add<DailyEventPopup>("Vantrel.Progression.DailyEventPopup");
    types.Add<PiggyBankHUD>("Vantrel.Progression.PiggyBankHUD");
    types.Add<PiggyBankMetaInfo>("Vantrel.Progression.PiggyBankMetaInfo");
    types.Add<RecipeEventHUD>("Vantrel.Progression.RecipeEventHUD");
    types.Add<RecipeEventPopup>("Vantrel.Progression.RecipeEventPopup");
    types.Add<RecipeEventWinPopup>("Vantrel.Progression.RecipeEventWinPopup");
    types.Add<WinStreakBoostUI>("Vantrel.Progression.WinStreakBoostUI");
    types.Add<WinStreakButtonAddon>("Vantrel.Progression.WinStreakButtonAddon");
    types.Add<WinStreakPopup>("Vantrel.Progression.WinStreakPopup");
    types.Add<WinStreakThermometer>("Vantrel.Progression.WinStreakThermometer");
}
