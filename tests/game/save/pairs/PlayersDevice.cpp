/*
 * Drives one simulated device of a player through deeds, events and screens, and records what each
 * deed changed. Do is the way in for a deed: it brings the events up to date, runs the deed's
 * method, and returns the entries which that method put down. Such methods mostly hand their
 * action to Book, which compares two calls of Look. A device begins offline, and OfferEvents must
 * fill the event catalog before the event deeds find anything to work on. Synchronise goes online,
 * reads, writes and reloads the saved state, and ComeHome wraps it around the visit to the home
 * screen. Problems met on the way gather in troubles until TakeTroubles hands them over.
 */
#include "PlayersDevice.h"

#include "base/Guid.h"
#include "engine/Screen.h"
#include "game/debug/EventCalendar.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/bingo/BingoEvent.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/endofcontent/QJEventService.h"
#include "game/events/race/CompetitiveRaceEvent.h"
#include "game/events/rewards/EventPrize.h"
#include "game/events/rewards/EventRewards.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/events/sidemap/SideMapEvent.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"
#include "game/save/PlayerStateController.h"
#include "game/save/ReloadProgressPopup.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/DeferredConnector.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/gamemanager/GmBaseUrl.h"

// These helpers look their target up anew at every call and dereference it unchecked, so they may
// be used only once the services have started.
static Player& Owner() { return *Project().Player; }
static EventService& Events() { return *Project().EventService; }
static GameManagerService& Client() { return *ServiceManager::Get<GameManagerService>(); }
static ItemManager& Items() { return *ServiceManager::Get<ItemManager>(); }
static ConnectivityService& Network() { return *ServiceManager::Get<ConnectivityService>(); }
// Maps a number onto the list by its remainder: 7 on a list of 3 gives index 1. The list must not
// be empty, since a remainder by zero is undefined. The result refers into the list, so the list
// has to outlive it.
template<class T> static const T& Choose(const std::vector<T>& list, int number) {
    return list[std::size_t(number) % list.size()];
}

PlayersDevice::PlayersDevice(GameSetup setup) : Bot(std::move(setup), false) {
    frame = 0.1f;
    DownloadOnlyWhatIsNeeded();
    // The steps have to go before StartServices, or they could run as part of the start.
    for (const char* step : {"UpdateContentEngine", "SwitchContentUser"})
        game.Initialization().bodies.erase(step);  // its events are offered here
    game.StartServices();
    ServiceManager::Get<ContentEngineService>()->DisableAutomaticRefresh();
    // Every device starts without a connection, so deeds stay local until GoOnline or Synchronise
    // is called.
    GoOffline();
}

// ---- What he sees ----

// Levels unlock them last.
static const std::vector<std::string> avatars = {"robot", "pumpkin", "unicorn", "dragon"};

// Turns the state into a flat list of names and numbers that Book can subtract. Names that begin
// with the furthest prefix hold a level reached, which Book keeps as it is, while the others hold
// amounts that it turns into differences.
Sight PlayersDevice::Look() {
    Sight sight;
    for (const ItemInstance& item : Items().GetInventoryState().ItemList)  // but not what changes with the time
        if (item.DefinitionID != "Heart" && !ItemCurrencyId::IsInfinite(item.DefinitionID))
            sight[item.DefinitionID] = item.RawQuantity;
    // A flag becomes 1 or 0, so an avatar that gets unlocked shows up in Book as a change of 1.
    for (const std::string& avatar : avatars)
        sight[avatar] = Made<PlayerProfileManager>().Avatars.IsAvatarUnlocked(avatar);
    const auto kitchen = Owner().Model<KitchenCustomizationModel>();
    sight["kitchen tasks"] = int(kitchen->CompletedTasksIds.size());
    // Cash in hand plus cash spent gives a total that spending leaves alone: with 30 in hand and
    // 70 spent it is 100, and after 20 more are spent it is 10 + 90, still 100. The spending shows
    // in the next quantity instead.
    sight[furthest + "kitchen cash earned"] = kitchen->Cash + kitchen->CashSpent;
    sight[furthest + "kitchen cash spent"] = kitchen->CashSpent;
    sight[furthest + "level"] = Owner().ReachedLevel();
    for (const Ref<LiveEvent>& each : Events().GetAllEvents()) {
        auto event = each.As<SharedEvent>();
        // Cuts the id at its first colon, because OfferEvents appends the run there. An id such as
        // "bingo:2" gives "bingo ", so the names stay the same from run to run.
        const std::string name = Split(event->Id(), ":").front() + " ";
        // The event itself decides how its points count: as an amount that adds up over devices,
        // or as the furthest point reached.
        sight[(event->AddsUpDevices() ? "" : furthest) + name + "points"] = event->Collected();
        for (const EventReward& reward : event->Progress.Rewards)
            if (event->Progress.IsClaimed(reward.Id)) sight[name + reward.Id] = 1;
        if (auto market = event.As<CollectShopEvent>()) {
            sight[name + "stickers"] = market->GetCurrentCurrency();
            for (const CollectShopItemData& item : market->GetShopItemPack().PackItems)
                sight[name + item.ItemId] = market->IsPurchased(item);
        }
        if (auto bingo = event.As<BingoEvent>()) {
            // The patterns are merely counted, but the collected numbers get a name each, so that
            // Book can show exactly which numbers are new.
            sight[name + "patterns"] = int(bingo->GetCompletedPatternsStrings().size());
            for (int number : bingo->GetSavedDataOfType<BingoEventSaveData>().CollectedNumbers)
                sight[fmt::format("{}{}number {}", furthest, name, number)] = 1;
        }
        if (auto map = event.As<SideMapEvent>()) sight[name + "lives"] = map->Lives();
        // Adds the completed tiers of all reward tracks under one name. Book drops this name
        // again, since FillTrack writes the tiers into its own entries.
        if (auto track = event.As<RewardTrackEvent>())
            for (const TierFill& fill : track->Tiers().FillsBetween(0, track->Collected()))
                sight[tiers] += fill.Completes();
    }
    // Without the zeros, a thing he has none of looks the same as a thing never heard of.
    std::erase_if(sight, [](const auto& each) { return each.second == 0; });
    return sight;
}

// Runs the act between two looks and keeps the difference. Whatever a deed does before or after
// this call stays out of the entry, as the restocking in BuyTickets does. The key names something
// that can happen once, such as a task or a stage; deeds that can be repeated pass an empty one.
void PlayersDevice::Book(const std::string& once, const std::function<void()>& act) {
    const Sight before = Look();
    act();
    Entry entry{once, Look()};
    // The change starts as the state after the act. Coins going from 100 to 112 become 12, and
    // something used up becomes negative, because the lookup adds the missing name as 0. A
    // furthest value is subtracted only if it stayed the same, which makes it 0: level 85 after 85
    // vanishes below, but 86 after 85 stays 86. Names that are new keep their whole quantity.
    for (const auto& [name, quantity] : before)
        if (int& now = entry.change[name]; !name.starts_with(furthest) || now == quantity) now -= quantity;
    std::erase_if(entry.change, [](const auto& each) { return each.second == 0 || each.first == tiers; });
    // A deed that had no effect, such as a hamper opened before, leaves no entry.
    if (!entry.change.empty()) entries.push_back(std::move(entry));
}

// ---- What he does ----

const std::vector<PlayersDevice::Deed> PlayersDevice::Deeds = {
    {"earns coins", &PlayersDevice::EarnCoins},
    {"spends coins", &PlayersDevice::SpendCoins},
    {"buys coins for money", &PlayersDevice::BuyForMoney},
    {"opens a hamper", &PlayersDevice::OpenHamper},
    {"wins a level", &PlayersDevice::WinLevel},
    {"furnishes the kitchen", &PlayersDevice::Furnish},
    {"collects something in an event", &PlayersDevice::CollectInEvent},
    {"claims an event's prize", &PlayersDevice::ClaimPrizeOfEvent},
    {"buys on the market", &PlayersDevice::BuyOnMarket},
    {"takes an offer of the chain", &PlayersDevice::TakeOffer},
    {"opens the chest of a race", &PlayersDevice::OpenChestOfRace},
    {"sees the reward track fill", &PlayersDevice::FillTrack},
    {"buys tickets for bingo", &PlayersDevice::BuyTickets},
    {"bakes for bingo", &PlayersDevice::Bake},
    {"claims a pattern of bingo", &PlayersDevice::ClaimPattern},
    {"wins a stage of the side map", &PlayersDevice::WinStage},
    {"buys lives for the side map", &PlayersDevice::BuyLives},
};
// A race is run without Book, so Do returns no entries for it.
const std::vector<PlayersDevice::Deed> PlayersDevice::DeedsAtHome = {{"runs a race", &PlayersDevice::RunRace}};

std::vector<Entry> PlayersDevice::Do(const Deed& deed, int number) {
    // Lets the events catch up with the clock before the deed. Changes made by these updates are
    // in no entry, as Book has not looked yet.
    for (int i = 0; i < 3; ++i) Events().UpdateEvents();
    entries.clear();
    (this->*deed.act)(number);
    Owner().RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
    for (int i = 0; i < 3; ++i) {  // the last request may have waited for an earlier one
        Client().PlayerStateService.WaitForDisk();
        Step();
    }
    // The list is left in a moved-from state, which is why the next call clears it before the
    // deed.
    return std::move(entries);
}

void PlayersDevice::EarnCoins(int number) {
    // The amount depends on the number, so different deeds can be told apart: number 3 earns 13
    // coins.
    Book("", [&] { Owner().Inventory.Grant({{"Coin", 10 + number}}, "", false); });
}

void PlayersDevice::SpendCoins(int number) {
    Book("", [&] { Owner().Inventory.TryTake("Coin", 10 + number); });
}

void PlayersDevice::BuyForMoney(int) {
    // A new id for every purchase makes its key unique, so two purchases can't be mistaken for
    // one. The payout gets the same text as the entry.
    const std::string purchase = "purchase:" + Guid::New().ToText();
    Book(purchase, [&] {
        RewardServices::Current().payouts->GrantPayouts({{"Coin", 500}}, RewardType::eBoughtInShop, "", purchase);
    });
}

void PlayersDevice::OpenHamper(int number) {
    // There are four hampers in a run: numbers 2 and 6 both mean hamper 2. As there are also four
    // avatars, both numbers choose "unicorn" too. With a different count of avatars, the same
    // hamper could come with different prizes.
    const std::string reason = fmt::format("hamper:{}:{}", run, number % 4);
    Book(reason, [&] {
        auto& rewards = Made<RewardManager>();
        const Reward prize = {.items = {{"Coin", 77}, {.name = "Avatar", .avatarId = Choose(avatars, number)}}};
        const auto id = rewards.CreateReward(RewardType::eRecipeEvent, prize, 40, {.reason = reason});
        if (!id) return;  // it was opened before
        const Reward hamper = *rewards.GetHamperReward(*id, "").baseReward;
        rewards.Claim(hamper, hamper.type);
    });
}

void PlayersDevice::WinLevel(int number) {
    Book("", [&] {
        const int level = Owner().LevelToPlay();
        const GameProgressionMode mode = LevelServices::Current().CurrentProgression();
        auto& hub = Made<MetaGameHandler>();
        hub.LevelEntered(mode);
        hub.LevelWon(mode);
        // Moves on only from the furthest level; winning an earlier one again leaves the level to
        // play alone.
        if (level == Owner().ReachedLevel()) Owner().SetLevelToPlay(level + 1);
        Made<QJEventService>().EndOfContent()->UpdateEventState();  // as home does: the Chef League begins and ends
        // The whole-number division makes numbers 0 to 4 submit no progress, while 12 submits 2.
        for (const Ref<LiveEvent>& event : Events().GetEventsInStateCategory(EventStateCategory::Active))
            event.As<SharedEvent>()->SubmitObjectiveProgress(number / 5);
    });
}

void PlayersDevice::Furnish(int number) {
    auto kitchen = KitchenCustomizationController::Find();
    std::vector<CustomizationTaskModel> tasks = kitchen->GetAvailableTasks();
    // Leaves the tasks he can pay for now. The list may end up empty, so the check below has to
    // come before Choose.
    std::erase_if(tasks, [&](const auto& task) { return task.CashPrice > kitchen->GetCurrentCash(); });
    if (tasks.empty()) return;
    const CustomizationTaskModel task = Choose(tasks, number);
    Book("task " + task.TaskId, [&] { kitchen->CompleteTask(task, /*updateInterface=*/false); });
}

// ---- Events ----

static bool HasPrizesForPlaces(const Ref<SharedEvent>& event) {
    // Tells which events ClaimPrizeOfEvent may use. The four kinds ruled out here have deeds of
    // their own: TakeOffer, WinStage, FillTrack and OpenChestOfRace. The first condition also lets
    // that deed read the front reward without a check.
    return !event->Progress.Rewards.empty() && !event.As<ChainOfferEvent>() && !event.As<SideMapEvent>()
           && !event.As<RewardTrackEvent>() && !event.As<CompetitiveRaceEvent>();
}

void PlayersDevice::CollectInEvent(int number) {
    auto events = Events().GetAllEvents();
    std::erase_if(events, [](const auto& event) {
        return event.template As<ChainOfferEvent>() || event.template As<SideMapEvent>();
    });
    const Ref<LiveEvent> event = Choose(events, number);
    // Nothing is collected once the end time is reached. Otherwise the quantity lies between 1 and
    // 30: number 29 gives 30, and number 30 gives 1 again.
    if (event->Now() < event->EndTime)
        Book("", [&] { event->CollectItemById(SharedEvent::CollectibleId, unsigned(1 + number % 30)); });
}

// The device notices by itself that the place is final.
void PlayersDevice::ClaimPrizeOfEvent(int number) {
    std::vector<Ref<SharedEvent>> events;
    for (const Ref<LiveEvent>& each : Events().GetAllEvents())
        if (auto event = each.As<SharedEvent>(); HasPrizesForPlaces(event)) events.push_back(event);
    const Ref<SharedEvent> event = Choose(events, number);
    const std::string id = event->Progress.Rewards.front().Id;
    // The key holds the full id with its run, so the same event offered in a later run counts as
    // another prize.
    Book("prize of " + event->Id(), [&] {
        // Makes the prize claimable by hand, without waiting for a final place. A prize already
        // claimed isn't put back on the list.
        if (!event->Progress.IsClaimed(id)) event->GetSavedDataOfType<SavedDataRewards>().Claimable = {id};
        EventPrize::RewardOf(event, id).Claim(event, RewardType::eAny);
    });
}

void PlayersDevice::BuyOnMarket(int number) {
    auto market = Running<CollectShopEvent>();
    if (!market) return;
    auto items = market->GetShopItemPack().PackItems;
    const CollectShopItemData item = Choose(items, number);
    Book("market " + item.ItemId, [&] { market->HandlePurchaseOfShopItem(item); });
}

void PlayersDevice::TakeOffer(int) {
    auto chain = Running<ChainOfferEvent>();
    if (!chain || !chain->CurrentOffer()) return;
    chain->DebugQuickOffersOverride = true;  // without an advert or money
    // The key is built before Book runs the purchase, so it names the offer being taken and not
    // the one that follows it.
    Book("offer " + chain->CurrentOffer()->RewardId, [&] { chain->BuyOffer(); });
}

void PlayersDevice::OpenChestOfRace(int) {
    auto event = Running<CompetitiveRaceEvent>();
    if (!event || event->Race.Index() == event->NumberOfRaces()) return;
    // Copied now because GoToNext moves the index at the end, while the record and the key must
    // belong to the race being won.
    const int race = event->Race.Index();
    event->Race.Begin();
    // The win is written into the saved record directly, without running the race. The rank
    // follows the index, so race 0 is won at rank 1 and race 2 at rank 3. All this happens before
    // Book, which therefore sees just what the chest gives.
    CompetitiveRaceSaveData& record = event->Saved().RaceDataArray[std::size_t(race)];
    record.State = CompetitiveRaceState::Won;
    record.RankWhenRaceWon = 1 + race;
    Book(fmt::format("chest {}", race), [&] { event->Chest().Claim(event, RewardType::eCompetitiveRaceReward); });
    event->Race.GoToNext();
}

// Writes the entries itself instead of using Book, because one payment can cover several tiers and
// each needs its own key. The quantities come from the tiers' credits and not from a look at what
// arrived.
void PlayersDevice::FillTrack(int) {
    auto track = Running<RewardTrackEvent>();
    if (!track) return;
    // Must be read before the payment, after which these tiers would no longer count as unpaid.
    const auto unpaid = track->UnpaidTiers();
    track->PayCompletedTiers();
    for (int tier : unpaid) {
        // Counts one tier under the name that Look uses for the completed tiers. The credits are
        // then added up, as a payout name may occur more than once, and infinite items are left
        // out as they are in Look.
        Entry& entry = entries.emplace_back(fmt::format("tier {}", tier), Sight{{tiers, 1}});
        for (const RewardPayout& payout : PayoutsOf(track->Tiers().Tier(tier).Credits))
            if (!ItemCurrencyId::IsInfinite(payout.name)) entry.change[payout.name] += payout.quantity;
    }
}

void PlayersDevice::BuyTickets(int number) {
    auto bingo = Running<BingoEvent>();
    if (!bingo) return;
    // Restocks before the offers are read, and outside Book, so that the entry shows the purchase
    // alone.
    bingo->RestockShop();
    auto offers = bingo->ShopOffers();
    Book("", [&] { bingo->Buy(Choose(offers, number)); });
}

void PlayersDevice::Bake(int) {
    auto bingo = Running<BingoEvent>();
    if (!bingo) return;
    bingo->DebugWinningNumbers = true;
    // Plays a fresh board until a prize can be claimed or no numbers are left to call. The prize
    // stays unclaimed here; ClaimPattern picks it up as a deed of its own.
    Book("", [&] {
        bingo->DealBoard();
        bingo->BakeNewBatch();
        while (!bingo->GetCallingNumbers().empty() && !bingo->FindPrizeToClaim()) bingo->CallNextNumber();
    });
}

void PlayersDevice::ClaimPattern(int) {
    auto bingo = Running<BingoEvent>();
    if (!bingo) return;
    // With no completed pattern waiting, nothing is claimed and no entry is made.
    if (auto pattern = bingo->FindPrizeToClaim())
        Book(fmt::format("pattern {}", pattern->PatternId), [&] { bingo->ClaimPrize(pattern->PatternId); });
}

void PlayersDevice::WinStage(int) {
    auto map = Running<SideMapEvent>();
    if (!map || map->IsEventComplete() || map->IsEventEnded()) return;
    // Read before the completed level is added, so that both the key and the prize below belong to
    // the stage just won.
    const int stage = map->CurrentLevelIndex();
    Book(fmt::format("stage {}", stage), [&] {
        map->TryAddCollectibles(GmcEventCollectibleType::SideMapCompletedLevels, 1);
        // Lets the event take in the completed level before its prize is looked up.
        Events().UpdateEvents();
        if (auto prize = map->PrizeOfLevel(stage)) prize->Claim(map, RewardType::eSideMapEvent);
    });
}

void PlayersDevice::BuyLives(int number) {
    auto map = Running<SideMapEvent>();
    if (!map) return;
    map->RestockShop();
    auto offers = map->ShopOffers();
    Book("", [&] { map->Buy(Choose(offers, number)); });
}

// Begins one, or ends it: he wins every other one.
void PlayersDevice::RunRace(int number) {
    auto event = Running<CompetitiveRaceEvent>();
    if (!event) return;
    // Starting a race is the whole deed. A later call finds it running and ends it below.
    if (event->IsInState(EventStates::Active) && event->CanStartRace()) return void(event->StartRace());
    if (!event->Race.IsRunning()) return;
    // Gives the goal score to the player on even numbers and to all of his rivals on odd ones. The
    // loop goes over a copy, so setting a score may change the list of racers without disturbing
    // it.
    for (const Racer& racer : std::vector(event->Race.Racers()))
        if (racer.IsLocalPlayer == (number % 2 == 0)) event->Race.SetScore(racer.PlayerId, event->RaceGoal());
    event->Race.Finish();
}

// ---- Screens ----

std::vector<std::string> PlayersDevice::ComeHome() {
    (void)Synchronise();
    if (game.engine.scenes.ActiveName().empty()) game.Start();
    // Fills shownResults with the popups that are open already, so that the calls made while
    // resting add just the new ones.
    NoteResults();
    results.clear();  // those have come before he could hear of his other device
    // Both have to hold: the home screen comes to rest, and the play button can really be reached.
    // NoteResults is passed along so that popups which open and close in the meantime are noticed.
    if (!hands.RestAtHome([this] { NoteResults(); }) || !ButtonInReach("PlayButton"))
        troubles.push_back("he can't play, because of " + WhatKeepsHimBusy());
    (void)Synchronise();
    return std::move(results);
}

// Describes the obstacle for a trouble report: the holders of attention, the open popup, then
// whatever lies at the play button's position with its parents, as in "holders, popup < object <
// parent". Without a play button the last part is left out.
std::string PlayersDevice::WhatKeepsHimBusy() {
    std::string all = HomeServices::Current().attention.Holders();
    if (auto popup = CurrentScene().PopupManager->CurrentPopup()) all += ", " + popup->Object().name;
    const auto play = ObjectIdentifier::Find("PlayButton");
    for (Ref<SceneObject> hit = play ? game.engine.HitAt(play->Position()) : nullptr; hit; hit = hit->Parent())
        all += " < " + hit->name;
    return all;
}

void PlayersDevice::NoteResults() {
    std::set<std::string> shown;
    for (const Ref<LiveEvent>& each : Events().GetAllEvents()) {
        auto event = each.As<SharedEvent>();
        auto race = event.As<CompetitiveRaceEvent>();
        // A popup tells a result if its event is ending, or if a race has a reward to claim. Other
        // popups are passed over.
        const bool tellsResult =
            event->Category() == EventStateCategory::Ending || event->IsInState(RaceStates::RewardToClaim);
        if (!event->HasOpenPopup() || !tellsResult) continue;
        shown.insert(fmt::format("{} {}{}", Split(event->Id(), ":").front(), event->CurrentState().Id,
                                 race ? fmt::format(" of race {}", race->Race.Index()) : ""));
    }
    // Adds the results that weren't on show at the previous call, so a popup that stays open is
    // reported once. One that closes and opens again later counts as new. The sets are sorted, as
    // set_difference requires.
    std::ranges::set_difference(shown, shownResults, std::back_inserter(results));
    shownResults = std::move(shown);
}

void PlayersDevice::EnterLevel() {
    // A failed start leaves isInLevel unset, so TakeTroubles won't also report a level as taken
    // away.
    if (!hands.EnterLevel()) return troubles.push_back("no level begins:\n" + Describe(game.engine.Root()));
    isInLevel = true;
    // Changes the inventory in the middle of the level, which gives his other devices something to
    // hear of during the wait.
    Owner().Inventory.TryTake("Coin", 1);
    Wait(5);  // until all of his devices could have heard of that
}

void PlayersDevice::EndLevel(int number) {
    // Cleared before leaving, so that the way home isn't taken for the loss of a level.
    isInLevel = false;
    if (!hands.EndLevel(number % 2 == 0 ? LevelOutcome::Won : LevelOutcome::Lost))
        troubles.push_back("no way leads home:\n" + Describe(game.engine.Root()));
}

std::vector<std::string> PlayersDevice::TakeTroubles() {
    // A level counts as taken if the device is no longer settled or the popup for reloading
    // progress is open. Clearing the flag keeps the same loss from being reported twice.
    if (isInLevel && (!IsSettled() || CurrentScene().PopupManager->CurrentPopup().As<ReloadProgressPopup>())) {
        troubles.push_back("his level was taken from him");
        isInLevel = false;
    }
    // Empties the list while returning it, so every trouble is handed over once.
    return std::exchange(troubles, {});
}

// ---- The device ----

bool PlayersDevice::Await(const std::function<bool()>& condition) {
    // The condition is tested first, so one that holds already costs no step. The limit is
    // measured in the device's own time, which has to advance with Step for the loop to give up.
    for (float end = time + 30; !condition(); Step()) {
        if (time > end) return false;
        BackgroundWork::AwaitNextEnd(1ms);
    }
    return true;
}

void PlayersDevice::SetClock(DateTime now) {
    auto& clock = *ServiceManager::Get<TimeService>();
    // Adds the missing difference to the offset instead of replacing it: a clock that should be 90
    // seconds further on gets 90 more.
    clock.timeOffsetHandler.UptimeDebugOffset += (now - clock.UtcNow()) / 1s;
}

std::map<std::string, DateTime> PlayersDevice::OfferEvents(int number, DateTime begin) {
    std::map<std::string, DateTime> ends;
    run = number;
    // Reads the samples once per device. The loop below works on copies, or the run appended to
    // ContentId would pile up with every call.
    if (samples.empty()) samples = ServiceManager::Get<EventCalendar>()->AllEntries("en");
    // Writes straight into the catalog the service holds. The constructor turned off its automatic
    // refresh, so that the offered events stay in place.
    auto& content = const_cast<ContentCatalogModel&>(ServiceManager::Get<ContentEngineService>()->ContentData());
    content = {};
    content.DataSource = DataSource::Remote;
    content.IsFetchedInThisRun = true;
    for (int hours = 0; EventModel event : samples) {
        if (event.ContentId == "chain-offer-midnight" || event.ContentId == "reward-track-rockets") continue;
        // The ends take turns at one, two and three hours after the beginning, and the fourth
        // event is back at one hour. Skipped events don't use up a turn. The returned map is keyed
        // by the id without its run, as that is appended later.
        const DateTime end = ends[event.ContentId] = begin + (1 + hours++ % 3) * 1h;
        event.PlayerData = {.PlayerDataUrl =
                                fmt::format("https://api.{}/contentengine/events/{}/{}/players/{}", GmBaseUrl::Domain(),
                                            event.ContentId, firstRun + run, Player()),
                            .CollectableItemId = fmt::format("{}-{}", event.ContentId, firstRun + run)};
        event.ContentId += fmt::format(":{}", run);
        // A start one minute early means the events are already under way when the beginning
        // comes.
        event.StartAt = (begin - 1min).ToText();
        event.EndAt = end.ToText();
        content.EventCatalog.ListedIds.push_back(event.ContentId);
        content.EventCatalog.Catalog.emplace(event.ContentId, event);
    }
    Events().RefreshEventsFromContentEngine();
    // Marks the start of bingo and of the reward track as seen, which needs the events to have
    // been refreshed first.
    if (auto bingo = Running<BingoEvent>())
        bingo->GetSavedDataOfType<BingoEventSaveData>().AlreadyShowedEventStartedPopup = true;
    if (auto track = Running<RewardTrackEvent>()) track->GetSavedDataOfType<RewardTrackEventSaveData>().Entered = true;
    for (int i = 0; i < 3; ++i) Events().UpdateEvents();
    return ends;
}

void PlayersDevice::GoOffline() {
    Network().ConnectivityOverrideState = ConnectivityOverrideStates::OverrideToUnconnected;
}

void PlayersDevice::GoOnline() {
    Network().ConnectivityOverrideState = ConnectivityOverrideStates::NoOverride;
    Step();
    // Connects only if the step after lifting the override hasn't already brought the device
    // online.
    if (!Client().AuthenticatedAndOnline()) Await(Made<DeferredConnector>().ConnectAsync());
}

// Reads the outside progress before asking for his own to be written, then reloads the items. The
// earlier waits don't affect the result: it is true only if, in the end, no inventory transactions
// are pending and the player state is available within the time limit.
bool PlayersDevice::Synchronise() {
    GoOnline();
    Await(Owner().ReadProgressSaveDataFromExternalSource(false));
    Owner().RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
    Await(Items().ReloadData());
    Wait(1);
    return Await(
        [] { return Items().GetInventoryState().Transactions.empty() && Made<PlayerStateController>().IsAvailable(); });
}

void PlayersDevice::BeginAsRegularPlayer() {
    Owner().SetLevelToPlay(85);  // some wins before the Chef League
    Owner().RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
}

std::string PlayersDevice::Player() { return Client().Id(); }

void PlayersDevice::SwitchPlayer(const std::string& id, const std::string& session, const std::string& secret) {
    // The outcome isn't passed on; Player gives the id in use afterwards.
    Await(Client().SwitchPlayer(id, session, secret));
}
