/*
 * Fills the table and the podium of an event's board from rows that come best first, with those
 * without a rank at the end. EventRanks::Show works out where the dividing line goes and hands the
 * list a function that turns an entry's index into a row or that line. Each EventRankRow then runs
 * by itself, changing the part of the prize it shows as time passes.
 */
#include "EventRanks.h"

#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/widgets/LeaderboardPodium.h"
#include "game/framework/widgets/RewardView.h"

void EventRankRow::ShowRow(const RankedRow& row) {
    rankContent->SetActive(true);
    // ShowRow and ShowDivider each undo what the other switched, so one view can serve as either.
    rankDivider->Object().SetActive(false);
    Show(row);
    ShowEventPicture(*rankScoreIcon, row.scorePicture);
    prize = row.prize;
    std::erase_if(prize, [](auto& part) { return part.currency == ItemCurrencyId::AdReward; });
    rankPrize->Object().SetActive(!prize.empty());
    if (!prize.empty()) ShowPrize(PartInTurn());
}

// Counts from the common clock, which keeps all rows in step. With three parts, second 9 gives 9 /
// 2 = 4, and 4 % 3 = 1: the second part. The prize must not be empty, as its size is the divisor.
std::size_t EventRankRow::PartInTurn() const {
    constexpr double secondsForEach = 2;
    return std::size_t(MainLoop::Current().realTime / secondsForEach) % prize.size();
}

void EventRankRow::ShowPrize(std::size_t part) {
    shownPart = part;
    rankPrize->Show(prize[part].currency, prize[part].quantity);
}

void EventRankRow::Update(float) {
    // The check for an empty prize has to come first, because PartInTurn divides by its size.
    if (prize.empty() || PartInTurn() == shownPart) return;
    ShowPrize(PartInTurn());
    rankPrize->SetTrigger("Appear");
}

void EventRankRow::ShowDivider(const std::string& text) {
    rankContent->SetActive(false);
    rankDivider->Object().SetActive(true);
    rankDivider->text = text;
}

void EventRankRow::Describe(Fields& fields) {
    RankView::Describe(fields);
    fields("rankContent", rankContent).Required();
    fields("rankDivider", rankDivider).Required();
    fields("rankScoreIcon", rankScoreIcon).Required();
    fields("rankPrize", rankPrize).Required();
}

void EventRanks::Created() {
    rankList->retry.Add(this, [this] { retry.Raise(); });
}

// Indexes in the list run one ahead of the rows behind the divider. With five rows, three of them
// ranked, there are six entries: 3 is the divider, 4 shows row 3, and a player in row 4 is entry
// 5. These numbers are taken before the rows are moved into fill.
void EventRanks::Show(std::vector<RankedRow> rows) {
    const int own = int(std::ranges::find(rows, true, &RankedRow::isOwn) - rows.begin());
    const int ranked = int(std::ranges::find_if(rows, [](auto& row) { return row.rank < 0; }) - rows.begin());
    const int count = int(rows.size()), dividers = ranked < count && !DividerDescriptionText.empty() ? 1 : 0;
    auto fill = [this, ranked, dividers, rows = std::move(rows)](EventRankRow& view, int index) {
        if (dividers && index == ranked) return view.ShowDivider(DividerDescriptionText);
        view.ShowRow(rows[std::size_t(index - (index > ranked ? dividers : 0))]);
    };
    rankRows->Show<EventRankRow>(count + dividers, fill, own == count ? -1 : own + (own >= ranked ? dividers : 0));
    rankList->ShowRows();
}

void EventRanks::Describe(Fields& fields) {
    fields("rankList", rankList).Required();
    fields("rankRows", rankRows).Required();
}

void ShowOnPodium(LeaderboardPodium& podium, const std::vector<RankedRow>& rows) {
    std::vector<PodiumUser> best;
    // Counts from 1; 0 means that the player is not among the first three.
    int own = 0;
    for (const RankedRow& row : rows | std::views::take(3)) {
        best.push_back({row.name, row.face, row.isOwn});
        if (row.isOwn) own = int(best.size());
    }
    podium.SetupPodiumUsers(best);
    podium.SetupHighlight(own);
}
