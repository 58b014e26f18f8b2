/*
 * Builds the entries that a RankView shows from the scores of players and clans. Both kinds start
 * from EntryAt and then add name, picture and actions. For the player's own row and his own
 * clan's, the local data replaces what the server sent. Names that are flagged or muted are
 * swapped for a placeholder.
 */
#include "BoardRows.h"

#include "game/framework/text/LocalisationUtils.h"
#include "game/social/OwnClan.h"
#include "game/social/profile/OthersProfile.h"
#include "game/social/profile/PlayerProfileManager.h"

ServerPlayerProfile BoardRows::ProfileOf(const ScoreModel& score) {
    ServerPlayerProfile profile = ReadOthersProfile(score.playerProfile, score.PlayerId());
    // The level in the public scores wins over the one in the profile, which stays as the
    // fallback.
    profile.level = score.PublicScore("player_level").value_or(profile.level);
    return profile;
}

static std::string LevelText(int level) {
    return LocalisationUtils::GetLocalisedTextFromKey("Heading[LevelNumber]", {level});
}

static RankView::Entry EntryAt(int rank, int change, bool isNew) {
    constexpr int lastRankWithChange = 100;
    // Rank 100 still shows its change and its mark as new; from 101 on both are dropped.
    if (rank > lastRankWithChange) return {.rank = rank};
    return {.rank = rank, .change = change, .isNew = isNew};
}

RankView::Entry BoardRows::Player(const ScoreModel& score) const {
    const ServerPlayerProfile other = ProfileOf(score);
    RankView::Entry entry = EntryAt(score.rank, score.delta, score.newEntry);
    entry.name = other.displayName;
    entry.detail = other.clanName;
    entry.face = profile.PictureOf(other.icon);
    entry.level = other.level;
    entry.isOwn = score.currentPlayer;
    entry.scoreText = LevelText(score.PublicScore("game_level").value_or(score.rankedScore));
    entry.trophies = score.PublicScore("trophies").value_or(0);
    if (people.showPlayer)
        entry.actions = {{"Prompt[Chat_Profile]", [show = people.showPlayer, other] { show(other); }}};
    // Being flagged or muted is tested only for others, so the player sees his own name in any
    // case.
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
    // Without the test for an empty id, a row that lacks one would match a player who has no clan,
    // and clan.Current() would then be read below with nothing in it.
    const bool isOwn = !score.clan.empty() && score.clan == clan.Id();
    const bool isHidden = isOwn ? clan.Current()->flagged : score.flagged;
    RankView::Entry entry = EntryAt(score.rank, score.rankDelta, score.newEntry);
    entry.name = isHidden ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Reported]")
                 : isOwn  ? clan.Current()->name
                          : score.name;
    entry.face = people.pictureOfBadge(isOwn ? clan.Current()->badge : score.image);
    entry.score = score.score;
    entry.isOwn = isOwn;
    if (people.showClan)
        entry.actions = {{"Heading[Tab_Team]", [show = people.showClan, id = score.clan] { show(id); }}};
    return entry;
}
