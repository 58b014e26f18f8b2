/*
 * Finds the gift that is due, pays it and records the claim in the save data. The rules stand in
 * the same order as settings.Gifts, and the place of the first rule that is met gives the gift. A
 * claim that is not refused sets claimedGiftId, which blocks further gifts in this run. The time
 * of the last home screen stays untouched while a gift is due, because the rules count from it.
 */
#include "WelcomeBackGiftController.h"

#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"

WelcomeBackGiftController::WelcomeBackGiftController(const Surroundings& surroundings) : game(surroundings) {
    UpdateSettings();
    game.remoteSettings.OnRemoteSettingsUpdated.Add(this, &WelcomeBackGiftController::UpdateSettings);
}

void WelcomeBackGiftController::UpdateSettings() {
    // Settings and rules must change together, since TryGetGift uses a place in one as an index
    // into the other.
    settings = game.remoteSettings.GetDataModelCopy<WelcomeBackGiftSettingsModel>();
    rules.clear();
    for (const WelcomeBackGiftModel& gift : settings.Gifts)
        rules.push_back(JsonValidationCriteriaFactory(game.facts).Create(gift.ValidationCriteria));
}

Task<> WelcomeBackGiftController::Init() {
    // A default DateTime means that no visit to the home screen is on record; the end of the last
    // session then stands in for it.
    if (GetLastTimeSeenMainMenu() == DateTime()) Data().LastSceneMainMenuDate = game.endOfLastSession();
    co_return;
}

WelcomeBackGiftsSaveData& WelcomeBackGiftController::Data() const {
    return *game.rewards.menu.player->Model<WelcomeBackGiftsSaveData>();
}

void WelcomeBackGiftController::Save() {
    game.rewards.menu.player->RequestWriteProgressSaveDataToExternal("WelcomebackGiftController",
                                                                     {.immediate = true, .forceOfflineSave = true});
}

void WelcomeBackGiftController::NoteMainMenuSeen() {
    if (TryGetGift()) return;  // it would no longer be due, and nobody has seen it yet
    Data().LastSceneMainMenuDate = game.facts.dateTimeNow();
    Save();
}

// ---- Which gift is due ----

bool WelcomeBackGiftController::QualifiesForGifts() const {
    return game.flags.WelcomeBackGiftEnabled() && game.facts.level() >= Settings().NotificationsMinLevel;
}

std::optional<WelcomeBackGiftModel> WelcomeBackGiftController::TryGetGift() {
    if (!game.flags.WelcomeBackGiftEnabled()) return {};
    // Asking for a gift also writes: the first call at which the player qualifies sets the unlock
    // date. This comes before the check of claimedGiftId, so a claim in this run does not prevent
    // it.
    if (QualifiesForGifts() && Data().UnlockDate == DateTime()) Data().UnlockDate = game.facts.dateTimeNow();
    if (!claimedGiftId.empty()) return {};
    auto due = std::ranges::find_if(rules, [](auto& rule) { return rule->IsMet(); });
    // If the rules give no, yes, yes, the distance is 1 and settings.Gifts[1] is due; the third
    // gift is not looked at.
    return due == rules.end() ? std::nullopt : std::optional(settings.Gifts[std::size_t(due - rules.begin())]);
}

// ---- Paying it ----

static bool IsPaidHere(const RewardPayout& payout) {  // currencies of other features are only shown
    return payout.name != "KitchenCash" && payout.name != "SideMapTickets";
}

bool WelcomeBackGiftController::ClaimGift(const WelcomeBackGiftModel& gift, const std::string& context) {
    std::vector<RewardPayout> items;
    std::ranges::copy_if(gift.Payouts, std::back_inserter(items), IsPaidHere);
    auto& history = Data().ClaimedGifts;
    // Counts this claim too: a gift on record with a Count of 2 gets 3, and its receipt ends in
    // ":3". The receipt stays the same when a claim is repeated before the history has changed,
    // and differs for the next claim.
    const int count = history.contains(gift.Id) ? history[gift.Id].Count + 1 : 1;
    const std::string receipt = fmt::format("welcome-back:{}:{}", gift.Id, count);
    const GrantResult result =
        game.rewards.payouts->GrantPayouts(items, RewardType::eAny, "Info[Inbox_ZorbelGift]", receipt);
    // A refusal leaves claimedGiftId and the history alone, so the gift stays due and can be tried
    // again.
    if (result == GrantResult::Refused) return false;
    claimedGiftId = gift.Id;
    WelcomeBackGiftClaimedSignal claimed = {.Identifier = gift.Id, .Context = context, .Payouts = {}};
    // Lists all payouts of the gift, also those that IsPaidHere has filtered out, and adds up
    // equal names: "Coin" 100 and "Coin" 50 become 150.
    for (const RewardPayout& payout : gift.Payouts) claimed.Payouts[payout.name] += payout.quantity;
    // A result that is neither Refused nor Granted is recorded as a claim like any other, but it
    // fires no signal and returns false, so the caller shows nothing.
    if (result == GrantResult::Granted) Fire(claimed);
    history[gift.Id] = {gift.Id, game.facts.dateTimeNow(), count};
    Data().DropOldestClaims();
    Save();
    return result == GrantResult::Granted;
}
