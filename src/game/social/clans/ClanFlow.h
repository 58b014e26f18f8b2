#pragma once
#include "ClanController.h"

class AbstractPopupController;
class ConnectivityService;

ENUM(ClanErrorType, eGeneral, eConnection, eJoin, eCreate, eEdit, eLeave, eKick, ePromote, eNoAnswer);

// What a screen does around an operation of clans: without a connection it says so and sends nothing, meanwhile the
// player waits, though not for long, and a failure has its popup.  Each operation tells its caller once how it ended.
class ClanFlow : public Tracked {
public:
    struct Surroundings {
        ClanController& clans;
        const ConnectivityService& connectivity;
        std::function<bool()> isOnline;  // is there a network, and a session?
    };
    explicit ClanFlow(Surroundings surroundings) : s(std::move(surroundings)), clans(s.clans) {}

    // Until it ends, the player waits and can press nothing.  False: it takes too long, and goes on without being seen.
    Task<bool> EndsInSight(AnyTask work);
    static void ThrowErrorPopup(ClanErrorType error);
    static void TellFailure(ClanOutcome outcome, ClanErrorType error);  // the error is shown if the server has refused

    Task<ClanOutcome> TryCreateClan(ClanPostModel clan);
    Task<ClanOutcome> TryUpdateCurrentClanInfo(ClanPostModel clan);
    // First asks whether to leave the present clan.  The context says for analytics from where it was.
    Task<ClanOutcome> TryJoinClan(ClanDataModel clan, std::string context);
    Task<ClanOutcome> TryLeaveCurrentClan();
    Task<ClanOutcome> TryPromoteMember(ClanMember member);
    Task<ClanOutcome> TryKickMember(ClanMember member, bool isPermanent);
    Task<ClanOutcome> TryAcceptJoinRequest(ClanRequestDataModel request);
    Task<ClanOutcome> TryDeclineJoinRequest(ClanRequestDataModel request);
    // Only the list waits, and shows a failure.
    Task<ClanController::Clans> TryGetRecommendedClans();
    Task<ClanController::Clans> TrySearchClans(ClansSearchParameters parameters);
    Task<ClanReply<ServerPlayerProfile>> TryGetPlayerDetails(std::string playerId);

    // Shows a clan in its popup.  Ends when that has closed, with whether the player has joined from there.
    Task<ClanOutcome> TryShowRemoteClanInfoPopup(std::string clanId, std::string context);

private:
    template<class Result> Task<Result> Attempt(std::function<Task<Result>()> work);
    template<class T> Task<ClanReply<T>> Look(std::function<Task<ClanReply<T>>()> work);
    Task<ClanOutcome> Change(std::string what, std::function<Task<ClanOutcome>()> work);
    // Also shows why it failed.
    Task<ClanOutcome> Run(ClanErrorType error, std::string what, std::function<Task<ClanOutcome>()> work);
    bool MayTry() const;
    std::optional<ClanMember> Successor() const;  // a leader hands over to the best of the others before he leaves
    Task<bool> ConfirmLeaving(std::optional<ClanMember> successor, std::optional<ClanDataModel> next);
    Task<ClanOutcome> LeaveAndJoin(std::optional<ClanMember> successor, ClanDataModel clan, std::string context);
    Task<ClanOutcome> PromoteAndLeave(std::optional<ClanMember> successor, std::string context);

    const Surroundings s;
    ClanController& clans;
    std::map<std::string, Task<ClanOutcome>> changes;  // by what they change
    int waiting = 0;
    Ref<AbstractPopupController> loadingOverlayPopup;
};
