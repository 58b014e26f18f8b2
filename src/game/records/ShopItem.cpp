/*
 * Picks a product's store id and decides how it is presented, credited and offered. The reward
 * type follows from the hamper type, so both change together.
 */
#include "ShopItem.h"

#include "packages/BuildManager/Build.h"

const std::string& ForThisStore(const std::string& apple, const std::string& googlePlay, const std::string& amazon) {
    StoreVendor vendor = Build::Data().StoreVendor;
    // Returns one of the arguments by reference, so the strings passed in must outlive the result.
    // Any other vendor gets the first id.
    return vendor == StoreVendor::GooglePlay ? googlePlay : vendor == StoreVendor::Amazon ? amazon : apple;
}

IapHamperType ShopItem::GetHamperType() const {
    // The order decides: a starter bundle beats a special type, and isGold matters only from two
    // payouts on.
    if (isStarterBundle) return IapHamperType::StarterBundle;
    if (specialType != SpecialShopItemType::eNone) return IapHamperType::Gold;
    if (payouts.size() < 2) return IapHamperType::Blue;
    return isGold ? IapHamperType::Gold : IapHamperType::Purple;
}

RewardType ShopItem::GetRewardType() const {
    switch (GetHamperType()) {
    case IapHamperType::Blue: return RewardType::eBoughtInShop_Blue;
    case IapHamperType::Purple: return RewardType::eBoughtInShop;
    case IapHamperType::Gold: return RewardType::eBoughtInShop_Gold;
    case IapHamperType::StarterBundle: return RewardType::eBoughtInShop_StarterBundle;
    }
    std::unreachable();
}

bool ShopItem::IsEligible(int level, const std::function<int(const std::string&)>& timesPurchased) const {
    if (level < minLevel || (maxLevel >= 1 && level > maxLevel)) return false;
    if (purchaseLimit > 0 && timesPurchased(productID) >= purchaseLimit) return false;
    // The counts serve as truth values: one purchase is enough, and empty lists pass.
    return std::ranges::all_of(hasPurchasedIaps, timesPurchased)
           && std::ranges::none_of(hasNotPurchasedIaps, timesPurchased);
}
