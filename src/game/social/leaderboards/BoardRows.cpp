#include "BoardRows.h"

#include "game/framework/text/LocalisationUtils.h"
#include "game/social/OwnClan.h"
#include "game/social/profile/PlayerProfileManager.h"

ServerPlayerProfile BoardRows::ProfileOf(const ScoreModel& score) {
    ServerPlayerProfile profile;
    try {
        if (score.playerProfile.is_object()) FromJson(score.playerProfile, profile);
    } catch (const DataError&) { profile = {}; }
    return profile;
}

static std::string LevelText(int level) {
    return LocalisationUtils::GetLocalisedTextFromKey("Heading[LevelNumber]", {level});
}

static int ShownChange(int rank, int delta) {
    constexpr int lastRankWithChange = 100;
    return rank > lastRankWithChange ? 0 : delta;
}

RankView::Entry BoardRows::Player(const ScoreModel& score) const {
    const ServerPlayerProfile other = ProfileOf(score);
    RankView::Entry entry = {.rank = score.rank,
                             .name = other.displayName,
                             .detail = other.clanName,
                             .face = profile.PictureOf(other.icon),
                             .level = score.PublicScore("player_level").value_or(0),
                             .change = ShownChange(score.rank, score.delta),
                             .isOwn = score.currentPlayer,
                             .isNew = score.newEntry,
                             .scoreText = LevelText(score.PublicScore("game_level").value_or(score.rankedScore))};
    if (people.showPlayer) entry.press = [show = people.showPlayer, other] { show(other); };
    if (entry.isOwn) {  // a change of his own is seen at once
        entry.name = profile.GetPlayerName();
        entry.face = profile.GetPlayerIcon();
        entry.detail = clan.Current() ? clan.Current()->name : "";
    } else if (other.flagged || people.isMuted(score.PlayerId())) {
        entry.name = LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Muted]");
    }
    return entry;
}

RankView::Entry BoardRows::Clan(const ClanRankScoreModel& score) const {
    const bool isOwn = !score.clan.empty() && score.clan == clan.Id();
    const bool isHidden = isOwn ? clan.Current()->flagged : score.flagged;
    std::function<void()> press;
    if (people.showClan) press = [show = people.showClan, id = score.clan] { show(id); };
    return {.rank = score.rank,
            .name = isHidden ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Reported]")
                    : isOwn  ? clan.Current()->name
                             : score.name,
            .face = people.pictureOfBadge(isOwn ? clan.Current()->badge : score.image),
            .score = score.score,
            .change = ShownChange(score.rank, score.rankDelta),
            .isOwn = isOwn,
            .isNew = score.newEntry,
            .press = press};
}
