#include "ClanFlow.h"

#include "engine/Screen.h"
#include "game/account/signin/SignInPopups.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/popups/ClanLeaveConfirmationPopup.h"
#include "game/social/clans/popups/ClanStateChangedInfoPopup.h"
#include "game/social/clans/popups/ClanTeamInfoPopup.h"
#include "game/social/clans/popups/ClansErrorPopup.h"
#include "packages/ConnectivityService/ConnectivityService.h"

static constexpr auto waitingPath = "Prefabs/UI/Popups/ClanWaitingPopup";

static ClanOutcome& OutcomeOf(ClanOutcome& outcome) { return outcome; }
template<class T> static ClanOutcome& OutcomeOf(ClanReply<T>& reply) { return reply.outcome; }

// ---- Around every operation ----

void ClanFlow::ChangeWaiting(int by) {
    waiting += by;
    if (waiting > 0 && !loadingOverlayPopup)
        loadingOverlayPopup = SignInPopup::Open(waitingPath);
    else if (waiting == 0 && loadingOverlayPopup)
        std::exchange(loadingOverlayPopup, nullptr)->Close(/*instant=*/true);
}

void ClanFlow::ThrowErrorPopup(ClanErrorType error) {
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClansErrorPopup>(error);
}

// A login that is under way may bring the session.
bool ClanFlow::MayTry() const {
    return s.isOnline() || (s.connectivity.HasNetwork() && SocialServices::Current().isConnecting());
}

template<class Result>
Task<Result> ClanFlow::Attempt(std::type_identity_t<std::function<Task<Result>()>> work, Overlay overlay) {
    Result ended{};
    OutcomeOf(ended) = ClanOutcome::NotSent;
    if (!MayTry()) co_return ended;
    std::optional<Waiting> waits;
    if (overlay == Overlay::Shown) waits.emplace(*this);
    while (!s.isOnline() && MayTry()) co_await NextFrame();
    if (!s.isOnline()) co_return ended;
    clans.TakeUpPlayer();  // the login may not have come to the teams yet
    co_await s.connectivity.UntilMayAsk();
    try {
        ended = co_await work();
    } catch (const std::exception&) {
        LogError(std::current_exception(), "an operation of clans");
        OutcomeOf(ended) = ClanOutcome::Failed;
    }
    co_return ended;
}

void ClanFlow::TellFailure(ClanOutcome outcome, ClanErrorType error) {
    if (outcome == ClanOutcome::NotSent)
        ThrowErrorPopup(ClanErrorType::eConnection);
    else if (outcome == ClanOutcome::Refused || outcome == ClanOutcome::Failed)
        ThrowErrorPopup(error);
}

template<class Result> Task<Result>
ClanFlow::Run(ClanErrorType error, std::type_identity_t<std::function<Task<Result>()>> work, Overlay overlay) {
    Result ended = co_await Attempt<Result>(std::move(work), overlay);
    TellFailure(OutcomeOf(ended), error);
    co_return ended;
}

// ---- The operations ----

Task<ClanOutcome> ClanFlow::TryCreateClan(ClanPostModel clan) {
    const ClanOutcome outcome = co_await Run(ClanErrorType::eCreate, [=, this] { return clans.CreateClan(clan); });
    if (outcome != ClanOutcome::Done || !clans.CurrentClan()) co_return outcome;
    Fire(ClanJoinedSignal{.Context = "Created", .CoinsSpent = clans.Settings().clanCreationCost});
    CurrentScene().PopupManager->Open<ClanStateChangedInfoPopup>(ClanNews::Created, *clans.CurrentClan());
    co_return outcome;
}

Task<ClanOutcome> ClanFlow::TryUpdateCurrentClanInfo(ClanPostModel clan) {
    return Run(ClanErrorType::eEdit, [=, this] { return clans.UpdateClan(clan); });
}
Task<ClanOutcome> ClanFlow::TryPromoteMember(ClanMember member) {
    return Run(ClanErrorType::ePromote, [=, this] { return clans.PromotePlayer(member); });
}
Task<ClanOutcome> ClanFlow::TryKickMember(ClanMember member, bool isPermanent) {
    return Run(ClanErrorType::eKick, [=, this] { return clans.KickPlayer(member, isPermanent); });
}
Task<ClanOutcome> ClanFlow::TryAcceptJoinRequest(ClanRequestDataModel request) {
    return Run(ClanErrorType::eGeneral, [=, this] { return clans.AcceptJoinRequest(request); });
}
Task<ClanOutcome> ClanFlow::TryDeclineJoinRequest(ClanRequestDataModel request) {
    return Run(ClanErrorType::eGeneral, [=, this] { return clans.DeclineJoinRequest(request); });
}
Task<ClanController::Clans> ClanFlow::TrySearchClans(ClansSearchParameters parameters) {
    return Run<ClanController::Clans>(
        ClanErrorType::eGeneral, [=, this] { return clans.SearchForClans(parameters); }, Overlay::None);
}
Task<ClanReply<ServerPlayerProfile>> ClanFlow::TryGetPlayerDetails(std::string playerId) {
    return Run<ClanReply<ServerPlayerProfile>>(ClanErrorType::eGeneral,
                                               [=, this] { return clans.GetPlayerDetails(playerId); });
}

Task<ClanOutcome> ClanFlow::TryRefresh() {
    return Attempt([own = Ref(&clans)](this auto) -> Task<ClanOutcome> {
        co_await own->RefreshCurrentClan();
        co_return ClanOutcome::Done;
    });
}

Task<ClanOutcome> ClanFlow::TryShowRemoteClanInfoPopup(std::string clanId, std::string context) {
    auto details = co_await Run<ClanReply<ClanController::ClanDetails>>(
        ClanErrorType::eGeneral, [=, this] { return clans.GetClanData(clanId); });
    if (!details.IsDone()) co_return details.outcome;
    auto popup = LoadScreen<ClanTeamInfoPopup>(ClanTeamInfoPopup::PopupPath);
    popup->Setup(details.data.clan, details.data.members, context);
    const auto joined = popup->joined;
    CurrentScene().PopupManager->OpenAbove(popup);
    co_await popup->WhenClosed();
    co_return *joined;
}

// ---- Joining and leaving ----

Task<ClanOutcome> ClanFlow::TryJoinClan(ClanDataModel clan, std::string context) {
    if (!MayTry()) {  // else he would first be asked whether to leave his clan
        ThrowErrorPopup(ClanErrorType::eConnection);
        co_return ClanOutcome::NotSent;
    }
    if (clan.id == clans.CurrentClanId() || clan.numMembers >= clans.MaxSizeOf(clan)) co_return ClanOutcome::Refused;
    const bool isMember = clans.CurrentClan().has_value();
    const std::optional<ClanMember> successor = Successor();
    if (isMember && !co_await ConfirmLeaving(successor, clan)) co_return ClanOutcome::Refused;
    const ClanOutcome outcome = co_await Attempt([=, this] { return LeaveAndJoin(successor, clan, context); });
    TellFailure(outcome, isMember && clans.CurrentClan() ? ClanErrorType::eLeave : ClanErrorType::eJoin);
    if (outcome != ClanOutcome::Done) co_return outcome;
    auto popup = CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClanStateChangedInfoPopup>(
        clan.requireApproval ? ClanNews::JoinRequestSent : ClanNews::Joined, clan);
    co_await popup->WhenClosed();
    co_return outcome;
}

Task<ClanOutcome> ClanFlow::LeaveAndJoin(std::optional<ClanMember> successor, ClanDataModel clan, std::string context) {
    if (clans.CurrentClan()) {
        const ClanOutcome left = co_await PromoteAndLeave(successor);
        if (left != ClanOutcome::Done) co_return left;
        Fire(ClanLeftSignal{.Context = "NewClan"});
    }
    co_await s.connectivity.UntilMayAsk();
    co_return co_await clans.JoinClan(clan, context);
}

Task<ClanOutcome> ClanFlow::TryLeaveCurrentClan() {
    if (!MayTry() || !clans.CurrentClan()) {  // or its last fetch has failed
        ThrowErrorPopup(ClanErrorType::eConnection);
        co_return ClanOutcome::NotSent;
    }
    const std::optional<ClanMember> successor = Successor();
    if (!co_await ConfirmLeaving(successor, {})) co_return ClanOutcome::Refused;
    const ClanOutcome outcome = co_await Run(ClanErrorType::eLeave, [=, this] { return PromoteAndLeave(successor); });
    if (outcome == ClanOutcome::Done) Fire(ClanLeftSignal{.Context = "None"});
    co_return outcome;
}

std::optional<ClanMember> ClanFlow::Successor() const {
    const ClanMembers& members = clans.CurrentClanMembers();
    auto other = std::ranges::find(members, false, &ClanMember::IsLocalPlayer);
    if (!clans.IsLocalPlayerOwnerOfCurrentClan() || other == members.end()) return std::nullopt;
    return *other;
}

Task<bool> ClanFlow::ConfirmLeaving(std::optional<ClanMember> successor, std::optional<ClanDataModel> next) {
    auto popup = LoadScreen<ClanLeaveConfirmationPopup>(ClanLeaveConfirmationPopup::PopupPath);
    popup->Setup(*clans.CurrentClan(), successor, next);
    const auto isConfirmed = popup->confirmedLeaving;
    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/true, /*replaceCurrent=*/!successor);
    co_await popup->WhenClosed();
    co_return *isConfirmed;
}

Task<ClanOutcome> ClanFlow::PromoteAndLeave(std::optional<ClanMember> successor) {
    const ClanOutcome promoted = successor ? co_await clans.PromotePlayer(*successor) : ClanOutcome::Done;
    if (promoted != ClanOutcome::Done) co_return promoted;
    co_await s.connectivity.UntilMayAsk();  // the look at his clan after that may have had no answer
    co_return co_await clans.LeaveClan();
}
