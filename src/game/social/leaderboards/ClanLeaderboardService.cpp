/*
 * Refreshes the clan boards in one pass: Update notes whose account, region and clan it works for,
 * enters the clan where needed, reads the addresses of a new season and then the ranks. The fields
 * owner, region and enteredClan record what the kept data belongs to, and a difference discards
 * the part that no longer fits. Each answer from the server is dropped if the account has changed
 * during the wait.
 */
#include "ClanLeaderboardService.h"

#include "game/framework/time/TimeUtils.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/SeasonEnd.h"
#include "game/social/profile/MetaRegionsConfig.h"

static constexpr int pauseAfterFailedClans = 10;

ClanLeaderboardService::ClanLeaderboardService(Surroundings surroundings)
    : SeasonalBoards(surroundings.login),
      s(surroundings) {
    s.clan.Changed.Add(this, &ClanLeaderboardService::OnClanChanged);
}

std::string ClanLeaderboardService::RegionCode() const {
    const auto& clan = s.clan.Current();
    return clan && !clan->region.empty() ? clan->region : s.regions.GetLocalRegionCode();
}

bool ClanLeaderboardService::ClanSeason::IsOver() const { return board.ends < TimeUtils::GetDateTimeUtcNow(); }

// The boards lack the new clan, or still have the one that he has left.  Or they are those of another region: a device
// that remembers a clan does not know where it is until the server has told.
void ClanLeaderboardService::OnClanChanged() {
    if (s.clan.Id() != enteredClan || RegionCode() != region) nextUpdate = 0;
}

Task<> ClanLeaderboardService::Update() {
    // Set before the first wait, so that a 0 written by OnClanChanged during the update is not
    // overwritten. The min further down keeps it as well.
    nextUpdate =
        TimeUtils::GetUtcNow() + s.settings.GetDataModelCopy<LeaderboardsSettingsModel>().clanLeaderboardRefreshTime;
    if (std::exchange(owner, login.Id()) != login.Id()) local = global = {};
    if (std::exchange(region, RegionCode()) != RegionCode()) {
        local = {};
        global.url.clear();  // so that the addresses are read again, until that succeeds
    }
    // Without own ranks the next condition holds, so a clan that was just joined is entered even
    // in the middle of a season.
    if (std::exchange(enteredClan, s.clan.Id()) != s.clan.Id()) local.ownRank = global.ownRank = {};

    // Decided once, before entering the clan, because TakeEntry moves the ends of the boards and
    // IsOver could then answer differently.
    const bool isNewSeason = global.url.empty() || global.IsOver() || (!local.url.empty() && local.IsOver());
    if (!enteredClan.empty() && (isNewSeason || !local.ownRank || !global.ownRank)) co_await EnterOwnClan();
    // Scores go up after the clan is entered and before the ranks are read, so that those can
    // already count them.
    if (isNewSeason && !enteredClan.empty()) co_await uploadScores();
    if (isNewSeason) co_await ReadAddresses();
    co_await ReadRanks(&ClanLeaderboardService::local);
    co_await ReadRanks(&ClanLeaderboardService::global);
    if (!global.board.isKnown) nextUpdate = std::min(nextUpdate, TimeUtils::GetUtcNow() + pauseAfterFailedClans);
    OnUpdateEnded();
}

void ClanLeaderboardService::TakeEntry(ClanSeason& season, const ClansFlushingLeaderboardModel& entry) {
    if (entry.WasError || owner != login.Id()) return;
    season.ownRank = entry.clanRank;
    // An end that cannot be read leaves the known one in place.
    season.board.ends = SeasonEnd(entry.leaderboardFlushTime).value_or(season.board.ends);
}

Task<> ClanLeaderboardService::EnterOwnClan() {
    TakeEntry(local, co_await s.server.PostLocalFlushing(enteredClan));
    TakeEntry(global, co_await s.server.PostGlobalFlushing(enteredClan));
}

Task<> ClanLeaderboardService::ReadAddresses() {
    ClanLeaderboardsModel list = co_await s.server.GetAllClanLeaderboards();
    if (list.WasError || owner != login.Id()) co_return;
    local.url = list.AddressOf(region);
    global.url = list.AddressOf(ClanLeaderboardsModel::globalLeaderboardKey);
    local.board.ends = global.board.ends = list.leaderboardFlushTime;
}

Task<> ClanLeaderboardService::ReadRanks(ClanSeason ClanLeaderboardService::* which) {
    if ((this->*which).url.empty()) co_return;
    ClanRanksModel ranks = co_await s.server.GetClanRanks((this->*which).url);
    if (owner != login.Id()) co_return;
    // Looked up through the member pointer only after the wait and the check of the account.
    ClanSeason& season = this->*which;
    season.board.isKnown = !ranks.WasError;
    season.board.ranks = ranks.WasError ? std::vector<ClanRankScoreModel>() : std::move(ranks.scores);
    auto own = std::ranges::find(season.board.ranks, enteredClan, &ClanRankScoreModel::clan);
    // A clan outside the list is added as its last row: with 100 ranks read and the own clan at
    // 340, the board has 101 rows. After a failed read the list stays empty.
    if (season.ownRank && season.board.isKnown && own == season.board.ranks.end())
        season.board.ranks.push_back(*season.ownRank);
    OnLeaderboardsUpdated.RaiseGuarded("new ranks of clans");
}
