/*
 * Runs a shop in which tokens won in levels buy the items of one pack, and a bought-up pack earns
 * a final hamper. The server's payload gives the packs; the record behind Saved() holds the
 * balance, the purchases, the level that picks the pack and the popups already seen. States,
 * medallion and popups are worked out from that record, and OpenShop chooses which popup a press
 * leads to. Purchases run through Pay and are noted under the item's id. CollectedCurrency counts
 * tokens that are already in the balance, so that they can be doubled later.
 */
#include "CollectShopEvent.h"

#include "CollectShopPopups.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/levels/ObjectiveTrackers.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/match/LevelAccountData.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"

// The hamper is claimed under this name in PresentFinalReward and looked up under it in
// TakeUpClaims, so both must use the same one.
static constexpr auto finalPrize = "hamper";

EventKeys CollectShopEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"CollectEventLabelRel", Text},
        {"EventEndsInLabelRel", Text},
        {"EventEndedLabelRel", Text},
        {"EndedLabelRel", Text},
        {"EndedDescriptionLabelRel", Text},
        {"CompletedLabelRel", Text},
        {"CompletedDescriptionLabelRel", Text},
        {"ShopDescriptionLabelRel", Text},
        {"EventIntroDescriptionLabelRel", Text},
        {"YouHaveCollectedLabelRel", Text},
        {"CollectShopDoubleCurrencyHeadingRel", Text},
        {"CollectShopWatchAdToDoubleRel", Text},
        {"NotEnoughStickersTitleLabelRel", Text},
        {"NotEnoughStickersDescriptionLabelRel", Text},
        {"MedallionImageRel", Picture},
        {"InGameCollectibleCurrencyImageRel", Picture},
        {"InGameCollectibleCurrencyCollectedImageRel", Picture},
        {"DoubleCurrencyHeraldImageRel", Picture},
        {"EventStartHeraldImageRel", Picture},
        {"EventVictoryHeraldImageRel", Picture},
        {"EventEndedHeraldImageRel", Picture},
        {"NotEnoughTokensHeraldImageRel", Picture},
        {"ShopHeraldImageRel", Picture},
        {"CurrencyIconImageRel", Picture},
        {"ButtonRoundImageRel", Picture},
        {"ShopTitleBannerImageRel", Picture},
        {"ShopAwningImageRel", Picture},
        {"RewardBackgroundImageRel", Picture},
        {"optionalSeasonalAssetsZipRel", Folder},
    };
    return keys;
}

void CollectShopEvent::OnDataUpdated() {
    if (!CustomPayload().is_object()) throw DataError("it has no shop");
    // Read into a local first: if reading throws, the shop that was there before stays whole.
    CollectShopData given;
    EventContent::Read(CustomPayload(), given);
    // Items that cannot be paid out are dropped before anything counts them. If they stayed, the
    // pack could not be bought up and its hamper would be out of reach. A pack may end up empty
    // this way.
    for (ShopItemPack& pack : given.ShopItemPacks)
        std::erase_if(pack.PackItems,
                      [this](const auto& item) { return !game.payouts->CanPayAnyOf({item.ToRewardPayout()}); });
    data = std::move(given);
}

// The record of a player who has not met this event yet.
CollectShopEventSaveData& CollectShopEvent::Saved() const {
    // While a sample is shown, reads and writes go to the made-up record, and the player's own
    // stays as it was.
    if (madeUpFor) return *madeUp;
    auto& saved = GetSavedDataOfType<CollectShopEventSaveData>();
    // The first access starts the record, even from a const method. Setting the level also removes
    // the NotBegun mark, so later calls do not hand out the initial tokens again.
    if (saved.LevelSegmentation == CollectShopEventSaveData::NotBegun)
        ChangeOnce("start", [&] {
            saved.LevelSegmentation = game.player->ReachedLevel();
            saved.CurrencyBalance = data.InitialCurrencyAmount;
        });
    return saved;
}

void CollectShopEvent::Save(const char* reason) const {
    game.player->RequestWriteProgressSaveDataToExternal(reason, {.immediate = true, .forceOfflineSave = true});
}

// ---- Its life ----

std::vector<FSMState> CollectShopEvent::States() {
    using enum EventStateCategory;
    using Self = CollectShopEvent;
    // Shared by the three states that can still be left. An event that is met only after its end
    // goes from PreAnnouncement straight to Complete, and Complete can return to Active.
    // Terminated has no way out.
    const FSMTransition terminate = {EventStates::Terminated, When(&Self::IsFarewellSeen)};
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {terminate, {EventStates::Complete, When(&Self::IsEventEnded)}, {EventStates::Active, When(&Self::CanStart)}}},
        {EventStates::Active, Active, {terminate, {EventStates::Complete, When(&Self::IsEndedOrCompleted)}}},
        {EventStates::Complete, Ending, {terminate, {EventStates::Active, When(&Self::IsOpenAgain)}}},
        {EventStates::Terminated,
         Terminated,
         {},
         [this] { Saved().AlreadyShowedEventEndedPopup = true; }},  // also for whoever reaches its level only later
    };
}

bool CollectShopEvent::CanStart() const { return IsEventStarted() && !IsLoginUnderWay(); }

bool CollectShopEvent::IsFarewellSeen() const {
    // An earned hamper holds the event back until it has been claimed, and an open popup is not
    // cut short. A player to whom the event is not visible needs no farewell.
    return IsEventEnded() && !IsShowingPopup() && !HasEarnedHamper()
           && (Saved().AlreadyShowedEventEndedPopup || !IsVisible());
}

std::vector<MedallionFace> CollectShopEvent::Medallion() {
    MedallionFace face = {.state = EventStates::Active,
                          .picture = "MedallionImageRel",
                          .background = "ButtonRoundImageRel",
                          .progress = [this] { return GetNormalisedProgress(); },
                          .badge =
                              [this] {
                                  // At zero the text is empty, so no 0 is shown on the medallion.
                                  const int count = NumberOfItemsPlayerCanPurchase();
                                  return count > 0 ? std::to_string(count) : "";
                              },
                          .takeNews = [this] { return HasNews(Saved().AlreadyShowedEventStartedPopup); },
                          .open = [this](auto& context) { OpenShop(context); },
                          .tapContext = "CollectEvent_MainMenuButton"};
    std::vector<MedallionFace> faces = {face};
    // The second face is the first one with changes. Its press still goes to OpenShop, which then
    // decides between the hamper and the farewell; only the badge goes and the news follows the
    // other popup.
    face.state = EventStates::Complete;
    face.badge = {};
    face.takeNews = [this] { return HasNews(Saved().AlreadyShowedEventEndedPopup); };
    faces.push_back(face);
    return faces;
}

// ---- The shop ----

static const ShopItemPack* PackFor(int level, const std::vector<ShopItemPack>& packs) {
    // Picks the pack with the highest starting level that is not above the given one, in whatever
    // order the packs come. With packs from 1, 20 and 50, level 35 gets the one from 20. Of two
    // packs with the same level the later wins, and the result is null if all start higher.
    const ShopItemPack* best = nullptr;
    for (const ShopItemPack& pack : packs)
        if (pack.PackLevelSegmentation <= level && (!best || pack.PackLevelSegmentation >= best->PackLevelSegmentation))
            best = &pack;
    return best;
}

// It stays the same for the whole event, also when the player rises.
const ShopItemPack& CollectShopEvent::GetShopItemPack() const {
    // Returned when no pack fits, so callers can count its items without a test for null; static,
    // because a reference to it leaves the method. Otherwise the reference points into data and
    // holds only until OnDataUpdated replaces that.
    static const ShopItemPack none;
    if (const ShopItemPack* pack = PackFor(Saved().LevelSegmentation, data.ShopItemPacks)) return *pack;
    // The saved level may fit no pack, so the present level is tried, and kept only if it finds
    // one. With a saved level of 5 and a single pack from 10, nothing is for sale until the player
    // reaches 10; that level is then saved and the choice is settled.
    const int level = game.player->ReachedLevel();
    const ShopItemPack* pack = PackFor(level, data.ShopItemPacks);
    if (pack) Saved().LevelSegmentation = level;
    return pack ? *pack : none;
}

bool CollectShopEvent::IsPurchased(const CollectShopItemData& item) const {
    return std::ranges::count(Saved().PurchasedItems, item.ItemId) > 0;
}

int CollectShopEvent::NumberOfPurchasedItems() const {
    // Counts items of the present pack, not entries in the record, so ids that are no longer in
    // the pack do not add to the progress.
    return int(std::ranges::count_if(GetShopItemPack().PackItems, [this](auto& item) { return IsPurchased(item); }));
}

bool CollectShopEvent::HasBoughtAll() const {
    // An empty pack also passes, as 0 equals 0. That is why HasEarnedHamper asks for at least one
    // purchase as well.
    return NumberOfPurchasedItems() == int(GetShopItemPack().PackItems.size());
}

bool CollectShopEvent::HasEarnedHamper() const {
    return HasBoughtAll() && NumberOfPurchasedItems() > 0 && !Saved().EventCompletedByPlayer;
}

int CollectShopEvent::NumberOfItemsPlayerCanPurchase() const {
    // Buys in thought from the cheapest up, on a sorted copy, which gives the largest number of
    // items. Tokens in CollectedCurrency are left out of the budget. With a balance of 40, of
    // which 5 were just collected, and prices of 10, 20 and 50, the budget of 35 pays for two
    // items.
    std::vector<CollectShopItemData> items = GetShopItemPack().PackItems;
    std::ranges::stable_sort(items, {}, &CollectShopItemData::Price);
    int balance = GetCurrentCurrency() - CollectedCurrency, count = 0;
    for (const CollectShopItemData& item : items)
        if (item.Price <= balance && !IsPurchased(item)) balance -= item.Price, ++count;
    return count;
}

float CollectShopEvent::GetNormalisedProgress() const {
    const auto items = GetShopItemPack().PackItems.size();
    // An empty pack gives 0, which avoids a division by zero.
    return items > 0 ? float(NumberOfPurchasedItems()) / float(items) : 0;
}

bool CollectShopEvent::HandlePurchaseOfShopItem(const CollectShopItemData& item) {
    // The balance has to be tested here, because NotePurchase does not refuse an item that is too
    // dear. A price equal to the balance is accepted.
    if (!IsInState(EventStates::Active) || IsPurchased(item) || item.Price > GetCurrentCurrency()) return false;
    const std::vector<RewardPayout> payouts = {item.ToRewardPayout()};
    // The purchase is noted through a callback given to Pay, so that the record changes as part of
    // the payment. After a refusal nothing is released, reported or raised.
    const GrantResult result =
        Pay(item.ItemId, payouts, RewardType::eCollectShopPurchasableItemGift, [&] { NotePurchase(item); });
    if (result == GrantResult::Refused) return false;
    game.payouts->ReleasePayouts(payouts);
    Fire(CollectShopEventTokenSpentSignal{"ShopPopup", item.Price, game.player->ReachedLevel(), item.ItemId});
    OnShopItemPurchased.Raise();
    return true;
}

void CollectShopEvent::AddToLevelReport(LevelReport& report) const {
    if (!IsEventStarted()) return;
    report.AddAlsoOfLostLevel("collect_shop_tokens_spawned", report.level.CollectEventTokensSpawnedInLevel);
    report.Add("collect_shop_tokens_collected", report.level.CollectEventTokensCollectedInLevel);
}

// Two devices that buy the same get it once, and pay once.
void CollectShopEvent::NotePurchase(const CollectShopItemData& item) {
    ChangeOnce(item.ItemId, [&] {
        Saved().PurchasedItems.push_back(item.ItemId);
        // Stops at 0, since TakeUpClaims notes purchases without looking at the balance: 10 tokens
        // less a price of 25 leave 0, not -15.
        Saved().CurrencyBalance = std::max(Saved().CurrencyBalance - item.Price, 0);
    });
}

void CollectShopEvent::TakeUpClaims() {
    // Takes over what has been paid elsewhere but is missing from this record. The items come
    // first, because HasEarnedHamper can hold only after the last of them is noted.
    for (const CollectShopItemData& item : GetShopItemPack().PackItems)
        if (!IsPurchased(item) && IsPaidElsewhere(item.ItemId)) NotePurchase(item);
    if (HasEarnedHamper() && IsPaidElsewhere(finalPrize)) NoteFinalReward();
}

// From here on HasEarnedHamper is false, so the hamper is no longer offered and no longer keeps
// the event from terminating.
void CollectShopEvent::NoteFinalReward() { Saved().EventCompletedByPlayer = Saved().ReceivedReward = true; }

void CollectShopEvent::AddUserProperties(Json& properties) const {
    if (Category() != EventStateCategory::Active) return;
    const std::vector<CollectShopItemData>& items = GetShopItemPack().PackItems;
    // The record keeps no sum of what was spent, so it is added up from the present prices of the
    // bought items.
    int spent = 0;
    for (const CollectShopItemData& item : items)
        if (IsPurchased(item)) spent += item.Price;
    properties["collect_shop_active"] = true;
    properties["total_collect_shop_items_available"] = items.size();
    properties["total_collect_shop_items_purchased"] = NumberOfPurchasedItems();
    properties["current_collect_shop_tokens"] = GetCurrentCurrency();
    properties["total_collect_shop_tokens_spent"] = spent;
    // Worked out backwards from what is left: with 10 tokens at the start, 30 spent and 15 in
    // hand, the levels have brought 30 + 15 - 10 = 35.
    properties["total_collect_shop_tokens_collected"] = spent + GetCurrentCurrency() - data.InitialCurrencyAmount;
}

SharedEvent::Reached CollectShopEvent::ReachedForAnalytics() const {
    return {int(GetShopItemPack().PackItems.size()), NumberOfPurchasedItems()};
}

// ---- What levels bring ----

bool CollectShopEvent::CanTrackObjectives() const {
    // The clock is asked as well as the state, because the state can still be Active shortly after
    // the end, until its transition has run.
    return IsInState(EventStates::Active) && IsVisible() && !IsEventEnded();
}

std::vector<BoardObjective> CollectShopEvent::ObjectivesOnBoard() const {
    if (!CanTrackObjectives()) return {};
    return {{FindCollectedCurrency, Picture("InGameCollectibleCurrencyCollectedImageRel"), /*hasPriority=*/true}};
}

void CollectShopEvent::SubmitObjectiveProgress(int progress) {
    // Multiplied before it is added, so that the balance and CollectedCurrency grow by the same
    // amount. If 4 tokens become 8, both rise by 8.
    if (auto doubling = DoubleReward()) progress = doubling->GetMultipliedRewardValue(progress);
    Saved().CurrencyBalance += progress;
    CollectedCurrency += progress;
}

void CollectShopEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    const int count = game.countedOnBoard(*this);
    if (count > 0 && HasFlags(accepted, WinLossRewardIconFlag::CollectShop))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, Picture("CurrencyIconImageRel"), count));
}

std::string CollectShopEvent::TextWithSticker(std::string_view key) const {
    const std::string sticker = fmt::format("<sprite name=\"{}\">", GetCollectibleSprite());
    return LocalisationUtils::ReplaceNamedParamsFromKeyInText(Text(key), {{"sticker", sticker}});
}

void CollectShopEvent::DoubleCollectedCurrency() {
    // The wait for the next offer starts at the doubling and not when the offer was shown.
    Saved().NextAvailableDoubleUpAd = Now() + std::chrono::minutes(data.TimeToShowAdInMinutes);
    // The balance already holds the collected tokens once, so adding them once more doubles them.
    // This must come before CollectedCurrency itself is doubled: a balance of 50 with 12 collected
    // becomes 62, and the count 24. The other way round, 24 would be added.
    Saved().CurrencyBalance += CollectedCurrency;
    CollectedCurrency *= 2;
    // Written at once, so that the new balance and the new waiting time are kept together.
    Save("Collect Shop Currency Doubled");
}

// ---- Its popups ----

void CollectShopEvent::OpenShop(const std::string& context) {
    // While the hamper is being presented, another press does nothing; it would otherwise start a
    // second presentation.
    if (!presenting.IsEnded()) return;
    // The order matters. An earned hamper comes before the farewell, as it can still be claimed
    // after the end, and the intro comes before the shop, as it explains it.
    if (HasEarnedHamper())
        presenting = PresentFinalReward();
    else if (IsEndedOrCompleted())
        OpenEndPopup("OnCheckIfEventAlreadyEnded");
    else if (!Saved().AlreadyShowedEventStartedPopup)
        OpenIntro(context);
    else
        OpenPopup<CollectShopEventPopup>(context);
}

void CollectShopEvent::OpenIntro(const std::string& context) {
    // Set before the popup opens, because its closing calls OpenShop again. Without the mark that
    // call would bring the intro back instead of the shop.
    Saved().AlreadyShowedEventStartedPopup = true;
    auto popup = OpenPopup<BaseEventStartPopup>(context);
    popup->Fill({.banner = Picture("EventStartHeraldImageRel"),
                 .title = Text("CollectEventLabelRel"),
                 .description = TextWithSticker("EventIntroDescriptionLabelRel"),
                 .endsIn = Text("EventEndsInLabelRel"),
                 .ended = Text("EventEndedLabelRel")});
    // Goes through OpenShop rather than straight to the shop, since the event may have ended while
    // the intro was up.
    popup->OnPopupClosingBegins.Add(this, [this] { OpenShop("CollectEvent_EventStartedPopup"); });
}

void CollectShopEvent::OpenEndPopup(const std::string& context) {
    // Marked on opening, not on closing. The event still does not terminate under the popup,
    // because IsFarewellSeen also waits until none is showing.
    Saved().AlreadyShowedEventEndedPopup = true;
    const bool isCompleted = HasCompleted();
    OpenPopup<BaseEventEndPopup>(context)->Fill(
        {.banner = Picture(isCompleted ? "EventVictoryHeraldImageRel" : "EventEndedHeraldImageRel"),
         .title = Text(isCompleted ? "CompletedLabelRel" : "EndedLabelRel"),
         .description = Text(isCompleted ? "CompletedDescriptionLabelRel" : "EndedDescriptionLabelRel"),
         .button = isCompleted ? "Prompt[Generic_Great]" : "Prompt[Okay]",
         .ended = Text("EventEndedLabelRel"),
         .context = context});
}

Task<> CollectShopEvent::PresentFinalReward() {
    // The event may be gone before the flow ends, so the callbacks and the code after the wait
    // hold this reference and test it instead of relying on this.
    Ref<CollectShopEvent> self = this;
    EventPrize prize = {.what = finalPrize,
                        .credits = {},
                        .isClaimable = [=] { return self && self->HasEarnedHamper(); },
                        .mark =
                            [=] {
                                if (self) self->NoteFinalReward();
                            }};
    // Copied before the flow runs, so a payload that arrives meanwhile does not change what the
    // hamper holds.
    for (const CollectShopItemData& item : GetShopItemPack().RewardItems)
        prize.credits.push_back({{.currency = item.ItemId, .creditType = item.ItemId, .quantity = item.Quantity}, {}});
    EventRewardFlow flow(self, std::move(prize),
                         {.title = Text("CollectEventLabelRel"),
                          .background = Picture("RewardBackgroundImageRel"),
                          .hamper = "Market",
                          .type = RewardType::eCollectShopFinalGift,
                          .position = 1,
                          .trophies = GetCurrentCurrency()});
    co_await flow.Run();
    // If the event is gone or was not completed, the farewell is neither shown nor marked, and a
    // later press can come back to the hamper.
    if (!self || !HasCompleted()) co_return;
    // While IsFurnishing holds, no popup is opened, but the farewell still counts as seen. Without
    // the mark, IsFarewellSeen would stay false for a visible event, and it could not terminate.
    if (HomeServices::Current().IsFurnishing())
        Saved().AlreadyShowedEventEndedPopup = true;
    else
        OpenEndPopup("OnRewardHamperOpened");
}

bool CollectShopEvent::HasIntroToShow() const {
    return CanTrackObjectives() && !Saved().AlreadyShowedEventStartedPopup;
}

void CollectShopEvent::CheckIfShouldShowIntroPopup() {
    if (HasIntroToShow()) OpenIntro("HomeScreen");
}

bool CollectShopEvent::CanDoubleCurrency() const {
    // Needs tokens to double, and a wait that is over. With 30 minutes between offers, a doubling
    // at 12:00 allows the next one from 12:30 on.
    return CanTrackObjectives() && CollectedCurrency > 0 && Now() >= Saved().NextAvailableDoubleUpAd;
}

void CollectShopEvent::TryShowDoubleCurrencyPopup() {
    if (CanDoubleCurrency()) OpenPopup<CollectShopEventDoubleCurrencyPopup>("DoubleCurrencyPopup");
}

// ---- For testers ----

std::vector<std::string> CollectShopEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    if (data.ShopItemPacks.empty()) complaints.push_back("it has nothing to sell");
    for (const ShopItemPack& pack : data.ShopItemPacks) {
        const std::string place = fmt::format("the pack from level {}", pack.PackLevelSegmentation);
        // Begun anew for each pack: the same id in two packs is fine, as the player is sold only
        // one of them.
        std::set<std::string> ids;
        for (const CollectShopItemData& item : pack.PackItems) {
            if (!ids.insert(item.ItemId).second)
                complaints.push_back(fmt::format("{} has {} twice: they would be bought together", place, item.ItemId));
            if (item.Price < 1 || item.Quantity < 1)
                complaints.push_back(fmt::format("{}: {} has no price or no quantity", place, item.ItemId));
        }
        // Items that cannot be paid out were already dropped in OnDataUpdated, so a pack can count
        // as empty here though the server sent items for it.
        if (pack.PackItems.empty() || pack.RewardItems.empty())
            complaints.push_back(place + " has no items or no reward");
    }
    return complaints;
}

void CollectShopEvent::ChangeCurrency(int change) {
    // Added in 64 bits, so a large change cannot overflow before it is clamped. A balance of 10
    // and a change of -25 give 0, and a sum above INT_MAX stops there.
    Saved().CurrencyBalance = int(std::clamp<std::int64_t>(std::int64_t(GetCurrentCurrency()) + change, 0, INT_MAX));
}

void CollectShopEvent::ResetStickers() { Saved().CurrencyBalance = data.InitialCurrencyAmount; }

void CollectShopEvent::ResetPurchasedItems() {
    CollectShopEventSaveData fresh;
    // Kept, because a record at NotBegun would be started again by the next Saved(), perhaps with
    // another pack. The balance and the popup marks are not kept: they go back to 0 and false.
    fresh.LevelSegmentation = Saved().LevelSegmentation;
    fresh.NextAvailableDoubleUpAd = Saved().NextAvailableDoubleUpAd;
    Saved() = std::move(fresh);
}

void CollectShopEvent::MakeUpStickersFor(AbstractPopupController& screen) {
    // The record is made before madeUpFor is set, since Saved() follows madeUp as soon as that is
    // there.
    madeUp = std::make_unique<CollectShopEventSaveData>();
    madeUpFor = &screen;
    // No pack starts above INT_MAX, so the sample shows the one with the highest level.
    madeUp->LevelSegmentation = INT_MAX;
    madeUp->CurrencyBalance = 30;
    // Has to come last: GetShopItemPack reads the level through Saved(), which by now is the
    // made-up record. With no items in the pack, at(0) throws.
    madeUp->PurchasedItems = {GetShopItemPack().PackItems.at(0).ItemId};
}
