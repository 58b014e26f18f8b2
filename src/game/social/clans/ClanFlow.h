#pragma once
#include "ClanController.h"

class AbstractPopupController;
class ConnectivityService;

ENUM(ClanErrorType, eGeneral, eConnection, eJoin, eCreate, eEdit, eLeave, eKick, ePromote);

// What a screen does around an operation of clans: without a connection it says so and sends nothing, meanwhile the
// player waits, and a failure has its popup.  Each operation tells its caller once how it ended.
class ClanFlow : public Tracked {
public:
    struct Surroundings {
        ClanController& clans;
        const ConnectivityService& connectivity;
        std::function<bool()> isOnline;  // is there a network, and a session?
    };
    explicit ClanFlow(Surroundings surroundings) : s(std::move(surroundings)), clans(s.clans) {}

    // While one lives, the player waits and can press nothing.
    class Waiting {
    public:
        explicit Waiting(ClanFlow& flow) : flow(&flow) { flow.ChangeWaiting(1); }
        ~Waiting() {
            if (flow) flow->ChangeWaiting(-1);
        }
        Waiting(const Waiting&) = delete;

    private:
        Ref<ClanFlow> flow;
    };
    static void ThrowErrorPopup(ClanErrorType error);

    Task<ClanOutcome> TryCreateClan(ClanPostModel clan);
    Task<ClanOutcome> TryUpdateCurrentClanInfo(ClanPostModel clan);
    // First asks whether to leave the present clan.  The context says for analytics from where it was.
    Task<ClanOutcome> TryJoinClan(ClanDataModel clan, std::string context);
    Task<ClanOutcome> TryLeaveCurrentClan();
    Task<ClanOutcome> TryPromoteMember(ClanMember member);
    Task<ClanOutcome> TryKickMember(ClanMember member, bool isPermanent);
    Task<ClanOutcome> TryAcceptJoinRequest(ClanRequestDataModel request);
    Task<ClanOutcome> TryDeclineJoinRequest(ClanRequestDataModel request);
    Task<ClanController::Clans> TrySearchClans(ClansSearchParameters parameters);
    Task<ClanReply<ServerPlayerProfile>> TryGetPlayerDetails(std::string playerId);
    Task<ClanOutcome> TryRefresh();  // of his own clan; who shows it also shows a failure

    // Shows a clan in its popup.  Ends when that has closed, with whether the player has joined from there.
    Task<ClanOutcome> TryShowRemoteClanInfoPopup(std::string clanId, std::string context);

private:
    enum class Overlay { None, Shown };
    // Run also shows why it failed.
    template<class Result = ClanOutcome>
    Task<Result> Attempt(std::type_identity_t<std::function<Task<Result>()>> work, Overlay overlay = Overlay::Shown);
    static void TellFailure(ClanOutcome outcome, ClanErrorType error);
    template<class Result = ClanOutcome> Task<Result> Run(ClanErrorType error,
                                                          std::type_identity_t<std::function<Task<Result>()>> work,
                                                          Overlay overlay = Overlay::Shown);
    void ChangeWaiting(int by);
    bool MayTry() const;
    std::optional<ClanMember> Successor() const;  // a leader hands over to the best of the others before he leaves
    Task<bool> ConfirmLeaving(std::optional<ClanMember> successor, std::optional<ClanDataModel> next);
    Task<ClanOutcome> LeaveAndJoin(std::optional<ClanMember> successor, ClanDataModel clan, std::string context);
    Task<ClanOutcome> PromoteAndLeave(std::optional<ClanMember> successor);

    const Surroundings s;
    ClanController& clans;
    int waiting = 0;
    Ref<AbstractPopupController> loadingOverlayPopup;
};
