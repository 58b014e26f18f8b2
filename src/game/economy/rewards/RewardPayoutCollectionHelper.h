#pragma once
#include "game/framework/collection/CollectionManager.h"
#include "game/records/Reward.h"
#include "game/save/IPlayerInventory.h"

class GiftController;
struct RewardServices;

// One payout's way to its counter.
struct PayoutFlight {
    RewardPayout payout;
    FlightPlace start, end;
    std::function<void()> onStarted = {};
    std::string picture = {};  // in place of the item's own
    float spacing = 0;         // seconds between two pieces; 0 takes the item's own
    bool isGrouped = false;    // many units share a piece, as coins always do
    bool isInstant = false;    // its pieces start all at once, unless it had to wait for another flight
};

// Pays rewards, and flies them to their counters.  What is granted is owned at once, but held back from the counters
// until it has been flown or released.
class RewardPayoutCollectionHelper : public Tracked {
public:
    using Callback = std::function<void()>;
    using CatalogueQuery = std::function<bool(const std::string& item)>;
    RewardPayoutCollectionHelper(const RewardServices& services, IPlayerInventory& inventory, GiftController& gifts,
                                 CatalogueQuery isInCatalogue);

    bool Knows(const std::string& item) const { return isInCatalogue(item); }
    // What only a later build can pay waits for that one.  Until then it is not offered, and counts as not there.
    bool CanPayAnyOf(const std::vector<RewardPayout>& payouts) const {
        return payouts.empty() || !PayableOf(payouts).empty();
    }
    std::vector<RewardPayout> PayableOf(std::vector<RewardPayout> payouts) const;  // those of kinds that are known here

    // Pays the inventory's part as one transaction, unless the receipt has been paid, puts gifts into the inbox, and
    // unlocks avatars.  Unless the result is Refused, the caller then sets its "paid" mark and saves, which saves the
    // gifts and avatars with it.  What this build can't pay is logged and, with a receipt, kept for a later version;
    // nothing but that is refused.
    GrantResult GrantPayouts(const std::vector<RewardPayout>& payouts, RewardType rewardType,
                             const std::string& giftSenderIDKey, const std::string& receipt = "");
    // Puts what can't be paid here into the depot, under names that begin with the receipt.  Home opens it once it can
    // be paid.
    void KeepForLaterVersion(const std::vector<RewardPayout>& payouts, const std::string& receipt) const;

    // Flies each payout from its start position (or the one before) to its counter, or else to the marker.
    void CollectPayouts(const std::vector<RewardPayout>& payouts, const std::vector<Vec2>& startPositions,
                        Ref<SceneObject> playButtonMarker, Callback onComplete);

    static std::vector<PayoutFlight> FlightsOf(const std::vector<RewardPayout>& payouts,
                                               const std::vector<Vec2>& startPositions,
                                               Ref<SceneObject> playButtonMarker);

    // However the flights end, all that they held back is released, and then `onComplete` runs exactly once.
    void Fly(const std::vector<PayoutFlight>& flights, Callback onComplete);
    void ReleasePayouts(const std::vector<RewardPayout>& payouts);  // for what will not fly

    static Ref<SceneObject> CounterOf(const std::string& item);  // on the current screen; empty if it has none

private:
    bool CanPay(const RewardPayout& payout) const;
    std::vector<ItemQuantity> InventoryPartOf(const std::vector<RewardPayout>& payouts) const;
    CollectionInfo MakeRequest(const PayoutFlight& flight, int pieces, int amount, Callback onEnded);

    const RewardServices& services;  // the avatars come into it later
    IPlayerInventory& inventory;
    GiftController& gifts;
    const CatalogueQuery isInCatalogue;
};
