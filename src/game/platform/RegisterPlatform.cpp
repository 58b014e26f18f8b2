/*
 * Registers the platform's popups, rows and tabs with the given Types, and its settings models
 * through AddSettingsModel. Each class is paired with a string name. The function holds no state
 * of its own and makes no decisions.
 */
#include "RegisterPlatform.h"

#include "game/platform/links/DeeplinkingServiceSettingsModel.h"
#include "game/platform/links/GenericDeeplinkLandingPopup.h"
#include "game/platform/notifications/LocalNotificationServiceSettingsModel.h"
#include "game/platform/notifications/LocalNotificationsSettingsModel.h"
#include "game/platform/notifications/NotificationsInfoPopup.h"
#include "game/platform/promotions/ClientCrossPromoSettingsModel.h"
#include "game/platform/promotions/CrossPromoPopup.h"
#include "game/platform/promotions/CrossPromoPopupPage.h"
#include "game/platform/promotions/CrossPromoSettingsDataModel.h"
#include "game/platform/promotions/MoreGamesTab.h"
#include "game/platform/support/HelpPopup.h"
#include "game/platform/support/SupportConversationPopup.h"
#include "game/platform/support/ZendeskSettingsModel.h"
#include "game/settings/SettingsModels.h"

void RegisterPlatform(Types& types) {
    // The string is independent of the C++ name: renaming a class leaves its registered name
    // alone, while editing the string changes the name under which it is registered.
    // CrossPromoBanner and HelpRow have no include named after them.
    types.Add<CrossPromoBanner>("Vantrel.Platform.CrossPromoBanner");
    types.Add<CrossPromoPopup>("Vantrel.Platform.CrossPromoPopup");
    types.Add<CrossPromoPopupPage>("Vantrel.Platform.CrossPromoPopupPage");
    types.Add<GenericDeeplinkLandingPopup>("Vantrel.Platform.GenericDeeplinkLandingPopup");
    types.Add<HelpPopup>("Vantrel.Platform.HelpPopup");
    types.Add<HelpRow>("Vantrel.Platform.HelpRow");
    types.Add<MoreGamesTab>("Vantrel.Platform.MoreGamesTab");
    types.Add<NotificationsInfoPopup>("Vantrel.Platform.NotificationsInfoPopup");
    types.Add<SupportConversationPopup>("Vantrel.Platform.SupportConversationPopup");

    // These calls do not take types, so the function's effect goes beyond its argument. Their
    // names also lack the Platform part used above.
    AddSettingsModel<ClientCrossPromoSettingsModel>("Vantrel.ClientCrossPromoSettingsModel");
    AddSettingsModel<CrossPromoSettingsDataModel>("Vantrel.CrossPromoSettingsDataModel");
    // DeepLinkingService requests this model by its C++ type to learn which handler belongs to
    // which id.
    AddSettingsModel<DeeplinkingServiceSettingsModel>("Vantrel.DeeplinkingServiceSettingsModel");
    AddSettingsModel<LocalNotificationServiceSettingsModel>("Vantrel.LocalNotificationServiceSettingsModel");
    AddSettingsModel<LocalNotificationsSettingsModel>("Vantrel.LocalNotificationsSettingsModel");
    AddSettingsModel<ZendeskSettingsModel>("Vantrel.ZendeskSettingsModel");
}
