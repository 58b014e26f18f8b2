/*
 * Fills the table of the league that the device ranks, both while it runs and after its end. The
 * two ways in lead to ShowBoard and differ in the board and in the time they hand to the
 * countdown. ShowBoard turns the board's players into rows, notes the player's own place and
 * trophies for the getters, and gives the same rows to the podium and the list.
 */
#include "SimulatedLeaguePopup.h"

#include "EndOfContentEvent.h"
#include "game/events/leagues/EventRanks.h"
#include "game/framework/widgets/LeaderboardPodium.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/social/profile/PlayerProfileManager.h"

void SimulatedLeaguePopup::SetupRunning(Ref<EndOfContentEvent> event) {
    ShowBoard(event->GetLeaderboard(), [event] { return event ? event->TimeToFinish() : Duration(); });
}

void SimulatedLeaguePopup::SetupResult(const EventLeaderboard& result) {
    ShowBoard(result, [] { return Duration(-1s); });
}

void SimulatedLeaguePopup::ShowBoard(const EventLeaderboard& board, std::function<Duration()> timeLeft) {
    countdown->SetupTimerVerbose(std::move(timeLeft), TimeFormatType::LongVariable, "Info[Event_Ended]",
                                 "Info[Event_EndsIn]");
    auto profiles = LevelServices::Current().metaGame->TryGetFeature<PlayerProfileManager>();
    const std::string own = profiles->Profile().gmId;
    std::vector<RankedRow> rows;
    for (const EventPlayer& player : board.Players) {
        RankedRow row;
        // The rank is the position in the board, so Players must come in already sorted: nothing
        // here compares scores.
        row.rank = int(rows.size()) + 1;
        row.name = player.Profile.displayName;
        row.detail = player.Profile.clanName;
        row.face = profiles->PictureOf(player.Profile.icon);
        row.level = player.Profile.level;
        row.score = player.CurrentScore;
        row.isOwn = player.Profile.gmId == own;
        row.scorePicture = "trophy";
        // Places beyond the reward list get a row without a prize; rank 1 reads entry 0.
        if (std::size_t(row.rank) <= board.Definition.rewards.size())
            for (const RewardPayout& payout : board.Definition.rewards[std::size_t(row.rank - 1)].items)
                row.prize.push_back({{payout.name, payout.name, payout.quantity}, {}});
        if (row.isOwn) place = row.rank, trophies = player.CurrentScore;
        rows.push_back(std::move(row));
    }
    ShowOnPodium(*podium, rows);
    // The rows are moved away here, so the podium has to read them first.
    ranks->Show(std::move(rows));
}

void SimulatedLeaguePopup::InitWithSpoofData() {
    EventLeaderboard sample;
    auto profiles = LevelServices::Current().metaGame->TryGetFeature<PlayerProfileManager>();
    // Scores fall from 295 to 50, in keeping with the ranks; the player himself is fourth, with
    // 280.
    for (int i = 1; i <= 50; ++i)
        sample.Players.push_back(
            {i == 4 ? profiles->Profile() : profiles->GetRandomServerPlayerProfile(i), 300 - 5 * i});
    SetupResult(sample);
}

void SimulatedLeaguePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("ranks", ranks).Required();
    fields("podium", podium).Required();
    fields("countdown", countdown).Required();
}
