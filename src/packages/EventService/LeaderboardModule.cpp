/*
 * Registers the player for an event's board on the server and fetches the ranks from it.
 * RegisterTo does the requests that the kinds of board share, and each Register override decides
 * which of the results go into the event's saved data. LeaderboardUrl reads the address back from
 * there, and IsRegistered and FetchRanks depend on it, so ranks can be had only after a
 * registration that stored it. The module can vanish while the server answers, so coroutines hold
 * a Ref to it and test that before they touch members again.
 */
#include "LeaderboardModule.h"

#include "EventService.h"
#include "packages/gamemanager/GmContentEngineService.h"

static constexpr int recordsSizeMaxValue = 100;

LeaderboardModule::LeaderboardModule(LiveEvent& event, Ref<LeaderboardsService> boards) : event(event), boards(boards) {
    // The event refers to the module made last for it, so a second one would take the place of the
    // first.
    event.Leaderboard = this;
}

const std::string& LeaderboardModule::PlayerScoreId() const { return event.PlayerData().CollectableItemId; }

// ---- Registration ----

Task<LeaderboardModule::Registration> LeaderboardModule::RegisterTo(std::string link, std::string leagueUrl) {
    // Shared between this coroutine and the steps, so the results can still be read when the task
    // has ended. Status starts as Failed and stays so unless the steps set another.
    auto done = std::make_shared<Registration>();
    done->LeagueUrl = leagueUrl;
    // The steps capture copies and not the module, so they can go on without it. Taking the lambda
    // itself by value, with "this auto", puts those copies into the coroutine's frame, where they
    // outlive the lambda object.
    auto steps = [=, boards = boards, server = event.Server(),
                  playerData = event.PlayerData().PlayerDataUrl](this auto) -> Task<TaskWrapperResult> {
        if (done->LeagueUrl.empty()) {
            const EventPlayerDataResponse answer = co_await server->GetPlayerData(playerData);
            // After an error, or without such a link, the address stays empty and the next check
            // ends the task before anything is registered.
            if (!answer.WasError) done->LeagueUrl = FindLink(answer.links, link);
        }
        if (done->LeagueUrl.empty()) co_return TaskWrapperResult::Failed;
        const LeagueRegistrationStatus status = co_await boards->PutRegistration(done->LeagueUrl);
        if (status != LeagueRegistrationStatus::Success) {
            // Only a refusal by the server gives the caller a status of its own. The other ways
            // out leave it at Failed.
            done->Status = status;
            co_return TaskWrapperResult::Failed;
        }
        const MyTeamResponse team = co_await boards->GetMyTeam(done->LeagueUrl);
        // A missing number passes and a number below one does not: without one, value_or(1) gives
        // 1 and INT_MIN is kept below as "not known", 0 fails, and 50 is kept as 50.
        if (team.WasError || team.TeamLeaderboard().empty() || team.participantsAtStartNumber.value_or(1) < 1)
            co_return TaskWrapperResult::Failed;
        // Set only now, so a registration that the server took but whose team could not be fetched
        // still counts as failed, and the caller stores nothing.
        done->Status = LeagueRegistrationStatus::Success;
        done->LeaderboardUrl = team.TeamLeaderboard();
        done->ParticipantsCount = team.participantsAtStartNumber.value_or(INT_MIN);
        co_return TaskWrapperResult::Succeeded;
    };
    (void)co_await event.Tasks.RunTask("register-to-league-and-fetch-team", steps);
    co_return *done;
}

Task<LeagueRegistrationStatus> LeagueLeaderboardModule::Register() {
    Ref<LeagueLeaderboardModule> self = this;
    // The address from this run goes first, then the one in the player data. If both are empty,
    // RegisterTo looks for the "league" link.
    const std::string known = leagueUrl.empty() ? event.PlayerData().LeagueUrl : leagueUrl;
    const Registration done = co_await RegisterTo("league", known);
    // The results are a local copy, so their status can be returned even when the module is gone.
    if (!self || done.Status != LeagueRegistrationStatus::Success) co_return done.Status;
    // Kept in memory only. FetchLeagueData prefers it, too, as the player data may still lack the
    // address.
    leagueUrl = done.LeagueUrl;
    auto& saved = event.GetSavedDataOfType<SavedDataTeamLeaderboard>();
    saved.LeaderboardUrl = done.LeaderboardUrl;
    saved.ParticipantsCount = done.ParticipantsCount;
    co_return done.Status;
}

std::string LeagueLeaderboardModule::LeaderboardUrl() const {
    return event.GetSavedDataOfType<SavedDataTeamLeaderboard>().LeaderboardUrl;
}

int LeagueLeaderboardModule::ParticipantsCount() const {
    return event.GetSavedDataOfType<SavedDataTeamLeaderboard>().ParticipantsCount;
}

RegistrationState CompetitiveRaceLeaderboardModule::State() const {
    return event.GetSavedDataOfType<SavedDataRaceLeaderboard>().State;
}

std::string CompetitiveRaceLeaderboardModule::LeaderboardUrl() const {
    return event.GetSavedDataOfType<SavedDataRaceLeaderboard>().LeaderboardUrl;
}

Task<LeagueRegistrationStatus> CompetitiveRaceLeaderboardModule::Register() {
    using enum RegistrationState;
    Ref<CompetitiveRaceLeaderboardModule> self = this;
    // Decided once, before the request. If the start passes while the server answers, the answer
    // still counts for the step that was asked for. At exactly StartTime it is already the second
    // step.
    const bool isFirst = event.Now() < event.StartTime;
    // No known address is passed, so the link is looked up on each call. The two steps use
    // different links, and an address from the first would be wrong for the second.
    const Registration done = co_await RegisterTo(isFirst ? "tier-1" : "tier-2");
    if (!self || done.Status != LeagueRegistrationStatus::Success) co_return done.Status;
    auto& saved = event.GetSavedDataOfType<SavedDataRaceLeaderboard>();
    saved.State = isFirst ? InitialRegistration : FinalRegistration;
    // After the first step the state changes but no address is stored, so IsRegistered stays false
    // and ranks are not requested until the second step succeeds.
    if (!isFirst) saved.LeaderboardUrl = done.LeaderboardUrl;
    co_return done.Status;
}

std::string CompetitiveClanLeaderboardModule::LeaderboardUrl() const {
    // The league's address may be saved while the clan's registration is not done. Hiding it here
    // also keeps the inherited IsRegistered and FetchRanks from using it.
    const bool isClanIn = event.GetSavedDataOfType<SavedDataClansLeaderboard>().RegistrationCompleted;
    return isClanIn ? LeagueLeaderboardModule::LeaderboardUrl() : "";
}

// Each can be repeated.
Task<LeagueRegistrationStatus> CompetitiveClanLeaderboardModule::Register() {
    Ref<CompetitiveClanLeaderboardModule> self = this;
    // The clan's turn comes only after the player's own registration. If the clan then fails, the
    // league's data stays saved, and the next call goes through both again.
    const LeagueRegistrationStatus status = co_await LeagueLeaderboardModule::Register();
    if (!self || status != LeagueRegistrationStatus::Success) co_return status;
    const bool isClanIn = co_await RegisterClan();
    co_return isClanIn ? LeagueRegistrationStatus::Success : LeagueRegistrationStatus::Failed;
}

Task<bool> CompetitiveClanLeaderboardModule::RegisterClan() {
    Ref<CompetitiveClanLeaderboardModule> self = this;
    auto steps = [boards = boards, url = event.PlayerData().ClansLeaderboardUrl](this auto) -> Task<TaskWrapperResult> {
        const SimpleResponse answer = co_await boards->RegisterClanToLeaderboardByUrl(url);
        co_return answer.WasError ? TaskWrapperResult::Failed : TaskWrapperResult::Succeeded;
    };
    const TaskWrapperResult result = co_await event.Tasks.RunTask("register-to-clans-leaderboard", steps);
    const bool isDone = result == TaskWrapperResult::Succeeded;
    // If the module is gone the outcome is still returned, just not saved.
    if (self) event.GetSavedDataOfType<SavedDataClansLeaderboard>().RegistrationCompleted = isDone;
    co_return isDone;
}

// ---- Ranks ----

static TaskWrapperResult ResultOf(const BaseResponse& answer) {
    return answer.WasError ? TaskWrapperResult::Failed : TaskWrapperResult::Succeeded;
}

// Takes the answer by value, so it can fill in rankedScore and move the list out without a copy. A
// player without the event's public score gets 0, and the order stays as the server sent it.
LeaderboardRanks LeaderboardModule::RanksIn(LeaderboardRanksModel answer) const {
    if (answer.WasError) return {TaskWrapperResult::Failed, {}};
    for (ScoreModel& score : answer.scores) score.rankedScore = score.PublicScore(PlayerScoreId()).value_or(0);
    return {TaskWrapperResult::Succeeded, std::move(answer.scores)};
}

Task<TaskWrapperResult> LeaderboardModule::RequestRanksAsync() {
    // While a fetch runs, callers get that same task, so several of them cause one request. A task
    // that never ran has to count as ended here, or the first fetch would not start.
    if (fetchingRanks.IsEnded())
        fetchingRanks = event.Tasks.RunTask("fetch-ranks-data", [this] { return FetchRanks(); });
    return fetchingRanks;
}

Task<TaskWrapperResult> LeaderboardModule::FetchRanks() {
    Ref<LeaderboardModule> self = this;
    // Without an address nothing is sent, and the ranks from before stay as they are.
    if (!IsRegistered()) co_return TaskWrapperResult::Failed;
    auto answer = co_await boards->GetLeaderboardRanksByUrl(LeaderboardUrl(), {.recordsSize = recordsSizeMaxValue},
                                                            /*ignoreCachedItem=*/true);
    if (!self) co_return TaskWrapperResult::Cancelled;
    // An error replaces the earlier ranks, too: the list is then empty and the result Failed.
    LeaderboardRanksData = RanksIn(std::move(answer));
    co_return LeaderboardRanksData.Result;
}

Task<TaskWrapperResult> LeagueLeaderboardModule::RequestLeagueLeaderboardDataAsync() {
    if (fetchingLeague.IsEnded())
        fetchingLeague = event.Tasks.RunTask("fetch-league-data", [this] { return FetchLeagueData(); });
    return fetchingLeague;
}

Task<TaskWrapperResult> LeagueLeaderboardModule::FetchLeagueData() {
    Ref<LeagueLeaderboardModule> self = this;
    const std::string url = leagueUrl.empty() ? event.PlayerData().LeagueUrl : leagueUrl;
    const LeagueResponse answer = co_await boards->GetLeague(url);
    if (!self) co_return TaskWrapperResult::Cancelled;
    // Cleared before the error is looked at, so a failed fetch leaves default dates and not those
    // of an earlier answer.
    LeagueLeaderboardData = {.Result = TaskWrapperResult::Failed};
    if (answer.WasError) co_return TaskWrapperResult::Failed;
    LeagueLeaderboardData = {TaskWrapperResult::Succeeded, DateTime::FromText(answer.startAt),
                             DateTime::FromText(answer.endAt)};
    co_return TaskWrapperResult::Succeeded;
}

Task<TaskWrapperResult> CompetitiveClanLeaderboardModule::RequestCompetitiveRanksAsync() {
    if (fetchingClans.IsEnded())
        fetchingClans = event.Tasks.RunTask("fetch-competitive-ranks-data", [this] { return FetchClanRanks(); });
    return fetchingClans;
}

Task<TaskWrapperResult> CompetitiveClanLeaderboardModule::FetchClanRanks() {
    Ref<CompetitiveClanLeaderboardModule> self = this;
    ClanRanksModel answer = co_await boards->GetClansLeaderboardRanksByUrl(event.PlayerData().ClansLeaderboardUrl,
                                                                           recordsSizeMaxValue, true);
    if (!self) co_return TaskWrapperResult::Cancelled;
    // Unlike RanksIn, this takes over whatever scores come with an error, so look at Result before
    // the list.
    ClansLeaderboardRanksData = {ResultOf(answer), std::move(answer.scores)};
    co_return ClansLeaderboardRanksData.Result;
}

// Asks for one clan's bucket of the player's own board. The ranks go to the caller alone: nothing
// is stored, and calls are not joined, since each may name another clan.
Task<LeaderboardRanks> CompetitiveClanLeaderboardModule::RequestOtherClanRanksAsync(std::string clanId) {
    Ref<CompetitiveClanLeaderboardModule> self = this;
    auto answer = co_await boards->GetLeaderboardRanksByUrl(
        LeaderboardUrl(), {.recordsSize = recordsSizeMaxValue, .bucketId = clanId}, true);
    // RanksIn needs the event for the score's id. Without the module the caller gets an empty list
    // with the result Unknown.
    co_return self ? RanksIn(std::move(answer)) : LeaderboardRanks();
}
