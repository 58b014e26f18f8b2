/*
 * Registers the player on an event's board, fetches its ranks and works out his place. Register
 * and Update may be called at any time; time stamps, the back-off and the two stored tasks decide
 * whether a request goes out. Update and Refresh both end in Fetch, which saves the rank and
 * raises Changed. Scores and Place then combine the server's answer with the event's own count and
 * the saved rank.
 */
#include "BoardFeed.h"

#include "game/events/SharedEvent.h"

LeaderboardModule& BoardFeed::Board() const { return *event.Leaderboard; }

// ---- Taking part ----

bool BoardFeed::IsReachable() const { return !event.IsEventOffline(); }

void BoardFeed::Register() {
    if (IsRegistered() || !IsReachable() || !registering.IsEnded() || event.Now() < nextRegistration) return;
    // Fixed before the request goes out, so an attempt that fails is repeated only after
    // betweenRegistrations.
    nextRegistration = event.Now() + betweenRegistrations;
    registering = TryToRegister();
}

Task<> BoardFeed::TryToRegister() {
    // The feed may be gone when the answer comes; self must be checked after a wait before members
    // are touched.
    Ref<BoardFeed> self = this;
    const LeagueRegistrationStatus status = co_await Board().Register();
    if (self) registration = status;
}

void BoardFeed::Enter() {
    if (IsRegistered() && !Board().LeaderboardRanksData.CurrentPlayerScore()) (void)PublishAndRefresh();
}

Task<> BoardFeed::PublishAndRefresh() {
    Ref<BoardFeed> self = this;
    // The points go first, so that the ranks fetched next can contain them.
    if (game.publishScores) co_await game.publishScores();
    if (self) co_await Refresh();
}

// ---- The ranks ----

void BoardFeed::Update() {
    if (!IsRegistered() || !IsReachable()) return;
    const DateTime now = event.Now();
    const bool isDue = event.IsEventEnded() ? !IsFinal() && failures.CanMakeAttempt("ranks", now) : now >= nextRefresh;
    if (isDue) (void)Refresh();
}

Task<> BoardFeed::Refresh() {
    // A caller who comes while a fetch runs skips the checks and waits for that same fetch.
    if (refreshing.IsEnded()) {
        if (!IsReachable() || !IsRegistered() || IsFinal()) co_return;
        refreshing = Fetch();
    }
    co_await refreshing;
}

// The next one is fixed first, so that a failure in between costs only this refresh.
Task<> BoardFeed::Fetch() {
    Ref<BoardFeed> self = this;
    const std::chrono::seconds interval(game.boardRefreshSeconds());
    lastRequest = event.Now();
    hasAnswer = false;
    nextRefresh = lastRequest + interval;
    // The attempt counts as failed until it has succeeded, so one that never returns slows the
    // retries after the event's end, too.
    failures.TrackAttemptFailed("ranks", lastRequest);
    bool isDone = co_await Board().RequestRanksAsync() == TaskWrapperResult::Succeeded;
    // alsoFetch stands left of the &&, so it runs even if the ranks have failed; only both
    // together count as an answer.
    if (self && alsoFetch) isDone = co_await alsoFetch() && isDone;
    if (!self) co_return;
    nextRefresh = event.Now() + interval;
    hasAnswer = isDone;
    if (isDone) {
        failures.TrackAttemptSuccessful("ranks");
        const int rank = rankToKeep ? rankToKeep() : OwnRank();
        if (rank > 0) event.GetSavedDataOfType<LeaderboardEventSaveData>().cachedRank = rank;
    }
    Changed.RaiseGuarded("an event's board");
}

int BoardFeed::OwnRank() const {
    const ScoreModel* own = Board().LeaderboardRanksData.CurrentPlayerScore();
    return own ? own->rank : 0;
}

// It is the time of the request that counts: ranks asked for before the end are not final, even if
// they arrive after it.
bool BoardFeed::IsFinal() const { return event.IsEventEnded() && lastRequest > event.EndTime && hasAnswer; }

std::vector<ScoreModel> BoardFeed::Scores() const {
    std::vector<ScoreModel> scores = Board().LeaderboardRanksData.scores;
    if (!event.IsEventEnded()) RaiseOwnScore(scores, event.Collected());
    return scores;
}

// Needs the list best first. With 50, 40 and the player's 30, a count of 45 puts him before the
// 40, and the ranks are numbered anew: 50, 45, 40. Whoever has the same score stays ahead of him.
void BoardFeed::RaiseOwnScore(std::vector<ScoreModel>& scores, int count) {
    auto own = std::ranges::find(scores, true, &ScoreModel::currentPlayer);
    if (own == scores.end() || count <= own->rankedScore) return;
    own->rankedScore = count;
    auto overtaken = std::ranges::find_if(scores, [&](auto& other) { return other.rankedScore < count; });
    if (overtaken < own) std::rotate(overtaken, own, own + 1);
    for (int place = 1; ScoreModel & score : scores) score.rank = place++;
}

int BoardFeed::Place() const {
    const std::vector<ScoreModel> scores = Scores();
    auto own = std::ranges::find(scores, true, &ScoreModel::currentPlayer);
    if (own != scores.end() && own->rank > 0) return own->rank;
    // In final ranks a missing player has no place; until then the saved rank stands in.
    return IsFinal() ? 0 : event.GetSavedDataOfType<LeaderboardEventSaveData>().cachedRank;
}
