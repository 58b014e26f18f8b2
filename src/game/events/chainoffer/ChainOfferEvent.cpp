/*
 * Runs an event in which offers are taken one after another. OnDataUpdated turns the event's
 * rewards into an ordered chain, and the count from Collected tells how far the player is.
 * BuyOffer begins payment for the current offer; TakeFreeOffer and TakeBoughtOffer grant it, and
 * NoteTaken then moves the count on and tells the listeners. TakeUpClaims moves past offers
 * already paid elsewhere and gives free ones that the chain leaves out. The state table, together
 * with the saved timestamp, governs when the event can start and when it reminds the player.
 */
#include "ChainOfferEvent.h"

#include "ChainOfferEventPopup.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/EventRewards.h"
#include "game/framework/Refs.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/IAdsFlow.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/sales/SalesController.h"

void ChainOfferEventSaveData::List(RecordMembers& members) {
    members.Grows("HasShownEventCompletedPopup", HasShownEventCompletedPopup);
    members.StaysHere("AutomaticPopupTimestamp", AutomaticPopupTimestamp);
    members.Grows("LastChanceShown", LastChanceShown);
}

EventKeys ChainOfferEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"titleLabelRel", Text},
        {"chainDescriptionLabelRel", Text},
        {"freeLabelRel", Text},
        {"adWatchLabelRel", Text},
        {"chainTipLabelRel", Text},
        {"completedLabelRel", Text},
        {"chainEndDescriptionLabelRel", Text},
        {"endingHeaderLabelRel", Text},
        {"endingDescriptionLabelRel", Text},
        {"lastChanceDescriptionLabelRel", Text},
        {"bannerDecorRel", Picture},
        {"eventAlmostEndedHeraldRel", Picture},
        {"eventEndedHeraldRel", Picture},
        {"medallionActiveRel", Picture},
        {"medallionBackgroundRel", Picture},
        {"panelBannerMiddleRel", Picture, {34, 36, 34, 34}},
        {"panelBannerTopRel", Picture, {34, 36, 34, 34}},
        {"panelHeaderRel", Picture},
        {"panelHighlightRel", Picture, {36, 36, 36, 44}},
        {"panelMiddleRel", Picture, {36, 36, 36, 44}},
        {"panelToolTipRel", Picture, {104, 52, 50, 72}},
        {"panelTopRel", Picture, {36, 36, 36, 44}},
        {"progressArrowRel", Picture},
        {"rewardChestPremiumRel", Picture},
        {"rewardChestStandardRel", Picture},
        {"titleBackgroundRel", Picture, {110, 0, 110, 0}},
        {"toolTipTailRel", Picture},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"RespectStarterBundle", Switch},
        {"AutomaticPopupCooldown", Number},
    };
    return keys;
}

std::vector<FSMState> ChainOfferEvent::States() {
    using enum EventStateCategory;
    using Self = ChainOfferEvent;
    // Complete is for a chain taken to its end and Ending for one that ran out of time; both
    // belong to the Ending category.
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, When(&Self::HasCompleted)},
          {EventStates::Active, When(&Self::CanStartEvent)},
          {EventStates::Terminated, When(&Self::IsMissed)}}},
        {EventStates::Active,
         Active,
         {{EventStates::Complete, When(&Self::HasClaimedAllOffers)}, {EventStates::Ending, When(&Self::IsEventEnded)}}},
        {EventStates::Complete, Ending, {{EventStates::Terminated, When(&Self::CanLeaveCompleteState)}}},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::CanTerminate)}}},
        {EventStates::Terminated, Terminated},
    };
}

std::vector<MedallionFace> ChainOfferEvent::Medallion() {
    const MedallionFace face = {.picture = "medallionActiveRel",
                                .background = "medallionBackgroundRel",
                                .endedText = "Heading[Shop_LastChance]",
                                .open = [this](auto& context) { OpenPopup<ChainOfferEventPopup>(context); },
                                .tapContext = "MedallionTapped",
                                .newsContext = "HomeScreenAutoPopup",
                                .linkContext = "Deeplink"};
    // Three copies of one face, differing in state and in when they bring news. Complete also
    // replaces open, so a tap there leads to the end popup instead of the chain.
    MedallionFace active = face, ending = face, complete = face;
    active.state = EventStates::Active;
    active.takeNews = [this] { return TakeDailyReminder(); };
    ending.state = EventStates::Ending;
    ending.takeNews = [this] { return HasLastChance(); };
    complete.state = EventStates::Complete;
    complete.takeNews = [this] { return !HasCompleted(); };
    complete.open = [this](auto&) { OpenCompletedPopup(); };
    return {active, ending, complete};
}

std::vector<EventCollectible> ChainOfferEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::ChainOfferProgress}};
}

// ---- The chain ----

static std::optional<ChainOfferEventOfferType> StringToOfferType(const std::string& text) {
    using enum ChainOfferEventOfferType;
    static const std::map<std::string, ChainOfferEventOfferType> types = {
        {"free", eFree}, {"coin", eCoin}, {"iap", eIAP}, {"ad", eAdWatch}};
    if (auto type = types.find(text); type != types.end()) return type->second;
    Log(LogLevel::Error, "StringToOfferType: " + text + " not recognised");
    // OnDataUpdated still keeps the place for such a reward, so the steps after it don't shift.
    return {};
}

// An offer's place stands in its goal: "collectable-item" "=" 3 is the third.  Places without an offer are left out,
// and so are those that only a later version can sell or pay.  Of these, the free ones are given all the same.
void ChainOfferEvent::OnDataUpdated() {
    // The count of this collectible is the player's place in the chain, so the event can't work
    // without it.
    if (!Items.TryGetCollectedItemValue(CollectibleId)) throw DataError("it lists no collectable-item to count with");
    std::map<int, std::optional<ChainOfferData>> byPlace;
    for (const EventReward& reward : Progress.Rewards) {
        int place = 1;
        for (const Goal& goal : Progress.GetGoals(reward))
            if (!goal.rules.empty() && goal.rules[0].type == CollectibleId && goal.rules[0].comparator == "=")
                place = Progress.TryGetRuleValue(goal.rules[0]).value_or(place);
        if (place < 1 || place > int(Progress.Rewards.size())) {
            Log(LogLevel::Error, "Chain Offer Event Reward, Error in Reward " + reward.Id);
            continue;
        }
        const auto type = StringToOfferType(reward.additionalUnlockCriteria);
        // The entry is made even for an unknown type and stays empty. If two rewards name one
        // place, the later one with a known type wins.
        std::optional<ChainOfferData>& offer = byPlace[place];
        if (type)
            offer = {.RewardId = reward.Id,
                     .OfferType = *type,
                     .Rewards = PayoutsOf(reward.credits),
                     .PurchaseId = type == ChainOfferEventOfferType::eIAP ? reward.iapId : ""};
    }
    std::vector<ChainOfferData> chain, later;
    // Steps count the places that occur, from zero. With places 1, 3 and 4, of which 3 has an
    // unknown type, the offers get steps 0 and 2; the unused place 2 takes no step. The map keeps
    // both lists in step order.
    for (int step = 0; auto& [place, offer] : byPlace) {
        if (offer) {
            offer->Step = step;
            (game.payouts->CanPayAnyOf(offer->Rewards) ? chain : later).push_back(std::move(*offer));
        }
        ++step;
    }
    if (chain.empty()) throw DataError("there is no offer in its chain");
    // Replaced only after the checks, so data that is refused leaves both lists as they were.
    offers = std::move(chain);
    offersForLaterVersion = std::move(later);
    for (const ChainOfferData& offer : offers)
        if (!offer.PurchaseId.empty()) game.store->FetchProduct(offer.PurchaseId);
}

std::vector<std::string> ChainOfferEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    // Left-out offers, unknown types and two rewards in one place all make the chain shorter than
    // the rewards.
    if (offers.size() != Progress.Rewards.size()) complaints.push_back("its chain has gaps");
    for (const ChainOfferData& offer : offers) {
        const std::string& type = Progress.TryGetReward(offer.RewardId)->additionalUnlockCriteria;
        if (type != "free" && type != "ad" && type != "iap")
            complaints.push_back(fmt::format("{} can't be paid for: \"{}\"", offer.RewardId, type));
    }
    return complaints;
}

void ChainOfferEvent::AddUserProperties(Json& properties) const {
    properties["chain_offer_event_active"] = true;
    properties["chain_offer_event_goal"] = GetEventGoal();
    properties["chain_offer_event_progress"] = GetEventProgress();
}

void ChainOfferEvent::BuyOffer() {
    using enum ChainOfferEventOfferType;
    const ChainOfferData* offer = CurrentOffer();
    // While an advert is still running, further presses do nothing.
    if (!offer || !watching.IsEnded()) return;
    // The tier counts from one: with a progress of 2 it is chain_offer_tier_3_unlock.
    if (offer->OfferType == eCoin)  // it counts as a purchase, whatever it costs
        Fire(CurrencySpentSignal{.Context = EventName,
                                 .Purchase = fmt::format("chain_offer_tier_{}_unlock", GetEventProgress() + 1)});
    if (offer->OfferType == eAdWatch && !DebugQuickOffersOverride) {
        watching = WatchAdForOffer();
    } else if (offer->OfferType == eIAP && !DebugQuickOffersOverride) {
        ShopItem item = {.productID = offer->PurchaseId,
                         .purchaseID_IOS = offer->PurchaseId,
                         .purchaseID_GP = offer->PurchaseId,
                         .purchaseID_AMZ = offer->PurchaseId,
                         .packType = AnalyticName()};
        for (const RewardPayout& payout : offer->Rewards) item.payouts.push_back({payout.name, payout.quantity});
        // If another purchase is under way the press is dropped, and the offer stays current.
        if (!Project().IAPManager->IsBusy()) Project().IAPManager->PurchaseItem(item, "PurchaseAttempted");
    } else {
        // DebugQuickOffersOverride brings advert and purchase offers here as well, without an
        // advert or a store.
        TakeFreeOffer(offer->RewardId);
    }
}

Task<> ChainOfferEvent::WatchAdForOffer() {
    Ref<ChainOfferEvent> self = this;
    // Copied before the await, because the current offer may have changed when it returns.
    const std::string watchedFor = CurrentOffer()->RewardId;
    const bool isWatched = co_await MenuServices::Current().ads->TryShowAd(AdPlacements::ChainOfferEvent);
    if (self && isWatched) TakeFreeOffer(watchedFor);
}

// By the time that the advert is over, another device may have taken the offer.
void ChainOfferEvent::TakeFreeOffer(const std::string& rewardId) {
    const ChainOfferData* offer = CurrentOffer();
    if (offer && offer->RewardId == rewardId)
        Pay(rewardId, offer->Rewards, RewardType::eChainOfferEvent, [&] { NoteTaken(*offer); });
}

void ChainOfferEvent::TakeUpClaims() {
    // Each round has to move the count on; if it can't, the same offer would come up for ever,
    // hence the return.
    while (CurrentOffer() && IsPaidElsewhere(CurrentOffer()->RewardId))
        if (!GoOnAfter(*CurrentOffer())) return;
    if (!IsInState(EventStates::Active)) return;
    for (const ChainOfferData& offer : offersForLaterVersion) {
        // Later offers are due only between the count and the current offer. With a count of 2 and
        // a current offer at step 4, steps 2 and 3 may be given, while step 5 waits.
        const bool isNext = offer.Step >= Collected() && (!CurrentOffer() || offer.Step < CurrentOffer()->Step);
        if (offer.OfferType != ChainOfferEventOfferType::eFree || !isNext) continue;
        const GrantResult result = Pay(offer.RewardId, offer.Rewards, RewardType::eChainOfferEvent, [&] {
            game.payouts->ReleasePayouts(offer.Rewards);
            GoOnAfter(offer);
        });
        if (result == GrantResult::Refused) return;  // the one after it would pass it
    }
}

bool ChainOfferEvent::GoOnAfter(const ChainOfferData& offer) {
    // Adds enough to stand just past the offer, gaps included: from a count of 2, an offer at step
    // 4 adds 3 and makes 5. The count mustn't be beyond that point already, or the unsigned
    // difference would wrap round to a huge number.
    return Items.CollectItemById(CollectibleId, unsigned(offer.Step + 1 - Collected()));
}

bool ChainOfferEvent::TakeBoughtOffer(const std::string& receipt) {
    const ChainOfferData* offer = CurrentOffer();
    if (!offer
        || game.payouts->GrantPayouts(offer->Rewards, RewardType::eChainOfferEvent, "Info[Inbox_Shop]", receipt)
               == GrantResult::Refused)
        return false;
    NoteTaken(*offer);
    return true;
}

void ChainOfferEvent::NoteTaken(const ChainOfferData& offer) {
    game.payouts->ReleasePayouts(offer.Rewards);
    EventRewardClaimedSignal claimed{.EventIdentifier = AnalyticName()};
    for (const RewardPayout& payout : offer.Rewards) claimed.AddPayout(payout.name, payout.quantity);
    // Moved on before the signal and OnOfferTaken, so that listeners see the chain past this
    // offer.
    GoOnAfter(offer);
    Fire(claimed);
    OnOfferTaken.Raise();
}

// ---- When it runs ----

bool ChainOfferEvent::IsActiveStarterBundleBlocking() const {
    if (!Switch("RespectStarterBundle") || GetEventProgress() > 0) return false;
    auto sales = LevelServices::Current().metaGame->TryGetFeature<SalesController>();
    // As long as the sales feature can't be found, the event waits, since a bundle can't be ruled
    // out.
    return !sales || sales->GetCurrentSale(SaleType::eStarterBundle);
}

// Whoever has seen it has his last chance also in a run that begins after the end.
bool ChainOfferEvent::CanStartEvent() const {
    // The default DateTime means that no reminder has been taken yet.
    const bool isStillOpen = !IsEventEnded() || Saved().AutomaticPopupTimestamp != DateTime();
    return IsVisible() && IsEventStarted() && isStillOpen && !IsLoginUnderWay() && !IsActiveStarterBundleBlocking();
}

void ChainOfferEvent::SetLastChanceSeen() {
    Saved().LastChanceShown = true;
    SaveAtOnce();
}

void ChainOfferEvent::SaveAtOnce() const {
    game.player->RequestWriteProgressSaveDataToExternal("event", {.immediate = true, .forceOfflineSave = true});
}

bool ChainOfferEvent::TakeDailyReminder() {
    const Duration cooldown = std::chrono::seconds(std::int64_t(Number("AutomaticPopupCooldown")));
    // The limit itself still counts as too soon. With a cooldown of 3600, a reminder at 12:00:00
    // is followed by the next only after 13:00:00.
    if (Now() <= Saved().AutomaticPopupTimestamp + cooldown) return false;
    // A true answer uses up the reminder, so this isn't a query to be asked freely.
    Inbox.ConsumeAllNotifications();
    Saved().AutomaticPopupTimestamp = Now();
    SaveAtOnce();  // or a game that is killed soon would offer the same again
    return true;
}

void ChainOfferEvent::OpenCompletedPopup() {
    auto popup = OpenPopup<BaseEventEndPopup>("EventComplete", BaseEventEndPopup::TallHeraldPopupPath);
    popup->Fill({.banner = Picture("eventEndedHeraldRel"),
                 .title = Text("completedLabelRel"),
                 .description = Text("chainEndDescriptionLabelRel")});
    // Noted only once the intro has finished, so a popup that goes earlier doesn't count as shown.
    popup->OnIntroFinished.Add(this, [this] { Saved().HasShownEventCompletedPopup = true; });
}
