#pragma once
#include "SideMapEventData.h"
#include "game/events/IEventShop.h"
#include "game/events/SharedEvent.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/menu/AdPlacements.h"
#include "game/menu/ISideMapTickets.h"

class BaseEventPopup;

struct SideMapEventSaveData : EventRecord {
    static constexpr auto Name = "SideMapEventSaveData";
    int SideMapLives = -1;  // none were given yet
    std::int64_t TimeOfLastLifeRegenerationCheck = -1, TimeOfLifeDeductionPromise = -1, TimeOfLastAdShopItemClaim = -1;
    bool AlreadyShowedEventEndedPopup = false, FirstEntryDialoguePlayed = false, IntroDialoguePlayed = false;
    std::map<std::string, bool> MilestoneDialogues;   // by level
    int LivesAvailableInShop = 0, PurchasesMade = 0;  // the latter on this device
    DateTime ShopRestockDate;
    int LastLevelIndicated = -1;  // where the player's pin stands on the map
    void List(RecordMembers& members) override;
};

// A journey to another place, with a path of levels, lives and a shop of its own.  What it collects are its won levels.
// While the player is on the map, it neither completes nor ends.
class SideMapEvent : public SharedEvent, public IEventShop {
public:
    static constexpr auto TypeAndVersion = "side-map.event.qj.v1.2", EventName = "SideMapEvent",
                          ViewType = "side-map-event-view-v1", ThemeId = "sidemap";
    using SharedEvent::SharedEvent;
    GMCEventType EventType() const override { return GMCEventType::SideMapEvent; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override;
    std::vector<MedallionFace> Medallion() override;
    bool IsVisible() const override { return HasReachedVisibilityLevel(); }
    bool IsActive() const override { return IsVisible() && Category() == EventStateCategory::Active; }
    void DoInitialisationTasks() override { ApplyLifeDeductionPromises(/*isFromEarlierRun=*/true); }

    // ---- Levels, from 0 ----
    int CurrentLevelIndex() const { return Collected(); }
    int LevelCount() const { return int(data.Levels.size()); }
    const RawLevelData& CurrentLevel() const;  // the last one when all are won
    bool IsEventComplete() const { return CurrentLevelIndex() >= LevelCount(); }
    std::string EnvironmentForCurrentLevel() const;

    // ---- Lives ----
    SideMapEventSaveData& Saved() const { return GetSavedDataOfType<SideMapEventSaveData>(); }
    int Lives() const { return std::max(Saved().SideMapLives, 0); }
    SideMapLivesState LivesState() const;
    Duration TimeUntilNextLife() const;
    void UpdateLives();  // with the time
    void AddLives(int count);
    void TrySetLifeDeductionPromise();
    void ResetLifeDeductionPromises() { Saved().TimeOfLifeDeductionPromise = -1; }
    void ApplyLifeDeductionPromises(bool isFromEarlierRun = false);

    // ---- Its shop ----
    bool IsShopOpen() const override { return !IsEventEnded() || IsOnMap(); }
    std::vector<IEventShop::Offer> ShopOffers() const override;
    int Owned() const override { return Lives(); }
    std::optional<int> Stock() const override;
    void RestockShop() override;
    DateTime NextShopRestock() const override { return Saved().ShopRestockDate; }
    EventPurchase Buy(const IEventShop::Offer& offer) override;
    std::string ShopAdPlacement() const override { return AdPlacements::SideMapShop; }
    int QuantityForAd() const override;  // 0 while it cools down
    bool PayForAd() override;

    // ---- Prizes and words ----
    std::vector<RewardPayout> PayoutsOfLevel(int index) const;
    std::optional<EventPrize> PrizeOfLevel(int index);  // none that is still to be paid
    EventRewardLook PrizeLook() const;
    std::string TakeDialogue(bool cameFromHome);  // what the mascot now says on the map; empty: nothing
    void FillEndPopup(BaseEventPopup& popup) const;

    std::vector<EventCollectible> Collectibles() const override;
    bool CanAddCollectibles() const override;
    int CalculateQuantityToCollect(GmcEventCollectibleType type, int) const override;
    bool TakesDoubleRewards() const override { return false; }
    bool AddsUpDevices() const override { return false; }
    void AddUserProperties(Json& properties) const override;
    Reached ReachedForAnalytics() const override { return {LevelCount(), CurrentLevelIndex()}; }
    std::vector<std::string> Complaints() const override;
    void Save(const char* reason) const;

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    void TakeUpClaims() override;
    void PayLeftPrizes();
    bool HasCompleted() const override { return IsEventComplete() && !IsOnMap(); }
    bool IsOnMap() const;
    bool IsParticipating() const { return CurrentLevelIndex() > 0; }
    bool CanGoOn() const { return IsParticipating() && CanBegin(); }
    bool CanBegin() const;
    bool CanEnd() const { return IsEventEnded() && !IsOnMap(); }
    bool IsEndTold() const { return Saved().AlreadyShowedEventEndedPopup && !HasOpenPopup(); }
    void GiveFirstLives();
    std::vector<const EventReward*> RewardsOfLevel(int index) const;
    void EnterMap(const std::string& context);
    void OpenEndPopup(const std::string& context);

    SideMapEventData data;
    std::size_t playableDocument = 0;  // the hash of the last one whose levels were tried
};
