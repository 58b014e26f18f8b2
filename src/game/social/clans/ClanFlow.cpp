/*
 * Takes the player's clan actions to the ClanController and shows him how they end. Changes pass
 * through Change, which keeps one running task per key in a shared map, and reads of one clan or
 * player through Look; both rest on Attempt, which waits for a session and turns exceptions into
 * an outcome. EndsInSight puts one overlay over whatever is being waited for and gives up watching
 * after a time, though the work goes on. Moving to another clan keeps a strict order: a leader
 * hands over first, then leaves, then joins.
 */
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
static constexpr double secondsOfWaiting = 20;
// Founding, joining and leaving share this key, so none of them can start while another is still
// under way.
static constexpr auto ownClan = "own clan";  // which one he is in

// These two let Attempt set the outcome alike for a bare ClanOutcome and for a reply that carries
// data.
static ClanOutcome& OutcomeOf(ClanOutcome& outcome) { return outcome; }
template<class T> static ClanOutcome& OutcomeOf(ClanReply<T>& reply) { return reply.outcome; }

// ---- Around every operation ----

Task<bool> ClanFlow::EndsInSight(AnyTask work) {
    // Work that has already ended shows no overlay, so it does not flash up for nothing.
    if (work.IsEnded()) co_return true;
    // Counts overlapping waits, which share one overlay: with two of them it goes 1, 2, 1, 0, and
    // only the last one closes it.
    ++waiting;
    if (!loadingOverlayPopup) loadingOverlayPopup = SignInPopup::Open(waitingPath);
    // False means only that the time is up; the work is not stopped and may still change the clan.
    const bool isInTime = co_await EndsWithin(work, secondsOfWaiting);
    if (--waiting == 0 && loadingOverlayPopup) std::exchange(loadingOverlayPopup, nullptr)->Close(/*instant=*/true);
    co_return isInTime;
}

void ClanFlow::ThrowErrorPopup(ClanErrorType error) {
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClansErrorPopup>(error);
}

// A login that is under way may bring the session.
bool ClanFlow::MayTry() const {
    return s.isOnline() || (s.connectivity.HasNetwork() && SocialServices::Current().isConnecting());
}

// The work is taken by value, so that it lives in this coroutine for as long as the waits below
// last.
template<class Result> Task<Result> ClanFlow::Attempt(std::function<Task<Result>()> work) {
    Result ended{};
    // Stays the answer if no session comes, so the caller can tell that nothing reached the
    // server.
    OutcomeOf(ended) = ClanOutcome::NotSent;
    while (!s.isOnline() && MayTry()) co_await NextFrame();
    co_await s.connectivity.UntilMayAsk();
    // Asked again because the loop also ends when the login has failed, and the connection may
    // have gone during the second wait.
    if (!s.isOnline()) co_return ended;
    clans.TakeUpPlayer();  // the login may not have come to the teams yet
    try {
        ended = co_await work();
    } catch (const std::exception&) {
        LogError(std::current_exception(), "an operation of clans");
        OutcomeOf(ended) = ClanOutcome::Failed;
    }
    co_return ended;
}

// What comes too late is not shown any more.
template<class T> Task<ClanReply<T>> ClanFlow::Look(std::function<Task<ClanReply<T>>()> work) {
    const Task<ClanReply<T>> looking = Attempt(std::move(work));
    // Kept if the time runs out; it then becomes NotSent below, and the player is told of the
    // connection.
    ClanReply<T> found = {ClanOutcome::Unseen};
    if (co_await EndsInSight(looking)) found = co_await looking;
    if (found.outcome == ClanOutcome::Unseen) found.outcome = ClanOutcome::NotSent;  // nothing was to be changed
    TellFailure(found.outcome, ClanErrorType::eGeneral);
    co_return found;
}

// The same thing is changed once at a time: while that goes on unseen, a press waits for it and sends nothing.
Task<ClanOutcome> ClanFlow::Change(std::string what, std::function<Task<ClanOutcome>()> work) {
    // A new key gets an empty task, which counts as ended; so does a finished one, and in both
    // cases this press starts the work.
    const bool isFirst = changes[what].IsEnded();
    if (isFirst) changes[what] = Attempt(std::move(work));
    // A copy, since a later press may put a new task under the same key while this one is still
    // waiting.
    const Task<ClanOutcome> awaited = changes[what];
    const ClanOutcome outcome = co_await EndsInSight(awaited) ? co_await awaited : ClanOutcome::Unseen;
    // Done belongs to the press that sent the work. One that merely waited gets Outdated, as its
    // own values were not sent; a failure is passed on to both.
    co_return !isFirst && outcome == ClanOutcome::Done ? ClanOutcome::Outdated : outcome;
}

// Done and Outdated show nothing; the given error is used only where the server or the work itself
// has failed.
void ClanFlow::TellFailure(ClanOutcome outcome, ClanErrorType error) {
    if (outcome == ClanOutcome::NotSent)
        ThrowErrorPopup(ClanErrorType::eConnection);
    else if (outcome == ClanOutcome::Unseen)
        ThrowErrorPopup(ClanErrorType::eNoAnswer);
    else if (outcome == ClanOutcome::Refused || outcome == ClanOutcome::Failed)
        ThrowErrorPopup(error);
}

Task<ClanOutcome> ClanFlow::Run(ClanErrorType error, std::string what, std::function<Task<ClanOutcome>()> work) {
    const ClanOutcome outcome = co_await Change(std::move(what), std::move(work));
    TellFailure(outcome, error);
    co_return outcome;
}

// ---- The operations ----

Task<ClanOutcome> ClanFlow::TryCreateClan(ClanPostModel clan) {
    const ClanOutcome outcome =
        co_await Run(ClanErrorType::eCreate, ownClan, [=, this] { return clans.CreateClan(clan); });
    // A second press gets Outdated, so the news appears once.
    if (outcome == ClanOutcome::Done && clans.CurrentClan())
        CurrentScene().PopupManager->Open<ClanStateChangedInfoPopup>(ClanNews::Created, *clans.CurrentClan());
    co_return outcome;
}

Task<ClanOutcome> ClanFlow::TryUpdateCurrentClanInfo(ClanPostModel clan) {
    // Noted before the wait: the words are sent again only if he is still in the clan they were
    // written for.
    const std::string id = clans.CurrentClanId();
    const ClanOutcome outcome =
        co_await Run(ClanErrorType::eEdit, "its entry", [=, this] { return clans.UpdateClan(clan); });
    const auto& now = clans.CurrentClan();
    if (outcome != ClanOutcome::Outdated || !now || now->id != id) co_return outcome;
    co_return co_await TryUpdateCurrentClanInfo(clan);  // an earlier press may have sent other words
}
Task<ClanOutcome> ClanFlow::TryPromoteMember(ClanMember member) {
    return Run(ClanErrorType::ePromote, "promoted " + member.PlayerId,
               [=, this] { return clans.PromotePlayer(member); });
}
Task<ClanOutcome> ClanFlow::TryKickMember(ClanMember member, bool isPermanent) {
    // Ban and kick have separate keys, so a ban pressed during a kick of the same member is sent
    // too, not taken for a repeat.
    return Run(ClanErrorType::eKick, (isPermanent ? "banned " : "kicked ") + member.PlayerId,
               [=, this] { return clans.KickPlayer(member, isPermanent); });
}
Task<ClanOutcome> ClanFlow::TryAcceptJoinRequest(ClanRequestDataModel request) {
    return Run(ClanErrorType::eGeneral, "accepted " + request.id,
               [=, this] { return clans.AcceptJoinRequest(request); });
}
Task<ClanOutcome> ClanFlow::TryDeclineJoinRequest(ClanRequestDataModel request) {
    return Run(ClanErrorType::eGeneral, "declined " + request.id,
               [=, this] { return clans.DeclineJoinRequest(request); });
}
// Neither overlay nor error popup here, nor in the search below: the caller has to show the
// outcome.
Task<ClanController::Clans> ClanFlow::TryGetRecommendedClans() {
    return Attempt<ClanController::Clans>([this] { return clans.RequestRecommendedClans(); });
}
Task<ClanController::Clans> ClanFlow::TrySearchClans(ClansSearchParameters parameters) {
    return Attempt<ClanController::Clans>([=, this] { return clans.SearchForClans(parameters); });
}
Task<ClanReply<ServerPlayerProfile>> ClanFlow::TryGetPlayerDetails(std::string playerId) {
    return Look<ServerPlayerProfile>([=, this] { return clans.GetPlayerDetails(playerId); });
}

// His own clan is known.
Task<ClanOutcome> ClanFlow::TryShowRemoteClanInfoPopup(std::string clanId, std::string context) {
    using Details = ClanController::ClanDetails;
    const auto& own = clans.CurrentClan();
    ClanReply<Details> details;
    // His own clan is shown from what is known, without a request.
    if (own && own->id == clanId)
        details = {ClanOutcome::Done, {*own, clans.CurrentClanMembers()}};
    else
        details = co_await Look<Details>([=, this] { return clans.GetClanData(clanId); });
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
    // Refused without a popup. If the limit is 30, a clan with 30 members stops here and one with
    // 29 goes on.
    if (clan.id == clans.CurrentClanId() || clan.numMembers >= clans.MaxSizeOf(clan)) co_return ClanOutcome::Refused;
    const bool isMember = clans.CurrentClan().has_value();
    // Chosen before he is asked, so that the member named in the confirmation is the one promoted.
    const std::optional<ClanMember> successor = Successor();
    if (isMember && !co_await ConfirmLeaving(successor, clan)) co_return ClanOutcome::Refused;
    const ClanOutcome outcome = co_await Change(ownClan, [=, this] { return LeaveAndJoin(successor, clan, context); });
    // If he was in a clan and still is, leaving failed; if the old clan is gone, it was the
    // joining.
    TellFailure(outcome, isMember && clans.CurrentClan() ? ClanErrorType::eLeave : ClanErrorType::eJoin);
    if (outcome != ClanOutcome::Done) co_return outcome;
    auto popup = CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClanStateChangedInfoPopup>(
        clan.requireApproval ? ClanNews::JoinRequestSent : ClanNews::Joined, clan);
    co_await popup->WhenClosed();
    co_return outcome;
}

Task<ClanOutcome> ClanFlow::LeaveAndJoin(std::optional<ClanMember> successor, ClanDataModel clan, std::string context) {
    // Looked up anew, because the clan may have changed while Attempt waited.
    if (clans.CurrentClan()) {
        const ClanOutcome left = co_await PromoteAndLeave(successor, "NewClan");
        // Without a completed leave no join is sent.
        if (left != ClanOutcome::Done) co_return left;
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
    co_return co_await Run(ClanErrorType::eLeave, ownClan, [=, this] { return PromoteAndLeave(successor, "None"); });
}

std::optional<ClanMember> ClanFlow::Successor() const {
    const ClanMembers& members = clans.CurrentClanMembers();
    // The members are sorted best first, so this finds the highest other one: of himself, B and C
    // it is B. A leader who is alone has no successor and simply leaves.
    auto other = std::ranges::find(members, false, &ClanMember::IsLocalPlayer);
    if (!clans.IsLocalPlayerOwnerOfCurrentClan() || other == members.end()) return std::nullopt;
    return *other;
}

// Needs a current clan, which both callers check first. An empty next means that he leaves without
// joining another.
Task<bool> ClanFlow::ConfirmLeaving(std::optional<ClanMember> successor, std::optional<ClanDataModel> next) {
    auto popup = LoadScreen<ClanLeaveConfirmationPopup>(ClanLeaveConfirmationPopup::PopupPath);
    popup->Setup(*clans.CurrentClan(), successor, next);
    const auto isConfirmed = popup->confirmedLeaving;
    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/true, /*replaceCurrent=*/!successor);
    co_await popup->WhenClosed();
    co_return *isConfirmed;
}

Task<ClanOutcome> ClanFlow::PromoteAndLeave(std::optional<ClanMember> successor, std::string context) {
    // Without a successor this step counts as done. If the promotion fails he stays, so the clan
    // is not left before it has been handed over.
    const ClanOutcome promoted = successor ? co_await clans.PromotePlayer(*successor) : ClanOutcome::Done;
    if (promoted != ClanOutcome::Done) co_return promoted;
    co_await s.connectivity.UntilMayAsk();  // the look at his clan after that may have had no answer
    const ClanOutcome left = co_await clans.LeaveClan();
    // Sent only after a completed leave, and when he changes clans, before the join is tried.
    if (left == ClanOutcome::Done) Fire(ClanLeftSignal{.Context = context});
    co_return left;
}
