/*
 * Words the question of leaving by two optional facts, a successor and a next clan, and keeps the
 * answer in confirmedLeaving, which is false until OnConfirmPressed.
 */
#include "ClanLeaveConfirmationPopup.h"

#include "ClanTexts.h"
#include "game/social/profile/PlayerProfileManager.h"

void ClanLeaveConfirmationPopup::Setup(const ClanDataModel& current, const std::optional<ClanMember>& successor,
                                       const std::optional<ClanDataModel>& next) {
    const SocialServices& social = SocialServices::Current();
    currentName->text = ShownName(current);
    currentLogo->picture = social.badges->PictureOf(current.image);
    successorView->SetActive(successor.has_value());
    // A successor goes before a next clan: if both are given, only the successor's view is shown.
    nextView->SetActive(!successor && next);
    // The next clan counts for the text even beside a successor, if it must be asked first. A
    // leader going to such a clan reads LeaveAsLeaderToAsk; to an open one LeaveAsLeader, the same
    // as with no next clan.
    if (next && next->requireApproval)
        info->text = successor ? "Info[Clans_LeaveAsLeaderToAsk]" : "Info[Clans_LeaveToAsk]";
    else
        info->text = successor ? "Info[Clans_LeaveAsLeader]" : next ? "Info[Clans_LeaveForOther]" : "Info[Clans_Leave]";
    if (successor) {
        successorName->text = ShownName(successor->Profile);
        successorFace->Show(social.profile->PictureOf(successor->Profile.icon), successor->Profile.level);
    } else if (next) {
        nextName->text = ShownName(*next);
        nextLogo->picture = social.badges->PictureOf(next->image);
    }
}

void ClanLeaveConfirmationPopup::InitWithSpoofData() {
    Setup(SampleClan(), ClanMember{.Profile = SampleMember()}, std::nullopt);
}

void ClanLeaveConfirmationPopup::OnConfirmPressed() {
    // The answer is set before Close, so that it is there for whoever reads it on closing. It is
    // shared, so it outlives the popup for those who hold it.
    if (IsClosing()) return;
    *confirmedLeaving = true;
    Close(false);
}

void ClanLeaveConfirmationPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("info", info).Required();
    fields("currentName", currentName).Required();
    fields("currentLogo", currentLogo).Required();
    fields("successorView", successorView).Required();
    fields("successorName", successorName).Required();
    fields("successorFace", successorFace).Required();
    fields("nextView", nextView).Required();
    fields("nextName", nextName).Required();
    fields("nextLogo", nextLogo).Required();
    fields.Operation("OnConfirmPressed", &ClanLeaveConfirmationPopup::OnConfirmPressed).Required();
}
