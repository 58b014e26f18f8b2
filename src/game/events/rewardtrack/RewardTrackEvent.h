#pragma once
#include "EventTiers.h"
#include "game/events/SharedEvent.h"

struct RewardTrackEventSaveData : EventRecord {
    static constexpr auto Name = "RewardTrackEventSaveData";
    bool IsTerminated = false;  // it is over for this player
    bool Entered = false;       // the player has seen its start, and takes part
    std::vector<int> PaidTiers;
    void List(RecordMembers& members) override {
        members.Grows("IsTerminated", IsTerminated);
        members.Grows("Entered", Entered);
        members.Grows("PaidTiers", PaidTiers).OmitEmpty();
    }
};

// Players who have seen its start collect cubes of one colour, or rockets, in the levels that they win.  Home fills one
// tier after another with them, and pays each tier that is full.
class RewardTrackEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "reward-track.event.qj.v1.1", EventName = "RewardTrackEvent",
                          ViewType = "reward-track-event-view-v1";
    using SharedEvent::SharedEvent;

    GMCEventType EventType() const override { return GMCEventType::RewardTrackEvent; }
    EventKeys Keys() const override;
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool MultipleEventInstancesAllowed() const override { return true; }
    bool IsVisible() const override { return HasReached("visibility-level"); }
    void AddUserProperties(Json& properties) const override;
    Reached ReachedForAnalytics() const override { return {tiers.MaxTier(), GetCurrentTier()}; }
    std::vector<std::string> Complaints() const override;

    // ---- The track ----
    const EventTiers& Tiers() const { return tiers; }
    int GetCurrentTier() const { return tiers.GetTierFromTotalCurrency(Collected()); }
    int GetCurrentTierProgress() const;
    int GetCurrencyObjectiveForCurrentTier() const { return tiers.Tier(GetCurrentTier()).CurrencyToCompleteTier; }
    TierFill ShownFill() const;          // the tier on the home screen, which may have more to show
    TierFill FillWithThisLevel() const;  // the present tier, if the level were won now
    int GrandPrizeAmount() const;
    bool HasCompleted() const override { return Collected() >= tiers.MaxCurrency(); }
    std::vector<int> UnpaidTiers() const;  // that are full
    bool HasUnclaimedRewards() const { return Unprocessed() > 0 || !UnpaidTiers().empty(); }
    bool Entered() const { return Saved().Entered; }
    // A clock that was ahead may have noted an end that is still to come.
    bool IsTerminated() const { return Saved().IsTerminated && (IsEventEnded() || HasCompleted()); }

    // ---- What is collected ----
    std::optional<std::string> ColourToCollect() const;  // of cubes; none: it collects rockets
    std::vector<BoardObjective> ObjectivesOnBoard() const override;
    void SubmitObjectiveProgress(int count) override;
    bool CanAddCollectibles() const override;  // also after its end, for a level that began before
    std::string GetCollectibleSprite() const override { return Picture("InGameCollectibleImageRel"); }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    Routine ShowCollected(Ref<EventMedallion> medallion) override;
    // Also without new items: two devices together may have filled a tier that neither had filled.
    bool IsEventFlowRequired() const override { return HasUnclaimedRewards(); }
    std::vector<RewardCredit> PayCompletedTiers();  // and all is shown

    // ---- For testers ----
    void ChangeCurrency(int change, bool isToBeShown);
    void ResetSaveData();
    void TerminateCompletedOrEndedEvent();  // once all is paid

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;

    bool HasReached(const char* criterion) const;
    bool HasReachedRequiredLevel() const { return HasReached("required-level"); }
    bool IsOpen() const { return IsVisible() && IsEventStarted(); }
    bool CanLoad() const { return !IsMissed() && (Entered() || !IsEventEnded()); }
    bool CanPromote() const { return IsOpen() && !HasReachedRequiredLevel(); }
    bool CanActivate() const { return IsOpen() && HasReachedRequiredLevel() && !IsAnyJoined(); }
    bool CanParticipate() const { return IsOpen() && Entered(); }
    bool IsMissed() const { return !HasUnclaimedRewards() && (IsTerminated() || (IsEventEnded() && !Entered())); }
    bool IsFarewellSeen() const { return IsTerminated() && IsAllPaid(); }
    bool IsAllPaid() const { return !HasUnclaimedRewards() && !HasOpenPopup(); }
    bool IsAnyJoined() const;

    void OpenMainPopup(const std::string& context);
    void SetUnprocessed(int count);
    RewardTrackEventSaveData& Saved() const { return GetSavedDataOfType<RewardTrackEventSaveData>(); }
    EventTiers tiers;
};
