/*
 * Lets the clan's leader decide on requests to join, one popup after another. OpenForFirst looks
 * up the player behind the first cached request and opens the popup for him. Either button hands
 * its decision to ShowNextAfter, which looks up the next player while the answer is awaited,
 * closes this popup and opens one for the next request.
 */
#include "ClanJoinRequestPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/PlayerProfileManager.h"

static constexpr double secondsForNext = 3;

static std::optional<ClanRequestDataModel> FirstRequest(const std::string& exceptFor = "") {
    // Returns a copy, so callers can hold it across a wait even if the cached list changes.
    for (const ClanRequestDataModel& request : SocialServices::Current().clans->CacheClanJoinRequests())
        if (request.id != exceptFor) return request;
    return std::nullopt;
}

Task<> ClanJoinRequestPopup::OpenForFirst() {
    const std::optional<ClanRequestDataModel> request = FirstRequest();
    if (!request) co_return;
    const auto requester = co_await SocialServices::Current().clanFlow->TryGetPlayerDetails(request->requester);
    // If the player's details can't be had, no popup opens.
    if (requester.IsDone()) CurrentScene().PopupManager->Open<ClanJoinRequestPopup>(*request, requester.data);
}

void ClanJoinRequestPopup::Setup(const ClanRequestDataModel& request, const ServerPlayerProfile& profile) {
    requestModel = request;
    playerImage->Show(SocialServices::Current().profile->PictureOf(profile.icon), profile.level);
    playerNameLabel->text = ShownName(profile);
    // A player who has not finished any level is shown at level 1, not 0.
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

// Without an answer it stays open.  The next player is looked up meanwhile, so that the leader waits once; if that
// fails or takes long, the page still offers him the request.
Task<> ClanJoinRequestPopup::ShowNextAfter(Ref<ClanJoinRequestPopup> self, Task<ClanOutcome> decision) {
    const SocialServices& social = SocialServices::Current();
    // The request being decided may still be in the cached list, so it is left out by its id;
    // otherwise it could be offered again. This also has to happen before the first wait, as self
    // may be null afterwards.
    const std::optional<ClanRequestDataModel> next = FirstRequest(self->requestModel.id);
    Task<ClanReply<ServerPlayerProfile>> looking;
    if (next) looking = social.clans->GetPlayerDetails(next->requester);
    // The lookup gets 3 seconds at most; then the decision is awaited whether or not the next
    // player is known.
    co_await social.clanFlow->EndsInSight(EndsWithin(looking, secondsForNext));
    const ClanOutcome outcome = co_await decision;
    // Here the popup stays, so the leader can press again. Any other outcome closes it, even one
    // that is not Done.
    if (outcome == ClanOutcome::NotSent || outcome == ClanOutcome::Unseen) co_return;
    if (self) self->Close(false);
    // The next request follows only a decision that went through. As the lookup must have ended by
    // now, awaiting it below costs no further time. Testing next first matters too: without one,
    // looking was never given a task.
    if (outcome != ClanOutcome::Done || !next || !looking.IsEnded()) co_return;
    const auto requester = co_await looking;
    if (requester.IsDone()) CurrentScene().PopupManager->Open<ClanJoinRequestPopup>(*next, requester.data);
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
