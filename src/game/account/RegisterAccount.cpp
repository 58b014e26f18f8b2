/*
 * Ties the classes of the account feature to the string names by which they are registered. The
 * first block hands popups, views and other components to `types`, sorted by name; the two models
 * at the end go through functions of their own. The strings are independent of the C++ names, so
 * renaming a class leaves its registered name as it was.
 */
#include "RegisterAccount.h"

#include "game/account/age/AgeGatePopupView.h"
#include "game/account/age/PlayerAgeGateModel.h"
#include "game/account/consent/ConsentPopups.h"
#include "game/account/consent/TailoredAdPermissionPopup.h"
#include "game/account/consent/TermsOfServicePopup.h"
#include "game/account/leaving/ConfirmDeleteDataPopup.h"
#include "game/account/settings/FacebookLinkPopup.h"
#include "game/account/settings/FacebookLinkSettingsModel.h"
#include "game/account/settings/MetaSettingsPopupView.h"
#include "game/account/settings/PrivacyPopup.h"
#include "game/account/signin/SaveConflictPopups.h"
#include "game/account/signin/SignInPanel.h"
#include "game/account/signin/SignInPopups.h"
#include "game/account/signin/TestSignInSheet.h"
#include "game/account/web/AwaitingConnectionPopup.h"
#include "game/account/web/NoConnectionPopup.h"
#include "game/account/web/WebAddressPopup.h"
#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"

void RegisterAccount(Types& types) {
    // The name is separate from the path in k_popupPath, by which ConsentFlow loads this popup.
    types.Add<AgeGatePopupView>("Vantrel.Account.AgeGatePopupView");
    types.Add<AwaitingConnectionPopup>("Vantrel.Account.AwaitingConnectionPopup");
    types.Add<ConfirmDeleteDataPopup>("Vantrel.Account.ConfirmDeleteDataPopup");
    types.Add<ConsentNoticePopup>("Vantrel.Account.ConsentNoticePopup");
    types.Add<ConsentPreferencesPopup>("Vantrel.Account.ConsentPreferencesPopup");
    // No popup of its own: ConsentPreferencesPopup creates one such row for each partner from its
    // template.
    types.Add<ConsentVendorRow>("Vantrel.Account.ConsentVendorRow");
    types.Add<DeletePlayerDataSceneController>("Vantrel.Account.DeletePlayerDataSceneController");
    types.Add<FacebookLinkPopup>("Vantrel.Account.FacebookLinkPopup");
    types.Add<MetaSettingsPopupView>("Vantrel.Account.MetaSettingsPopupView");
    types.Add<NoConnectionPopup>("Vantrel.Account.NoConnectionPopup");
    types.Add<PrivacyPopup>("Vantrel.Account.PrivacyPopup");
    types.Add<SaveGameSummaryDataDisplay>("Vantrel.Account.SaveGameSummaryDataDisplay");
    types.Add<SignInAlternateConfirmPopup>("Vantrel.Account.SignInAlternateConfirmPopup");
    types.Add<SignInAlternateSavePopup>("Vantrel.Account.SignInAlternateSavePopup");
    types.Add<SignInOptionsPopup>("Vantrel.Account.SignInOptionsPopup");
    types.Add<SignInPanel>("Vantrel.Account.SignInPanel");
    types.Add<SignInPopup>("Vantrel.Account.SignInPopup");
    types.Add<TailoredAdPermissionPopup>("Vantrel.Account.TailoredAdPermissionPopup");
    types.Add<TermsOfServicePopup>("Vantrel.Account.TermsOfServicePopup");
    types.Add<TestSignInSheet>("Vantrel.Account.TestSignInSheet");
    types.Add<WebAddressPopup>("Vantrel.Account.WebAddressPopup");

    // The models don't go into `types`, and their names lack the "Account" part that the
    // components have.
    AddSettingsModel<FacebookLinkSettingsModel>("Vantrel.FacebookLinkSettingsModel");
    // AgeGateService and SocialUnlinkerForUnderageUser fetch this model from the player by its
    // type, in several places without checking for null.
    AddSaveModel<PlayerAgeGateModel>("Vantrel.PlayerAgeGateModel");
}
