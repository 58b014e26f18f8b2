#include "RankView.h"

#include "game/framework/text/LocalisationUtils.h"

static const char* RankCard(const RankView::Entry& entry) {
    static constexpr const char* cards[] = {"card", "card-gold", "card-silver", "card-bronze"};
    static constexpr const char* ownCards[] = {"card-on", "card-on-gold", "card-on-silver", "card-on-bronze"};
    const int medal = entry.rank >= 1 && entry.rank <= 3 ? entry.rank : 0;
    return (entry.isOwn ? ownCards : cards)[medal];
}

void RankView::Created() {
    if (auto button = Object().Get<Button>())
        button->click.Add(this, [this] { ActionTooltip::Offer(Object(), actions); });
}

static const char* PictureOfChange(const RankView::Entry& entry) {
    if (entry.isNew) return "rank-new";
    const int places = entry.change.value_or(0);
    return places > 0 ? "rank-up" : places < 0 ? "rank-down" : "rank-same";
}

void RankView::Show(const Entry& entry) {
    actions = entry.actions;
    if (auto button = Object().Get<Button>()) button->SetEnabled(!actions.empty());
    constexpr int highest = 9999;
    const int place = entry.rank > 0 ? entry.rank : entry.place;
    number->text = place <= 0 ? "-" : place > highest ? fmt::format("{}+", highest) : std::to_string(place);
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
        const int places = std::abs(entry.change.value_or(0));
        arrow->picture = PictureOfChange(entry);
        change->text = std::to_string(places);
        arrow->Object().SetActive(entry.change || entry.isNew);
        change->Object().SetActive(places != 0 && !entry.isNew);
    }
    if (trophies && trophyCount) {
        trophies->SetActive(entry.trophies > 0);
        trophyCount->text = LocalisationUtils::GetLocalisedDouble(entry.trophies);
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
    fields("rankTrophies", trophies);
    fields("rankTrophyCount", trophyCount);
}
