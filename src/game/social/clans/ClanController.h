#pragma once
#include "ClanMember.h"
#include "ClanOutcome.h"
#include "ClanSettingsModel.h"
#include "game/menu/services/IClanNotices.h"
#include "game/menu/services/IHomeListener.h"
#include "packages/Datastores/DataStoreManager.h"
#include "packages/gamemanager/GMClanService.h"
#include "packages/services/ServiceManager.h"

class AgeGateService;
class ConnectivityService;
class GameManagerService;
class GlobalRemoteSettingsProvider;
class GMPlayerProfileService;
class MetaRegionsConfig;
class OwnClan;
class Player;
class RandomisedNamesConfig;
struct ClanCacheDataModel;

// Set from before the server hears of a new clan until it is paid, or known not to be there.
struct FoundingDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Social.FoundingDataStore";
    std::string founder;
    int price = 0;                     // in coins
    std::vector<ClanPostModel> tried;  // with each press: any of them may have arrived
    void Describe(Fields& fields) override {
        fields("founder", founder);
        fields("price", price);
        fields("tried", tried);
    }
};

// Set from before the server hears that the player joins an open clan until he is seen to be in it, or not to be.
struct JoiningDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Social.JoiningDataStore";
    std::string joiner, clan, context;
    void Describe(Fields& fields) override {
        fields("joiner", joiner);
        fields("clan", clan);
        fields("context", context);
    }
};

// Set from before the server hears that the player leaves his clan until a fetch has told how that ended.
struct LeavingDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Social.LeavingDataStore";
    std::string leaver, clan;
    void Describe(Fields& fields) override {
        fields("leaver", leaver);
        fields("clan", clan);
    }
};

// Owns what is known of the player's clan, and does all that he can do with clans.  While the menu shows, the server is
// asked again now and then, and each answer is compared with what was known before: he may have been let in, given
// another rank, or removed.  A fetch that an action of his has overtaken is repeated after it.
class ClanController : public IService, public IHomeListener {
public:
    struct Surroundings {
        GMClanService& server;
        GMPlayerProfileService& profiles;
        GameManagerService& login;
        const ConnectivityService& connectivity;
        Player& player;
        const GlobalRemoteSettingsProvider& settings;
        AgeGateService& ages;
        const MetaRegionsConfig& regions;
        const RandomisedNamesConfig& names;
        OwnClan& ownClan;
        DataStoreManager& stores;
        std::function<int()> playerLevel;  // of experience
    };
    explicit ClanController(Surroundings surroundings);

    void TakeUpPlayer();   // who may have changed: forgets the former one's clan
    Task<> Initialise();   // after the login, and after a change of player
    void DoClanUpdates();  // each frame while the menu shows
    void UpdateInMenu() override { DoClanUpdates(); }
    void HandleUpdate(float elapsedSeconds) override;
    Task<> RefreshCurrentClan();  // ends with a fetch that began after this call, or with its failure

    // ---- What is known ----
    const std::optional<ClanDataModel>& CurrentClan() const { return state.clan; }
    const ClanMembers& CurrentClanMembers() const { return state.members; }  // best first
    const ClanMember* CurrentClanLeader() const;                             // null without one
    bool IsLocalPlayerOwnerOfCurrentClan() const;
    std::string CurrentClanId() const;  // the last known one until the server has answered
    bool HasUpdatedOnline() const { return isKnown; }
    bool IsFetching() const { return !fetching.IsEnded(); }
    bool IsKnownFromBefore() const { return wasKnown && secondsUntilRetry; }  // only the last fetch has failed
    bool HasUpdatedOnlineOrHasValidCachedClan() const;
    const std::string& CurrentRequestSentClanId() const { return requestedClan; }  // "" while he has asked none
    Event<> OnCurrentClanInfoUpdated;
    Event<> OnLeftClanEvent;  // however: the chat of that clan is over

    // ---- What has become of the membership, and was not told yet ----
    ClanStateChange LatestClanStateChangeToShowPlayer() const { return change; }
    void MarkLatestClanStateChangeAsShown();
    void ClearPendingRequest() { requestedClan.clear(); }

    // ---- The rules ----
    const ClanSettingsModel& Settings() const { return rules; }
    int MaxSizeOf(const ClanDataModel& clan) const;
    bool IsLevelLocked() const;  // the player has not come far enough for clans
    bool MayWrite() const;       // not under 13: such a player neither names a clan nor writes in its chat

    // How an operation has ended, by the server's answer.
    ClanOutcome Judge(const char* operation, const std::string& playerWhenSent, const BaseResponse& answer) const;

    // ---- Actions ----
    // Each ends when what is known has been brought up to date.
    using Clans = ClanReply<std::vector<ClanDataModel>>;
    bool CanPayForClan() const;
    Task<ClanOutcome> CreateClan(ClanPostModel clan);  // it is paid once it is founded
    Task<ClanOutcome> UpdateClan(ClanPostModel clan);
    Task<ClanOutcome> JoinClan(ClanDataModel clan, std::string context);  // or asks to join, if the leader decides
    Task<ClanOutcome> LeaveClan();
    Task<ClanOutcome> PromotePlayer(ClanMember member);
    Task<ClanOutcome> KickPlayer(ClanMember member, bool isPermanent);
    Task<Clans> RequestRecommendedClans();
    Task<Clans> SearchForClans(ClansSearchParameters parameters);

    struct ClanDetails {
        ClanDataModel clan;
        ClanMembers members;
    };
    Task<ClanReply<ClanDetails>> GetClanData(std::string clanId);
    Task<ClanReply<ServerPlayerProfile>> GetPlayerDetails(std::string playerId);

    // ---- Requests to join the clan that he leads ----
    const std::vector<ClanRequestDataModel>& CacheClanJoinRequests() const { return joinRequests; }
    Task<ClanOutcome> FetchJoinRequests();
    Task<ClanOutcome> AcceptJoinRequest(ClanRequestDataModel request);
    Task<ClanOutcome> DeclineJoinRequest(ClanRequestDataModel request);
    Event<> OnClanNotificationsUpdated;  // the number on the clan's tab may be another one

private:
    struct State {
        std::optional<ClanDataModel> clan;
        ClanMembers members;
    };
    Task<> FetchWhileWanted();
    Task<std::optional<State>> Fetch();  // nothing: the server gave no answer
    void Accept(State fetched);
    void TryAgainLater();
    void LookAgainIn(float seconds);
    void EndFounding();
    void EndJoining();
    void EndLeaving();
    // Sends what changes the membership or the rank of the player.
    template<class Answer> Task<Answer> Send(Task<Answer> change);
    // What only a leader does, to his clan or to others in it.
    template<class Answer> Task<ClanOutcome> Lead(const char* operation, Task<Answer> answering);
    template<class Answer>
    Task<ClanOutcome> Decide(const char* operation, std::string requestId, Task<Answer> answering);
    void TakeOutDecidedRequests();
    Task<bool> ShowChange();
    Task<ClanOutcome> AskToJoin(std::string clanId, std::string context);
    Task<ClanOutcome> JoinAtOnce(std::string clanId, std::string context);
    bool CountJoin();  // unless that was done
    void TellOthers();

    void OnSaveLoaded();
    void CompareWithCache();
    void TellRank(const ClanCacheDataModel& cache);
    void TellRemoval(const ClanCacheDataModel& cache);
    void TellAcceptance(ClanCacheDataModel& cache);
    Task<> ConfirmPendingRequest();
    bool WasToldThatHeLeads() const;
    void WriteCache(ClanCacheDataModel& cache) const;

    void OnAgeSet(int age);
    Task<> HideChildsTexts();

    const Surroundings s;
    ClanSettingsModel rules;
    std::string player;  // whose clan this is
    State state;
    bool isKnown = false;  // from the server: the clan, or that there is none
    bool wasKnown = false;
    std::string requestedClan;
    std::vector<ClanRequestDataModel> joinRequests;
    std::set<std::string> decidedRequests;
    ClanStateChange change = ClanStateChange::None;

    Task<> fetching;
    bool isFetchWanted = false;
    int changesUnderWay = 0;
    std::int64_t lastFetch = 0;
    int failedFetches = 0;
    std::optional<float> secondsUntilRetry;  // or until the connection recovers
    int recoveriesBefore = 0;
    double lateChangesUntil = 0;  // what had no answer may still be on its way to the server, as after a tunnel
    Ref<FoundingDataStore> founding;
    Ref<JoiningDataStore> joining;
    Ref<LeavingDataStore> leaving;
    bool isHidingTexts = false;

    struct Recommendation {
        std::vector<ClanDataModel> clans;
        std::int64_t until = 0;
        int playerLevel = 0;
    } recommended;
};
