#include "ClanEvent.h"

#include "game/save/Player.h"
#include "game/save/models/social/ClanCacheDataModel.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/leaderboards/BoardRows.h"

ClanController& ClanEvent::Clans() const { return *game.social->clans; }

// ---- Who takes part ----

bool ClanEvent::IsClanKnown() const { return Clans().HasUpdatedOnlineOrHasValidCachedClan(); }

bool ClanEvent::IsInClan() const { return !Clans().CurrentClanId().empty(); }

bool ClanEvent::CanAddCollectibles() const {
    return RankedEvent::CanAddCollectibles() && !IsInState(EventStates::Promote) && IsClanKnown();
}

bool ClanEvent::HasJoinedTooLate() const {
    const ClanMembers& members = Clans().CurrentClanMembers();
    auto own = std::ranges::find(members, true, &ClanMember::IsLocalPlayer);
    return own != members.end() && !Counts(*own, /*hasScore=*/true);
}

bool ClanEvent::IsPromotable() const {
    return IsVisible() && (IsInClan() || game.player->Model<ClanCacheDataModel>()->ClanJoinDates.empty());
}

// ---- What its members collect ----

// Who joined in the very second of the start counts only with a score.
bool ClanEvent::Counts(const ClanMember& member, bool hasScore) const {
    const std::int64_t start = StartTime.ToEpochSeconds();
    return member.IsFirstClan || member.JoinedAt < start || (hasScore && member.JoinedAt == start);
}

std::vector<RankedRow> ClanEvent::MemberRows(const ClanMembers& members, std::vector<ScoreModel> scores) const {
    std::vector<ScoreModel> withoutScore, late;
    for (const ClanMember& member : members) {
        auto scored = std::ranges::find(scores, member.PlayerId, &ScoreModel::PlayerId);
        const bool hasScore = scored != scores.end(), counts = Counts(member, hasScore);
        if (hasScore && counts) continue;
        if (hasScore) scores.erase(scored);
        (counts ? withoutScore : late)
            .push_back({.player = member.PlayerId,
                        .playerProfile = ToJson(member.Profile),
                        .currentPlayer = member.IsLocalPlayer});
    }
    scores.insert(scores.end(), withoutScore.begin(), withoutScore.end());
    BoardFeed::RaiseOwnScore(scores, Collected());

    std::vector<RankedRow> rows;
    const std::size_t ranked = scores.size();
    scores.insert(scores.end(), late.begin(), late.end());
    for (const ScoreModel& score : scores) {
        RankedRow row{game.boardRows->Player(score)};
        row.rank = rows.size() < ranked ? int(rows.size()) + 1 : -1;
        row.detail = row.scoreText = "";
        row.score = score.rankedScore;
        row.scorePicture = ScorePicture();
        const ClanMember* member = FindClanMember(members, score.PlayerId());
        row.isLeader = member && member->IsClanOwner;
        rows.push_back(std::move(row));
    }
    return rows;
}
