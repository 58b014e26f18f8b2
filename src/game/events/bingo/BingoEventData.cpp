/*
 * Turns the JSON document of a bingo event into rules that the game can rely on, and picks the
 * rules for a player. Read parses the document, throws DataError for rules that can't be played,
 * and drops single broken shop offers. GetAvailableSegmentation then chooses one segmentation and
 * notes its id in the save data, so later calls give the same one. The prize methods tell what a
 * prize pays out, and the Describe methods tie members to their keys in the document.
 */
#include "BingoEventData.h"

#include "BingoCard.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

void BingoEventSaveData::List(RecordMembers& members) {
    members.Grows("ClaimedPatterns", ClaimedPatterns);
    members.Grows("ReceivedReward", ReceivedReward);
    members.Grows("LevelSegmentation", LevelSegmentation);
    members.Grows("EventCompletedByPlayer", EventCompletedByPlayer);
    members.Grows("RewardUnlockedWasBackup", RewardUnlockedWasBackup);
    members.Grows("AlreadyShowedEventStartedPopup", AlreadyShowedEventStartedPopup);
    members.Grows("AlreadyShowedEventEndedPopup", AlreadyShowedEventEndedPopup);
    members.Grows("AlreadyShowedLastChance", AlreadyShowedLastChance);
    members.StaysHere("NextAvailableAd", NextAvailableAd);
    members.StaysHere("AvailableCurrencyInShop", AvailableCurrencyInShop);
    members.StaysHere("NextAvailableShopRestock", NextAvailableShopRestock);
    members.StaysHere("PurchasesMade", PurchasesMade);
    // The count is read at the time of this call, so it tells how far the card with this seed has
    // come.
    members.BelongTo(/*card=*/BingoBoardRngSeed, int(CollectedNumbers.size()));
    members.Grows("BingoBoardRngSeed", BingoBoardRngSeed);
    members.Grows("UseOldBoardGenerationMethod", UseOldBoardGenerationMethod);
    members.Grows("CachedSegmentID", CachedSegmentID);
    members.Grows("CollectedNumbers", CollectedNumbers);
    // The two lists that lose entries, this one and CompletedButUnclaimedPatterns, are each tied
    // by name to the list where their entries end up. Rename one of those lists and the string
    // here must follow.
    members.GrowsUntil("CollectedNumbers", "CallingNumbers", CallingNumbers);
    members.GrowsUntil("ClaimedPatterns", "CompletedButUnclaimedPatterns", CompletedButUnclaimedPatterns);
}

// ---- Prizes ----

bool BingoRewardInformation::RewardExclusiveAndUnlocked() const {
    // Without a kitchen controller the answer is false, so the prize counts as not yet owned.
    auto kitchen = KitchenCustomizationController::Find();
    return IsRewardExclusive && !KitchenItemId.empty() && kitchen && kitchen->HasOptionUnlocked(KitchenItemId);
}

// A kitchen item gives an empty list, whatever ItemID and Quantity say, so an empty result doesn't
// mean that there is no prize. Any other prize gives exactly one payout, marked as a gift only if
// it is hearts.
std::vector<RewardPayout> BingoRewardInformation::Payouts() const {
    if (!KitchenItemId.empty()) return {};
    return {{.name = ItemID, .quantity = Quantity, .isGift = ItemID == ItemCurrencyId::Heart}};
}

// ---- The document ----

void BingoRewardInformation::Describe(Fields& fields) {
    fields("ItemID", ItemID);
    fields("Quantity", Quantity);
    fields("IsRewardExclusive", IsRewardExclusive);
    fields("KitchenItemId", KitchenItemId);
}

void BingoConfiguration::Describe(Fields& fields) {
    fields("Pattern", Pattern);
    fields("Prize", Prize);
    fields("BackupPrize", BackupPrize);
}

void BingoShopItemData::Describe(Fields& fields) {
    fields("ItemId", ItemId);
    fields("Price", Price);
    fields("CurrencyAmount", CurrencyAmount);
}

void BingoSegmentation::Describe(Fields& fields) {
    fields("SegmentID", SegmentID);
    fields("Criteria", Criteria);
    fields("BingoCurrencyCoinOffers", BingoCurrencyCoinOffers);
    fields("BingoPlayCost", BingoPlayCost);
    fields("AmountToCall", AmountToCall);
    fields("BingoCurrencyEarnedPerLevel", BingoCurrencyEarnedPerLevel);
    fields("BingoCurrencyEarnedPerHardLevel", BingoCurrencyEarnedPerHardLevel);
    fields("BingoCurrencyEarnedPerSuperHardLevel", BingoCurrencyEarnedPerSuperHardLevel);
    fields("BingoCurrencyEarnedPerDud", BingoCurrencyEarnedPerDud);
    fields("BingoCurrencyEarnedPerAd", BingoCurrencyEarnedPerAd);
    fields("AdCooldownTime", AdCooldownTime);
    fields("DailyBingoCurrencyPurchaseLimit", DailyBingoCurrencyPurchaseLimit);
    fields("LastChanceBingoCurrencyPurchaseLimit", LastChanceBingoCurrencyPurchaseLimit);
    fields("LastChanceTimeWindow", LastChanceTimeWindow);
    fields("HighestBingoNumber", HighestBingoNumber);
    fields("CupcakeVisualsForDuds", CupcakeVisualsForDuds);
    fields("VisualArrangement", VisualArrangement);
    fields("Configuration", Configuration);
}

// The strings are keys of the document. GenerateJson also looks up "Segmentations" by hand, so
// that key has to be changed in both places.
void BingoEventData::Describe(Fields& fields) {
    fields("ID", ID);
    fields("Segmentations", Segmentations);
    fields("Criteria", Criteria);
}

// Throws at the first rule that is broken. The id is tested first because every later complaint
// begins with it.
static void CheckSegmentation(const BingoSegmentation& rules) {
    constexpr int highest = 999, mostPatterns = 4;  // what the screens have room for
    auto check = [&](bool isSound, const char* complaint) {
        if (!isSound) throw DataError(fmt::format("{}: {}", rules.SegmentID, complaint));
    };
    check(!rules.SegmentID.empty(), "a segmentation has no id");
    check(rules.HighestBingoNumber <= highest, "its highest number has more than three digits");
    // A price of 0 passes, so a batch may be free, but it has to call at least one number.
    check(rules.BingoPlayCost >= 0 && rules.AmountToCall > 0, "a batch calls no number, or has no price");
    check(!rules.Configuration.empty() && rules.Configuration.size() <= mostPatterns, "expected one to four patterns");
}

// A bad offer costs only itself, not the whole event. A price of 0 for 5 tickets stays; a price of
// 10 for 0 tickets goes. However many are dropped, a segmentation logs one warning.
static void LeaveOutBrokenOffers(BingoSegmentation& rules) {
    auto isBroken = [](const BingoShopItemData& offer) { return offer.Price < 0 || offer.CurrencyAmount < 1; };
    if (std::erase_if(rules.BingoCurrencyCoinOffers, isBroken) > 0)
        Log(LogLevel::Warn, rules.SegmentID + ": an offer of its shop sells nothing");
}

BingoEventData BingoEventData::Read(const Json& document) {
    BingoEventData data;
    EventContent::Read(document, data);
    if (data.Segmentations.empty()) throw DataError("it has no segmentations");
    // Taken by reference, as the offers are removed from the data that is returned. One unsound
    // segmentation rejects the whole document, even if the others are fine.
    for (BingoSegmentation& rules : data.Segmentations) {
        CheckSegmentation(rules);
        LeaveOutBrokenOffers(rules);
    }
    return data;
}

// Returns a pointer into Segmentations, valid only as long as this object lives and that list is
// unchanged. Null means that the event isn't for this player.
const BingoSegmentation* BingoEventData::GetAvailableSegmentation(BingoEventSaveData& saveData) const {
    auto found = std::ranges::find(Segmentations, saveData.CachedSegmentID, &BingoSegmentation::SegmentID);
    // A cached id wins without any look at the criteria, so a player who has since outgrown them
    // keeps his rules. If the document no longer has that id, the choice is made afresh below.
    if (found != Segmentations.end()) return &*found;
    if (!Criteria.IsValid(/*forceUpdateCache=*/true)) return nullptr;
    // The first match wins, so the order in the document matters where criteria overlap.
    found = std::ranges::find_if(Segmentations, [](const auto& rules) { return rules.Criteria.IsValid(true); });
    if (found == Segmentations.end()) return nullptr;
    // Written only on success: a player who fits nothing now is tested again at the next call.
    saveData.CachedSegmentID = found->SegmentID;
    return &*found;
}

std::string BingoEventData::GenerateJson() {
    // Members left out keep their defaults, such as the empty prizes. The sample would pass
    // CheckSegmentation: it has an id, 50 is within 999, a batch costs 20 and calls 1 number, and
    // there is one pattern.
    const BingoSegmentation rules = {.SegmentID = "Debug_Segment",
                                     .BingoPlayCost = 20,
                                     .AmountToCall = 1,
                                     .BingoCurrencyEarnedPerLevel = 2,
                                     .BingoCurrencyEarnedPerHardLevel = 4,
                                     .BingoCurrencyEarnedPerSuperHardLevel = 8,
                                     .BingoCurrencyEarnedPerDud = 1,
                                     .BingoCurrencyEarnedPerAd = 1,
                                     .AdCooldownTime = 60,
                                     .DailyBingoCurrencyPurchaseLimit = 100,
                                     .LastChanceTimeWindow = 64000,
                                     .HighestBingoNumber = 50,
                                     .Configuration = {{.Pattern = "XOX|OOO|XOX"}}};
    Json sample = ToJson(BingoEventData{.ID = "Generated", .Segmentations = {rules}});
    // These two keys have no member in the structs, so they are added to the finished JSON by
    // hand.
    sample["IsInitialised"] = false;
    sample["Segmentations"][0]["IsRemainingNumberCountVisible"] = true;
    return PrintJson(sample, /*indented=*/true);
}
