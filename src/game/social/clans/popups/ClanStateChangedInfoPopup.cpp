/*
 * Fills one popup for all news of membership, taking its texts from keys built out of the news.
 */
#include "ClanStateChangedInfoPopup.h"

#include "ClanTexts.h"
#include "game/social/clans/ClanController.h"

void ClanStateChangedInfoPopup::Setup(ClanNews news, const std::optional<ClanDataModel>& clan,
                                      const std::string& leaderName) {
    const int daysAway = SocialServices::Current().clans->Settings().fallbackServerValueMaxNumDaysAwayAllowedForLeader;
    // Promoted becomes "Heading[Clans_Promoted]", so a renamed or new ClanNews value needs texts
    // to match.
    title->text = fmt::format("Heading[Clans_{}]", news);
    info->LocaliseWithKey(fmt::format("Info[Clans_{}]", news), {TextShaper::Literal(leaderName), daysAway});
    // Without a clan the team's view is hidden, and its name and logo are left unset.
    team->SetActive(clan.has_value());
    if (!clan) return;
    teamName->text = ShownName(*clan);
    teamLogo->picture = SocialServices::Current().badges->PictureOf(clan->image);
}

void ClanStateChangedInfoPopup::InitWithSpoofData() { Setup(ClanNews::Promoted, SampleClan(), "Clementine"); }

void ClanStateChangedInfoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("info", info).Required();
    fields("team", team).Required();
    fields("teamName", teamName).Required();
    fields("teamLogo", teamLogo).Required();
}
