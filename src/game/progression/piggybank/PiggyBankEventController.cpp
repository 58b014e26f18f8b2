/*
 * Runs one piggy bank at a time: picks it from the settings, fills it with won levels, moves it up
 * a tier when it is bought and ends it when it is sold out or its time is over. The running bank
 * is a copy in current, while its tier, coins and popup flags live in the saved progress model,
 * tied to it by the cached id. Update finds or resumes a bank and announces it once it is for
 * sale. Purchases and closed popups then advance or end it, and each such change asks for a save.
 */
#include "PiggyBankEventController.h"

#include "PiggyBankHUD.h"
#include "PiggyBankMetaInfo.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/popups/PlayOnPopup.h"
#include "game/shop/purchases/IAPManager.h"

// ---- Which bank runs ----

void PiggyBankEventController::UpdateSettings() {
    settings = game.remoteSettings.GetDataModelCopy<PiggyBankSettingsModel>();
    for (const std::string& complaint : settings.Check()) Log(LogLevel::Warn, complaint);
    // Art is requested for each bank in the settings, not just the running one, since CanActivate
    // holds a bank back while its content is being downloaded.
    for (const PiggyBankData& bank : settings.PiggyBanks)
        artFolders.Request(bank.OtaContentFileName, bank.PiggyBankEventId);
}

// It may be another player's save, or a damaged one.
void PiggyBankEventController::UpdateProgressModel() {
    static constexpr int highestTier = 10'000;
    // The upper bound limits the factor by which CapacityIncrease multiplies, and the lower one
    // keeps a negative tier out.
    Progress().CurrentTier = std::clamp(GetCurrentTier(), 0, highestTier);
    Progress().CurrentCoinTotal = std::max(GetCurrentCoins(), 0);
    // The save names another bank, so the running copy no longer belongs to these coins. The next
    // Update looks for the right one.
    if (current && current->PiggyBankEventId != Progress().CachedPiggyBankId) current.reset();
}

void PiggyBankEventController::Update() {
    if (!current) TryFetchPiggyBankEvent();
    UpdatePiggySkin();
    const bool isForSale = HasActivePiggyBankEvent();  // the store may tell its price later
    // Raises only on the change from not for sale to for sale. The exchange comes first so that
    // the flag is brought up to date on each call, also when nothing is raised.
    if (!std::exchange(wasForSale, isForSale) && isForSale)
        OnPiggyBankEventStartCallback.RaiseGuarded("a listener to the piggy bank");
}

void PiggyBankEventController::TryFetchPiggyBankEvent() {
    // A saved bank takes precedence over a new one. When it is found, the call has already set
    // current.
    if (!neighbours.hasNetwork() || TryFetchCachedPiggyBankEvent()) return;
    // A bank is saved but these settings don't offer it in usable form. Start would overwrite its
    // tier and coins, so a new one has to wait for the served settings.
    if (!Progress().CachedPiggyBankId.empty() && !game.remoteSettings.HoldsServedBlocks()) return;
    // The first bank that qualifies wins, so the order in the settings is their priority.
    auto next = std::ranges::find_if(settings.PiggyBanks, [&](const PiggyBankData& bank) { return CanActivate(bank); });
    if (next != settings.PiggyBanks.end()) Start(*next);
}

// One that has begun goes on until it ends, whomever it is meant for by now.
bool PiggyBankEventController::TryFetchCachedPiggyBankEvent() {
    const PiggyBankDataModel& progress = Progress();
    auto known = std::ranges::find(settings.PiggyBanks, progress.CachedPiggyBankId, &PiggyBankData::PiggyBankEventId);
    if (progress.CachedPiggyBankId.empty() || known == settings.PiggyBanks.end() || !known->Fault().empty())
        return false;
    // A copy, so that replacing the settings later neither changes nor invalidates the running
    // bank.
    current = *known;
    // The later of the two ends counts: settings can lengthen a bank that has begun, but not cut
    // it short.
    current->EndTime = std::max(current->EndTime, progress.CachedPiggyBankEndTime);
    return true;
}

// A bank may begin if it is its time, it has no fault, at least one tier fits the player, it was
// not completed before and its content is not still on the way. The start second belongs to an
// event's time, the end second does not.
bool PiggyBankEventController::CanActivate(const PiggyBankData& bank) const {
    auto fits = [](const PiggyBankTierData& tier) {
        return tier.ValidationCriteria.IsValid(/*forceUpdateCache=*/true);
    };
    const std::int64_t now = TimeUtils::GetUtcNow();
    const bool isItsTime = bank.PiggyBankType == PiggyBankType::eAlwaysOn
                               ? bank.AlwaysOnValidationCriteria.IsValid(/*forceUpdateCache=*/true)
                               : bank.StartTime <= now && now < bank.EndTime;
    return isItsTime && bank.Fault().empty() && std::ranges::any_of(bank.PiggyBankTiers, fits)
           && !std::ranges::count(Progress().CompletedPiggyBanks, bank.PiggyBankEventId)
           && (bank.OtaContentFileName.empty() || !neighbours.downloads.IsUnderWay(bank.OtaContentFileName));
}

void PiggyBankEventController::Start(const PiggyBankData& bank) {
    // Has to come before EnterTier, which reads the starting coins from current.
    current = bank;
    PiggyBankDataModel& progress = Progress();
    progress.CachedPiggyBankId = bank.PiggyBankEventId;
    progress.CachedPiggyBankEndTime = bank.EndTime;
    progress.CanShowIntroPopup = progress.HasInitialisedTier = true;
    // If tiers 0 and 2 fit, the player begins at 2. If none does, which can happen when a tester
    // forces the bank, it stays 0.
    int tier = 0;  // the last one that fits
    for (int i = 0; i < std::ssize(bank.PiggyBankTiers); ++i)
        if (bank.PiggyBankTiers[std::size_t(i)].ValidationCriteria.IsValid(/*forceUpdateCache=*/true)) tier = i;
    EnterTier(tier);
}

void PiggyBankEventController::EnterTier(int tier) {
    PiggyBankDataModel& progress = Progress();
    // The tier is set first, because GetCurrentPiggyBankTier on the next line looks it up from the
    // progress.
    progress.CurrentTier = tier;
    progress.CurrentCoinTotal = GetCurrentPiggyBankTier()->StartingCoins;
    // Each tier begins its reminders anew, with no wait before the first.
    progress.TimeCanQueueNextFullPopup = progress.FullRemindersShownAtTier = 0;
    Save();
}

// The bank that was bought keeps its own until it is smashed.
void PiggyBankEventController::UpdatePiggySkin() {
    if (neighbours.purchases.Presentations().IsPresenting()) return;
    if (!current) return skin.TakeOff();
    const int top = int(current->PiggyBankTiers.size()) - 1;
    // The saved tier may lie beyond the list when the top one repeats, so the skin stays that of
    // the last tier.
    skin.Wear(*current, std::clamp(GetCurrentTier(), 0, top), artFolders.PathOf(current->OtaContentFileName));
}

void PiggyBankEventController::EndPiggyBankEvent() {
    PiggyBankDataModel& progress = Progress();
    // Taken out before Reset, which would wipe it. The list is what keeps CanActivate from
    // starting the same bank again.
    std::vector<std::string> completed = std::move(progress.CompletedPiggyBanks);
    completed.push_back(current->PiggyBankEventId);
    progress.Reset();
    progress.CompletedPiggyBanks = std::move(completed);
    current.reset();
    // Otherwise a bank found by the next Update would look like a continuation, and its start
    // would not be announced.
    wasForSale = false;
    Save();
    OnPiggyBankEventEndCallback.RaiseGuarded("a listener to the piggy bank");
}

// Not at once: a bank moves on in the same save that records its purchase.
void PiggyBankEventController::Save() {
    game.player.RequestWriteProgressSaveDataToExternal("Piggy Bank Event Controller", {.forceOfflineSave = true});
}

// ---- What it holds ----

const PiggyBankTierData* PiggyBankEventController::GetCurrentPiggyBankTier() const {
    if (!current) return nullptr;
    const int top = int(current->PiggyBankTiers.size()) - 1;
    // Points into current, so don't hold on to it across Start or EndPiggyBankEvent. Of three
    // tiers, a saved tier of 5 gives the last one, index 2.
    return &current->PiggyBankTiers[std::size_t(std::clamp(GetCurrentTier(), 0, top))];
}

// Beyond the last tier the top one repeats, and grows.
int PiggyBankEventController::CapacityIncrease() const {
    // With three tiers, tier 2 is the top one itself and gives 0 repeats. Tier 4 gives 2, and with
    // an increase of 500 the bank holds 1000 more. Callers must have made sure that a bank runs.
    const int repeats = GetCurrentTier() - int(current->PiggyBankTiers.size()) + 1;
    return std::max(repeats, 0) * current->CapacityIncreaseAtTopTier;
}

int PiggyBankEventController::GetMaxCapacity() const {
    const PiggyBankTierData* tier = GetCurrentPiggyBankTier();
    // Without a bank the answer is -1, which can't be mistaken for a real capacity.
    return tier ? tier->MaxCoins + CapacityIncrease() : -1;
}

int PiggyBankEventController::GetMinCoinsToPurchase() const {
    const PiggyBankTierData* tier = GetCurrentPiggyBankTier();
    // The minimum grows by the same amount as the capacity, so the distance between them stays the
    // same.
    return tier ? tier->MinCoinsToPurchase + CapacityIncrease() : -1;
}

bool PiggyBankEventController::HasActivePiggyBankEvent() const {
    const PiggyBankTierData* tier = GetCurrentPiggyBankTier();
    // A running bank counts as active only when the store has a price for it, so without one no
    // popup is due.
    return tier && neighbours.purchases.GetGameIapService().HasProductPrice(tier->PlatformPurchaseID());
}

std::optional<Duration> PiggyBankEventController::GetTimeRemainingInEvent() const {
    if (!current || IsCurrentEventAlwaysOn()) return {};
    // Negative once the end has passed. An empty result means that there is no bank or that it has
    // no end.
    return std::chrono::seconds(current->EndTime - TimeUtils::GetUtcNow());
}

// The default of one second makes a bank without an end, or no bank at all, count as not ending.
bool PiggyBankEventController::IsEnding() const { return GetTimeRemainingInEvent().value_or(1s) < 1s; }

// ---- What levels bring ----

void PiggyBankEventController::AddToLevelReport(LevelReport& report) const {
    report.Add("piggy_coins_added", GetLastAddedCoinAmount());
}

void PiggyBankEventController::LevelWon(GameProgressionMode mode) {
    const PiggyBankTierData* tier = GetCurrentPiggyBankTier();
    if (!tier || mode == GameProgressionMode::SideMap || game.isPlayingMiniGame()) return;
    earnedInPreviousLevel = tier->CoinsOnLevelWon;
    // Only what still fits is kept: with 980 of 1000 coins and 50 for a win, 20 go in while 50
    // count as earned. The lower bound covers a bank that already holds more than its capacity.
    // Fault has ruled out tiers that bring less than 1, so the bounds are in order.
    keptOfPreviousLevel = std::clamp(GetMaxCapacity() - GetCurrentCoins(), 0, earnedInPreviousLevel);
    Progress().CurrentCoinTotal += keptOfPreviousLevel;
    Save();
}

// Whoever has run out of moves is not told of coins that cost more than they are worth.
int PiggyBankEventController::CoinsAtStake() const {
    if (!HasActivePiggyBankEvent()) return 0;
    // Reckoned as in LevelWon, so a player is warned of just what a win would have added.
    const int coins = std::clamp(GetMaxCapacity() - GetCurrentCoins(), 0, GetCurrentPiggyBankTier()->CoinsOnLevelWon);
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    auto offer = popups ? popups->CurrentPopup().As<PlayOnPopup>() : Ref<PlayOnPopup>();
    // If playing on costs 900 and 50 coins are at stake, 0 is returned and the bank is not
    // mentioned.
    return offer && offer->GetPayOnEntry() && offer->GetPayOnEntry()->cost >= coins ? 0 : coins;
}

void PiggyBankEventController::GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (const int coins = CoinsAtStake(); coins > 0 && HasFlags(accepted, WinLossRewardIconFlag::PiggyBank))
        items.push_back(PiggyBankMetaInfo::ItemFor(coins, /*isFull=*/false, /*isWon=*/false));
}

void PiggyBankEventController::GetItemsToWin(WinLoseItems& items, const AcceptedIcons& accepted) const {
    const int coins = IsActive() ? GetLastAddedCoinAmount() : 0;  // none for a win that has just begun the first bank
    if (coins > 0 && HasFlags(accepted, WinLossRewardIconFlag::PiggyBank))
        items.push_back(PiggyBankMetaInfo::ItemFor(coins, IsPiggyBankFull(), /*isWon=*/true));
}

// ---- Buying it ----

std::optional<ShopItem> PiggyBankEventController::GetPiggyBankAsShopItem() const {
    const PiggyBankTierData* tier = GetCurrentPiggyBankTier();
    if (!tier) return {};
    return ShopItem{.productID = tier->productID,
                    .purchaseID_IOS = tier->purchaseID_IOS,
                    .purchaseID_GP = tier->purchaseID_GP,
                    .purchaseID_AMZ = tier->purchaseID_AMZ,
                    .packType = ShopItem::bundlePackKey,
                    .payouts = {{ItemCurrencyId::Coin, GetCurrentCoins()}},
                    .specialType = SpecialShopItemType::ePiggy};
}

// A purchase may also arrive during the start-up, before any bank was chosen.
void PiggyBankEventController::OnItemRedeemed(const ShopItem& item) {
    if (item.specialType != SpecialShopItemType::ePiggy) return;
    // Goes directly to the saved bank, past the network check in TryFetchPiggyBankEvent, so that
    // the purchase still finds its tier.
    if (!current) TryFetchCachedPiggyBankEvent();
    const PiggyBankTierData* tier = GetCurrentPiggyBankTier();
    // Has to be noted before the tier advances, which sets the coins back to the starting amount.
    wasSoldFull = IsPiggyBankFull();
    if (tier && tier->productID == item.productID) AdvanceToNextTier();
}

void PiggyBankEventController::AdvanceToNextTier() {
    // With three tiers, buying at tier 2 gives next 3 and counts as the first purchase of the top
    // one. Purchases of lower tiers come out at 0 or less and can't end the bank.
    const int next = GetCurrentTier() + 1, timesTopWasBought = next - int(current->PiggyBankTiers.size()) + 1;
    const bool isSoldOut =
        !current->LoopTopTier && timesTopWasBought >= std::max(current->PiggyBankTiers.back().MaxPurchases, 1);
    if (isSoldOut || IsEnding()) return EndPiggyBankEvent();
    Progress().CanShowUpgradePopup = true;
    EnterTier(next);
    // Raised here because the bank may be for sale before and after, and Update would then see no
    // change to announce.
    OnPiggyBankEventStartCallback.RaiseGuarded("a listener to the piggy bank");
}

// ---- Its popup ----

std::optional<PiggyBankPopupMode> PiggyBankEventController::DuePopup() const {
    // The order of the checks is the priority, with one popup at a time. The intro and upgrade
    // flags stay set until OnPopupShown clears them, so a popup that was not shown remains due.
    if (!HasActivePiggyBankEvent()) return {};
    const PiggyBankDataModel& progress = Progress();
    if (progress.CanShowIntroPopup) return PiggyBankPopupMode::eIntro;
    if (progress.CanShowUpgradePopup) return PiggyBankPopupMode::eUpgrade;
    // The list of cooldowns also sets how many reminders a tier gets, so an empty list means none.
    if (IsPiggyBankFull() && progress.FullRemindersShownAtTier < std::ssize(current->FullReminderCooldowns)
        && TimeUtils::GetUtcNow() >= progress.TimeCanQueueNextFullPopup)
        return PiggyBankPopupMode::eFull;
    return IsEnding() ? std::optional(PiggyBankPopupMode::eLastChance) : std::nullopt;
}

void PiggyBankEventController::OnHomeIdle() {
    using enum PiggyBankPopupMode;
    static const std::map<PiggyBankPopupMode, const char*> contexts = {
        {eIntro, "Intro"}, {eUpgrade, "Upgrade"}, {eFull, "Full Reminder"}, {eLastChance, "Last Chance"}};
    // The table covers every mode that DuePopup can return, which at() relies on. A new mode needs
    // an entry there.
    if (auto due = DuePopup()) PiggyBankHUD::ShowPiggyBankPopup(*this, *due, contexts.at(*due));
}

void PiggyBankEventController::OnPopupShown(PiggyBankPopupMode mode) {
    if (!current) return;
    PiggyBankDataModel& progress = Progress();
    const std::vector<int>& cooldowns = current->FullReminderCooldowns;
    if (mode == PiggyBankPopupMode::eIntro) progress.CanShowIntroPopup = false;
    if (mode == PiggyBankPopupMode::eUpgrade) progress.CanShowUpgradePopup = false;
    // Remembered so that closing the popup ends this bank and not one that has taken its place.
    if (mode == PiggyBankPopupMode::eLastChance) shownLastChance = current->PiggyBankEventId;
    if (mode == PiggyBankPopupMode::eFull && progress.FullRemindersShownAtTier < std::ssize(cooldowns))
        progress.TimeCanQueueNextFullPopup =
            TimeUtils::GetUtcNow() + cooldowns[std::size_t(progress.FullRemindersShownAtTier++)];
    Save();
}

// Bought meanwhile, that bank has ended, and another may run.
void PiggyBankEventController::OnLastChancePopupClosed() {
    if (current && IsEnding() && current->PiggyBankEventId == shownLastChance) EndPiggyBankEvent();
}

// ---- For testers ----

void PiggyBankEventController::AddDebugCoins(int coins) {
    if (!current) return;
    Progress().CurrentCoinTotal =
        int(std::clamp<std::int64_t>(std::int64_t(GetCurrentCoins()) + coins, 0, GetMaxCapacity()));
    Save();
}

void PiggyBankEventController::DebugUpdatePiggyBankTier(int steps) {
    if (!current) return;
    // A looping bank may go beyond its last tier, any other stops there.
    const int top = current->LoopTopTier ? std::numeric_limits<int>::max() : int(current->PiggyBankTiers.size()) - 1;
    EnterTier(std::clamp(GetCurrentTier() + steps, 0, top));
    Update();
    OnPiggyBankEventStartCallback.Raise();
}

void PiggyBankEventController::DebugForcePiggyBankActive(const std::string& id) {
    auto bank = std::ranges::find(settings.PiggyBanks, id, &PiggyBankData::PiggyBankEventId);
    const bool isRunning = current && current->PiggyBankEventId == id;
    // Nothing happens for the bank that already runs, an unknown id or a bank with a fault.
    // Earlier completion and the tiers' criteria are not asked, so a finished bank can be run
    // again.
    if (isRunning || bank == settings.PiggyBanks.end() || !bank->Fault().empty()) return;
    // The bank that gives way is marked as completed, so it won't start again by itself.
    if (current) EndPiggyBankEvent();
    static constexpr int halfAnHour = 1800;
    // Written into the controller's own settings, so the times last until UpdateSettings fetches
    // them anew. Start also saves the end, so a bank resumed after that still keeps its half hour.
    bank->StartTime = TimeUtils::GetUtcNow();
    bank->EndTime = bank->StartTime + halfAnHour;
    Start(*bank);
    Update();
}
