/*
 * Joins the server's separate calls for seasonal boards into one answer: find the board's address,
 * enter the player or clan, then fetch the ranks. For players the address comes from their own
 * season record, for clans from a list of all boards. If no address is found, or the player can't
 * be registered, the call ends early with an error answer.
 */
#include "GmLeaderboardProvider.h"

static constexpr int shownRanks = 100;

// An answer without an error can still lack an address; that case gets status 0 and a text of its
// own.
template<class T> static T FailedLike(const BaseResponse& answer) {
    return answer.WasError ? BuildErrorResponse<T>(answer.StatusCode, answer.ErrorMessage)
                           : BuildErrorResponse<T>(0, "There is no such leaderboard");
}

Task<LeaderboardDataAndRanks> GmLeaderboardProvider::GetFlushingLeaderboardRanks(std::string region) {
    using Result = LeaderboardDataAndRanks;
    FlushingLeaderboardModel data = co_await players->GetFlushingLeaderboard(region);
    if (data.WasError || data.Address().empty()) co_return FailedLike<Result>(data);
    if (data.OffersToRegister()) {
        SimpleResponse joined = co_await players->PostPlayerToLeaderboard(data.Address(), true);
        if (joined.WasError) co_return FailedLike<Result>(joined);
        data = co_await players->GetFlushingLeaderboard(region);  // now it has the player's own row
        if (data.WasError || data.Address().empty()) co_return FailedLike<Result>(data);
    }
    // The address is read from `data` before the next line moves it away.
    Result result{co_await players->GetLeaderboardRanks(data.Address(), {.recordsSize = shownRanks}), {}};
    result.data = std::move(data);
    co_return result;
}

Task<ClanLeaderboardDataAndRanksModel> GmLeaderboardProvider::GetClanRanks(std::string region, std::string clanUuid) {
    using Result = ClanLeaderboardDataAndRanksModel;
    const ClanLeaderboardsModel boards = co_await clans->GetAllClanLeaderboards();
    const std::string address = boards.AddressOf(region.empty() ? ClanLeaderboardsModel::globalLeaderboardKey : region);
    if (boards.WasError || address.empty()) co_return FailedLike<Result>(boards);
    ClansFlushingLeaderboardModel own;  // a clan that can't be entered does not keep the others from being shown
    // The entry call also returns the clan's rank, so it is made at each fetch and not just the
    // first.
    if (!clanUuid.empty() && region.empty()) own = co_await clans->PostGlobalFlushing(clanUuid);
    if (!clanUuid.empty() && !region.empty()) own = co_await clans->PostLocalFlushing(clanUuid);
    co_return Result{co_await clans->GetClanRanks(address), own.clanRank, boards.leaderboardFlushTime};
}
