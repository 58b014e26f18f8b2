/*
 * Fetches the boards of the region and of the world one after the other, and uploads the player's
 * scores. A refresh first waits for a running upload. Both tasks remember the login they work for
 * and compare it again after waiting on the server, so that one player's answer isn't stored for
 * another.
 */
#include "PlayerLeaderboardService.h"

#include "PlayerScoresCache.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/SeasonEnd.h"
#include "game/social/profile/MetaRegionsConfig.h"

static constexpr int rowsOfBoard = 100, pauseAfterFailure = 10;

// ---- The boards ----

std::string PlayerLeaderboardService::RegionCode() const { return s.regions.GetLocalRegionCode(); }

Task<> PlayerLeaderboardService::Update() {
    if (!uploading.IsEnded()) co_await uploading;  // the boards shall know the newest scores
    do {
        // The exchange stores the new owner and gives back the old one, so the boards are emptied
        // only for a different player. If the login changes during the fetches, the loop comes
        // back here.
        if (std::exchange(owner, login.Id()) != login.Id()) local = global = {};
        co_await UpdateBoard(&PlayerLeaderboardService::local, RegionCode());
        co_await UpdateBoard(&PlayerLeaderboardService::global, "");
    } while (owner != login.Id());
    const int pause = s.settings.GetDataModelCopy<LeaderboardsSettingsModel>().playerLeaderboardRefreshTime;
    // With a pause of 60, the next refresh is due after 60 seconds if the global board is known,
    // else after 10. A pause of 5 stays 5 either way.
    nextUpdate = TimeUtils::GetUtcNow() + (global.isKnown ? pause : std::min(pause, pauseAfterFailure));
    OnUpdateEnded();
}

// Appends the player's row if none of the fetched ones is marked as his: after 100 rows of others,
// he is the 101st, whatever his real rank.
static void AddOwnRow(std::vector<ScoreModel>& ranks, const std::optional<PlayerRankModel>& own) {
    if (std::ranges::find(ranks, true, &ScoreModel::currentPlayer) != ranks.end()) return;
    if (!own) return Log(LogLevel::Error, "[GMLeaderboard] Unable to add player to leaderboard");
    ranks.push_back(*own);
    ranks.back().currentPlayer = true;
}

// The member pointer lets one routine fill either board; an empty region means the whole world. If
// the season can't be read, the former rows stay, but if the ranks can't be read, they are
// dropped.
Task<> PlayerLeaderboardService::UpdateBoard(Board PlayerLeaderboardService::* which, std::string region) {
    Board& board = this->*which;
    FlushingLeaderboardModel season = co_await s.server.GetFlushingLeaderboard(region);
    if (season.WasError || owner != login.Id()) co_return;
    // A time that can't be read keeps the former end.
    board.ends = SeasonEnd(season.leaderboardFlushTime).value_or(board.ends);
    const std::string address = season.Address();
    if (address.empty()) co_return;
    if (season.OffersToRegister()) {
        (void)co_await s.server.PostPlayerToLeaderboard(address, /*checkIfLeaderboardActive=*/true);
        // Asked again to see whether the registration worked, and because AddOwnRow below takes
        // the player's row from this answer.
        season = co_await s.server.GetFlushingLeaderboard(region);
        if (season.OffersToRegister())
            Log(LogLevel::Error, fmt::format("[GMLeaderboard] Failed to register in {} leaderboard",
                                             region.empty() ? "Global" : "Local"));
    }
    LeaderboardRanksModel ranks = co_await s.server.GetLeaderboardRanks(address, {.recordsSize = rowsOfBoard});
    if (owner != login.Id()) co_return;
    board.isKnown = !ranks.WasError;
    board.ranks = ranks.WasError ? std::vector<ScoreModel>() : std::move(ranks.scores);
    if (board.isKnown) AddOwnRow(board.ranks, season.playerRank);
    OnLeaderboardsUpdated.RaiseGuarded("new ranks");
}

// ---- The scores ----

Task<> PlayerLeaderboardService::UpdatePlayerScore(Scores scores) {
    // A call during an upload only replaces what waits, and the running loop takes it on its next
    // turn. Three calls during one upload lead to one more upload, with the scores of the third.
    wanted = {login.Id(), std::move(scores)};
    if (uploading.IsEnded()) uploading = UploadWhileWanted();
    return uploading;
}

// Also true as long as this service has not sent any scores.
bool PlayerLeaderboardService::AreScoresOfOwnClan() const { return !clanOfScores || *clanOfScores == s.clan.Id(); }

// They are in the save while they are on their way, so that a kill loses none.
Task<> PlayerLeaderboardService::UploadWhileWanted() {
    while (wanted) {
        // Emptied before the first wait, so that scores which come in during the upload are kept
        // for another turn.
        auto [player, scores] = *std::exchange(wanted, std::nullopt);
        if (player != login.Id()) continue;  // they are those of the player before
        Ref<PlayerScoresCache> pending = s.player.Model<PlayerScoresCache>();
        // insert doesn't overwrite, so new scores win over saved ones: {a: 5} with a saved {a: 3,
        // b: 2} sends {a: 5, b: 2}.
        scores.insert(pending->CachedPlayerScores.begin(), pending->CachedPlayerScores.end());
        pending->UpdateValues(scores);
        s.player.RequestWriteProgressSaveDataToExternal("Player scores", {.forceOfflineSave = true});

        clanOfScores = s.clan.Id();
        SimpleResponse answer = co_await s.server.PutPlayerScores(scores, *clanOfScores);
        // After a failure the cache stays filled, and the next upload takes its scores along.
        if (!answer.WasError && player == login.Id()) s.player.Model<PlayerScoresCache>()->Reset();
        OnScoresSent.Raise(!answer.WasError);
    }
}
