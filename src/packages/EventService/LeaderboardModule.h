#pragma once
#include "EventsPlayerState.h"
#include "TaskManager.h"
#include "packages/Leaderboards/LeaderboardsService.h"

class LiveEvent;

// What an event remembers of its boards.
struct SavedDataTeamLeaderboard : EventRecord {
    static constexpr auto Name = "TeamLeaderboard";
    std::string LeaderboardUrl;       // of the player's group in the league; empty: he is not registered
    int ParticipantsCount = INT_MIN;  // when the group was made; the least number: not known
    void List(RecordMembers& members) override {
        members.Latest("LeaderboardUrl", LeaderboardUrl);
        members.Latest("ParticipantsCount", ParticipantsCount);
    }
};

struct SavedDataClansLeaderboard : EventRecord {
    static constexpr auto Name = "ClansLeaderboard";
    bool RegistrationCompleted = false;
    void List(RecordMembers& members) override { members.Latest("RegistrationCompleted", RegistrationCompleted); }
};

ENUM(RegistrationState, Unregistered, InitialRegistration, FinalRegistration);

struct SavedDataRaceLeaderboard : EventRecord {
    static constexpr auto Name = "RaceLeaderboard";
    std::string LeaderboardUrl;
    RegistrationState State = RegistrationState::Unregistered;
    void List(RecordMembers& members) override {
        members.Latest("LeaderboardUrl", LeaderboardUrl);
        members.Latest("State", State);
    }
};

// The best hundred players of a board, as the last answer had them: none if that was an error.
struct LeaderboardRanks {
    TaskWrapperResult Result = TaskWrapperResult::Unknown;
    std::vector<ScoreModel> scores;  // best first

    const ScoreModel* CurrentPlayerScore() const {
        auto own = std::ranges::find(scores, true, &ScoreModel::currentPlayer);
        return own == scores.end() ? nullptr : &*own;
    }
};

// An event's way to its board on the server.  The event decides when to register and when to ask for ranks.  No task
// throws, and those that fetch join one that runs.
class LeaderboardModule : public Tracked {
public:
    LeaderboardModule(LiveEvent& event, Ref<LeaderboardsService> boards);
    virtual ~LeaderboardModule() = default;

    // The public score by which the server ranks the player here.  It is another for each event.
    const std::string& PlayerScoreId() const;

    virtual Task<LeagueRegistrationStatus> Register() = 0;
    virtual std::string LeaderboardUrl() const = 0;  // empty until the player is registered
    bool IsRegistered() const { return !LeaderboardUrl().empty(); }

    LeaderboardRanks LeaderboardRanksData;
    Task<TaskWrapperResult> RequestRanksAsync();

protected:
    struct Registration {
        LeagueRegistrationStatus Status = LeagueRegistrationStatus::Failed;
        std::string LeagueUrl, LeaderboardUrl;
        int ParticipantsCount = INT_MIN;
    };
    // In the league to which the event's player data links by that name, unless its address is known.
    Task<Registration> RegisterTo(std::string link, std::string leagueUrl = "");
    LeaderboardRanks RanksIn(LeaderboardRanksModel answer) const;

    LiveEvent& event;
    const Ref<LeaderboardsService> boards;

private:
    Task<TaskWrapperResult> FetchRanks();
    Task<TaskWrapperResult> fetchingRanks;
};

// A league, where players compete in groups.
class LeagueLeaderboardModule : public LeaderboardModule {
public:
    using LeaderboardModule::LeaderboardModule;
    Task<LeagueRegistrationStatus> Register() override;
    std::string LeaderboardUrl() const override;
    int ParticipantsCount() const;

    struct League {
        TaskWrapperResult Result = TaskWrapperResult::Unknown;
        DateTime StartAt, EndAt;
    } LeagueLeaderboardData;
    Task<TaskWrapperResult> RequestLeagueLeaderboardDataAsync();

private:
    Task<TaskWrapperResult> FetchLeagueData();
    Task<TaskWrapperResult> fetchingLeague;
    std::string leagueUrl;  // once this run has registered
};

// A league whose players also count for their clans, which have a board of their own.  The player is registered once
// his clan is, too.
class CompetitiveClanLeaderboardModule : public LeagueLeaderboardModule {
public:
    using LeagueLeaderboardModule::LeagueLeaderboardModule;
    Task<LeagueRegistrationStatus> Register() override;
    std::string LeaderboardUrl() const override;

    struct ClanRanks {
        TaskWrapperResult Result = TaskWrapperResult::Unknown;
        std::vector<ClanRankScoreModel> scores;
    } ClansLeaderboardRanksData;
    Task<TaskWrapperResult> RequestCompetitiveRanksAsync();
    Task<LeaderboardRanks> RequestOtherClanRanksAsync(std::string clanId);  // the members of that clan

private:
    Task<bool> RegisterClan();
    Task<TaskWrapperResult> FetchClanRanks();
    Task<TaskWrapperResult> fetchingClans;
};

// A race, for which the player registers twice: before its start, so that the server can make groups, and at the start.
class CompetitiveRaceLeaderboardModule : public LeaderboardModule {
public:
    using LeaderboardModule::LeaderboardModule;
    Task<LeagueRegistrationStatus> Register() override;  // before the start the first of the two
    std::string LeaderboardUrl() const override;
    RegistrationState State() const;
};
