/*
 * Turns a change of membership into a filled popup, with the present clan and its leader.
 */
#include "ClanNotices.h"

#include "ClanStateChangedInfoPopup.h"
#include "ClanTexts.h"
#include "engine/Screen.h"

Ref<AbstractPopupController> ClanNotices::CreatePopup(ClanStateChange change) {
    // Whatever is neither Promoted nor Demoted reads as an accepted request, so there must be a
    // change to tell.
    const ClanNews news = change == ClanStateChange::Promoted  ? ClanNews::Promoted
                          : change == ClanStateChange::Demoted ? ClanNews::Demoted
                                                               : ClanNews::JoinRequestAccepted;
    const ClanMember* leader = clans.CurrentClanLeader();
    auto popup = LoadScreen<ClanStateChangedInfoPopup>(ClanStateChangedInfoPopup::PopupPath);
    popup->Setup(news, clans.CurrentClan(), leader ? ShownName(leader->Profile) : "");
    return popup;
}
