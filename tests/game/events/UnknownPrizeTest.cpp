// Prizes of a kind that only a later build can pay: the server may offer them, and another device may have brought
// them.
#include "EventBench.h"
#include "EventPhone.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/race/CompetitiveRaceEvent.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/save/ItemManagerProvider.h"
#include "game/shop/ShopBench.h"

static constexpr auto unknown = "Crystal";
static int Crystals() { return Project().Player->Inventory.GetQuantity(unknown); }

namespace {
struct UnknownPrizes : EventBench {
    RewardManager& depot = Made<RewardManager>();

    // Replaces all that the reward paid with one of each item. The place counts from 0, so 3 is R4
    // in chain-offer, and at() throws if the event has no such reward.
    static void PutIntoReward(EventModel& entry, std::size_t place, std::initializer_list<const char*> items) {
        Json& credits = entry.Content.components["rewards"].at(place)["data"]["credits"] = Json::array();
        for (const char* item : items) credits.push_back({{"currency", item}, {"creditType", item}, {"quantity", 1}});
    }
    static void PutIntoFirstReward(EventModel& entry) { PutIntoReward(entry, 0, {unknown}); }
    static void PutOnMarket(EventModel& entry) {
        for (Json& pack : entry.CustomPayload["ShopItemPacks"])
            pack["PackItems"][0]["ItemId"] = pack["RewardItems"][0]["ItemId"] = unknown;
    }
    // The getter hands out the catalogue as const, so the cast is what lets a test add to it in
    // place. A second call with the same item would add a second entry.
    static void LearnOfIt(const char* item = unknown) {  // from the catalogue that a login brings
        const CatalogState& catalogue = Project().ItemManagerProvider->GetItemManager()->GetCatalogState();
        const_cast<CatalogState&>(catalogue).DefinitionList.emplace_back(item, 0);
    }
    // Takes its arguments by value, for a coroutine may go on after its caller's temporaries are
    // gone; the flow lives in its frame, too. It runs at once up to its first wait, so a routine
    // that has ended right after the call had nothing to wait for.
    static Routine Present(Ref<SharedEvent> event, std::string id) {
        EventRewardFlow flow(event, id, {});
        co_await flow.ShowNext();
    }
    // Claims each reward that the depot offers and returns the unique ids, which the set sorts and
    // rids of duplicates. The result is empty when the depot offers nothing, even if it stores
    // rewards that can't be paid yet.
    std::string OpenAll() {  // what waits in the depot, by its names
        std::set<std::string> opened;
        std::vector<int> seen;
        while (auto reward = depot.GetUnredeemedReward(seen)) {
            // Noted before the claim, so that a reward whose claim fails isn't offered again and
            // the loop ends.
            seen.push_back(reward->rewardId);
            const Reward found = *depot.GetHamperReward(reward->rewardId, "").baseReward;
            EXPECT_TRUE(depot.Claim(found, found.type));
            opened.insert(found.uniqueId);
        }
        return fmt::format("{}", fmt::join(opened, " "));
    }
};
}

TEST_F(UnknownPrizes, WaitInTheDepotForTheVersionThatKnowsThem) {
    for (const char* name : {"chef-league", "clan-contest", "clan-goal", "first-try", "hot-streak", "side-map"}) {
        auto& event = Offer<SharedEvent>(name, PutIntoFirstReward);
        const std::string id = event.Progress.Rewards.front().Id;
        event.GetSavedDataOfType<SavedDataRewards>().Claimable = {id};
        // The second round presents a reward that is already claimed, which must add no second
        // hamper. OpenAll would hide a repeated id, but the sum of 8 Crystals at the end would
        // not.
        for (int times = 0; times < 2; ++times) {
            const Routine presenting = Present(&event, id);
            EXPECT_TRUE(presenting.IsEnded()) << name << " opens a hamper";
            EXPECT_TRUE(event.Progress.IsClaimed(id)) << name;
        }
    }
    Offer<ChainOfferEvent>("chain-offer", PutIntoFirstReward);
    auto& track = Offer<RewardTrackEvent>("reward-track", PutIntoFirstReward);
    track.GetSavedDataOfType<RewardTrackEventSaveData>().Entered = true;
    for (int i = 0; i < 3; ++i) events.UpdateEvents();
    // 25 points fill the first tier of 20 and no other. It pays only the unknown item, so nothing
    // is returned here, yet its reward turns up in the depot below.
    track.SubmitObjectiveProgress(25);
    EXPECT_TRUE(track.PayCompletedTiers().empty());
    EXPECT_EQ(OpenAll(), "");

    LearnOfIt();
    EXPECT_EQ(OpenAll(), "chain-offer/R1/1 chef-league/R1/1 clan-contest/R1/1 clan-goal/Chest1/1 first-try/R1/1 "
                         "hot-streak/R1/1 reward-track/tier-1/1 side-map/R1/1");
    EXPECT_EQ(Crystals(), 8);
}

// Two unknown items, learnt one after the other, show that the parts of one purchase wait
// separately.
TEST_F(UnknownPrizes, OfAPurchaseWaitEachUntilItIsKnown) {
    static constexpr auto other = "Pearl";
    OpenHome();
    ShopOf shop(game);
    ASSERT_TRUE(WaitFor([&] { return shop.purchases.IsReady(); }));
    shop.store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    ShopItem bundle = shop.Item("Coins1");
    for (const char* item : {unknown, other}) bundle.payouts.push_back({item, 1});
    const int coins = Coins();
    shop.purchases.PurchaseItem(bundle, "");
    auto& chain = Offer<ChainOfferEvent>("chain-offer",
                                         [](EventModel& entry) { PutIntoReward(entry, 0, {"Coin", unknown, other}); });
    EXPECT_TRUE(chain.TakeBoughtOffer("purchase:offer"));
    // What is known is paid at once: 500 from the bundle and 1 from the chain offer.
    EXPECT_EQ(Coins(), coins + 500 + 1);
    (void)logged.Take();  // a part of both can't be paid

    // Pearl is learnt first. In the second round the depot must again offer nothing, though the
    // Crystals still wait in it. Each item then comes to 2, one from the bundle and one from the
    // offer.
    for (const char* item : {other, unknown}) {
        EXPECT_EQ(OpenAll(), "");
        LearnOfIt(item);
        OpenAll();
        EXPECT_EQ(ShopOf::Owned(item), 2) << item;
    }
}

TEST_F(UnknownPrizes, AreGivenAlsoBehindAnOfferThatCannotBeSoldYet) {
    auto& chain = Offer<ChainOfferEvent>("chain-offer", [](EventModel& entry) {
        for (std::size_t place : {2, 3}) PutIntoReward(entry, place, {unknown});
    });
    chain.DebugQuickOffersOverride = true;
    // Takes R1 and R2, and checks before each that R4 isn't given ahead of its turn. The update
    // after the loop then steps over R3 without giving it, puts R4 into the depot and stops at R5.
    for (int taken = 0; taken < 2; ++taken) {
        events.UpdateEvents();
        EXPECT_FALSE(depot.WasGivenFor("chain-offer/R4/1"));
        chain.BuyOffer();
    }
    events.UpdateEvents();
    EXPECT_TRUE(depot.WasGivenFor("chain-offer/R4/1"));
    EXPECT_FALSE(depot.WasGivenFor("chain-offer/R3/1")) << "it is sold for money";
    EXPECT_EQ(chain.CurrentOffer()->RewardId, "R5");
}

TEST_F(UnknownPrizes, HoldUpNothingThatComesAfterThem) {
    auto& chain = Offer<ChainOfferEvent>("chain-offer", PutIntoFirstReward);
    auto& track = Offer<RewardTrackEvent>("reward-track", PutIntoFirstReward);  // of 20, 30, 40, ...
    auto& race = Offer<CompetitiveRaceEvent>("race", PutIntoFirstReward);
    auto& market = Offer<CollectShopEvent>("collect-shop", PutOnMarket);
    track.GetSavedDataOfType<RewardTrackEventSaveData>().Entered = true;
    race.GetSavedDataOfType<CompetitiveRaceEventSaveData>().RaceDataArray = {
        {.State = CompetitiveRaceState::Won, .RankWhenRaceWon = 1}};
    for (int i = 0; i < 3; ++i) events.UpdateEvents();

    EXPECT_EQ(chain.CurrentOffer()->RewardId, "R2");
    EXPECT_TRUE(race.PresentPrize().IsEnded());
    EXPECT_FALSE(race.HasUnclaimedRewards()) << "the next race begins";
    // These points go beyond the first tier. Its Crystal isn't among the payouts, so both of them
    // come from later tiers.
    track.SubmitObjectiveProgress(55);
    EXPECT_EQ(track.PayCompletedTiers().size(), 2u) << "an item, and something for an advert";
    EXPECT_EQ(track.Unprocessed(), 0);

    market.ChangeCurrency(1000);
    const ShopItemPack pack = market.GetShopItemPack();
    for (const CollectShopItemData& item : pack.PackItems) EXPECT_TRUE(market.HandlePurchaseOfShopItem(item));
    EXPECT_EQ(market.GetNormalisedProgress(), 1);
}

TEST_F(UnknownPrizes, StayInTheDepotAndOpenNothing) {
    auto& stored = *Project().Player->Model<RewardDepotModel>();
    stored.Rewards.clear();
    for (RewardType type : {RewardType::eLevelReward, RewardType::ePlayerXP})
        stored.Rewards.push_back({.set = stored.GenerateNextId(),
                                  .items = {{.name = unknown, .quantity = 1}},
                                  .type = type,
                                  .uniqueId = fmt::format("{}", type)});
    EXPECT_FALSE(depot.GetUnredeemedReward(std::vector<int>()));
    // One of the two stored rewards is a level reward, but it mustn't count while it can't be
    // paid, or it would pass for the next gift.
    EXPECT_FALSE(depot.HasUnredeemedLevelReward());
    depot.CreateLevelReward(30);
    EXPECT_TRUE(depot.HasUnredeemedLevelReward()) << "the next gift comes";
    // The two unknown ones and at least one new gift: none was dropped for being unpayable.
    EXPECT_GE(stored.Rewards.size(), 3u);
}

// A market that was sold out sells what is new, and gives no second hamper.
TEST_F(UnknownPrizes, CanBeBoughtOnceTheyAreKnown) {
    auto& market = Offer<CollectShopEvent>("collect-shop", PutOnMarket);
    auto& saved = market.GetSavedDataOfType<CollectShopEventSaveData>();
    // Set by hand to keep the start popup from opening at home ahead of the hamper.
    saved.AlreadyShowedEventStartedPopup = true;
    events.UpdateEvents();
    market.ChangeCurrency(1000);
    const ShopItemPack pack = market.GetShopItemPack();
    for (const CollectShopItemData& item : pack.PackItems) EXPECT_TRUE(market.HandlePurchaseOfShopItem(item));
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventRewardHamperPopup"));
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup()->Escape(), saved.EventCompletedByPlayer; }));
    ASSERT_TRUE(WaitFor([&] { return market.IsInState(EventStates::Complete); }));
    EXPECT_FALSE(market.IsVisible());
    (void)logged.Take();  // a part of the hamper can't be paid

    LearnOfIt();
    // Offers the same event again, and market still refers to it. The item that is now known
    // brings it back from Complete to Active.
    Offer<CollectShopEvent>("collect-shop", PutOnMarket);
    events.UpdateEvents();
    ASSERT_TRUE(market.IsVisible() && market.IsInState(EventStates::Active));
    // Entry 0 is the one that PutOnMarket has changed. Once it is bought, the market is sold out
    // again and hides.
    EXPECT_TRUE(market.HandlePurchaseOfShopItem(market.GetShopItemPack().PackItems.at(0)));
    EXPECT_GT(Crystals(), 0);
    EXPECT_FALSE(market.IsVisible());
}

namespace {
// Its First Try! pays the first place something that is not in the catalogue yet.
struct ServerBeforeItsTime : TemporaryFolder, TestServer {
    // TemporaryFolder must stay the first base: bases are built in that order, and path has to
    // exist before TestServer gets its content. ContentIn is static, since it runs before the
    // server is built.
    ServerBeforeItsTime() : TestServer("", ContentIn(path)) {}
    static std::string ContentIn(const std::string& folder) {
        std::filesystem::copy("server/content", folder, std::filesystem::copy_options::recursive);
        std::filesystem::create_directory_symlink(PacksOfTheBuild(), folder + "/packs");
        Change(folder + "/events/first-try", "event.json",
               [](Json& event) { event["rewards"][0]["pays"] = {{unknown, 1}}; });
        return folder;
    }
    static void Change(const std::string& folder, const std::string& file, const std::function<void(Json&)>& change) {
        const UnencryptedFileSystem files(folder);
        Json json = ParseJson(files.LoadFile(file).value());
        change(json);
        ASSERT_TRUE(files.SaveFile(file, PrintJson(json)));
    }
};
}

TEST(UnknownPrizeOfALeague, OpensAtHomeOnceALoginHasBroughtIt) {
    ServerBeforeItsTime server;
    TemporaryFolder device;
    // Optional, so that the phone can be thrown away and started anew on the same device folder.
    std::optional<Phone> phone(std::in_place, device, server);
    RunningGame::HaveGifts();
    phone->Reach(30);
    auto league = [] { return Project().EventService->GetEarliestEventByType<FirstTryCompletionEvent>(); };
    auto untilState = [&](const char* state) {
        phone->Until(state, [&] { return league() && league()->IsInState(state); });
    };
    auto& calendar = *ServiceManager::Get<EventCalendar>();
    const auto started = calendar.StartNow("first-try", 60);
    untilState(EventStates::Active);
    league()->TryAddCollectibles(GmcEventCollectibleType::FirstTryCompletionPoints, 100'000, {.isExact = true});
    untilState(EventStates::Participant);
    // Waits until the ranks from the server hold the full score, for the place at the end depends
    // on it.
    phone->StepUntil([&] {
        (void)league()->Board.Refresh();
        const ScoreModel* own = league()->Leaderboard->LeaderboardRanksData.CurrentPlayerScore();
        return own && own->rankedScore == 100'000;
    });
    const auto ended = calendar.EndNow("first-try");
    std::set<std::string> seen;
    // Leaves a popup that isn't at rest alone and tries again at the next call. The names it
    // gathers tell afterwards that the ranks were shown and no hamper was.
    auto closePopup = [&] {
        Ref<AbstractPopupController> popup = CurrentScene().PopupManager->CurrentPopup();
        if (popup && popup->IsAtRest()) seen.insert(popup->Object().name), popup->Escape();
        return popup.As<RewardHamperPopup>() != nullptr;
    };
    phone->Until("the end", [&] { return closePopup(), !league(); });
    EXPECT_TRUE(seen.contains("FirstTryCompletionEventMainPopup"));
    EXPECT_FALSE(seen.contains("BaseEventRewardHamperPopup"));

    // The old game is gone before the catalogue changes, so only the login of the new one can
    // bring the item.
    phone.reset();
    ServerBeforeItsTime::Change(server.path, "inventory-catalog.json", [](Json& catalogue) {
        catalogue["DefinitionList"].push_back({{"ID", unknown}, {"InitialAllocation", 0}, {"Modules", Json::array()}});
    });
    phone.emplace(device, server);
    phone->Until("the prize", [&] { return closePopup(), Crystals() == 1; });
}
