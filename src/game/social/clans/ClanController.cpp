/*
 * Holds the clan of the logged-in player, carries out what he does with it and finds out what has
 * changed without him. RefreshCurrentClan leads to Fetch, whose result goes to Accept or
 * TryAgainLater. Accept compares it with ClanCacheDataModel, which says what the player was last
 * told, and keeps a difference as news in change. Founding, joining at once and leaving are
 * committed to a device record before they are sent, so that a later fetch can settle them even if
 * the answer was lost.
 */
#include "ClanController.h"

#include "ClanCacheDataModel.h"
#include "game/account/age/AgeGateService.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/social/OwnClan.h"
#include "game/social/profile/MetaRegionsConfig.h"
#include "game/social/profile/OthersProfile.h"
#include "game/social/profile/RandomisedNamesConfig.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GameManagerService.h"

static constexpr auto coin = "Coin";
// The three join dates kept here are just what IsClanHopping in ClanLifeRequests needs: with fewer
// it would never be true.
static constexpr int clansOfSearch = 10, rememberedJoinDates = 3;
static constexpr float secondsMorePerFailure = 5, secondsBetweenLooks = 15;
static constexpr double secondsOfLateChanges = 90;

ClanController::ClanController(Surroundings surroundings)
    : s(std::move(surroundings)),
      founding(s.stores.RegisterDeviceStorage<FoundingDataStore>()),
      joining(s.stores.RegisterDeviceStorage<JoiningDataStore>()),
      leaving(s.stores.RegisterDeviceStorage<LeavingDataStore>()) {
    auto readRules = [this] { rules = s.settings.GetDataModelCopy<ClanSettingsModel>(); };
    readRules();
    s.settings.OnRemoteSettingsUpdated.Add(this, readRules);
    s.player.Models.OnNewDataModelsSet.Add(this, &ClanController::OnSaveLoaded);
    s.ages.OnAgeSet.Add(this, &ClanController::OnAgeSet);
    s.ownClan.refresh = [this] { (void)RefreshCurrentClan(); };
}

// ---- What is known ----

const ClanMember* ClanController::CurrentClanLeader() const {
    // The pointer leads into state.members and is void once another state is accepted, so do not
    // keep it across a wait.
    auto leader = std::ranges::find(state.members, true, &ClanMember::IsClanOwner);
    return leader == state.members.end() ? nullptr : &*leader;
}

bool ClanController::IsLocalPlayerOwnerOfCurrentClan() const { return state.clan && state.clan->owner == player; }

std::string ClanController::CurrentClanId() const {
    return state.clan ? state.clan->id : s.player.Model<ClanCacheDataModel>()->JoinedClanId();
}

bool ClanController::HasUpdatedOnlineOrHasValidCachedClan() const {
    return isKnown || !s.player.Model<ClanCacheDataModel>()->JoinedClanId().empty();
}

int ClanController::MaxSizeOf(const ClanDataModel& clan) const {
    return clan.maxMembers > 0 ? clan.maxMembers : rules.fallbackServerValueMaxSizeOfClan;
}

// The level must be above unlockLevel: if that is 20, level 20 is locked and 21 is not. Who is in
// a clan is never locked out.
bool ClanController::IsLevelLocked() const {
    return CurrentClanId().empty() && s.player.ReachedLevel() <= rules.unlockLevel;
}

bool ClanController::MayWrite() const { return s.ages.HasReachedAgeOfConsent(GateType::COPPA_Over13); }

// ---- Asking the server ----

void ClanController::TakeUpPlayer() {
    // For the same login nothing happens. For another, what was known of the former player's clan
    // goes first, and then OnLeftClanEvent is raised, at which listeners such as ClanLifeRequests
    // drop their own lists.
    const std::string playerBefore = std::exchange(player, s.login.Id());
    if (player == playerBefore) return;
    state = {};
    isKnown = wasKnown = false;
    requestedClan.clear();
    joinRequests.clear();
    change = ClanStateChange::None;
    recommended = {};
    OnLeftClanEvent.RaiseGuarded("the former player's clan");
}

Task<> ClanController::Initialise() {
    TakeUpPlayer();
    TellOthers();
    failedFetches = 0;  // before this login nothing could be fetched
    co_await RefreshCurrentClan();
}

void ClanController::DoClanUpdates() {
    // The absolute value makes it due as well after the clock was set back by the cooldown or
    // more. Without a clan or an open request there is nothing to poll for.
    const bool isDue = std::abs(TimeUtils::GetUtcNow() - lastFetch) >= rules.clanRequestCheckCooldown;
    if (isDue && (state.clan || !requestedClan.empty()) && fetching.IsEnded()) (void)RefreshCurrentClan();
}

void ClanController::HandleUpdate(float elapsedSeconds) {
    if (!secondsUntilRetry) return;
    *secondsUntilRetry -= elapsedSeconds;
    // A restored connection ends the wait early: Recoveries then differs from the count that
    // LookAgainIn noted.
    if (*secondsUntilRetry <= 0 || s.connectivity.Recoveries() != recoveriesBefore) (void)RefreshCurrentClan();
}

Task<> ClanController::RefreshCurrentClan() {
    // One fetch runs at a time. A call during it sets the flag, for which FetchWhileWanted makes
    // another round, so that nothing older than the call is accepted.
    isFetchWanted = true;
    if (fetching.IsEnded()) fetching = FetchWhileWanted();
    return fetching;
}

// What the player has just done may be in force though its answer is missing: only a fetch can tell.
Task<> ClanController::FetchWhileWanted() {
    while (isFetchWanted) {
        if (s.login.AuthenticatedAndReachable()) co_await s.connectivity.UntilMayAsk();
        // Cleared just before asking: wishes from during the wait are met by this round, and later
        // ones need another.
        isFetchWanted = false;
        secondsUntilRetry.reset();
        lastFetch = TimeUtils::GetUtcNow();
        TakeUpPlayer();
        std::optional<State> fetched = co_await Fetch();
        if (changesUnderWay > 0) {  // nobody knows whether the server had heard of them: the last one asks again
            // Left set for Send, which starts the fetch when its count falls to 0. Until then,
            // whoever awaited this task goes on with the old state.
            isFetchWanted = true;
            co_return;
        }
        if (isFetchWanted || player != s.login.Id())
            isFetchWanted = true;  // what came is older than what the player has done meanwhile
        else if (fetched)
            Accept(std::move(*fetched));
        else
            TryAgainLater();
    }
}

Task<std::optional<ClanController::State>> ClanController::Fetch() {
    // An empty State means that the server knows of no clan, nullopt that nothing is certain. The
    // two must stay apart: given an empty State, Accept would report to a member that he was
    // kicked.
    const std::string asked = player;
    auto membership = co_await s.server.GetMyClanAssignment();
    const std::string clanId = membership.Data.clan;
    if (membership.StatusCode == 404 || (!membership.WasError && clanId.empty())) co_return State();
    if (Judge("GetMyClanAssignment", asked, membership) != ClanOutcome::Done) co_return std::nullopt;

    Task<GMClanService::Assignments> membersTask = s.server.GetClanAssignmentsForClan(clanId);
    auto clan = co_await s.server.GetClan(clanId);
    auto members = co_await membersTask;
    // Both answers must hold, and the clan must be the one asked for, or the state would put one
    // clan's members into another.
    if (Judge("GetClan", asked, clan) != ClanOutcome::Done || clan.Data.id != clanId
        || Judge("GetClanMembers", asked, members) != ClanOutcome::Done)
        co_return std::nullopt;
    // Nobody knows who a member without a profile is, and he must not be proposed as the next leader.
    std::erase_if(members.Data, [&](const ClanAssignmentDataModel& member) {
        return !member.playerProfile && member.player != asked;
    });
    co_return State{clan.Data, ReadClanMembers(members.Data, asked)};
}

void ClanController::Accept(State fetched) {
    state = std::move(fetched);
    isKnown = wasKnown = true;
    failedFetches = 0;
    // After a change without an answer the server may still carry it out for a while, so what this
    // fetch shows is not final.
    const bool mayChange = MainLoop::Current().realTime < lateChangesUntil;
    if (!mayChange || IsLocalPlayerOwnerOfCurrentClan()) EndFounding();
    if (!IsLocalPlayerOwnerOfCurrentClan()) joinRequests.clear();
    // This comes before EndJoining and EndLeaving: the comparison reads both records to tell the
    // player's own join or departure from other news.
    CompareWithCache();
    if (mayChange) {
        // Until the 90 seconds are over, the joining and leaving records stay open, and another
        // look follows after 15 seconds.
        LookAgainIn(secondsBetweenLooks);
    } else {
        EndJoining();
        EndLeaving();
    }
    TellOthers();
    if (IsLocalPlayerOwnerOfCurrentClan()) {
        (void)FetchJoinRequests();
        (void)HideChildsTexts();
    }
}

// What was known stays: without the members, nobody would know who speaks in the chat.
void ClanController::TryAgainLater() {
    isKnown = false;
    // The waits are 0, 5, 10, 15 seconds and so on, so the first retry comes with the next
    // HandleUpdate. Accept and Initialise start the row again.
    LookAgainIn(secondsMorePerFailure * float(failedFetches++));
    TellOthers();
}

void ClanController::LookAgainIn(float seconds) {
    secondsUntilRetry = seconds;
    recoveriesBefore = s.connectivity.Recoveries();
}

// Other features see the clan that was last known until the server has said otherwise.
void ClanController::TellOthers() {
    // There are three cases: the fetched clan, else the stored one while nothing is known for
    // certain, else none. ownClan is set only if that differs from what it holds, but the event is
    // raised each time.
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    std::optional<OwnClan::Info> clan;
    if (state.clan)
        clan = {state.clan->id, state.clan->name, state.clan->image, state.clan->locale, state.clan->flagged};
    else if (!isKnown && !cache->JoinedClanId().empty())
        clan = {.id = cache->LastKnownClanId, .name = cache->LastKnownClanName, .badge = cache->LastKnownClanLogo};
    s.ownClan.hasJoinRequest = !requestedClan.empty();
    if (s.ownClan.Current() != clan) s.ownClan.Set(std::move(clan));
    OnCurrentClanInfoUpdated.RaiseGuarded("news of the clan");
}

// ---- What has changed since the clan was last known ----

// He may have another clan or rank since then, from another device.  A login has just asked.
void ClanController::OnSaveLoaded() {
    if (player == s.login.Id() && isKnown) {
        if (IsLoginUnderWay())
            CompareWithCache();
        else
            (void)RefreshCurrentClan();
    }
    TellOthers();
}

// The list keeps the newest three: [10, 20, 30] becomes [20, 30, 40] at 40.
static void AddJoinDate(ClanCacheDataModel& cache) {
    cache.ClanJoinDates.push_back(TimeUtils::GetUtcNow());
    if (std::ssize(cache.ClanJoinDates) > rememberedJoinDates) cache.ClanJoinDates.erase(cache.ClanJoinDates.begin());
}

void ClanController::CompareWithCache() {
    // The cache holds what the player was last told, state what the server says now. A clan in
    // both is checked for rank, one only in the cache means removal, one only in state means that
    // he has got in, and with neither an open request is looked up. WriteCache comes last, as
    // those steps read the old values.
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    const bool wasMember = !cache->JoinedClanId().empty();
    if (wasMember && state.clan)
        TellRank(*cache);
    else if (wasMember)
        TellRemoval(*cache);
    else if (state.clan)
        TellAcceptance(*cache);
    else if (!cache->LastKnownClanId.empty())
        (void)ConfirmPendingRequest();
    WriteCache(*cache);
}

static bool IsOfRank(ClanStateChange change) {
    return change == ClanStateChange::Promoted || change == ClanStateChange::Demoted;
}

void ClanController::TellRank(const ClanCacheDataModel& cache) {
    Ref<PlayerBehaviour> behaviour = s.player.Model<PlayerBehaviour>();
    const bool isOtherClan = cache.LastKnownClanId != state.clan->id;  // he has changed it on another device
    if (isOtherClan || cache.LastKnownAsLeaderOfClan == IsLocalPlayerOwnerOfCurrentClan()) {
        if (IsOfRank(change)) change = ClanStateChange::None;  // taken back before he has heard of it
        if (IsLocalPlayerOwnerOfCurrentClan()) behaviour->PromotedAnother = false;  // that was an earlier clan
        return;
    }
    // PromotedAnother marks that he handed over the lead himself, so losing it is no news. It
    // serves once and is then cleared.
    if (IsLocalPlayerOwnerOfCurrentClan())
        change = ClanStateChange::Promoted;
    else if (!behaviour->PromotedAnother)
        change = ClanStateChange::Demoted;
    behaviour->PromotedAnother = false;
}

void ClanController::TellRemoval(const ClanCacheDataModel& cache) {
    const bool wasLeader = cache.LastKnownAsLeaderOfClan;
    // A leaving record for this clan means that he went himself, so no news is made. The event
    // below is raised either way, for listeners must drop what belongs to the clan.
    if (leaving->leaver != player || leaving->clan != cache.LastKnownClanId) {
        change = wasLeader ? ClanStateChange::DemotedAndKicked : ClanStateChange::Kicked;
        Fire(ClanLeftSignal{.Context = wasLeader ? "DemotedAndKicked" : "Kicked"});
    }
    OnLeftClanEvent.RaiseGuarded("the player's removal from his clan");
}

void ClanController::TellAcceptance(ClanCacheDataModel& cache) {
    // CountJoin succeeds if a JoinAtOnce of this player is still uncounted. If that call is still
    // waiting, it sets change back to None itself, so the news remains only for a join that nobody
    // awaits any more.
    if (joining->clan == state.clan->id && CountJoin()) {
        change = ClanStateChange::JoinRequestAccepted;
    } else if (cache.LastKnownClanIdIsPendingJoinRequest && requestedClan == state.clan->id) {
        AddJoinDate(cache);
        change = ClanStateChange::JoinRequestAccepted;
        Fire(ClanJoinedSignal{.Context = cache.LastJoinRequestContext});
    }
    requestedClan.clear();
}

// Only the server's word that there is no such request ends it.
Task<> ClanController::ConfirmPendingRequest() {
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    const std::string asked = player, clan = cache->LastKnownClanId, request = cache->LastKnownJoinRequestId;
    auto answer = co_await s.server.GetClanRequest(clan, request);
    // The wait may have brought another save, player or request, so the model is taken anew and
    // compared with what was asked about.
    cache = s.player.Model<ClanCacheDataModel>();
    if (asked != s.login.Id() || !cache->LastKnownClanIdIsPendingJoinRequest
        || cache->LastKnownJoinRequestId != request)
        co_return;
    const bool isGone = answer.StatusCode == 404;
    requestedClan = isGone ? "" : clan;
    if (isGone) {
        // Reset puts LastUpdated to 0. Without the next line, an older copy could win the merge
        // and bring the request back.
        cache->Reset();
        cache->UpdateLastUpdatedTime();
    }
    TellOthers();
}

// While there is news of the player's rank, he has been told of the other one.
bool ClanController::WasToldThatHeLeads() const {
    // An untold promotion gives false although he leads. WriteCache stores that, so after a
    // restart TellRank again finds false against true and reports Promoted.
    return IsOfRank(change) ? !IsLocalPlayerOwnerOfCurrentClan() : IsLocalPlayerOwnerOfCurrentClan();
}

// The rank is the one that the player has been told of, so that a restart loses no news.
void ClanController::MarkLatestClanStateChangeAsShown() {
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    if (IsOfRank(change)) {
        cache->LastKnownAsLeaderOfClan = change == ClanStateChange::Promoted;
        cache->UpdateLastUpdatedTime();
    }
    change = ClanStateChange::None;
}

// What says nothing new keeps its time: on a device that was long asleep it is known before the server's save has come,
// and must not replace what another device has written there.
void ClanController::WriteCache(ClanCacheDataModel& cache) const {
    if (!state.clan && cache.LastKnownClanIdIsPendingJoinRequest) return;
    const bool mustHideTexts = cache.ShouldForceRandomiseClanDetails;
    // Whenever the same clan is confirmed, the last join date moves to the present, from which
    // IsClanHopping sees how long he has stayed.
    if (state.clan && cache.LastKnownClanId == state.clan->id) cache.UpdateLastJoinDate();
    const ClanCacheDataModel before = cache;
    cache.Reset();
    if (state.clan) {
        cache.LastKnownClanId = state.clan->id;
        cache.LastKnownClanName = state.clan->name;
        cache.LastKnownClanLogo = state.clan->image;
        cache.LastKnownAsLeaderOfClan = WasToldThatHeLeads();
        cache.ShouldForceRandomiseClanDetails = mustHideTexts;
    }
    if (cache.SaysTheSameAs(before))
        cache.LastUpdated = before.LastUpdated;
    else
        cache.UpdateLastUpdatedTime();
}

// ---- Actions ----

ClanOutcome ClanController::Judge(const char* operation, const std::string& playerWhenSent,
                                  const BaseResponse& answer) const {
    // The login is checked first, so that no answer for a former player counts. Status 0 while
    // offline is Unseen; 4xx, such as 409, is Refused; other errors, such as 503 or 0 while
    // online, are Failed.
    if (playerWhenSent != s.login.Id()) return ClanOutcome::Outdated;
    if (!answer.WasError) return ClanOutcome::Done;
    if (answer.StatusCode == 0 && !s.login.AuthenticatedAndOnline()) return ClanOutcome::Unseen;
    Log(LogLevel::Warn,
        fmt::format("ClanController {} Error: {} {}", operation, answer.StatusCode, answer.ErrorMessage));
    return answer.StatusCode >= 400 && answer.StatusCode < 500 ? ClanOutcome::Refused : ClanOutcome::Failed;
}

template<class Answer> Task<Answer> ClanController::Send(Task<Answer> change) {
    // While the count is above 0, FetchWhileWanted accepts nothing. It falls before the caller
    // goes on, so that his own change no longer holds up the fetch that he then awaits.
    ++changesUnderWay;
    Answer answer = co_await change;
    if (answer.StatusCode == 0) lateChangesUntil = MainLoop::Current().realTime + secondsOfLateChanges;
    if (--changesUnderWay == 0 && isFetchWanted) (void)RefreshCurrentClan();
    co_return answer;
}

template<class Answer> Task<ClanOutcome> ClanController::Lead(const char* operation, Task<Answer> answering) {
    const std::string leader = player;
    const ClanOutcome outcome = Judge(operation, leader, co_await answering);
    if (outcome == ClanOutcome::Done) co_await ShowChange();
    co_return outcome;
}

// The server has agreed: on a slow line the page follows later, and nobody is told that there is no answer.
Task<bool> ClanController::ShowChange() { return EndsWithin(RefreshCurrentClan(), /*realSeconds=*/5); }

// An empty joiner means that no record is open. Another player's record is left as it is. Only
// joiner is emptied, as CountJoin still reads the context afterwards.
void ClanController::EndJoining() {
    if (joining->joiner.empty() || joining->joiner != player) return;
    joining->joiner.clear();
    s.stores.Commit(joining);
}

void ClanController::EndLeaving() {
    if (leaving->leaver.empty() || leaving->leaver != player) return;
    leaving->leaver.clear();
    s.stores.Commit(leaving);
}

bool ClanController::CanPayForClan() const { return s.player.Inventory.GetQuantity(coin) >= rules.clanCreationCost; }

// The clan may be there although no answer came, or none was awaited: it is paid once the player is seen to lead it.
// One that he has founded on another device is paid there.
void ClanController::EndFounding() {
    if (founding->founder.empty() || founding->founder != player) return;
    // He pays at most what he has: with a price of 100 and 80 coins left, 80 are taken.
    const int price = std::min(founding->price, s.player.Inventory.GetQuantity(coin));
    // Closed and committed before the coins are taken, so that a game killed in between does not
    // make him pay again at the next start.
    founding->founder.clear();
    s.stores.Commit(founding);
    auto isThere = [this](const ClanPostModel& tried) {
        return tried.name == state.clan->name && tried.image == state.clan->image;
    };
    // A clan that he leads but whose name and picture match no try costs nothing here. The lead is
    // checked first, as isThere needs state.clan.
    if (!IsLocalPlayerOwnerOfCurrentClan() || std::ranges::none_of(founding->tried, isThere)) return;
    s.player.Inventory.TryTake(coin, price);
    Fire(ClanJoinedSignal{.Context = "Created", .CoinsSpent = price});
    Ref<PlayerBehaviour> behaviour = s.player.Model<PlayerBehaviour>();
    behaviour->CreatedAClan = true;
    behaviour->CreatedAClanTimeStamp = TimeUtils::GetUtcNow();
}

Task<ClanOutcome> ClanController::CreateClan(ClanPostModel clan) {
    const std::string founder = player;
    // Open tries of the same founder stay, for one of them may yet turn out to have worked. Those
    // of another player, or of a founding that is closed, are dropped.
    if (std::exchange(founding->founder, founder) != founder) founding->tried.clear();
    founding->price = rules.clanCreationCost;
    founding->tried.push_back(clan);
    s.stores.Commit(founding);
    const auto answer = co_await Send(s.server.CreateClan(clan));
    const ClanOutcome outcome = Judge("CreateClan", founder, answer);
    if (outcome == ClanOutcome::Outdated) co_return outcome;
    // The clan is also noted as the server returned it, in case its name or picture differs from
    // what was sent, since EndFounding compares with the fetched clan.
    if (outcome == ClanOutcome::Done) founding->tried.push_back(ClanPostModel::Of(answer.Data));
    co_await RefreshCurrentClan();
    if (founder != s.login.Id()) co_return ClanOutcome::Outdated;
    // Only seeing him lead the clan turns a failure into Done. Otherwise the outcome goes back as
    // it is, and if the founding record is still open, a later Accept settles it.
    if (!IsLocalPlayerOwnerOfCurrentClan()) co_return outcome;
    AddJoinDate(*s.player.Model<ClanCacheDataModel>());
    change = ClanStateChange::None;
    co_return ClanOutcome::Done;
}

Task<ClanOutcome> ClanController::UpdateClan(ClanPostModel clan) {
    return Lead("UpdateClan", s.server.UpdateClan(clan, CurrentClanId()));
}

Task<ClanOutcome> ClanController::JoinClan(ClanDataModel clan, std::string context) {
    return clan.requireApproval ? AskToJoin(clan.id, context) : JoinAtOnce(clan.id, context);
}

Task<ClanOutcome> ClanController::AskToJoin(std::string clanId, std::string context) {
    const std::string joiner = player;
    const auto answer = co_await Send(s.server.RequestToJoinClan(clanId));
    const ClanOutcome outcome = Judge("RequestToJoinClan", joiner, answer);
    if (outcome == ClanOutcome::Outdated) co_return outcome;
    if (outcome != ClanOutcome::Done) {
        co_await RefreshCurrentClan();  // an earlier request may have let him in
        co_return outcome;
    }
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    cache->Reset();
    // requestedClan keeps DoClanUpdates polling, and the pending flag keeps JoinedClanId empty, so
    // that the clan does not pass for his own yet.
    cache->LastKnownClanId = requestedClan = clanId;
    cache->LastKnownClanIdIsPendingJoinRequest = true;
    cache->LastKnownJoinRequestId = answer.Data.id;
    cache->LastJoinRequestContext = context;
    cache->UpdateLastUpdatedTime();
    TellOthers();
    co_return outcome;
}

// Both TellAcceptance and JoinAtOnce come here for the same join. The first call closes the record
// and the second gets false, so the date and the signal are made once.
bool ClanController::CountJoin() {
    if (joining->joiner.empty() || joining->joiner != player) return false;
    EndJoining();
    AddJoinDate(*s.player.Model<ClanCacheDataModel>());
    Fire(ClanJoinedSignal{.Context = joining->context});
    return true;
}

// If nobody answers, not even a fetch, the next one that succeeds tells the player that he is in.
Task<ClanOutcome> ClanController::JoinAtOnce(std::string clanId, std::string context) {
    const std::string joiner = player;
    joining->joiner = joiner;
    joining->clan = clanId;
    joining->context = context;
    // Committed before sending, so that a fetch after a restart can still recognise the join.
    s.stores.Commit(joining);
    const auto answer = co_await Send(s.server.JoinClan(clanId));
    const ClanOutcome outcome = Judge("JoinClanWithoutApproval", joiner, answer);
    if (outcome == ClanOutcome::Outdated) co_return outcome;
    if (outcome == ClanOutcome::Done) requestedClan.clear();
    co_await RefreshCurrentClan();  // also after a failure: the answer may be lost, and he is a member
    if (joiner != s.login.Id()) co_return ClanOutcome::Outdated;
    // A failed answer is overruled if he now turns out to be in the clan that he wanted.
    if (outcome != ClanOutcome::Done && CurrentClanId() != clanId) co_return outcome;
    CountJoin();
    change = ClanStateChange::None;
    co_return ClanOutcome::Done;
}

Task<ClanOutcome> ClanController::LeaveClan() {
    const std::string leaver = player;
    leaving->leaver = leaver;
    leaving->clan = CurrentClanId();
    // Committed before sending, so that TellRemoval knows that he went himself even if the answer
    // is lost or the game restarts.
    s.stores.Commit(leaving);
    const auto answer = co_await Send(s.server.LeaveClan(leaving->clan));
    const ClanOutcome outcome = Judge("LeaveClan", leaver, answer);
    if (outcome == ClanOutcome::Outdated) co_return outcome;
    if (outcome != ClanOutcome::Done) {
        co_await RefreshCurrentClan();  // the answer may be lost, and he is out
        if (leaver != s.login.Id()) co_return ClanOutcome::Outdated;
        // Only a fetch that succeeded and found no clan turns the failure into Done.
        co_return isKnown && !state.clan ? ClanOutcome::Done : outcome;
    }
    state = {};
    joinRequests.clear();
    change = ClanStateChange::None;
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    // With the cache emptied, the next comparison finds no former membership and TellRemoval does
    // not run, so OnLeftClanEvent has to be raised here.
    cache->Reset();
    cache->UpdateLastUpdatedTime();
    OnLeftClanEvent.RaiseGuarded("leaving the clan");
    co_await ShowChange();
    OnClanNotificationsUpdated.RaiseGuarded("leaving the clan");
    co_return outcome;
}

// It is noted before the next fetch, which would tell the player that he was demoted.
Task<ClanOutcome> ClanController::PromotePlayer(ClanMember member) {
    const std::string leader = player;
    const auto answer = co_await Send(s.server.PromotePlayerToOwner(member.ClanId, member.AssignmentId));
    const ClanOutcome outcome = Judge("PromotePlayer", leader, answer);
    if (outcome == ClanOutcome::Outdated) co_return outcome;
    if (outcome != ClanOutcome::Done) {
        s.player.Model<PlayerBehaviour>()->PromotedAnother = true;  // the fetch takes it back if he still leads
        co_await RefreshCurrentClan();
        if (leader != s.login.Id()) co_return ClanOutcome::Outdated;
        const bool mayStillLead = !isKnown || IsLocalPlayerOwnerOfCurrentClan();
        co_return mayStillLead ? outcome : ClanOutcome::Done;
    }
    // With the stored rank already false, TellRank finds no difference and reports no demotion.
    s.player.Model<ClanCacheDataModel>()->LastKnownAsLeaderOfClan = false;
    s.player.Model<ClanCacheDataModel>()->UpdateLastUpdatedTime();
    s.player.Model<PlayerBehaviour>()->PromotedAnother = true;
    s.player.RequestWriteProgressSaveDataToExternal("ClanController - PromotePlayer", {.immediate = true});
    co_await ShowChange();
    co_return outcome;
}

Task<ClanOutcome> ClanController::KickPlayer(ClanMember member, bool isPermanent) {
    return Lead("KickPlayer", s.server.KickPlayer(member.ClanId, member.AssignmentId, isPermanent));
}

// ---- Finding a clan ----

Task<ClanController::Clans> ClanController::RequestRecommendedClans() {
    const int level = s.playerLevel();
    // The list is kept for one level and for a time: fetched at 1000 with a timeout of 300, it
    // serves through 1300 unless the level changes.
    if (TimeUtils::GetUtcNow() <= recommended.until && level == recommended.playerLevel)
        co_return Clans{ClanOutcome::Done, recommended.clans};
    const std::string asked = player;
    auto answer = co_await s.server.GetRecommendedClans(
        {s.regions.GetLocalLanguageCode(), s.regions.GetLocalRegionCode(), level});
    const ClanOutcome outcome = Judge("RequestRecommendedClans", asked, answer);
    if (outcome != ClanOutcome::Done) co_return Clans{outcome};
    recommended = {{}, TimeUtils::GetUtcNow() + rules.recommendedClansCacheTimeout, level};
    for (const ClanDataModel& clan : answer.Data)
        if (std::ranges::find(recommended.clans, clan.id, &ClanDataModel::id) == recommended.clans.end())
            recommended.clans.push_back(clan);
    co_return Clans{outcome, recommended.clans};
}

Task<ClanController::Clans> ClanController::SearchForClans(ClansSearchParameters parameters) {
    const std::string asked = player;
    parameters.BatchSize = clansOfSearch;
    auto answer = co_await s.server.SearchClans(parameters);
    co_return Clans{Judge("SearchForClans", asked, answer), answer.Data};
}

Task<ClanReply<ClanController::ClanDetails>> ClanController::GetClanData(std::string clanId) {
    using Reply = ClanReply<ClanDetails>;
    const std::string asked = player;
    Task<GMClanService::Assignments> membersTask = s.server.GetClanAssignmentsForClan(clanId);
    auto clan = co_await s.server.GetClan(clanId);
    auto members = co_await membersTask;
    for (const BaseResponse* answer : {(const BaseResponse*)&clan, (const BaseResponse*)&members})
        if (ClanOutcome outcome = Judge("GetClanData", asked, *answer); outcome != ClanOutcome::Done)
            co_return Reply{outcome};
    co_return Reply{ClanOutcome::Done, {clan.Data, ReadClanMembers(members.Data, asked)}};
}

Task<ClanReply<ServerPlayerProfile>> ClanController::GetPlayerDetails(std::string playerId) {
    using Reply = ClanReply<ServerPlayerProfile>;
    const std::string asked = player;
    auto answer = co_await s.profiles.GetPlayerProfileById(playerId);
    // The profile is filled in whatever the outcome, so a caller must check the outcome before
    // using it.
    Reply reply = {Judge("GetPlayerDetails", asked, answer), ReadOthersProfile(answer.data, playerId)};
    reply.data.flagged = answer.flagged;
    co_return reply;
}

// ---- Requests to join ----

Task<ClanOutcome> ClanController::FetchJoinRequests() {
    const std::string leader = player;
    auto answer = co_await s.server.GetRequestsByClan(CurrentClanId());
    const ClanOutcome outcome = Judge("FetchJoinRequests", leader, answer);
    if (outcome != ClanOutcome::Done) co_return outcome;
    joinRequests = std::move(answer.Data);
    TakeOutDecidedRequests();
    co_return outcome;
}

// Also out of a list that was under way while the leader decided.
void ClanController::TakeOutDecidedRequests() {
    std::erase_if(joinRequests, [&](const ClanRequestDataModel& open) { return decidedRequests.contains(open.id); });
    OnClanNotificationsUpdated.RaiseGuarded("requests to join");
}

template<class Answer>
Task<ClanOutcome> ClanController::Decide(const char* operation, std::string requestId, Task<Answer> answering) {
    const std::string leader = player;
    const ClanOutcome outcome = Judge(operation, leader, co_await answering);
    if (outcome != ClanOutcome::Done) co_return outcome;
    // Noted only on success, so that after a failure the request stays in the list and can be
    // decided again.
    decidedRequests.insert(requestId);
    TakeOutDecidedRequests();
    co_return outcome;
}

Task<ClanOutcome> ClanController::AcceptJoinRequest(ClanRequestDataModel request) {
    const ClanOutcome outcome =
        co_await Decide("AcceptJoinRequest", request.id, s.server.AcceptClanRequest(request.clan, request.id));
    if (outcome == ClanOutcome::Done) co_await ShowChange();
    co_return outcome;
}

Task<ClanOutcome> ClanController::DeclineJoinRequest(ClanRequestDataModel request) {
    return Decide("DeclineJoinRequest", request.id, s.server.DeclineClanRequest(request.clan, request.id));
}

// ---- A child's own words may say who he is ----

void ClanController::OnAgeSet(int age) {
    if (age >= AgeGateService::GetMinimumAgeForGateType(GateType::COPPA_Over13)) return;
    Ref<ClanCacheDataModel> cache = s.player.Model<ClanCacheDataModel>();
    // The flag lies in the save and so outlasts failures and restarts. For a member who does not
    // lead, it waits until Accept sees him as the leader.
    cache->ShouldForceRandomiseClanDetails = true;
    cache->UpdateLastUpdatedTime();
    if (IsLocalPlayerOwnerOfCurrentClan()) (void)HideChildsTexts();
}

// The need is kept until the server has agreed.
Task<> ClanController::HideChildsTexts() {
    // Accept starts this after each fetch that finds him leading, so a second run must stop while
    // one is under way.
    if (isHidingTexts || !s.player.Model<ClanCacheDataModel>()->ShouldForceRandomiseClanDetails) co_return;
    isHidingTexts = true;
    const std::string leader = player;
    ClanPostModel clan = ClanPostModel::Of(*state.clan);
    clan.name = s.names.GetClanName();
    clan.description = LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_DefaultDescription]");
    const auto answer = co_await s.server.UpdateClan(clan, state.clan->id);
    // Released before the answer is judged: after a failure the flag in the save remains, and the
    // next Accept tries again.
    isHidingTexts = false;
    if (Judge("UpdateClan", leader, answer) != ClanOutcome::Done) co_return;
    // Cleared before the fetch, whose Accept would otherwise send the texts once more.
    s.player.Model<ClanCacheDataModel>()->ShouldForceRandomiseClanDetails = false;
    co_await RefreshCurrentClan();
}
