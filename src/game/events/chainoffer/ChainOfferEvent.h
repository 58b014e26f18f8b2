#pragma once
#include "game/events/SharedEvent.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/records/RewardPayout.h"

ENUM(ChainOfferEventOfferType, eIAP, eAdWatch, eFree, eCoin);

struct ChainOfferData {
    std::string RewardId;
    ChainOfferEventOfferType OfferType = ChainOfferEventOfferType::eFree;
    std::vector<RewardPayout> Rewards;
    std::string PurchaseId;  // of one that is sold for money
    int Step = 0;            // of the chain, from 0.  All versions count it alike, also past offers that they leave out
};

struct ChainOfferEventSaveData : EventRecord {
    static constexpr auto Name = "ChainOfferEventSaveData";
    bool HasShownEventCompletedPopup = false, LastChanceShown = false;
    DateTime AutomaticPopupTimestamp;  // when the popup last opened by itself
    void List(RecordMembers& members) override;
};

// Offers that are taken one after another: free, for an advert, or for money.  The event itself takes the payment and
// pays, with or without a screen; the count of its one collected item is the step that comes next.
class ChainOfferEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "chain-offer.event.qj.v1.1", EventName = "ChainOfferEvent",
                          ViewType = "chain-offer-view-v1";
    using SharedEvent::SharedEvent;

    GMCEventType EventType() const override { return GMCEventType::ChainOfferEvent; }
    EventKeys Keys() const override;
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool TakesDoubleRewards() const override { return false; }
    bool AddsUpDevices() const override { return false; }
    bool IsVisible() const override { return HasReachedVisibilityLevel(); }
    Reached ReachedForAnalytics() const override { return {GetEventGoal(), GetEventProgress()}; }
    void AddUserProperties(Json& properties) const override;
    std::vector<std::string> Complaints() const override;

    // ---- The chain ----
    const std::vector<ChainOfferData>& Offers() const { return offers; }
    int GetEventGoal() const { return int(offers.size()); }
    int GetEventProgress() const {  // the offers that are taken, or passed
        return int(std::ranges::count_if(offers, [this](auto& offer) { return offer.Step < Collected(); }));
    }
    bool HasClaimedAllOffers() const { return GetEventProgress() >= GetEventGoal(); }
    const ChainOfferData* CurrentOffer() const { return HasClaimedAllOffers() ? nullptr : &offers[GetEventProgress()]; }

    void BuyOffer();  // asks for what the current offer costs, and then takes it
    // Pays what the shop has sold; false if nothing was paid.  The caller saves, as the shop has to record the purchase
    // first: one that was saved without its record would come again, and take the next offer.
    bool TakeBoughtOffer(const std::string& receipt);
    Event<> OnOfferTaken;
    bool DebugQuickOffersOverride = false;  // for testers: nothing costs anything

    // ---- Its last chance, after the end ----
    bool HasLastChance() const { return IsEventEnded() && !Saved().LastChanceShown; }
    void SetLastChanceSeen();

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    bool HasCompleted() const override { return Saved().HasShownEventCompletedPopup; }
    bool IsActiveStarterBundleBlocking() const;
    bool CanStartEvent() const;
    bool IsMissed() const { return IsEventEnded() && !IsLoginUnderWay(); }  // nothing starts before the login is over
    bool CanLeaveCompleteState() const { return HasCompleted() && !HasOpenPopup(); }
    bool CanTerminate() const { return !HasOpenPopup() && (HasCompleted() || !HasLastChance()); }

    Task<> WatchAdForOffer();
    void TakeUpClaims() override;
    void TakeFreeOffer(const std::string& rewardId);
    void NoteTaken(const ChainOfferData& offer);
    bool GoOnAfter(const ChainOfferData& offer);
    bool TakeDailyReminder();
    void SaveAtOnce() const;
    void OpenCompletedPopup();

    ChainOfferEventSaveData& Saved() const { return GetSavedDataOfType<ChainOfferEventSaveData>(); }
    std::vector<ChainOfferData> offers, offersForLaterVersion;
    Task<> watching;
};
