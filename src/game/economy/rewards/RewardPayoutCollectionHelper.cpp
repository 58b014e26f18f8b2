/*
 * Pays reward payouts into the inventory, the gift inbox and the avatars, and later animates them
 * towards the counters on screen. Granting comes first: the inventory takes the summed items in
 * one transaction while its counters stay behind. Flying then splits the payouts into collection
 * requests, whose landings subtract from the inventory's block so that the counters catch up. A
 * caller that shows no flight has to release the payouts instead.
 */
#include "RewardPayoutCollectionHelper.h"

#include "ItemCurrencyId.h"
#include "RewardManager.h"
#include "engine/Engine.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/framework/Refs.h"
#include "game/menu/topmenu/TopMenuView.h"
#include "game/save/Player.h"

RewardPayoutCollectionHelper::RewardPayoutCollectionHelper(const RewardServices& services, IPlayerInventory& inventory,
                                                           GiftController& gifts, CatalogueQuery isInCatalogue)
    : services(services),
      inventory(inventory),
      gifts(gifts),
      isInCatalogue(std::move(isInCatalogue)) {}

// ---- Granting ----

GrantResult RewardPayoutCollectionHelper::GrantPayouts(const std::vector<RewardPayout>& payouts, RewardType rewardType,
                                                       const std::string& giftSenderIDKey, const std::string& receipt) {
    for (const RewardPayout& payout : payouts)
        if (!CanPay(payout)) Log(LogLevel::Error, "Nobody can pay " + payout.ToString());
    if (!CanPayAnyOf(payouts)) return GrantResult::Refused;

    const std::vector<ItemQuantity> items = InventoryPartOf(PayableOf(payouts));
    // There may be no items when all payouts are gifts or avatars. With a receipt the inventory is
    // asked all the same, since its answer is what keeps the loop below from giving them twice.
    const GrantResult result =
        items.empty() && receipt.empty() ? GrantResult::Granted : inventory.Grant(items, receipt, true);
    if (result == GrantResult::Refused || result == GrantResult::PaidElsewhere) return result;
    for (const auto& [item, quantity] : items)  // an end time has no counter that could count up to it
        if (ItemCurrencyId::IsInfinite(item)) inventory.SubtractItemFromInventoryBlock(item, quantity);
    for (int place = 0; const RewardPayout& payout : payouts) {
        ++place;  // counts what can't be paid, too: another build must give the same names
        if (!CanPay(payout)) continue;
        // For receipt "r" and payouts of coins, an unknown item and a gift, the gift is named
        // "r/3", and KeepForLaterVersion files the unknown item as "r/2".
        const std::string name = receipt.empty() ? "" : fmt::format("{}/{}", receipt, place);
        if (payout.isGift)
            gifts.GiveGiftsWithUniqueId(giftSenderIDKey, payout, rewardType, name);
        else if (payout.name == ItemCurrencyId::Avatar)
            services.avatars->UnlockAvatar(payout.avatarId);
    }
    if (!receipt.empty()) KeepForLaterVersion(payouts, receipt);
    return result;
}

// One reward for each: a later version may know only some of them.
void RewardPayoutCollectionHelper::KeepForLaterVersion(const std::vector<RewardPayout>& payouts,
                                                       const std::string& receipt) const {
    // The count has to run as in GrantPayouts, over payable payouts as well, or the two would
    // disagree on names.
    for (int place = 0; const RewardPayout& payout : payouts) {
        ++place;
        if (!CanPay(payout))
            services.rewards->CreateReward(RewardType::eRewardTrackEvent, Reward{.items = {payout}},
                                           services.menu.player->ReachedLevel(),
                                           {.reason = fmt::format("{}/{}", receipt, place)});
    }
}

// A duration has no sense as a gift: the inbox gives whole items.
bool RewardPayoutCollectionHelper::CanPay(const RewardPayout& payout) const {
    // Avatars are not looked up in the catalogue; they need only the avatar service, which may be
    // filled in after this object is built.
    if (payout.name == ItemCurrencyId::Avatar) return bool(services.avatars);
    return isInCatalogue(payout.name) && !(payout.isGift && ItemCurrencyId::IsInfinite(payout.name));
}

std::vector<RewardPayout> RewardPayoutCollectionHelper::PayableOf(std::vector<RewardPayout> payouts) const {
    std::erase_if(payouts, [this](const RewardPayout& payout) { return !CanPay(payout); });
    return payouts;
}

std::vector<ItemQuantity>
RewardPayoutCollectionHelper::InventoryPartOf(const std::vector<RewardPayout>& payouts) const {
    // Payouts of the same item are merged, so coins of 50 and 30 become one entry of 80. The sums
    // are 64-bit because several int quantities together can exceed an int; they are capped below.
    std::map<std::string, std::int64_t> sums;
    for (const RewardPayout& payout : payouts)
        if (!payout.isGift && payout.quantity > 0 && payout.name != ItemCurrencyId::Avatar)
            sums[payout.name] += payout.quantity;
    std::vector<ItemQuantity> items;
    for (const auto& [item, sum] : sums) {
        int quantity = int(std::min<std::int64_t>(sum, std::numeric_limits<int>::max()));
        if (ItemCurrencyId::IsInfinite(item))
            quantity = UnlimitedResourcesHelper::QuantityToExtend(inventory, item, quantity);
        items.push_back({item, quantity});
    }
    return items;
}

// ---- Collecting ----

static bool IsOnePiece(const RewardPayout& payout) {
    return ItemCurrencyId::IsInfinite(payout.name) || payout.name == ItemCurrencyId::Avatar;
}

// Never more than there are units.
static int PiecesOfGroup(const RewardPayout& payout) {
    if (payout.isGift) return payout.quantity;
    if (payout.name == ItemCurrencyId::Coin)
        return std::min(CollectionManager::GetBlockCoinValueAndQuantity(payout.quantity).first, payout.quantity);
    // Pieces grow more slowly than units: up to 4 units there is one piece each, 16 give 16 / 2 =
    // 8, and 64 give 64 / 3, rounded to 21. The quantity must be positive, which keeps the result
    // at 1 or more; MakeRequest divides by it.
    const float units = float(payout.quantity);
    return int(std::nearbyint(units / std::max(std::log(units) / std::log(4.0f), 1.0f)));
}

// Must match what GrantPayouts leaves blocked: gifts and avatars do not enter the inventory grant,
// infinite items are released there at once, and quantities of zero or less are skipped.
static bool IsHeldBack(const RewardPayout& payout) {
    return !payout.isGift && !IsOnePiece(payout) && payout.quantity > 0;
}

Ref<SceneObject> RewardPayoutCollectionHelper::CounterOf(const std::string& item) {
    auto view = TopMenuController::GetTopMenu().FindView(item == ItemCurrencyId::InfiniteLives ? "Heart" : item);
    if (view) return view->VfxTargetObject();
    // In a level, the popup that sells something has one of its own.
    for (const Ref<CurrencyView>& own : Engine::Current().Root().GetAll<CurrencyView>())
        if (own->CurrencyType() == item) return own->VfxTargetObject();
    return nullptr;
}

void RewardPayoutCollectionHelper::CollectPayouts(const std::vector<RewardPayout>& payouts,
                                                  const std::vector<Vec2>& startPositions,
                                                  Ref<SceneObject> playButtonMarker, Callback onComplete) {
    Fly(FlightsOf(payouts, startPositions, playButtonMarker), std::move(onComplete));
}

std::vector<PayoutFlight> RewardPayoutCollectionHelper::FlightsOf(const std::vector<RewardPayout>& payouts,
                                                                  const std::vector<Vec2>& startPositions,
                                                                  Ref<SceneObject> playButtonMarker) {
    std::vector<PayoutFlight> flights;
    Vec2 start;
    for (const RewardPayout& payout : payouts) {
        // One flight is added per payout, so the size is also the payout's index. With two
        // positions and three payouts, the third starts where the second did.
        if (flights.size() < startPositions.size()) start = startPositions[flights.size()];
        Ref<SceneObject> counter = CounterOf(payout.name);
        flights.push_back({payout, {.point = start}, {.object = counter ? counter : playButtonMarker}});
    }
    return flights;
}

void RewardPayoutCollectionHelper::Fly(const std::vector<PayoutFlight>& flights, Callback onComplete) {
    // Starting at 1 keeps the count above zero while requests are still being made, because one
    // may end inside the loop, as it does below without a manager. With no flights, the last line
    // of this method runs `onComplete`.
    auto open = std::make_shared<int>(1);  // the requests that have not ended, and this call itself
    auto endOne = [open, onComplete] {
        if (--*open == 0 && onComplete) onComplete();
    };
    auto request = [&](const PayoutFlight& flight, int pieces, int amount) {
        ++*open;
        CollectionInfo info = MakeRequest(flight, pieces, IsHeldBack(flight.payout) ? amount : 0, endOne);
        if (Ref<CollectionManager> manager = CurrentScene().CollectionManager)
            manager->CollectItem(std::move(info), flight.isInstant);
        else
            info.OnEnded();
    };
    // The flight is a copy because `onStarted` is cleared after the first unit, so that several
    // separate units report one start. Three ungrouped units make three requests of amount 1,
    // while 100 coins make a single request of amount 100.
    for (PayoutFlight flight : flights) {
        const int quantity = flight.payout.quantity;
        if (IsOnePiece(flight.payout))
            request(flight, 1, 0);
        else if (flight.payout.name != ItemCurrencyId::Coin && !flight.isGrouped)
            for (int unit = 0; unit < quantity; ++unit, flight.onStarted = nullptr) request(flight, 1, 1);
        else if (quantity > 0)
            request(flight, PiecesOfGroup(flight.payout), quantity);
    }
    endOne();
}

// Each landing releases its share of the amount, and the end of the request whatever is left.
CollectionInfo RewardPayoutCollectionHelper::MakeRequest(const PayoutFlight& flight, int pieces, int amount,
                                                         Callback onEnded) {
    // `left` is shared by the copies of this lambda in both callbacks, so together they cannot
    // release more than the amount. `self` is tested because a flight may outlast this helper.
    auto release = [self = Ref(this), item = flight.payout.name, left = std::make_shared<int>(amount)](int wanted) {
        const int part = std::min(wanted, *left);
        *left -= part;
        if (self && part > 0) self->inventory.SubtractItemFromInventoryBlock(item, part);
    };
    // Rounded up, so the last landings may find less than a full share: 10 over 4 pieces gives
    // shares of 3, released as 3, 3, 3 and 1.
    const int share = amount / pieces + (amount % pieces > 0);
    return {.type = flight.payout.name,
            .start = flight.start.object,
            .end = flight.end.object,
            .startPos = flight.start.point,
            .endPos = flight.end.point,
            .vfxSpacing = flight.spacing,
            .vfxQuantity = pieces,
            .OnAnyComplete = [=] { release(share); },
            .OnStarted = flight.onStarted,
            .OnEnded =
                [=] {
                    // Comes before `onEnded`, which may run the caller's completion; by then
                    // nothing of this request is still held back.
                    release(amount);
                    onEnded();
                },
            .imagePath = flight.picture};
}

// For payouts that were granted and do not go to Fly; doing both would subtract the same amount
// twice.
void RewardPayoutCollectionHelper::ReleasePayouts(const std::vector<RewardPayout>& payouts) {
    for (const RewardPayout& payout : payouts)
        if (IsHeldBack(payout)) inventory.SubtractItemFromInventoryBlock(payout.name, payout.quantity);
}
