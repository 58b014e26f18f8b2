/*
 * Registers the hamper popups, their parts, and the related settings and save models under fixed
 * names. The names are written out and not derived from the classes, so renaming a class leaves
 * its key as it was, while changing a string changes the key under which the type is registered.
 */
#include "RegisterHampers.h"

#include "KitchenCustomisationRewardHamperPopup.h"
#include "LevelRewardHamperPopup.h"
#include "LevelRewardPopup.h"
#include "PlayerLevelHamperPopup.h"
#include "VIPRewardHamperPopup.h"
#include "game/economy/rewards/LevelRewardSettingsModel.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/economy/rewards/RewardPoolSettingsModel.h"
#include "game/economy/rewards/XPProgressBar.h"
#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"

void RegisterHampers(Types& types) {
    types.Add<Hamper>("Vantrel.Economy.Hamper");
    types.Add<KitchenCustomisationRewardHamperPopup>("Vantrel.Economy.KitchenCustomisationRewardHamperPopup");
    types.Add<LevelRewardHamperPopup>("Vantrel.Economy.LevelRewardHamperPopup");
    types.Add<LevelRewardPopup>("Vantrel.Economy.LevelRewardPopup");
    types.Add<PlayerLevelHamperPopup>("Vantrel.Economy.PlayerLevelHamperPopup");
    types.Add<PlayerLevelLabel>("Vantrel.Economy.PlayerLevelLabel");
    types.Add<RewardConfig>("Vantrel.Economy.RewardConfig");
    types.Add<VIPRewardHamperPopup>("Vantrel.Economy.VIPRewardHamperPopup");
    types.Add<XPProgressBar>("Vantrel.Economy.XPProgressBar");

    // These hold the data behind the hampers and are no components: two models of settings, one of
    // the save.
    AddSettingsModel<LevelRewardSettingsModel>("Vantrel.LevelRewardSettingsModel");
    AddSettingsModel<RewardPoolSettingsModel>("Vantrel.RewardPoolSettingsModel");
    AddSaveModel<RewardDepotModel>("Vantrel.RewardDepotModel", 1);
}
