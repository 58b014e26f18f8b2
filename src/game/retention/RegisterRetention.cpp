/*
 * Registers the components and settings models of the retention features under fixed names. The
 * components go into the table that the caller passes, while the settings models go through
 * AddSettingsModel, which is not given that table.
 */
#include "RegisterRetention.h"

#include "game/retention/hardlevels/RewardMultiplierSettingsModel.h"
#include "game/retention/hardlevels/RewardMultiplierTagView.h"
#include "game/retention/minigames/MiniGamesSettingsModel.h"
#include "game/retention/minigames/TimeAttackCompletePopup.h"
#include "game/retention/playon/HotStreakContent.h"
#include "game/retention/playon/PlayOnMessagePopup.h"
#include "game/retention/playon/PlayOnMessageSettingsModel.h"
#include "game/retention/welcomeback/WelcomeBackGiftPopup.h"
#include "game/retention/welcomeback/WelcomeBackGiftSettingsModel.h"
#include "game/settings/SettingsModels.h"

void RegisterRetention(Types& types) {
    // The names are written out and not derived from the classes, so renaming a class leaves its
    // registered name as it was. A new component needs its own line here.
    types.Add<HotStreakContent>("Vantrel.Retention.HotStreakContent");
    types.Add<PlayOnMessagePopup>("Vantrel.Retention.PlayOnMessagePopup");
    types.Add<RewardMultiplierTagView>("Vantrel.Retention.RewardMultiplierTagView");
    types.Add<TimeAttackCompletePopup>("Vantrel.Retention.TimeAttackCompletePopup");
    types.Add<WelcomeBackGiftPopup>("Vantrel.Retention.WelcomeBackGiftPopup");

    // These names have no "Retention" part, unlike those above.
    AddSettingsModel<MiniGamesSettingsModel>("Vantrel.MiniGamesSettingsModel");
    AddSettingsModel<PlayOnMessageSettingsModel>("Vantrel.PlayOnMessageSettingsModel");
    AddSettingsModel<RewardMultiplierSettingsModel>("Vantrel.RewardMultiplierSettingsModel");
    AddSettingsModel<WelcomeBackGiftSettingsModel>("Vantrel.WelcomeBackGiftSettingsModel");
}
