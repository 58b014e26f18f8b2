/*
 * Asks for confirmation before a member is promoted or kicked, then hands the action to ClanFlow.
 * Open finds the member by id and puts this popup in place of the current one, and Setup dresses
 * it for one of the two actions. The buttons start a task that CloseWhenDone awaits, and its
 * outcome decides whether this popup and the profile behind it close.
 */
#include "PlayerInfoClanActionConfirmationPopup.h"

#include "ClanTexts.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/profile/PlayerProfileManager.h"

void PlayerInfoClanActionConfirmationPopup::Open(ClanAction action, const std::string& playerId,
                                                 Ref<AbstractPopupController> profile) {
    // Looked up afresh from the id, because the list of members can change while the profile is
    // open.
    const ClanMember* member = FindClanMember(SocialServices::Current().clans->CurrentClanMembers(), playerId);
    if (!member)  // he has left meanwhile
        return ClanFlow::ThrowErrorPopup(action == ClanAction::ePromote ? ClanErrorType::ePromote
                                                                        : ClanErrorType::eKick);
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<PlayerInfoClanActionConfirmationPopup>(action, *member, profile);
}

void PlayerInfoClanActionConfirmationPopup::Setup(ClanAction action, const ClanMember& concerned,
                                                  Ref<AbstractPopupController> behind) {
    const bool promotes = action == ClanAction::ePromote;
    // Kept as a copy, so the buttons still have their member when the clan's list changes under
    // the popup.
    member = concerned;
    profile = behind;
    title->text = promotes ? "Heading[Clans_Promote]" : "Heading[Clans_Kick]";
    info->text = promotes ? "Info[Clans_Promote]" : "Info[Clans_Kick]";
    memberName->text = ShownName(member.Profile);
    memberFace->Show(SocialServices::Current().profile->PictureOf(member.Profile.icon), member.Profile.level);
    promoteButtons->SetActive(promotes);
    kickButtons->SetActive(!promotes);
}

void PlayerInfoClanActionConfirmationPopup::InitWithSpoofData() {
    // There is no profile behind a sample, which is why CloseWhenDone tests it before closing it.
    Setup(ClanAction::eKick, {.Profile = SampleMember()}, nullptr);
}

void PlayerInfoClanActionConfirmationPopup::OnPromoteButtonPressed() {
    (void)CloseWhenDone(SocialServices::Current().clanFlow->TryPromoteMember(member));
}

void PlayerInfoClanActionConfirmationPopup::Kick(bool isPermanent) {
    (void)CloseWhenDone(SocialServices::Current().clanFlow->TryKickMember(member, isPermanent));
}

Task<> PlayerInfoClanActionConfirmationPopup::CloseWhenDone(Task<ClanOutcome> action) {
    // The popup may be gone by the time the action ends. This reference is a local of the
    // coroutine and so can be tested after the wait without touching the popup's own fields.
    const Ref<PlayerInfoClanActionConfirmationPopup> self = this;
    const ClanOutcome outcome = co_await action;
    const bool isOver =
        outcome == ClanOutcome::Done || outcome == ClanOutcome::Outdated;  // an earlier press has done it
    // With any other outcome both popups stay open, so the player can press again or close them
    // himself. The test of self has to come before profile is read, since that is a field of the
    // popup.
    if (!self || !isOver) co_return;
    if (profile) profile->Close(true);
    Close(false);
}

void PlayerInfoClanActionConfirmationPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("info", info).Required();
    fields("memberName", memberName).Required();
    fields("memberFace", memberFace).Required();
    fields("promoteButtons", promoteButtons).Required();
    fields("kickButtons", kickButtons).Required();
    fields.Operation("OnPromoteButtonPressed", &PlayerInfoClanActionConfirmationPopup::OnPromoteButtonPressed)
        .Required();
    fields
        .Operation("OnKickTemporarilyButtonPressed",
                   &PlayerInfoClanActionConfirmationPopup::OnKickTemporarilyButtonPressed)
        .Required();
    fields.Operation("OnBanButtonPressed", &PlayerInfoClanActionConfirmationPopup::OnBanButtonPressed).Required();
}
