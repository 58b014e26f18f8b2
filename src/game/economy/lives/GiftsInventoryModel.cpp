/*
 * Stores the inbox with its claims, and joins the inboxes of two saves. A claim records the id of
 * a gift and removes the gift from the list. After reading and after merging, RemoveClaimedGifts
 * applies the claims again, so that a claim outweighs a gift that is still listed.
 */
#include "GiftsInventoryModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

void GiftInventoryModel::Describe(Fields& fields) {
    DescribeConstant<1>(fields, "Version", *this);
    fields("GiftID", GiftID).NullWhenEmpty();
    fields("SenderID", senderID).NullWhenEmpty();
    fields("SenderName", senderName).NullWhenEmpty();
    fields("SenderImage", senderImage).NullWhenEmpty();
    fields("GiftedItemID", giftedItemID).NullWhenEmpty();
    fields("GiftedItemValue", giftedItemValue);
    fields("GiftedDate", giftedDate);
    fields("IsLocal", isLocal);
    fields("RewardType", rewardType);
    fields("IsNew", isNew);
}

int GiftsInventoryModel::GiftsInInboxFromOtherPlayers() const {
    return int(std::ranges::count(Models, false, &GiftInventoryModel::isLocal));
}

GiftInventoryModel& GiftsInventoryModel::GetOrCreate(const std::string& giftID) {
    auto found = std::ranges::find(Models, giftID, &GiftInventoryModel::GiftID);
    return found != Models.end() ? *found : Models.emplace_back(giftID);
}

// The id is taken by value because ClaimAllPendingGifts passes one that lies inside Models, and
// the last erase would overwrite or destroy it while still comparing.
void GiftsInventoryModel::MarkGiftClaimed(std::string giftID) {
    const std::int64_t now = TimeUtils::GetUtcNow();
    // An id that is already claimed keeps its first time, so claiming it again does not prolong
    // the memory of it.
    ClaimedGifts.try_emplace(giftID, now);
    std::erase_if(ClaimedGifts, [=](const auto& claim) { return claim.second <= now - 8 * TimeUtils::kDayInSeconds; });
    std::erase_if(Models, [&](const GiftInventoryModel& gift) { return gift.GiftID == giftID; });
}

void GiftsInventoryModel::ClaimAllPendingGifts() {
    while (!Models.empty()) MarkGiftClaimed(Models.front().GiftID);
}

void GiftsInventoryModel::RemoveClaimedGifts() {
    std::erase_if(Models, [&](const GiftInventoryModel& gift) { return ClaimedGifts.contains(gift.GiftID); });
}

void GiftsInventoryModel::Describe(Fields& fields) {
    fields("Models", Models);
    fields("ClaimedGifts", ClaimedGifts);
    fields("GiftsFulfilled", GiftsFulfilled);
}

MergeResult GiftsInventoryModel::Merge(const GiftsInventoryModel& other) {
    for (const auto& [giftID, time] : other.ClaimedGifts) ClaimedGifts[giftID] = time;
    for (GiftInventoryModel& gift : Models) {  // both have given it, perhaps with what each has drawn
        const auto same = std::ranges::find(other.Models, gift.GiftID, &GiftInventoryModel::GiftID);
        if (same == other.Models.end()) continue;
        // A gift seen on one side counts as seen. The flag is worked out first, because the next
        // line replaces the whole gift.
        const bool isNew = gift.isNew && same->isNew;
        gift = *same;
        gift.isNew = isNew;
    }
    AppendMissing(Models, other.Models, &GiftInventoryModel::GiftID);
    // This has to follow the append, which can bring back a gift that was claimed on this side.
    RemoveClaimedGifts();
    return MergeResult::WithMerge();
}

void GiftsInventoryModel::Reset() {
    Models.clear();
    ClaimedGifts.clear();
}
