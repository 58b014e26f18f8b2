#include "ClanJoinRequestPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/PlayerProfileManager.h"

Task<> ClanJoinRequestPopup::OpenForFirst(std::string decided) {
    const SocialServices& social = SocialServices::Current();
    const std::vector<ClanRequestDataModel> open = social.clans->CacheClanJoinRequests();
    auto found = std::ranges::find_if(open, [&](const ClanRequestDataModel& each) { return each.id != decided; });
    if (found == open.end()) co_return;
    const ClanRequestDataModel request = *found;
    const auto requester = co_await social.clanFlow->TryGetPlayerDetails(request.requester);
    if (!requester.IsDone()) co_return;
    CurrentScene().PopupManager->Open<ClanJoinRequestPopup>(request, requester.data);
}

void ClanJoinRequestPopup::Setup(const ClanRequestDataModel& request, const ServerPlayerProfile& profile) {
    requestModel = request;
    playerImage->Show(SocialServices::Current().profile->PictureOf(profile.icon), profile.level);
    playerNameLabel->text = ShownName(profile);
    levelsPlayedLabel->text =
        LocalisationUtils::GetLocalisedTextFromKey("Heading[LevelNumber]", {std::max(profile.levelsPlayed, 1)});
    description->text =
        LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_ManageJoinRequest]", {ShownName(profile)});
}

void ClanJoinRequestPopup::InitWithSpoofData() { Setup({}, SampleMember()); }

void ClanJoinRequestPopup::OnAcceptButtonPressed() {
    (void)ShowNextAfter(this, SocialServices::Current().clanFlow->TryAcceptJoinRequest(requestModel));
}

void ClanJoinRequestPopup::OnDeclineButtonPressed() {
    (void)ShowNextAfter(this, SocialServices::Current().clanFlow->TryDeclineJoinRequest(requestModel));
}

// Without a connection it stays open.
Task<> ClanJoinRequestPopup::ShowNextAfter(Ref<ClanJoinRequestPopup> self, Task<ClanOutcome> decision) {
    const std::string decided = self->requestModel.id;
    const ClanOutcome outcome = co_await decision;
    if (outcome == ClanOutcome::NotSent) co_return;
    if (self) self->Close(false);
    if (outcome == ClanOutcome::Done) co_await OpenForFirst(decided);
}

void ClanJoinRequestPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("playerImage", playerImage).Required();
    fields("playerNameLabel", playerNameLabel).Required();
    fields("levelsPlayedLabel", levelsPlayedLabel).Required();
    fields("description", description).Required();
    fields.Operation("OnAcceptButtonPressed", &ClanJoinRequestPopup::OnAcceptButtonPressed).Required();
    fields.Operation("OnDeclineButtonPressed", &ClanJoinRequestPopup::OnDeclineButtonPressed).Required();
}
