/*
 * Runs an event with levels of its own on a separate map, where a level that is broken off costs a
 * life. OnDataUpdated reads and checks the levels, States carries the event from loading through
 * taking part to its end, and each completed level is added as one collectible. Lives, shop stock
 * and dialogue memory share one save record, which level starts, lost lives and purchases write at
 * once through Save. A level's prize is put together from the event's rewards, and prizes still
 * unclaimed at termination are paid then.
 */
#include "SideMapEvent.h"

#include "SideMapEventController.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/EventRewards.h"
#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/match/Level.h"
#include "game/match/LevelCheck.h"
#include "game/menu/HomeServices.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"

void SideMapEventSaveData::List(RecordMembers& members) {
    members.AddsUp("SideMapLives", SideMapLives);
    members.Grows("TimeOfLastLifeRegenerationCheck", TimeOfLastLifeRegenerationCheck);
    members.StaysHere("TimeOfLifeDeductionPromise", TimeOfLifeDeductionPromise);
    members.StaysHere("TimeOfLastAdShopItemClaim", TimeOfLastAdShopItemClaim);
    members.Grows("AlreadyShowedEventEndedPopup", AlreadyShowedEventEndedPopup);
    members.Grows("FirstEntryDialoguePlayed", FirstEntryDialoguePlayed);
    members.Grows("MilestoneDialogues", MilestoneDialogues);
    members.Grows("IntroDialoguePlayed", IntroDialoguePlayed);
    members.StaysHere("LivesAvailableInShop", LivesAvailableInShop);
    members.StaysHere("ShopRestockDate", ShopRestockDate);
    members.StaysHere("PurchasesMade", PurchasesMade);
    members.Grows("LastLevelIndicated", LastLevelIndicated);
}

// ---- Its content ----

EventKeys SideMapEvent::Keys() const {
    using enum EventKey::Kind;
    // Static, so the table outlives the call whatever EventKeys keeps of it. A key that this class
    // reads with Number, Name, Text, Picture or Switch must stand here with the matching kind.
    static constexpr EventKey keys[] = {
        {"SideMapDataRel", Data},
        {"InitialLivesDataRel", Number},
        {"LivesSoftMaxDataRel", Number},
        {"LivesRegenerationPeriodDataRel", Number},
        {"UnlimitedLivesInShopRel", Switch},
        {"ShopLivesPurchaseLimitRel", Number},
        {"ShopLivesRestockPeriodSecondsRel", Number},
        {"HamperFileNameRel", Name},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"SideMapDialogueIntroRel", Name},
        {"SideMapDialogueFirstEntryRel", Name},
        {"SideMapDialogueEntryRel", Name},
        {"SideMapDialogueEntry02Rel", Name},
        {"SideMapDialogueEntry03Rel", Name},
        {"SideMapDialogueEventCompleteRel", Name},
        {"SideMapDialogueEventEndedRel", Name},

        {"EventTitleLabelRel", Text},
        {"EventInfoLabelRel", Text},
        {"EventStartedLabelRel", Text},
        {"EventEndsInLabelRel", Text},
        {"EventEndedLabelRel", Text},
        {"EventAnnouncingPopupTitleLabelRel", Text},
        {"EventAnnouncingPopupDescriptionLabelRel", Text},
        {"EventEndPopupDescriptionLabelRel", Text},
        {"InGameOptionQuitLabelRel", Text},
        {"SideMapShopTitleLabelRel", Text},
        {"SideMapShopWatchAdLabelRel", Text},
        {"SideMapShopLivesAvailableLabelRel", Text},
        {"SideMapShopLivesOutOfStockLabelRel", Text},
        {"SideMapShopLivesRestockTimeLabelRel", Text},

        {"MedallionImageActiveRel", Picture},
        {"MedallionImageCompleteRel", Picture},
        {"MedallionImageInactiveRel", Picture},
        {"EventStartHeraldImageRel", Picture},
        {"SideMapLivesImageRel", Picture},
        {"SideMapTicketsViewImageRel", Picture},
        {"SideMapShopHeraldImageRel", Picture},
        {"LevelLostPopupLivesImageRel", Picture},
        {"LevelLostPopupBrokenLivesImageRel", Picture},
        {"LevelLostPopupLivesParticlesImageRel", Picture},
        {"SideMapGLMroSpriteSheetImageRel", Picture},
        {"GlobeActiveImageRel", Picture},
        {"GlobeInactiveImageRel", Picture},
        {"ReturnHomeButtonImageRel", Picture},
        {"ReturnHomePlaneImageRel", Picture},
        {"HomeTabUpperHudImageRel", Picture, {113, 32, 113, 180}},
        {"HomeTabInfoBoxImageRel", Picture, {82, 82, 82, 82}},
        {"ProgressBarFullDotImageRel", Picture},
        {"ProgressBarEmptyDotImageRel", Picture},
        {"ProgressBarConnectorImageRel", Picture},
        {"ProgressBarArrowImageRel", Picture},
        {"ProgressBarHamperImageRel", Picture},
        {"LevelCurvedTopPanelImageRel", Picture},
        {"LevelBottomPanelImageRel", Picture},
        {"LevelTopStretchPanelImageRel", Picture},
        {"LevelBottomStretchPanelImageRel", Picture},
        {"LevelStartHeraldImageRel", Picture},
        {"LevelZorbelWindowImageRel", Picture},
        {"LevelInnerTextPanelImageRel", Picture, {82, 82, 82, 82}},
        {"LevelWideBackgroundPanelImageRel", Picture},
        {"RewardBackgroundImageRel", Picture},
    };
    return keys;
}

EventBundles SideMapEvent::AssetBundles() const {
    EventBundles bundles;
    // The places come from data, so this list has none until OnDataUpdated has succeeded. A place
    // that begins at two levels is listed twice.
    for (const auto& [level, place] : data.SideMapEnvironments) bundles.essential.push_back("SideMap_" + place);
    if (const std::string hamper = Name("HamperFileNameRel"); !hamper.empty())
        bundles.optional.push_back("Hampers_" + hamper);
    return bundles;
}

// A speech without its text would leave the mascot speechless, and a level that only a later version knows would hold
// up the player, so such an event does not begin.  One that runs goes on with the levels that it has.
void SideMapEvent::OnDataUpdated() {
    // Everything is read into a local first. An exception on the way leaves the levels that the
    // event already has untouched.
    SideMapEventData read;
    if (!TryRead("SideMapDataRel", read) || read.Levels.empty()) throw DataError("it has no levels");
    const std::size_t document = std::hash<Json>()(Document("SideMapDataRel"));
    // The levels are built only if the document's hash differs from that of the last one tried, so
    // an unchanged document costs no more than the hash.
    if (std::exchange(playableDocument, document) != document) try {
            // The built level is thrown away; what matters is whether its construction throws.
            for (const RawLevelData& level : read.Levels)
                Level(LevelServices::Current().Content().match, {.data = level});
        } catch (const std::exception& error) {
            // Forgets the hash, so that the same document is tried again at the next update.
            playableDocument = 0;
            if (data.Levels.empty()) throw;
            return Log(LogLevel::Error, fmt::format("The new levels of {} can't be played: {}", Id(), error.what()));
        }
    // This runs even when the levels were not built again, so a text that was missing last time is
    // looked for anew.
    for (const DialogueGroupData& group : read.DialogueGroups)
        for (const DialogueData& dialogue : group.Dialogues)
            if (GetLocalisedText(dialogue.DialogueId).empty())
                throw DataError("the dialogue " + dialogue.DialogueId + " has no text");
    // From here on nothing is refused; the checks above must stay before this line.
    data = std::move(read);
    // A group that the mascot already knows by its id is not loaded again, so repeated updates
    // don't double it.
    if (Ref<DialogueProvider> mascot = Project().DialogueProvider)
        for (const DialogueGroupData& group : data.DialogueGroups)
            if (!mascot->Model.GetDialogueGroupById(group.DialogueGroupId))
                for (const std::string& complaint : mascot->Model.LoadDialoguesFromList({group}))
                    Log(LogLevel::Error, complaint);
}

std::vector<std::string> SideMapEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    auto rules = LevelServices::Current().Content().match;
    for (int i = 0; i < LevelCount(); ++i) {
        // The word struct is needed, because inside this method the plain name means the method
        // Complaints and not the type.
        struct Complaints ofLevel;
        CheckLevel(fmt::format("level {}", i + 1), data.Levels[std::size_t(i)], rules, ofLevel);
        complaints.insert(complaints.end(), ofLevel.all.begin(), ofLevel.all.end());
    }
    for (const SideMapShopItemData& item : data.ShopItems)
        if (item.PriceCoins < 1 || item.Quantity < 1) complaints.push_back("its shop sells nothing, or gives it away");
    return complaints;
}

// ---- Levels ----

const RawLevelData& SideMapEvent::CurrentLevel() const {
    // An index past the end gives the last level: with three levels, index 3 becomes 2. There must
    // be at least one level, which OnDataUpdated makes sure of before it replaces data.
    return data.Levels.at(std::size_t(std::clamp(CurrentLevelIndex(), 0, LevelCount() - 1)));
}

// The keys are numbers, which a file holds as texts: "10" comes before "5".
static std::map<int, std::string> ByLevel(const std::map<std::string, std::string>& stored) {
    std::map<int, std::string> byLevel;
    // A key that doesn't begin with a number becomes 0, and of two keys with the same number the
    // later one wins.
    for (const auto& [level, value] : stored) byLevel[std::atoi(level.c_str())] = value;
    return byLevel;
}

std::string SideMapEvent::EnvironmentForCurrentLevel() const {
    const std::map<int, std::string> places = ByLevel(data.SideMapEnvironments);
    if (places.empty()) return "";
    // Takes the last place that begins at or before the present level. With places at 0, 5 and 10,
    // level index 7 finds 10 here and steps back to 5. An index before the first place gets the
    // first.
    auto next = places.upper_bound(CurrentLevelIndex());
    return next == places.begin() ? next->second : std::prev(next)->second;
}

std::vector<EventCollectible> SideMapEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::SideMapCompletedLevels}};
}

bool SideMapEvent::CanAddCollectibles() const {
    // A level won after the event's end still counts while the state is of the Ending category.
    // The Complete state has that category too, so completion is tested separately.
    return (Category() == EventStateCategory::Active || Category() == EventStateCategory::Ending) && !IsEventComplete();
}

int SideMapEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int) const {
    // A completed level counts once, whatever quantity the caller passes; other types add nothing.
    return type == GmcEventCollectibleType::SideMapCompletedLevels ? 1 : 0;
}

void SideMapEvent::Save(const char* reason) const {
    // Writes what the record holds at this moment, so callers change all their fields first.
    game.player->RequestWriteProgressSaveDataToExternal(reason, {.immediate = true, .forceOfflineSave = true});
}

// ---- Its life ----

std::vector<FSMState> SideMapEvent::States() {
    using enum EventStateCategory;
    using Self = SideMapEvent;
    // ended takes the states before Active straight to Terminated, while over goes by way of
    // Ending, where the player can still be told.
    const FSMTransition ended = {EventStates::Terminated, When(&Self::IsEventEnded)},
                        joined = {EventStates::Participant, When(&Self::IsParticipating)},
                        over = {EventStates::Ending, When(&Self::CanEnd)},
                        told = {EventStates::Terminated, When(&Self::IsEndTold)};
    // A new player passes through Loading, Announcement and Active, and becomes Participant on
    // joining. One who can go on moves from Loading to Participant and so never meets
    // GiveFirstLives on that way. Complete is reached from Participant alone, and like Ending it
    // is left once the end has been told.
    return {
        {EventStates::PreAnnouncement, Loading, {{EventStates::Loading, When(&Self::IsEventStarted)}, ended}},
        {EventStates::Loading,
         Loading,
         {{EventStates::Participant, When(&Self::CanGoOn)}, {EventStates::Announcement, When(&Self::CanBegin)}, ended}},
        {EventStates::Announcement, Announcement, {joined, {EventStates::Active, When(&Self::IsEventStarted)}, ended}},
        {EventStates::Active, Active, {joined, over}, [this] { GiveFirstLives(); }},
        {EventStates::Participant, Active, {{EventStates::Complete, When(&Self::HasCompleted)}, over}},
        {EventStates::Complete, Ending, {told}},
        {EventStates::Ending,
         Ending,
         {told},
         [this] {  // whoever reaches its level only later is told nothing
             // With this flag set, OpenEndPopup returns without opening anything.
             if (!IsVisible()) Saved().AlreadyShowedEventEndedPopup = true;
         }},
        {EventStates::Terminated, Terminated, {}, [this] { PayLeftPrizes(); }},
    };
}

// This holds back the announcement only; a player who already takes part is let in by CanGoOn.
bool SideMapEvent::CanBegin() const { return HasAllRequiredAssetBundles() && !IsLoginUnderWay(); }

bool SideMapEvent::IsOnMap() const {
    // The feature may be absent, which counts as not being on the map.
    auto mode = LevelServices::Current().metaGame->TryGetFeature<SideMapEventController>();
    return mode && mode->IsPlayingSideMap();
}

void SideMapEvent::GiveFirstLives() {
    // A negative count means that no lives were given yet. Zero is a real count, so a player who
    // has used up his lives gets no second start.
    if (Saved().SideMapLives >= 0) return;
    // Kept at zero or above, since a negative number would look like lives not yet given.
    ChangeOnce("start", [this] { Saved().SideMapLives = std::max(0, int(Number("InitialLivesDataRel"))); });
    // The first regeneration period begins with the gift and not at some earlier time.
    Saved().TimeOfLastLifeRegenerationCheck = Now().ToEpochSeconds();
    Inbox.AddNotification({.Id = EventStates::Active, .Type = Notification::EventStarted});
}

// ---- Lives ----

SideMapLivesState SideMapEvent::LivesState() const {
    const int lives = Lives(), most = int(Number("LivesSoftMaxDataRel"));
    // Tested first, so zero lives are Empty even if the maximum is zero. With a maximum of 5, 4
    // lives are BelowSoftMax, 5 AtSoftMax and 6, which a purchase can bring about, AboveSoftMax.
    if (lives < 1) return SideMapLivesState::Empty;
    if (lives < most) return SideMapLivesState::BelowSoftMax;
    return lives == most ? SideMapLivesState::AtSoftMax : SideMapLivesState::AboveSoftMax;
}

// A period of 0.4 would be cut to 0, and UpdateLives and RestockShop divide by their periods.
static std::int64_t AtLeastASecond(double seconds) { return std::max<std::int64_t>(1, std::int64_t(seconds)); }

Duration SideMapEvent::TimeUntilNextLife() const {
    // If the clock was set back, the last check lies in the future. Taking now instead keeps the
    // wait from growing beyond one period.
    const std::int64_t now = Now().ToEpochSeconds(), last = std::min(Saved().TimeOfLastLifeRegenerationCheck, now);
    // With the last check at 1000, a period of 600 and now at 1300, 300 seconds are left. Zero or
    // less means that a life is due.
    return std::chrono::seconds(last + AtLeastASecond(Number("LivesRegenerationPeriodDataRel")) - now);
}

void SideMapEvent::UpdateLives() {
    SideMapEventSaveData& saved = Saved();
    const std::int64_t now = Now().ToEpochSeconds();
    // The same limit as in TimeUntilNextLife, but stored, so the elapsed time below can't be
    // negative.
    saved.TimeOfLastLifeRegenerationCheck = std::min(saved.TimeOfLastLifeRegenerationCheck, now);
    // Returning before a period is full leaves the time of the last check alone; moving it on each
    // call would put the next life off forever.
    if (saved.SideMapLives < 0 || TimeUntilNextLife() > 0s) return;
    // 1500 seconds at a period of 600 earn 2 lives. With 4 lives and a maximum of 5 there is room
    // for 1, so 1 is added.
    const std::int64_t earned = (now - saved.TimeOfLastLifeRegenerationCheck)
                                / AtLeastASecond(Number("LivesRegenerationPeriodDataRel")),
                       room = std::int64_t(Number("LivesSoftMaxDataRel")) - saved.SideMapLives;
    // Bought lives can exceed the maximum, which makes room negative. The lower limit of 0 keeps
    // regeneration from taking them away.
    ChangeOnce("time", [&] { saved.SideMapLives += int(std::max<std::int64_t>(0, std::min(earned, room))); });
    // Restarts the period even if no life was added, so periods that passed at the maximum are not
    // paid out later.
    saved.TimeOfLastLifeRegenerationCheck = now;
}

// A loss stops at zero and can't make the count negative, which GiveFirstLives would take for a
// player without his first lives.
void SideMapEvent::AddLives(int count) { Saved().SideMapLives = std::max(0, Lives() + count); }

void SideMapEvent::TrySetLifeDeductionPromise() {
    // An open promise keeps its first time. Values below 1 mean that there is none, which is why
    // ApplyLifeDeductionPromises sets it to -1 when it is settled.
    if (Saved().TimeOfLifeDeductionPromise < 1) Saved().TimeOfLifeDeductionPromise = Now().ToEpochSeconds();
    // Written at once, so the promise is on record even if the game is closed during the level.
    Save("Side Map Level Started");
}

// A level that was left by closing the game has cost its life when it began.
void SideMapEvent::ApplyLifeDeductionPromises(bool isFromEarlierRun) {
    SideMapEventSaveData& saved = Saved();
    // On the map, a promise may belong to the level being played now, so it is not settled as one
    // from an earlier run.
    if (saved.TimeOfLifeDeductionPromise < 1 || (isFromEarlierRun && IsOnMap())) return;
    AddLives(-1);
    if (isFromEarlierRun) {
        // The life has been gone since the level began, so regeneration counts from there: a check
        // at 4000 and a promise at 1000 give 1000. This must come before the promise is reset, or
        // the -1 would become the time of the check.
        saved.TimeOfLastLifeRegenerationCheck =
            std::min(saved.TimeOfLastLifeRegenerationCheck, saved.TimeOfLifeDeductionPromise);
        MenuServices::Current().dialogueConditions->Set("Side_Map_Level_Cut_Off", 1);  // the mascot says so
    }
    // Reset and saved together with the lost life, so that the same promise doesn't take a second
    // one.
    saved.TimeOfLifeDeductionPromise = -1;
    Save("Side Map Life Lost");
}

// ---- Its shop ----

std::vector<IEventShop::Offer> SideMapEvent::ShopOffers() const {
    std::vector<IEventShop::Offer> offers;
    for (const SideMapShopItemData& item : data.ShopItems) offers.push_back({item.Quantity, item.PriceCoins});
    return offers;
}

std::optional<int> SideMapEvent::Stock() const {
    // No value means unlimited, and Buy then leaves the stored stock alone. Zero means sold out.
    return Switch("UnlimitedLivesInShopRel") ? std::nullopt : std::optional(Saved().LivesAvailableInShop);
}

void SideMapEvent::RestockShop() {
    if (Now() < Saved().ShopRestockDate) return;
    const Duration period = std::chrono::seconds(AtLeastASecond(Number("ShopLivesRestockPeriodSecondsRel")));
    // The stock is set and not added to, so unsold lives don't pile up over several periods.
    Saved().LivesAvailableInShop = int(Number("ShopLivesPurchaseLimitRel"));
    // The dates lie on a grid counted from StartTime, not from the player's visit. With a period
    // of 100 seconds and 250 gone, two periods have passed and the next date is at 300.
    Saved().ShopRestockDate = StartTime + period * ((Now() - StartTime) / period + 1);
}

EventPurchase SideMapEvent::Buy(const IEventShop::Offer& offer) {
    // All refusals come before anything is changed, so a purchase that fails leaves lives and
    // stock as they were.
    if (!IsActive() || offer.price < 0 || offer.quantity < 1) return EventPurchase::Closed;
    if (!IsInStock(offer)) return EventPurchase::OutOfStock;
    // The payment is made under the present number of purchases. The number rises only after it
    // has succeeded, so the next purchase has another one.
    if (!TryPayCoins(offer.price, Saved().PurchasesMade)) return EventPurchase::TooFewCoins;
    ++Saved().PurchasesMade;
    AddLives(offer.quantity);
    if (Stock()) Saved().LivesAvailableInShop -= offer.quantity;
    // Payment count, lives and stock are all changed by now, so one write holds the whole
    // purchase. The signal follows it.
    Save("Side Map Lives Bought");
    Fire(CurrencySpentSignal{.CurrencySpent = offer.price,
                             .Context = AnalyticName(),
                             .Purchase = "tickets",
                             .QuantityPurchased = offer.quantity,
                             .LevelID = CurrentLevelIndex()});
    return EventPurchase::Done;
}

int SideMapEvent::QuantityForAd() const {
    // Zero stands for each reason to offer nothing: no such item, a cooldown that still runs, or a
    // quantity below 1. PayForAd refuses on it.
    if (!data.AdShopItem) return 0;
    // A claim at 1000 with a cooldown of 600 gives nothing at 1599 and is ready at 1600.
    const std::int64_t ready = Saved().TimeOfLastAdShopItemClaim + data.AdShopItem->AdCooldownSeconds;
    return std::int64_t(Now().ToEpochSeconds()) < ready ? 0 : std::max(0, data.AdShopItem->ItemData.Quantity);
}

bool SideMapEvent::PayForAd() {
    // Read before the claim time is stored; afterwards the new cooldown would make it 0.
    const int lives = QuantityForAd();
    if (lives < 1) return false;
    Saved().TimeOfLastAdShopItemClaim = Now().ToEpochSeconds();
    AddLives(lives);
    Save("Side Map Lives For An Ad");
    GiftClaimedSignal claimed{.Context = AnalyticName()};
    claimed.AddPayout("SideMapTickets", lives);
    Fire(claimed);
    return true;
}

// ---- Prizes ----

// A goal "= 3" is for the third level.
std::vector<const EventReward*> SideMapEvent::RewardsOfLevel(int index) const {
    std::vector<const EventReward*> found;
    for (const EventReward& reward : Progress.Rewards) {
        // Starts with the whole range, so a reward whose goals set no limit belongs to every
        // level.
        int first = 0, last = LevelCount() - 1;
        // Goals narrow the range together: ">= 3" and "<= 5" give the indices 2 to 4, since goals
        // count levels from 1. Only the first rule of a goal is read, and a later goal replaces an
        // earlier limit on the same side.
        for (const Goal& goal : Progress.GetGoals(reward)) {
            const auto value = goal.rules.empty() ? std::nullopt : Progress.TryGetRuleValue(goal.rules[0]);
            if (!value) continue;
            const std::string& comparator = goal.rules[0].comparator;
            if (comparator == "=" || comparator == ">=") first = *value - 1;
            if (comparator == "=" || comparator == "<=") last = *value - 1;
        }
        // The pointers lead into Progress.Rewards and are good only while that list stays as it
        // is.
        if (first <= index && index <= last) found.push_back(&reward);
    }
    return found;
}

std::vector<RewardPayout> SideMapEvent::PayoutsOfLevel(int index) const {
    // Lists what the level pays whether or not it has been claimed, unlike PrizeOfLevel, which
    // leaves out claimed rewards.
    std::vector<RewardPayout> payouts;
    for (const EventReward* reward : RewardsOfLevel(index)) {
        const std::vector<RewardPayout> more = PayoutsOf(reward->credits);
        payouts.insert(payouts.end(), more.begin(), more.end());
    }
    return payouts;
}

std::optional<EventPrize> SideMapEvent::PrizeOfLevel(int index) {
    // Index 2 is named "level-3". TakeUpClaims looks prizes up by this name, so changing its form
    // would cut the link to payments already recorded.
    EventPrize prize = {.what = fmt::format("level-{}", index + 1)};
    std::vector<std::string> ids;
    for (const EventReward* reward : RewardsOfLevel(index))
        if (Progress.IsClaimable(reward->Id)) {
            // Ids and credits are copied because the prize outlives this call, while the pointers
            // from RewardsOfLevel might not stay valid.
            ids.push_back(reward->Id);
            prize.credits.insert(prize.credits.end(), reward->credits.begin(), reward->credits.end());
        }
    // Nothing claimable means no prize, so a level that has been paid in full is not offered
    // again.
    if (ids.empty()) return std::nullopt;
    // Asked again at claim time, since a reward may have been claimed in between. One that is no
    // longer claimable rules out the whole prize, because its credits are already mixed in.
    prize.isClaimable = [self = Ref(this), ids] {
        return self && std::ranges::all_of(ids, [&](auto& id) { return self->Progress.IsClaimable(id); });
    };
    // Marks all the rewards together, since they are paid as one prize.
    prize.mark = [self = Ref(this), ids] {
        for (const std::string& id : ids)
            if (self) self->Progress.Claim(id);
    };
    return prize;
}

// If he left the game before a hamper.  The map no longer opens.
void SideMapEvent::PayLeftPrizes() {
    // Goes through the levels before the present one. Payouts are released only after Claim has
    // succeeded, so a prize that can't be claimed pays nothing.
    for (int index = 0; index < CurrentLevelIndex(); ++index)
        if (const auto prize = PrizeOfLevel(index); prize && prize->Claim(this, PrizeLook().type))
            game.payouts->ReleasePayouts(prize->ShownPayouts());
}

void SideMapEvent::TakeUpClaims() {
    // Marks rewards as claimed without paying them, where the payment is already known. It covers
    // all levels, not just those before the present one.
    for (int index = 0; index < LevelCount(); ++index)
        if (auto prize = PrizeOfLevel(index); prize && IsPaidElsewhere(prize->what)) prize->mark();
}

EventRewardLook SideMapEvent::PrizeLook() const {
    return {.title = Text("EventTitleLabelRel"),
            .background = Picture("RewardBackgroundImageRel"),
            .hamper = Name("HamperFileNameRel"),
            .type = RewardType::eSideMapEvent,
            .adPlacement = AdPlacements::SideMapEvent};
}

// ---- What the mascot says ----

std::string SideMapEvent::TakeDialogue(bool cameFromHome) {
    SideMapEventSaveData& saved = Saved();
    // The order decides which speech wins. Completion comes before the end, so whoever finished
    // hears about that even after the time is up; neither uses up a speech that is given once.
    if (IsEventComplete()) return Name("SideMapDialogueEventCompleteRel");
    if (IsEventEnded()) return Name("SideMapDialogueEventEndedRel");
    // exchange returns the old value, so the first call finds false, sets the flag and speaks;
    // later calls fall through.
    if (!std::exchange(saved.FirstEntryDialoguePlayed, true)) return Name("SideMapDialogueFirstEntryRel");
    const int level = CurrentLevelIndex();
    const std::map<int, std::string> milestones = ByLevel(data.MilestoneDialogueIds);
    // A milestone is marked as it is handed out, so it is heard once per level. If it falls
    // together with the first entry, that speech comes first and the milestone waits for the next
    // call.
    if (auto milestone = milestones.find(level); level > 0 && milestone != milestones.end())
        if (!std::exchange(saved.MilestoneDialogues[std::to_string(level)], true)) return milestone->second;
    // The greetings below are for arrivals from home; first entry and milestones are spoken either
    // way.
    if (!cameFromHome) return "";
    std::vector<std::string> greetings;
    for (const char* key : {"SideMapDialogueEntryRel", "SideMapDialogueEntry02Rel", "SideMapDialogueEntry03Rel"})
        if (const std::string id = Name(key); !id.empty()) greetings.push_back(id);
    // The empty list is tested first, because a random place needs at least one greeting to choose
    // from.
    return greetings.empty() ? "" : greetings[std::size_t(RandomNumberProvider().Next(int(greetings.size())))];
}

// ---- Its medallion ----

std::vector<MedallionFace> SideMapEvent::Medallion() {
    // This face counts down to the start and opens the announcement, while those of the running
    // states lead to the map and those of the finished ones to the end popup.
    MedallionFace announced = {.state = EventStates::Announcement,
                               .picture = "MedallionImageInactiveRel",
                               .background = "GlobeInactiveImageRel",
                               .countsTo = [this] { return StartTime; },
                               .timeText = "Info[Event_StartsIn]",
                               .open =
                                   [this](auto& context) {
                                       OpenPopup<BaseEventAnnouncingPopup>(context)->Fill(
                                           {.banner = Picture("EventStartHeraldImageRel"),
                                            .title = Text("EventAnnouncingPopupTitleLabelRel"),
                                            .description = Text("EventAnnouncingPopupDescriptionLabelRel"),
                                            .started = Text("EventStartedLabelRel")});
                                   }};
    MedallionFace active = {.state = EventStates::Active,
                            .picture = "MedallionImageActiveRel",
                            .background = "GlobeActiveImageRel",
                            .open = [this](auto& context) { EnterMap(context); },
                            .tapContext = "home_screen_medallion",
                            .linkContext = ""};
    // Joining changes the state but not the medallion, so the face is copied with just its state
    // replaced. Changes to active made below this line would not reach it.
    MedallionFace participant = active;
    participant.state = EventStates::Participant;
    MedallionFace ended = {.state = EventStates::Ending,
                           .picture = "MedallionImageCompleteRel",
                           .background = "GlobeActiveImageRel",
                           .words = [this] { return Text("EventEndedLabelRel"); },
                           .takeNews = [this] { return !HasOpenPopup(); },
                           .open = [this](auto& context) { OpenEndPopup(context); }};
    MedallionFace complete = ended;
    complete.state = EventStates::Complete;
    return {announced, active, participant, ended, complete};
}

void SideMapEvent::EnterMap(const std::string& context) {
    // An empty context enters the map without reporting an interaction.
    if (!context.empty()) FireInteractionAnalytic(context, "side_map_entered");
    // The feature is used without a test, so SideMapEventController has to be registered before
    // this is called.
    LevelServices::Current().metaGame->TryGetFeature<SideMapEventController>()->EnterSideMapMode();
}

void SideMapEvent::OpenEndPopup(const std::string& context) {
    // The flag is set before the popup opens, so a second call does nothing even while the first
    // popup is still up.
    if (std::exchange(Saved().AlreadyShowedEventEndedPopup, true)) return;
    auto popup = OpenPopup<BaseEventEndPopup>(context, "Prefabs/UI/Popups/SideMapEventEndedPopup");
    FillEndPopup(*popup);
}

void SideMapEvent::FillEndPopup(BaseEventPopup& popup) const {
    popup.Fill({.banner = Picture("EventStartHeraldImageRel"),
                .title = Text("EventTitleLabelRel"),
                .description = Text("EventEndPopupDescriptionLabelRel"),
                .ended = Text("EventEndedLabelRel")});
}

void SideMapEvent::AddUserProperties(Json& properties) const {
    // Once the event is complete or over, the player's properties say nothing of it.
    if (IsEventComplete() || IsEventEnded()) return;
    properties["side_map_active"] = true;
    properties["current_side_map_tickets"] = Lives();
    // Counted from 1 to match the level count beside it: index 2 of ten levels is reported as 3 of
    // 10.
    properties["furthest_side_map_level"] = CurrentLevelIndex() + 1;
    properties["max_side_map_level"] = LevelCount();
}
