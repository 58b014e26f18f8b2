#pragma once
#include "game/events/leagues/RankedEvent.h"

struct FirstTryCompletionEventSaveData : EventRecord {
    static constexpr auto Name = "FirstTryCompletionEventSaveData";
    bool EventTerminated = false;  // the player has seen the result, and has his prize
    int AttemptsCount = 0;         // levels entered since the last win
    void List(RecordMembers& members) override {
        members.Grows("EventTerminated", EventTerminated);
        members.Latest("AttemptsCount", AttemptsCount);
    }
};

// The points of a win, by attempt.  The last number of each list is that of all further attempts.
struct FirstTryCompletionEventData {
    std::vector<int> CollectableItemsPerTry, CollectableItemsPerHardTry, CollectableItemsPerSuperHardTry;
    void Describe(Fields& fields);
};

// Each won level brings points for a league, and the more of them the fewer attempts it took.
class FirstTryCompletionEvent : public RankedEvent, public IMultiplierEvent {
public:
    static constexpr auto TypeAndVersion = "first-try-completion.event.qj.v2", EventName = "FirstTryCompletionEvent",
                          ViewType = "first-try-completion-item-view-v2";
    using RankedEvent::RankedEvent;

    GMCEventType EventType() const override { return GMCEventType::FirstTryCompletionEvent; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override { return {.optional = HampersIn({"HamperFileNameRel"})}; }
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool IsVisible() const override { return HasReachedVisibilityLevel(); }
    void AddUserProperties(Json& properties) const override;
    void AddToLevelReport(LevelReport& report) const override;
    std::vector<std::string> Complaints() const override;
    bool IsFinished() const override { return Saved().EventTerminated; }
    void Finish() override;

    // ---- Points ----
    int AttemptsCount() const { return Saved().AttemptsCount; }
    int PointsFor(LevelSelectionUI difficulty, int attempt) const;  // 0 where the event has none
    int PointsFor(int attempt) const { return PointsFor(game.levelDifficulty(), attempt); }
    int PointsOfThisLevel() const;  // for a win now, or once it is won, what it has brought
    const FirstTryCompletionEventData& Points() const { return points; }

    bool CountsNow() const;  // whether the levels that the player is at bring points

    void LevelEntered(GameProgressionMode mode) override;
    void LevelWon(GameProgressionMode mode) override;
    void LevelLost(GameProgressionMode mode) override;
    void LevelCutShort(GameProgressionMode mode) override;
    int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const override;
    std::string GetCollectibleSprite() const override { return Picture("EventLeaderboardMedalRel"); }
    bool HasCollectablesToLose() const override { return IsActive() && AttemptsCount() > 0; }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    std::string CurrencySprite() const override { return GetCollectibleSprite(); }
    int GetEventCurrencyAmountForDifficulty(LevelSelectionUI difficulty) const override {
        return PointsFor(difficulty, AttemptsCount());
    }

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    bool HasCompleted() const override { return false; }
    EventRewardLook PrizeLook() const override;

    bool HasPoints() const { return Collected() > 0; }
    bool IsParticipating() const { return HasPoints() && IsRegistered(); }
    bool CanLoad() const;
    bool CanBegin() const;
    bool Counts(GameProgressionMode mode) const;  // whether a level of that kind brings points
    FirstTryCompletionEventSaveData& Saved() const { return GetSavedDataOfType<FirstTryCompletionEventSaveData>(); }

    LeagueLeaderboardModule league{*this, game.boards};
    FirstTryCompletionEventData points;
    int pointsOfLastWin = 0;
};
