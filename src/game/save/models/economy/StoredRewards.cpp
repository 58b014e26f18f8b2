/*
 * Extends the JSON of a reward, and of the ad reward nested in it, with the additional payout
 * members that a save holds.
 */
#include "StoredRewards.h"

void AddStoredPayoutMembers(Json& reward) {
    static constexpr std::pair<const char*, const char*> copies[] = {{"Name", "name"},
                                                                     {"Quantity", "quantity"},
                                                                     {"IsGift", "isGift"},
                                                                     {"AvatarId", "avatarId"},
                                                                     {"Sprite", "sprite"}};
    for (Json& payout : reward["items"]) {
        // This comes before the copying, so that an empty avatarId also gives a null AvatarId.
        for (const char* text : {"giftName", "avatarId"})
            if (payout[text] == "") payout[text] = nullptr;
        payout["sprite"] = nullptr;
        for (auto [copy, original] : copies) payout.emplace(copy, Json(payout[original]));
    }
    // The ad reward has items of its own; a null one ends the recursion.
    if (Json& adReward = reward["adReward"]; !adReward.is_null()) AddStoredPayoutMembers(adReward);
}
