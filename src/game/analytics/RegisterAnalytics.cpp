/*
 * Makes the two analytics settings models known to the settings system, each under a fixed text
 * name.
 */
#include "RegisterAnalytics.h"

#include "AnalyticsSettingsModel.h"
#include "SaveDataOnQuitSettingsModel.h"
#include "game/settings/SettingsModels.h"

void RegisterAnalytics() {
    AddSettingsModel<AnalyticsSettingsModel>("Vantrel.AnalyticsSettingsModel");
    AddSettingsModel<SaveDataOnQuitSettingsModel>("Vantrel.SaveDataOnQuitSettingsModel");
}
