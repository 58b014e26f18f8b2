#pragma once
#include "game/framework/widgets/RankView.h"
#include "packages/gamemanager/GMClansLeaderboardsService.h"
#include "packages/gamemanager/LeaderboardModels.h"

class OwnClan;
class PlayerProfileManager;
struct ServerPlayerProfile;

// What the leaderboards ask of features that may be missing.
struct BoardPeople : Tracked {
    std::function<bool(const std::string& playerId)> isMuted = [](auto&) { return false; };
    std::function<std::string(const std::string& badge)> pictureOfBadge = [](auto&) { return "handshake"; };
    std::function<void(const ServerPlayerProfile&)> showPlayer;  // null: a press on a row does nothing
    std::function<void(const std::string& clanId)> showClan;
    Event<> OnMutedChanged;
};

// Turns a leaderboard's rows into what the screen shows of them.  A row's profile was written by another player's
// program, so what cannot be read there costs only its name and face.
class BoardRows : public Tracked {
public:
    BoardRows(const PlayerProfileManager& profile, const OwnClan& clan, const BoardPeople& people)
        : profile(profile),
          clan(clan),
          people(people) {}

    RankView::Entry Player(const ScoreModel& score) const;
    RankView::Entry Clan(const ClanRankScoreModel& score) const;
    static ServerPlayerProfile ProfileOf(const ScoreModel& score);

private:
    const PlayerProfileManager& profile;
    const OwnClan& clan;
    const BoardPeople& people;
};
