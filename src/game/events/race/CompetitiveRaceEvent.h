#pragma once
#include "PresentRace.h"
#include "game/events/leagues/BoardFeed.h"
#include "game/events/leagues/RankRewards.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/framework/widgets/RankView.h"

namespace RaceStates {
inline constexpr auto PreRegister = "PreRaceRegisterToLeagueState", Recording = "PreRaceScoreRecordingState",
                      Migration = "LeaderboardMigrationState", Connecting = "WaitForDeferredConnection",
                      Registering = "RegisterToLeagueState", Racing = "RaceActiveState",
                      RewardToClaim = "RewardToClaimState", AllDone = "PostRaceScoringState";
}

// Some short races, one after another, against four players of the event's board.  Each level that is won online is a
// step; the first three at the goal win a chest.
class CompetitiveRaceEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "competitive-race.event.qj.v1.2", EventName = "CompetitiveRaceEvent",
                          ViewType = "competitive-race-event-view-v1";
    static constexpr int ProgressPerLevelWin = 1;
    CompetitiveRaceEvent(EventService& service, const EventSurroundings& game);

    GMCEventType EventType() const override { return GMCEventType::CompetitiveRaceEvent; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override;
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool IsVisible() const override;
    Reached ReachedForAnalytics() const override { return {1, Race.LocalRank()}; }
    void AddUserProperties(Json& properties) const override;
    void AddToLevelReport(LevelReport& report) const override;
    std::vector<std::string> Complaints() const override;
    Task<> Refresh() override { return Board.Refresh(); }
    bool HasCompleted() const override;

    // ---- The present race ----
    BoardFeed Board{*this, game};
    PresentRace Race{*this};
    int NumberOfRaces() const { return int(prizes.size()); }
    int RaceGoal() const { return int(Number("RaceGoalRel")); }
    std::vector<RankView::Entry> Rows() const;  // what the screen shows of each racer
    std::vector<RewardCredit> PrizeAt(int place) const { return CreditsOf(IdsAt(Race.Index(), place)); }
    CompetitiveRaceEventSaveData& Saved() const { return GetSavedDataOfType<CompetitiveRaceEventSaveData>(); }

    bool CanStartRace() const;
    std::vector<RewardPayout> StartRace();     // gives the gift that it has paid
    std::optional<int> UnclaimedRace() const;  // the first that was won and whose chest is closed
    bool HasUnclaimedRewards() const { return UnclaimedRace().has_value(); }
    bool HasResultToShow() const { return HasUnseenResult() || HasUnclaimedRewards(); }
    EventPrize Chest();  // of that race
    Task<> PresentPrize();
    void OpenMainPopup(const std::string& context);
    std::string DonkeyPath() const;  // of the screen with its racer

    // ---- Levels ----
    void TryAddCollectibles(GmcEventCollectibleType type, int baseQuantity, AddingCollectibles how = {}) override;
    int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const override;
    std::string GetCollectibleSprite() const override { return Picture("CollectableIconImageRel"); }
    bool HasCollectablesToLose() const override { return IsInState(RaceStates::Racing) && service.HasServer(); }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    void TakeUpClaims() override;
    void OnUpdate() override;

    bool IsOnlineSince(DateTime time) const { return Board.IsReachable() && Now() >= time; }
    bool HasBegun() const { return IsOnlineSince(StartTime); }
    bool IsMigrating() const;
    bool CanPreRegister() const;
    bool IsPreRegistered() const;
    bool IsOtherRacing() const;  // another event of this type, past its start
    bool CanRegister() const { return HasAllRequiredAssetBundles() && !IsOtherRacing(); }
    bool IsConnected() const;
    bool IsRegistered() const { return IsVisible() && HasOwnRow(); }
    bool HasOwnRow() const { return Leaderboard->LeaderboardRanksData.CurrentPlayerScore() != nullptr; }
    bool HasEnoughPlayers() const { return HasOwnRow() && Leaderboard->LeaderboardRanksData.scores.size() > 1; }
    bool IsTooLateForAnother() const;
    bool IsMissed() const {
        return !HasUnclaimedRewards() && !Race.IsRunning()
               && (IsAllShown() || (Saved().CanBeTerminated && IsEventEnded())
                   || (IsTooLateForAnother() && Collected() == 0));
    }
    // A clock that was ahead may have shown an end that is still to come.
    bool IsAllShown() const { return Saved().HasShownEventCompletedPopup && HasCompleted(); }
    bool IsOver() const { return IsEventEnded() && !HasUnclaimedRewards(); }
    bool HasNoRace() const { return !Race.Record(); }
    bool IsRaceEnded() const { return IsEventEnded() || Race.IsDecided() || Race.IsOver(); }  // perhaps elsewhere
    bool HasUnseenResult() const { return Race.IsOver() && !Saved().HasShownRaceCompletedPopup; }
    bool CanGoOn() const { return !HasResultToShow(); }
    bool IsResultSeen() const { return CanGoOn() && !HasOpenPopup(); }  // the popup tells how the race has ended

    void PassFinishedRace();
    void EnterRace();
    bool IsChestClosed(int race) const;                         // and the player has won it
    int PlaceIn(int race) const;                                // 0: he has not won it
    std::vector<std::string> IdsAt(int race, int place) const;  // place 0: the gift at its start
    std::vector<RewardCredit> CreditsOf(const std::vector<std::string>& ids) const;
    void OpenStartPopup(const std::string& context);
    void OpenEndPopup(const std::string& context);

    CompetitiveRaceLeaderboardModule league{*this, game.boards};
    std::vector<RankRewards> prizes;  // by race
};
