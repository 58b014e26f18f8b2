#pragma once
#include "EndOfContentAdRewardSettingsModel.h"
#include "EndOfContentCycle.h"
#include "EventBots.h"
#include "ReplayLevels.h"
#include "game/save/models/events/EventProgressModel.h"

class EndOfContentGMCEvent;
class EventService;
class LevelServices;
class PlayerProfileManager;
class RewardManager;

// What players have after the last level: the Chef League.  The settings define it, and it runs in cycles.  A win at
// the barrier, the last level that there is, lets a player in.  From then on earlier levels return as stages, each won
// stage brings trophies, and the server's league of that time ranks him.  With the end of the cycle he is back at the
// barrier.  What must survive a restart lies in the save.
class EndOfContentEvent : public Tracked {
public:
    struct Surroundings {
        LevelServices& level;
        const EventService& leagues;
        RewardManager& rewards;
        const PlayerProfileManager& profiles;
        std::function<int()> playerLevel;
    };
    // Null, with a line in the log: no definition fits the player, or it makes no sense.
    static std::unique_ptr<EndOfContentEvent> Create(const QJSegmentedEventDefinitionGroup& group,
                                                     const Surroundings& game);

    // ---- Where it stands ----
    const QJEventDefinition& Definition() const { return definition; }
    bool IsActive() const { return Stored<bool>(Keys::Active); }  // it runs, though the player may not be in yet
    bool IsVisible() const { return IsActive() && Stored<bool>(Keys::Visible) && !hidden; }  // he is in
    bool IsHidden() const { return IsActive() && Stored<bool>(Keys::Visible) && hidden; }    // home must show it first
    bool NeedsIntro() const { return Stored<bool>(Keys::NeedsIntro); }
    void SetNeedsIntro(bool needsIntro) { Store(Keys::NeedsIntro, needsIntro); }
    bool NeedsWelcome() const { return Stored<bool>(Keys::NeedsWelcome); }
    void OnWelcomed() { Store(Keys::NeedsWelcome, false); }
    EndOfContentCycle Cycle() const;  // the present or next one
    std::int64_t EndTime() const;     // its league may end earlier
    Duration TimeToFinish() const;    // never negative
    bool ShowUnlockSoon() const;      // new levels come with the next cycle
    Ref<EndOfContentGMCEvent> League() const { return league; }
    // By neighbours that the device makes up: only a cycle that began before the server had leagues.
    bool IsSimulated() const { return IsActive() && Stored<bool>(Keys::IsSimulated, true); }
    EventLeaderboard GetLeaderboard() const;  // of the player and those neighbours, as it stands now

    // ---- The barrier: the number of the last level before it ----
    int GetBarrier() const;
    int GetStartOfLastSectionBeforeBarrier() const { return GetBarrier() - definition.eocAutoLevelBarrierIncrease; }
    void ChangeBarrier(int by);  // for testers

    // ---- Its stages ----
    std::optional<int> GetLevelNumber(bool useWinOffset) const;  // with the offset the one that was just won
    std::optional<ReplayLevels::Stage> StageToPlay();

    // ---- Trophies ----
    int GetProgress() const;
    std::optional<int> TryGetWonTrophies() const;  // in the last level, until they have been shown
    void OnWonTrophiesShown() { winOffset = 0; }
    struct RewardStep {
        int from = 0, to = 0;  // trophies
    };
    std::optional<RewardStep> NextReward() const;
    float GetNormalisedProgress(bool withoutNewTrophies) const;  // on the way to it
    bool CanClaimProgressReward() const;
    std::optional<int> ClaimReward();  // gives its id in the depot, where it waits until it is opened
    int Rank() const;                  // 0: not known
    std::string RankText() const;      // "#12", or that he is new

    // ---- What happens ----
    void Update();
    bool UpdateEventState();  // at home, where it shows itself and ends; true: it has ended
    void ResetHidden() { hidden = false; }
    void LevelEntered();
    void LevelWon();
    void End();              // whatever the time is; the player goes back to his levels
    void BeginForTesters();  // lets the player in, whatever he has won, also after an end

private:
    struct Keys {
        static constexpr auto IntroductionTime = "int", Start = EventProgressModel::CycleStart, End = "end",
                              RepeatsLeft = "rep", CooldownEnd = "cde", Active = "act",
                              Visible = EventProgressModel::TakesPart, Barrier = "eoc", NeedsIntro = "nin",
                              BarrierOffset = "bof", ProgressAtLastReward = "pla", IsSimulated = "lme", Seed = "see",
                              NeedsWelcome = "nwe", ShuffleMode = "EocShuffleMode";
    };
    EndOfContentEvent(const QJSegmentedEventDefinitionGroup& group, const Surroundings& game);
    void TakeSettings();

    EventProgressModel& Model() const;
    template<class T> T Stored(const char* key, T otherwise = {}) const {
        return Model().GetOverride<T>(group.id, key).value_or(otherwise);
    }
    template<class T>
    void Store(const char* key, T value) {  // only a change makes the save newer than another device's
        if (Model().GetOverride<T>(group.id, key) != value) Model().SetOverride(group.id, key, value);
    }

    const char* ChooseDefinition();  // null, or why there is none
    EndOfContentCycle Scheduled() const;
    bool CanActivate() const;
    bool IsForThisPlayer() const;
    void Activate();
    void ClaimLastRewards();
    void MarkPaid(int trophies);  // all hampers up to there
    Ref<EndOfContentGMCEvent> LeagueOfCycle(bool isOver) const;
    void FindLeague();
    void MakeUpNeighbours();
    void TrySetVisible();
    void SetVisible();
    bool CanEnd() const;
    int OwnTrophies() const;
    int StagesWon() const { return OwnTrophies() / std::max(definition.scorePerAction, 1); }
    const EndOfContentEventData* Rhythm() const;

    const QJSegmentedEventDefinitionGroup group;
    const Surroundings game;
    QJEventDefinition definition;
    EndOfContentAdRewardSettingsModel rewardSteps;
    Ref<EndOfContentGMCEvent> league;
    struct Neighbour {
        ServerPlayerProfile profile;
        EventBot bot;
    };
    std::vector<Neighbour> neighbours;
    std::optional<ReplayLevels> levels;
    std::optional<ReplayLevels::Stage> nextStage;
    bool hidden = false;  // he is in, and home has not shown it yet
    bool isNew = true;
    int winOffset = 0;
};
