#pragma once
#include "game/events/leagues/RankedEvent.h"

struct HotStreakEventSaveData : EventRecord {
    static constexpr auto Name = "HotStreakEventSaveData";
    int CurrentWinstreakMultiplierTier = 0;
    int Wins = 0;  // so that one at the highest tier, which changes nothing else here, counts as done since, too
    int WinstreakToAnimateFromInPopup = 0;  // the tier that the player has seen last
    bool LevelEntered = false;              // and not yet won or lost
    void List(RecordMembers& members) override {
        members.Latest("CurrentWinstreakMultiplierTier", CurrentWinstreakMultiplierTier);
        members.Latest("Wins", Wins);
        members.StaysHere("WinstreakToAnimateFromInPopup", WinstreakToAnimateFromInPopup);
        members.StaysHere("LevelEntered", LevelEntered);
    }
};

// Each win brings points for a league, and more of them the more levels are won in a row.  A lost level begins the row
// anew.  After the end the place in the league is paid.
class HotStreakEvent : public RankedEvent {
public:
    static constexpr auto TypeAndVersion = "vantrel.events.hot-streak.event.qj.v1.1", EventName = "HotStreakEvent",
                          ViewType = "hot-streak-event-view-v1";
    using RankedEvent::RankedEvent;

    GMCEventType EventType() const override { return GMCEventType::HotStreakEvent; }
    std::string AnalyticName() const override { return "WinStreakCompetitiveEvent"; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override;
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool IsVisible() const override { return HasReachedVisibilityLevel(/*withoutOne=*/true); }
    void AddUserProperties(Json& properties) const override;
    void AddToLevelReport(LevelReport& report) const override;

    // ---- The streak ----
    const std::vector<int>& Multipliers() const { return multipliers; }  // the points of a win, by tier
    int Tier() const { return Clamped(Saved().CurrentWinstreakMultiplierTier); }
    int GetMultiplier() const { return MultiplierOf(Tier()); }
    int MultiplierOnMedallion() const { return MultiplierOf(tierOnMedallion.value_or(Tier())); }
    int TierLastSeen() const { return Clamped(Saved().WinstreakToAnimateFromInPopup); }
    void SyncSeenAndCurrentTier() { Saved().WinstreakToAnimateFromInPopup = Tier(); }

    // ---- After the end ----
    // The news of its end is consumed on all devices at once.  That of its start depends on how each has come here.
    bool IsFinished() const override {
        return ClaimablePrizes().empty() && !Inbox.HasPendingNotificationsOfType(Notification::EventEnding);
    }
    void Finish() override { Inbox.ConsumeAllNotifications(); }

    // ---- Levels ----
    void LevelEntered(GameProgressionMode mode) override;
    void LevelWon(GameProgressionMode mode) override;
    void LevelLost(GameProgressionMode mode) override;
    void LevelCutShort(GameProgressionMode mode) override;
    int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const override;
    std::string GetCollectibleSprite() const override { return Picture("eventCurrencyMetaInfoRel"); }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    bool IsEventFlowRequired() const override { return MultiplierOnMedallion() != GetMultiplier(); }
    Routine ShowCollected(Ref<EventMedallion> medallion) override;

    // ---- For testers ----
    void ChangeCurrency(int change);
    void ChangeTier(int change);

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    RankRewards::Options RulesOfPlaces() const override { return {.lastInTable = 128}; }
    void OnInitialise() override;
    bool HasCompleted() const override { return false; }
    EventRewardLook PrizeLook() const override;

    bool HasPoints() const { return Collected() > 0; }
    bool IsParticipating() const { return HasPoints() && IsRegistered(); }
    bool IsTerminated() const;
    bool IsOtherEventBlockingThisEvent() const;
    bool IsReady() const;
    bool CanGoOn() const { return IsParticipating() && IsReady(); }
    bool CanBegin() const;
    bool IsMissed() const { return IsEventEnded() && !IsParticipating(); }
    void OpenStillRegisteringPopup(const std::string& context);

    int Clamped(int tier) const { return std::clamp(tier, 0, int(multipliers.size()) - 1); }
    int MultiplierOf(int tier) const { return multipliers[std::size_t(Clamped(tier))]; }
    void SetTier(int tier);
    void Reset();
    void MarkLevel(bool isOpen);
    HotStreakEventSaveData& Saved() const { return GetSavedDataOfType<HotStreakEventSaveData>(); }

    std::vector<int> multipliers;
    std::optional<int> tierOnMedallion;  // while home has yet to show the last result
    std::optional<int> pointsOfLastWin;  // until the next level begins
    LeagueLeaderboardModule league{*this, game.boards};
};
