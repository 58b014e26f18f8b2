#include "RankedEvent.h"

#include "game/events/rewards/EventRewardFlow.h"
#include "game/social/leaderboards/BoardRows.h"

// A goal for a place is met once the places are final, and never before.
RankedEvent::RankedEvent(EventService& service, const EventSurroundings& game)
    : SharedEvent(service, game),
      Board(*this, game) {
    Progress.CanCompleteGoals = [this] { return Board.IsFinal(); };
    Progress.ProgressEvaluators[GoalRule::constantType] = [this]() -> std::optional<int> {
        return Place() > 0 ? std::optional(Place()) : std::nullopt;
    };
}

// ---- Its table ----

bool RankedEvent::HasRows() const { return Leaderboard->LeaderboardRanksData.Result == TaskWrapperResult::Succeeded; }

std::vector<RankedRow> RankedEvent::Rows() const {
    std::vector<RankedRow> rows;
    for (const ScoreModel& score : Board.Scores()) {
        RankedRow row{game.boardRows->Player(score)};
        row.scoreText = "";
        row.score = score.rankedScore;
        PutOnRow(row);
        rows.push_back(std::move(row));
    }
    return rows;
}

void RankedEvent::PutOnRow(RankedRow& row) const {
    row.scorePicture = ScorePicture();
    row.prize = Prizes.CreditsAt(row.rank);
}

// ---- After the end ----

std::vector<std::string> RankedEvent::ClaimablePrizes() const {
    std::vector<std::string> ids = Prizes.IdsAt(Place());
    std::erase_if(ids, [this](const std::string& id) { return !Progress.IsClaimable(id); });
    return ids;
}

// A prize that could not be paid stays claimable, and the event goes on.
Task<> RankedEvent::PresentPrizes() {
    Ref<RankedEvent> self = this;
    for (const std::string& id : ClaimablePrizes()) {
        if (!self) co_return;
        EventRewardFlow flow(self, id, PrizeLook());
        co_await flow.Run();
    }
    if (self && ClaimablePrizes().empty()) Finish();
}

std::vector<std::string> RankedEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    for (int place = 1; place <= 3; ++place)
        if (Prizes.IdsAt(place).empty()) complaints.push_back(fmt::format("place {} brings nothing", place));
    return complaints;
}
