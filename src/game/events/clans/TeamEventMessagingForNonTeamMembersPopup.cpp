/*
 * Fills the invitation for players without a clan from the event's texts and end time, and leads a
 * press on its button to the event's list of clans.
 */
#include "TeamEventMessagingForNonTeamMembersPopup.h"

#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

// Children have no chat.
void TeamEventMessagingForNonTeamMembersPopup::OnSetup() {
    chatHint->SetActive(SocialServices::Current().clans->MayWrite());
    button->text = event->Text("teamEventMessagingButtonLabelRel");
    CountTo(event->EndTime, event->Text("eventEndsInLabelRel"), event->Text("eventEndedLabelRel"));
}

void TeamEventMessagingForNonTeamMembersPopup::OnViewTeamsPressed() {
    // Set before the close, so that the popup already carries its outcome when it closes. The
    // clans are opened last, after this popup has been told to go.
    outcome = "ViewTeams";
    OnCloseButtonPressed();
    event->ShowClans();
}

void TeamEventMessagingForNonTeamMembersPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    fields("chatHint", chatHint).Required();
    fields("button", button).Required();
    fields.Operation("OnViewTeamsPressed", &TeamEventMessagingForNonTeamMembersPopup::OnViewTeamsPressed).Required();
}
