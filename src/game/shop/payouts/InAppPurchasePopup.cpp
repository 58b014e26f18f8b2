/*
 * Presents a purchase as a box that appears, opens and gives out its contents. Setup has to run
 * first, as it creates the box that the operations OpenHamper and CollectReward use. The held-back
 * reward goes to the box, which releases it when collected.
 */
#include "InAppPurchasePopup.h"

#include "game/framework/popups/PopupManager.h"

void InAppPurchasePopup::Setup(const ShopItem& item, const Reward& heldBack) {
    // A type beyond the last box gets the last one: with three boxes, type 5 gives index 2. There
    // must be at least one box.
    hamperIndex = std::min(std::size_t(item.GetHamperType()), rewardObjects.size() - 1);
    hamper = rewardObjects[hamperIndex].Create(*hamperRoot);
    hamper->SetupPaid(heldBack);
    hamper->PlayAppearAnimation();
}

// Nothing of it is the player's: the counters never go below what he owns.
void InAppPurchasePopup::InitWithSpoofData() {
    ShopItem item = {.payouts = {{"Coin", 15000}, {"InfiniteLives", 43200}, {"InGameBoostDamageCell", 6}},
                     .isGold = true};
    Reward reward;
    for (const auto& [currency, quantity] : item.payouts)
        reward.items.push_back({.name = currency, .quantity = quantity});
    Setup(item, reward);
}

void InAppPurchasePopup::OpenHamper() {
    hamper->RevealRewards();
    // The names are optional and may be fewer than the boxes; a box without one opens silently.
    if (hamperIndex < audioEventNames.size()) PlaySoundEffect(audioEventNames[hamperIndex]);
}

void InAppPurchasePopup::CollectReward() {
    // Escape leads here too, so taps and the back key are both ignored while the popup is moving
    // or closing.
    if (IsClosing() || !IsAtRest()) return;
    Ref<InAppPurchasePopup> self = this;
    hamper->CollectReward(/*isInBulk=*/true);
    // Collecting can bring about the end of this popup; after that no member may be touched.
    if (!self) return;
    manager->BlockUntilPause();  // below, a boost that he has bought may lie in the player's hand
    Close(false);
}

void InAppPurchasePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("rewardObjects", rewardObjects).Required();
    fields("audioEventNames", audioEventNames);
    fields("hamperRoot", hamperRoot).Required();
    fields.Operation("OpenHamper", &InAppPurchasePopup::OpenHamper).Required();
    fields.Operation("CollectReward", &InAppPurchasePopup::CollectReward).Required();
}
