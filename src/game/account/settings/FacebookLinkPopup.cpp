/*
 * Decides after a level whether to invite the player to the social page, and reports what became
 * of the invitation. PlayerBehaviour's LevelFacebookWasShown holds it together: showing the popup
 * sets it to the last level, and following the link sets it to the largest int, which no level can
 * exceed. Both changes are saved at once.
 */
#include "FacebookLinkPopup.h"

#include "FacebookLinkSettingsModel.h"
#include "engine/Screen.h"
#include "game/account/AccountServices.h"
#include "game/framework/Refs.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

static void Report(const char* outcome) {
    Fire(GenericEventSignal{"facebooklink_interaction", {{"context", "facebook link popup"}, {"outcome", outcome}}});
}

Ref<AbstractPopupController> FacebookLinkPopup::CreateIfDue(Player& player,
                                                            const GlobalRemoteSettingsProvider& remoteSettings) {
    // The level just finished. With ReachedLevel 8 it is 7, so levelsToPrompt {7, 15} makes the
    // popup due if it was last shown below 7. Afterwards 7 is stored, and a second call at the
    // same level gives null.
    const int lastLevel = player.ReachedLevel() - 1;
    auto behaviour = player.Model<PlayerBehaviour>();
    const auto settings = remoteSettings.GetDataModelCopy<FacebookLinkSettingsModel>();
    if (!std::ranges::count(settings.levelsToPrompt, lastLevel) || behaviour->LevelFacebookWasShown >= lastLevel)
        return nullptr;
    // Noted and saved before the popup is loaded, so that coming back at the same level does not
    // ask again.
    behaviour->LevelFacebookWasShown = lastLevel;
    player.RequestWriteProgressSaveDataToExternal("Social page", {.forceOfflineSave = true});
    Report("shown_popup");
    return LoadScreen<FacebookLinkPopup>(PopupPath);
}

Routine FacebookLinkFlow::Run() {
    co_await Announce(
        [] { return FacebookLinkPopup::CreateIfDue(*Project().Player, *Project().GlobalRemoteSettingsProvider); });
}

void FacebookLinkPopup::OnLikePressed() {
    if (IsClosing()) return;
    const AccountServices& account = AccountServices::Current();
    // If the page does not open, the popup stays, nothing is noted, and the player can press
    // again.
    if (!account.pages.Open(account.settings.socialPageLink)) return;
    Project().Player->Model<PlayerBehaviour>()->LevelFacebookWasShown = std::numeric_limits<int>::max();
    Project().Player->RequestWriteProgressSaveDataToExternal("Social page", {.forceOfflineSave = true});
    Report("followed_link");
    // This goes through the override below, so a followed link is reported first and popup_closed
    // after it.
    OnCloseButtonPressed();
}

void FacebookLinkPopup::OnCloseButtonPressed() {
    // A further press while the popup is closing must not be reported again.
    if (!IsClosing()) Report("popup_closed");
    AbstractPopupController::OnCloseButtonPressed();
}

void FacebookLinkPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnLikePressed", &FacebookLinkPopup::OnLikePressed).Required();
}
