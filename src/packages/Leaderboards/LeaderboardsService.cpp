/*
 * Answers rank requests from a cache and goes to the server when nothing fresh is there. The rank
 * getters build a key from their arguments and hand a fetch function to Remembered, which looks
 * up, fetches and stores. SendScores shares that cache: it drops boards whose score type changed,
 * and compares with `lastScoresSent` and `lastClanSent` to find out which did. The keys do not
 * contain the player, so ClearCaches must be called when the account changes.
 */
#include "LeaderboardsService.h"

// An empty type normally matches nothing that SendScores keeps, so such a board is dropped
// whenever scores go out.
static std::string ScoreTypeOf(const LeaderboardRanksModel&) { return ""; }  // the server does not tell it there
static std::string ScoreTypeOf(const LeaderboardDataAndRanks& ranks) { return ranks.data.scoreType; }
static std::string ScoreTypeOf(const ClanRanksModel& ranks) { return ranks.scoreType; }

template<class T>
Task<T> LeaderboardsService::Remembered(std::string key, bool ignoreCachedItem, std::function<Task<T>()> fetch) {
    if (!ignoreCachedItem)
        if (auto known = cache.Find<T>(key, surroundings.timeService->UtcNow())) co_return *std::move(known);
    // The id is taken before the wait and compared after it, so that one player's answer is not
    // stored or shown for another.
    const std::string player = surroundings.onlineAuthenticator->Id();
    T answer = co_await fetch();
    if (player != surroundings.onlineAuthenticator->Id())
        co_return BuildErrorResponse<T>(0, "The player has changed since the call was made");
    // The time counts from the arrival of the answer: with 300 seconds, one that came at 12:00:10
    // is no longer used from 12:05:10 on.
    const DateTime expiry = surroundings.timeService->UtcNow() + std::chrono::seconds(expirySeconds);
    if (!answer.WasError) cache.AddOrUpdate(key, {answer, ScoreTypeOf(answer), expiry});
    co_return answer;
}

// ---- Any board ----

Task<LeaderboardRanksModel> LeaderboardsService::GetLeaderboardRanksByUrl(std::string leaderboardUrl,
                                                                          LeaderboardRanksQuery query,
                                                                          bool ignoreCachedItem) {
    const std::string key = fmt::format("Players: {} {} {} {}", leaderboardUrl, TrueOrFalse(query.appendRanks),
                                        query.recordsSize.value_or(0), query.bucketId);
    auto ranks = co_await Remembered<LeaderboardRanksModel>(
        key, ignoreCachedItem, [=, this] { return surroundings.players->GetLeaderboardRanks(leaderboardUrl, query); });
    // A forced refresh that fails would leave an older good answer under this key, and the next
    // plain call would return it.
    if (ranks.WasError) cache.Remove(key);
    co_return ranks;
}

Task<ClanRanksModel> LeaderboardsService::GetClansLeaderboardRanksByUrl(std::string clansLeaderboardUrl,
                                                                        std::optional<int> recordsSize,
                                                                        bool ignoreCachedItem) {
    const std::string key = fmt::format("Clans: {} {}", clansLeaderboardUrl, recordsSize.value_or(0));
    return Remembered<ClanRanksModel>(key, ignoreCachedItem, [=, this] {
        return surroundings.clans->GetClanRanks(clansLeaderboardUrl, recordsSize);
    });
}

Task<SimpleResponse> LeaderboardsService::RegisterClanToLeaderboardByUrl(std::string clansLeaderboardUrl) {
    return surroundings.clans->PostRegisterClanToLeaderboard(std::move(clansLeaderboardUrl));
}

Task<LeagueRegistrationStatus> LeaderboardsService::PutRegistration(std::string leagueUrl) {
    LeagueRegistrationResponse answer = co_await surroundings.leagues->PutRegistration(std::move(leagueUrl));
    co_return answer.GetStatus();
}

// ---- Seasons ----

Task<LeaderboardDataAndRanks> LeaderboardsService::GetFlushingLeaderboardRanks(std::string region, Options options) {
    auto ranks = co_await Remembered<LeaderboardDataAndRanks>(
        "Season of players: " + region, options.ignoreCachedItem,
        [=, this] { return provider.GetFlushingLeaderboardRanks(region); });
    const auto& own = ranks.data.playerRank;
    // The row goes into the caller's copy, after the cache was filled. The cached answer stays as
    // the server gave it, and so `addOwnRow` need not be part of the key.
    if (options.addOwnRow && !ranks.WasError && own
        && !std::ranges::count(ranks.scores, true, &ScoreModel::currentPlayer)) {
        ranks.scores.push_back(*own);
        ranks.scores.back().currentPlayer = true;
    }
    co_return ranks;
}

Task<ClanLeaderboardDataAndRanksModel>
LeaderboardsService::GetFlushingClanRanks(std::string region, std::string clanUuid, Options options) {
    auto ranks = co_await Remembered<ClanLeaderboardDataAndRanksModel>(
        fmt::format("Season of clans: {} {}", region, clanUuid), options.ignoreCachedItem,
        [=, this] { return provider.GetClanRanks(region, clanUuid); });
    if (options.addOwnRow && !ranks.WasError && ranks.clanRank
        && !std::ranges::count(ranks.scores, clanUuid, &ClanRankScoreModel::clan))
        ranks.scores.push_back(*ranks.clanRank);
    co_return ranks;
}

Task<bool> LeaderboardsService::RegisterClanToLeaderboards(std::string clanUuid) {
    const auto global = co_await surroundings.clans->PostGlobalFlushing(clanUuid);
    // This call is made even if the first one failed, so one board can be joined without the
    // other.
    const auto regional = co_await surroundings.clans->PostLocalFlushing(clanUuid);
    co_return !global.WasError && !regional.WasError;
}

// ---- Scores ----

Task<bool> LeaderboardsService::SendScores(std::map<std::string, int> scores, std::string clan) {
    if (clan != lastClanSent) lastScoresSent.clear();  // they now count for another clan
    if (scores == lastScoresSent) co_return true;
    std::set<std::string> unchanged;
    // With {a: 5, b: 2} sent last and {a: 5, b: 3} now, only `a` is unchanged: boards that rank by
    // `b` or by an unknown type leave the cache.
    for (auto& [type, value] : scores)
        if (auto last = lastScoresSent.find(type); last != lastScoresSent.end() && last->second == value)
            unchanged.insert(type);
    const std::string player = surroundings.onlineAuthenticator->Id();
    const SimpleResponse answer = co_await surroundings.players->PutPlayerScores(scores, clan);
    // This happens even after an error, since the server may have taken the scores before the
    // answer was lost.
    cache.ClearRetainingScoreTypes(unchanged);
    // After a failure the scores are not recorded, so the same ones are sent again next time.
    if (!answer.WasError && player == surroundings.onlineAuthenticator->Id()) {
        lastScoresSent = std::move(scores);
        lastClanSent = std::move(clan);
    }
    co_return !answer.WasError;
}

void LeaderboardsService::ClearCaches() {
    cache.Clear();
    // Otherwise equal scores of the next account would count as already sent.
    lastScoresSent.clear();
}
