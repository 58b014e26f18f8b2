#include "RankView.h"

#include "game/framework/text/LocalisationUtils.h"

static const char* RankCard(const RankView::Entry& entry) {
    static constexpr const char* medals[] = {"card-gold", "card-silver", "card-bronze"};
    if (entry.isOwn) return "card-on";
    return entry.rank >= 1 && entry.rank <= 3 ? medals[entry.rank - 1] : "card";
}

void RankView::Created() {
    if (auto button = Object().Get<Button>()) button->click.Add(this, [this] { press(); });
}

void RankView::Show(const Entry& entry) {
    press = entry.press;
    if (auto button = Object().Get<Button>()) button->SetEnabled(press != nullptr);
    constexpr int highest = 9999;
    number->text = entry.rank <= 0        ? "-"
                   : entry.rank > highest ? fmt::format("{}+", highest)
                                          : std::to_string(entry.rank);
    name->text = entry.name;
    score->text =
        entry.scoreText.empty() ? LocalisationUtils::GetLocalisedDouble(double(entry.score)) : entry.scoreText;
    avatar->Show(entry.face, entry.level);
    if (entry.isLeader) avatar->SetCrowned(*entry.isLeader);
    if (card) card->picture = RankCard(entry);
    if (detail) {
        detail->text = entry.detail;
        detail->Object().SetActive(!entry.detail.empty());
    }
    if (arrow && change) {
        arrow->picture = entry.isNew ? "rank-new" : entry.change > 0 ? "rank-up" : "rank-down";
        change->text = std::to_string(std::abs(entry.change));
        arrow->Object().SetActive(entry.change != 0 || entry.isNew);
        change->Object().SetActive(entry.change != 0 && !entry.isNew);
    }
}

void RankView::Describe(Fields& fields) {
    fields("rankAvatar", avatar).Required();
    fields("rankNumber", number).Required();
    fields("rankName", name).Required();
    fields("rankScore", score).Required();
    fields("rankDetail", detail);
    fields("rankChange", change);
    fields("rankCard", card);
    fields("rankArrow", arrow);
}
