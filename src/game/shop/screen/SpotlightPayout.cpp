/*
 * Fills one widget from a payout. Show sets the texts whether or not they are seen, and lets the
 * active flags choose between the amount and the duration ribbon, so the same widget can go from a
 * timed payout to a counted one.
 */
#include "SpotlightPayout.h"

#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/framework/widgets/RewardSpriteConfig.h"

// The map runs from high to low, so lower_bound finds the first threshold that is not above the
// coins: 5000 gives 4000 and "coins-3", while 1499 finds none and gets "coins-1".
static std::string HeapOf(int coins) {
    static const std::map<int, std::string, std::greater<>> heaps = {
        {15000, "coins-5"}, {8000, "coins-4"}, {4000, "coins-3"}, {1500, "coins-2"}};
    auto found = heaps.lower_bound(coins);
    return found == heaps.end() ? "coins-1" : found->second;
}

void SpotlightPayout::Show(const ShopItemPayout& payout) {
    const bool isTimed = ItemCurrencyId::IsInfinite(payout.currency);
    // std::max compares the names as text, which works while they differ only in one last digit:
    // with "coins-3" as the smallest, 2000 coins show "coins-3" instead of "coins-2".
    heap->picture = payout.currency == ItemCurrencyId::Coin
                        ? std::max(HeapOf(payout.quantity), smallestHeap)
                        : Project().RewardSpriteConfig->GetSpriteForItem(payout.currency);
    amount->Object().SetActive(!isTimed);
    amount->text = LocalisationUtils::GetLocalisedDouble(payout.quantity);
    durationRibbon->SetActive(isTimed);
    infinitySymbol->SetActive(isTimed && payout.currency != ItemCurrencyId::InfiniteLives);  // a heart says it all
    duration->text =
        LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(payout.quantity), TimeFormatType::SingleDigit);
}

void SpotlightPayout::Describe(Fields& fields) {
    fields("heap", heap).Required();
    fields("amount", amount).Required();
    fields("durationRibbon", durationRibbon).Required();
    fields("duration", duration).Required();
    fields("infinitySymbol", infinitySymbol).Required();
    fields("smallestHeap", smallestHeap);
}
