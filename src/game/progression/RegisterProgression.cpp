/*
 * Registers the types of the progression features under fixed names, in one call. Views and popups
 * go into the `types` that is handed in; settings models and save models go through functions of
 * their own, which do not take it. The daily event, the piggy bank and the win streak have both
 * kinds of model here, the recipe challenge has neither.
 */
#include "RegisterProgression.h"

#include "game/progression/dailyevent/DailyEventHUD.h"
#include "game/progression/dailyevent/DailyEventPopup.h"
#include "game/progression/dailyevent/DailyEventProgressModel.h"
#include "game/progression/dailyevent/DailyEventSettingsModel.h"
#include "game/progression/piggybank/PiggyBankBreakPopup.h"
#include "game/progression/piggybank/PiggyBankDataModel.h"
#include "game/progression/piggybank/PiggyBankHUD.h"
#include "game/progression/piggybank/PiggyBankMetaInfo.h"
#include "game/progression/piggybank/PiggyBankPurchasePopup.h"
#include "game/progression/piggybank/PiggyBankSettingsModel.h"
#include "game/progression/recipechallenge/RecipeEventHUD.h"
#include "game/progression/recipechallenge/RecipeEventPopup.h"
#include "game/progression/recipechallenge/RecipeEventWinPopup.h"
#include "game/progression/winstreak/WinStreakBoostRewardContainer.h"
#include "game/progression/winstreak/WinStreakPopup.h"
#include "game/progression/winstreak/WinStreakProgressModel.h"
#include "game/progression/winstreak/WinStreakSettingsModel.h"
#include "game/progression/winstreak/WinStreakThermometer.h"
#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"

void RegisterProgression(Types& types) {
    // The name is written out and not derived from the class, so renaming a class leaves its name
    // here as it was. Nor does the compiler compare the two: in a copied line, both the type and
    // the text must be changed.
    types.Add<DailyEventDish>("Vantrel.Progression.DailyEventDish");
    types.Add<DailyEventHUD>("Vantrel.Progression.DailyEventHUD");
    types.Add<DailyEventInactivePopup>("Vantrel.Progression.DailyEventInactivePopup");
    types.Add<DailyEventPopup>("Vantrel.Progression.DailyEventPopup");
    types.Add<PiggyBankBreakPopup>("Vantrel.Progression.PiggyBankBreakPopup");
    types.Add<PiggyBankHUD>("Vantrel.Progression.PiggyBankHUD");
    types.Add<PiggyBankMetaInfo>("Vantrel.Progression.PiggyBankMetaInfo");
    types.Add<PiggyBankPurchasePopup>("Vantrel.Progression.PiggyBankPurchasePopup");
    types.Add<RecipeEventHUD>("Vantrel.Progression.RecipeEventHUD");
    types.Add<RecipeEventPopup>("Vantrel.Progression.RecipeEventPopup");
    types.Add<RecipeEventWinPopup>("Vantrel.Progression.RecipeEventWinPopup");
    types.Add<WinStreakBoostRewardContainer>("Vantrel.Progression.WinStreakBoostRewardContainer");
    types.Add<WinStreakBoostUI>("Vantrel.Progression.WinStreakBoostUI");
    types.Add<WinStreakButtonAddon>("Vantrel.Progression.WinStreakButtonAddon");
    types.Add<WinStreakPopup>("Vantrel.Progression.WinStreakPopup");
    types.Add<WinStreakThermometer>("Vantrel.Progression.WinStreakThermometer");

    // The names of the models lack the "Progression" part that those above have, so a line cannot
    // be moved between the groups by changing the function alone.
    AddSettingsModel<DailyEventSettingsModel>("Vantrel.DailyEventSettingsModel");
    AddSettingsModel<PiggyBankSettingsModel>("Vantrel.PiggyBankSettingsModel");
    AddSettingsModel<WinStreakSettingsModel>("Vantrel.WinStreakSettingsModel");
    // Save models take a number beside the name, which settings models do not.
    AddSaveModel<DailyEventProgressModel>("Vantrel.DailyEventProgressModel", 1);
    AddSaveModel<PiggyBankDataModel>("Vantrel.PiggyBankDataModel", 1);
    AddSaveModel<WinStreakProgressModel>("Vantrel.WinStreakProgressModel", 1);
}
