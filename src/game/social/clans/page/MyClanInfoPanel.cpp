/*
 * Shows the player's clan in a header from two sources: the remembered own clan gives the badge
 * and a provisional name, the controller's current clan gives the rest. Updates of the clan and a
 * changed online count both lead to UpdateInfo, which sets all widgets anew.
 */
#include "MyClanInfoPanel.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/OwnClan.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/popups/ClanTeamInfoPopup.h"
#include "game/social/clans/popups/ClanTexts.h"

void MyClanInfoPanel::Started() {
    SocialServices::Current().clans->OnCurrentClanInfoUpdated.Add(this, &MyClanInfoPanel::UpdateInfo);
    // The event reports only later changes, so the present state is shown at once.
    UpdateInfo();
}

void MyClanInfoPanel::ShowOnline(int count) {
    // Stores the new count and compares it with the old one, so a repeated count redraws nothing.
    if (std::exchange(online, count) != count) UpdateInfo();
}

// Until the server has answered, it shows what was last known.
void MyClanInfoPanel::UpdateInfo() {
    const SocialServices& social = SocialServices::Current();
    const auto& known = social.ownClan->Current();
    const auto& clan = social.clans->CurrentClan();
    // The current clan's name comes first, then the remembered one, then an empty text.
    ownClanName->text = clan ? ShownName(*clan) : known ? known->name : "";
    ownClanBadge->Object().SetActive(known.has_value());
    if (known) ownClanBadge->picture = social.badges->PictureOf(known->badge);
    ownClanMore->SetActive(clan.has_value());
    ownClanOnline->SetActive(clan && online > 0);
    // Everything below reads the current clan, so without one the counter is emptied and it ends
    // here.
    if (!clan) return void(ownClanCounter->text = "");
    // With 7 of 32 members online the text is made from 7 and 32; with none known, from 32 and the
    // clan's greatest size.
    if (online > 0)
        ownClanCounter->LocaliseWithKey("Info[Clans_Online]", {TextOfSize(online, clan->numMembers)});
    else
        ownClanCounter->LocaliseWithKey("Info[Clans_Members]",
                                        {TextOfSize(clan->numMembers, social.clans->MaxSizeOf(*clan))});
}

void MyClanInfoPanel::MoreButtonPressed() {
    const ClanController& clans = *SocialServices::Current().clans;
    // The button is hidden without a clan, but the optional must hold one before it is read below.
    if (!clans.CurrentClan()) return;
    CurrentScene().PopupManager->Open<ClanTeamInfoPopup>(*clans.CurrentClan(), clans.CurrentClanMembers(),
                                                         "MyClanInfoPanel");
}

void MyClanInfoPanel::Describe(Fields& fields) {
    fields("ownClanBadge", ownClanBadge).Required();
    fields("ownClanName", ownClanName).Required();
    fields("ownClanCounter", ownClanCounter).Required();
    fields("ownClanOnline", ownClanOnline).Required();
    fields("ownClanMore", ownClanMore).Required();
    fields.Operation("MoreButtonPressed", &MyClanInfoPanel::MoreButtonPressed).Required();
}
