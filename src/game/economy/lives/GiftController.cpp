/*
 * Fills and empties the inbox in the player's save. Gifts of the game and gifts from the server
 * both end up in Add, under ids that IsKnown has found free. OpenGift pays a gift first, then
 * marks its id as claimed, saves and tells the listeners. RedeemGifts runs one shared loop that
 * fetches from the server, stores what is new and only then accepts the entries.
 */
#include "GiftController.h"

#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/IPlayerLivesController.h"

static std::vector<std::string> IdsOfGifts(const std::vector<GiftInventoryModel>& gifts) {
    std::vector<std::string> ids;
    for (const GiftInventoryModel& gift : gifts) ids.push_back(gift.GiftID);
    return ids;
}

GiftController::GiftController(Player& player, IPlayerLivesController& lives) : player(player), lives(lives) {
    player.Models.OnNewDataModelsSet.Add(this, &GiftController::OnDataModelsUpdated);
}

// Looked up at each use and not kept, because the player can be given new data models, which
// OnNewDataModelsSet announces.
GiftsInventoryModel& GiftController::Model() const { return *player.Model<GiftsInventoryModel>(); }

void GiftController::OnDataModelsUpdated() {
    Model().GiftsFulfilled.clear();
    AnnounceChange();  // a merge brings the gifts and the claims of other devices
}

void GiftController::AnnounceChange() { OnGiftsUpdatedEvent.RaiseGuarded("a listener to the inbox"); }

void GiftController::Save() { player.RequestWriteProgressSaveDataToExternal("Inbox", {.immediate = true}); }

std::vector<GiftInventoryModel> GiftController::GetGifts() const { return Model().Models; }

int GiftController::GiftCount() const { return Model().GiftsInInbox(); }

std::optional<GiftInventoryModel> GiftController::GetFirstGiftedLife() const {
    auto found = std::ranges::find(Model().Models, "Heart", &GiftInventoryModel::giftedItemID);
    return found == Model().Models.end() ? std::nullopt : std::optional(*found);
}

Ref<AbstractPopupController> GiftController::CreateLivesInboxPopup() {
    return createLivesInboxPopup ? createLivesInboxPopup() : nullptr;
}

// ---- Giving ----

// The id of a claimed gift is taken as well: the next merge would remove the new gift, and its receipt is paid.
bool GiftController::IsKnown(const std::string& giftID) const {
    const GiftsInventoryModel& inbox = Model();
    return inbox.ClaimedGifts.contains(giftID)
           || std::ranges::count(inbox.Models, giftID, &GiftInventoryModel::GiftID) > 0;
}

void GiftController::Add(const std::vector<GiftInventoryModel>& gifts) {
    std::ranges::copy(gifts, std::back_inserter(Model().Models));
    // Giving a named gift again can end here with an empty list: no signal is fired then, but the
    // listeners to the inbox are still told.
    if (!gifts.empty()) Fire(GiveGiftsWithUniqueIdsSignal{IdsOfGifts(gifts)});
    AnnounceChange();
}

void GiftController::GiveGiftsWithUniqueId(std::vector<GiftInventoryModel> gifts) {
    // The gifts of this batch enter the model only in Add, so IsKnown cannot see them yet. This
    // count keeps two gifts with the same stem apart.
    std::map<std::string, int> numbers;
    for (GiftInventoryModel& gift : gifts) {
        const std::string stem = gift.GiftID;
        // Numbers start at 1 and skip ids that are taken: with "L_1" in the inbox, two gifts with
        // the stem "L" become "L_2" and "L_3".
        do gift.GiftID = fmt::format("{}_{}", stem, ++numbers[stem]);
        while (IsKnown(gift.GiftID));
    }
    Add(gifts);
}

void GiftController::GiveGiftsWithUniqueId(const std::string& senderKey, const RewardPayout& payout,
                                           RewardType rewardType, const std::string& name) {
    const DateTime now = TimeUtils::GetDateTimeUtcNow();
    // The sender name stays empty. Together with isLocal, that tells InboxItem::ShowSender that
    // senderID holds a text key.
    GiftInventoryModel gift = {.GiftID = fmt::format("{}{}{}", now.ToText(), payout.name, payout.quantity),
                               .senderID = senderKey,
                               .giftedItemID = payout.name,
                               .giftedItemValue = 1,
                               .giftedDate = now,
                               .isLocal = true,
                               .rewardType = rewardType,
                               .isNew = true};
    // Without a name, each unit is a copy with the same id, and the other overload numbers them. A
    // negative quantity gives no gift.
    if (name.empty()) return GiveGiftsWithUniqueId(std::vector(std::max(payout.quantity, 0), gift));
    std::vector<GiftInventoryModel> missing;
    // Here the number belongs to the unit and is not moved on when taken: for a quantity of 3 with
    // "x_1" known, only "x_2" and "x_3" are added.
    for (int number = 1; number <= payout.quantity; ++number) {
        gift.GiftID = fmt::format("{}_{}", name, number);
        if (!IsKnown(gift.GiftID)) missing.push_back(gift);
    }
    Add(missing);
}

// ---- Opening ----

OpenGiftResult GiftController::OpenGift(const std::string& giftID, bool addToCurrencyBlock) {
    auto found = std::ranges::find(Model().Models, giftID, &GiftInventoryModel::GiftID);
    if (found == Model().Models.end()) return OpenGiftResult::Claimed;
    const GiftInventoryModel gift = *found;

    // This starting value serves a gift without an item or with a value below 1: it skips the
    // payment, leaves the inbox and is reported as Claimed.
    GrantResult grant = GrantResult::AlreadyPaid;
    if (!gift.giftedItemID.empty() && gift.giftedItemValue > 0) {
        if (const PlayerLivesMode state = lives.GetLivesState(); gift.giftedItemID == "Heart" && IsFull(state))
            return state == PlayerLivesMode::Infinite ? OpenGiftResult::LivesAreInfinite : OpenGiftResult::LivesAreFull;
        // The receipt is made from the gift's id, which ties the payment to this one gift. If it
        // was paid before, the grant answers AlreadyPaid, and the gift is only marked and removed.
        grant = player.Inventory.Grant({{gift.giftedItemID, gift.giftedItemValue}}, "gift:" + gift.GiftID,
                                       addToCurrencyBlock && !ItemCurrencyId::IsInfinite(gift.giftedItemID));
        // Returning before the mark leaves the gift in the inbox, where it can be opened again.
        if (grant == GrantResult::Refused) return OpenGiftResult::Refused;
    }
    Model().MarkGiftClaimed(gift.GiftID);
    Save();
    AnnounceChange();
    return grant == GrantResult::Granted ? OpenGiftResult::Paid : OpenGiftResult::Claimed;
}

void GiftController::MarkGiftsSeen() {
    // Changes the model only: no save is requested and no listener is told, so the flags are
    // stored with a later save.
    for (GiftInventoryModel& gift : Model().Models) gift.isNew = false;
}

void GiftController::ClaimAllGifts() {
    Model().ClaimAllPendingGifts();
    Save();
    AnnounceChange();
}

// ---- Gifts from other players ----

static bool IsReadableEntry(const InboxEntry& entry) {
    // Redeem and MakeGift read both keys as integers without a further test, so an entry that
    // fails here must not reach them.
    auto hasNumber = [&](const char* key) {
        return entry.Payload.contains(key) && entry.Payload[key].is_number_integer();
    };
    if (hasNumber("rewardType") && hasNumber("giftID")) return true;
    Log(LogLevel::Warn, "A gift on the server lacks its reward type or its id, and is left there");
    return false;
}

Task<> GiftController::RedeemGifts() {
    isRedemptionRequested = true;
    // All callers share this one task. Several calls during a fetch set the same flag, and so lead
    // to a single further round.
    if (redemption.IsEnded()) redemption = RedeemWhileRequested();
    return redemption;
}

Task<> GiftController::RedeemWhileRequested() {
    // The flag is cleared before the fetch begins, so a request that arrives during the wait is
    // still seen by the next check.
    while (std::exchange(isRedemptionRequested, false) && giftService) {
        std::vector<InboxEntry> entries = co_await giftService->GetInbox();
        std::erase_if(entries, std::not_fn(IsReadableEntry));
        // The service is tested again because it may have gone during the wait.
        if (!entries.empty() && giftService) co_await Redeem(std::move(entries));
    }
}

// A gift is kept before the server gives it up, so that none is lost on the way.  One that is offered again is known.
Task<> GiftController::Redeem(std::vector<InboxEntry> entries) {
    std::vector<GiftInventoryModel> offered;
    GetInboxSignal fetched;
    for (const InboxEntry& entry : entries) {
        offered.push_back(MakeGift(entry));
        fetched.AddLife(entry.Payload["giftID"].get<int>(), offered.back().senderID);
    }
    Fire(fetched);
    Fire(BuildRedeemGiftSignal{IdsOfGifts(offered)});
    // Each gift is in the model before the next one is checked, so an entry that occurs twice in
    // the list is taken once.
    for (const GiftInventoryModel& gift : offered)
        if (!HasReceived(gift)) GiveGiftsWithUniqueId({gift});
    Save();
    // All readable entries are accepted, including those stored by an earlier run, so that the
    // server can give these up too.
    if (const std::vector<bool> flags = co_await giftService->AcceptGifts(std::move(entries)); !flags.empty())
        Fire(AcceptRedeemGiftsSignal{flags});
}

// The sender's game sends a gift again when it does not know whether the first one has arrived.
bool GiftController::HasReceived(const GiftInventoryModel& gift) const {
    // The inbox holds the server's id with a number added: "7ab" is stored as "7ab_1". The
    // underscore in the prefix keeps "7ab" from matching "7abc_1".
    auto isSame = [&](const std::string& id) { return id.starts_with(gift.GiftID + "_"); };
    return std::ranges::any_of(Model().Models, isSame, &GiftInventoryModel::GiftID)
           || std::ranges::any_of(std::views::keys(Model().ClaimedGifts), isSame);
}

// A reward type other than eExtraLives leaves the item id empty, and OpenGift then removes the
// gift without paying anything.
GiftInventoryModel GiftController::MakeGift(const InboxEntry& entry) const {
    const ServerPlayerProfile sender = SenderOf(entry);
    return {.GiftID = fmt::format("{}{}", entry.Payload["giftID"].get<std::int64_t>(), sender.gmId),
            .senderID = sender.gmId,
            .senderName = sender.displayName,
            .senderImage = sender.icon,
            .giftedItemID = entry.Payload["rewardType"] == int(RewardType::eExtraLives) ? "Heart" : "",
            .giftedItemValue = 1,
            .giftedDate = TimeUtils::GetDateTimeUtcNow(),
            .rewardType = RewardType::eExtraLives,
            .isNew = true};
}

ServerPlayerProfile GiftController::SenderOf(const InboxEntry& entry) const {
    // A null profile and an unreadable one both lead to the profile at the end, which is built
    // from the entry itself. Either way the sender's id comes from the entry.
    try {
        if (const Json json = ParseJson(entry.customProfileData); !json.is_null()) {
            ServerPlayerProfile profile;
            FromJson(json, profile);
            profile.gmId = entry.senderPlayerId;  // whoever he says he is
            return profile;
        }
        Log(LogLevel::Error, "Error RedeemGifts exception Deserialised profile data is null");
    } catch (const DataError&) {
        // The error's own text may quote what the other player wrote.
        Log(LogLevel::Error, "Error RedeemGifts exception The sender's profile cannot be read");
    }
    ServerPlayerProfile standIn;
    standIn.gmId = entry.senderPlayerId;
    standIn.displayName = entry.senderName;
    if (senders) standIn.icon = senders->RandomAvatarId();
    return standIn;
}
