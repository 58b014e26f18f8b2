/*
 * Runs a chain of offers on the EventBench, partly through its popup at home and partly by calling
 * the event alone. The number of offers taken drives a chain: GetEventProgress returns it, and it
 * decides which offer comes next, which product can be sold and when the end is reached. Tests
 * take offers with PressOffer or BuyOffer, then compare that count with the coins gained and the
 * panels shown. The first offer is free, the second needs an advert and the third is bought in the
 * store.
 */
#include "EventBench.h"
#include "game/events/EventLinks.h"
#include "game/events/bingo/BingoEvent.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/chainoffer/ChainOfferSales.h"
#include "game/events/chainoffer/ChainOfferView.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/shop/ShopBench.h"
#include "packages/ContentEngineService/ContentEngineService.h"

namespace {
// The chain is offered while the fixture is built, so it exists before a test opens home or
// changes its times.
struct ChainOffers : EventBench {
    static constexpr auto name = "chain-offer", popup = "ChainOfferEventPopup";
    ChainOfferEvent& chain = Offer<ChainOfferEvent>(name);

    // Searches the whole scene on each call, because taking an offer changes which panels exist.
    // Place 0 is the offer that can be taken next.
    std::vector<Ref<ChainOfferView>> Panels() { return game.engine.Root().GetAll<ChainOfferView>(); }
    // Finds the button by climbing up from its label. A place without a panel makes at() throw,
    // and the Step gives the game a frame to act on the press.
    void PressOffer(int place) {
        Panels().at(place)->Object().Find("buttonText")->GetInParents<Button>()->Press();
        Step();
    }
    // While the panels move up there may be one more than three, so this waits for the count and
    // for the surplus panel to go. The further wait of 2 runs only if that succeeded, and the
    // comma expression then yields true.
    bool ShowsNextOffer(int taken) {
        return WaitFor([&] { return chain.GetEventProgress() == taken && Panels().size() <= 3; }, 3) && (Wait(2), true);
    }
};
}

TEST_F(ChainOffers, AreTakenOneAfterAnotherUntilAllAreGone) {
    OpenHome();
    ASSERT_TRUE(OpensByItself(popup));
    EXPECT_EQ(TextOf("ChainOfferEventPopup title"), "Breakfast in Bed");
    EXPECT_EQ(Panels().size(), 3u);
    const int coins = Coins();
    PressOffer(1);  // locked
    EXPECT_EQ(chain.GetEventProgress(), 0);
    PressOffer(0);
    // A second press straight after the first, before the next offer has moved up. It must not
    // count, so the coins rise by 50 once.
    PressOffer(0);
    EXPECT_EQ(Coins(), coins + 50);
    ASSERT_TRUE(ShowsNextOffer(1));

    // The second offer needs an advert. Unwatched, it leaves the count at 1; watched, the same
    // press adds 75 coins, which makes 50 + 75 = 125.
    watchesAds = false;
    PressOffer(0);
    EXPECT_EQ(chain.GetEventProgress(), 1);
    watchesAds = true;
    PressOffer(0);
    EXPECT_EQ(Coins(), coins + 125);
    ASSERT_TRUE(ShowsNextOffer(2));

    // From here a press alone takes an offer, also the third, which otherwise goes through the
    // store.
    chain.DebugQuickOffersOverride = true;
    for (int taken = 3; taken <= chain.GetEventGoal(); ++taken) {
        // Before offer number taken is pressed, goal - taken + 1 offers are left, and three panels
        // at most show them. With a goal of 10, the last three rounds see 3, 2 and 1 panels.
        EXPECT_EQ(Panels().size(), std::size_t(std::min(3, chain.GetEventGoal() - taken + 1)));
        PressOffer(0);
        ASSERT_TRUE(ShowsNextOffer(taken));
    }
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    EXPECT_EQ(TextOf("BaseEventEndPopup title"), "Every crumb!");
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return !Medallion(); }));
    EXPECT_TRUE(chain.IsInState(EventStates::Terminated));
}

TEST_F(ChainOffers, AreTheNextOnesOnceAnotherDeviceHasTakenTheFirst) {
    OpenHome();
    ASSERT_TRUE(OpensByItself(popup));
    // Raises the count behind the open popup, so its first panel still shows an offer that is
    // already gone.
    chain.Items.CollectItemById(SharedEvent::CollectibleId, 1);
    const int coins = Coins();
    // This press gives nothing, since the panel and the count disagree, but it brings the panels
    // up to date. The next press then takes the second offer and its 75 coins.
    PressOffer(0);
    EXPECT_EQ(Coins(), coins) << "the panel had shown the first";
    EXPECT_EQ(Panels().size(), 3u);
    PressOffer(0);
    EXPECT_EQ(Coins(), coins + 75);
    // Brings the count to the goal or beyond without a press. The end popup has to follow from the
    // count alone.
    chain.Items.CollectItemById(SharedEvent::CollectibleId, unsigned(chain.GetEventGoal()));
    EXPECT_TRUE(OpensByItself("BaseEventEndPopup"));
}

TEST_F(ChainOffers, GiveWhatWasBoughtOnceAlsoWithoutAScreen) {
    ChainOfferSales sales(events);
    chain.DebugQuickOffersOverride = true;
    // A product is for sale only while its offer is the next one. This one belongs to the third
    // offer, so it is refused at a count of 0, sold at 2 and refused again at 3.
    EXPECT_FALSE(sales.Sells("chain_breakfast_1"));
    chain.BuyOffer(), chain.BuyOffer();
    ASSERT_TRUE(sales.Sells("chain_breakfast_1"));
    const int coins = Coins();
    EXPECT_TRUE(sales.Grant("chain_breakfast_1", "purchase:1"));
    EXPECT_EQ(Coins(), coins + 600);
    EXPECT_EQ(chain.GetEventProgress(), 3);
    EXPECT_FALSE(sales.Sells("chain_breakfast_1"));
}

TEST_F(ChainOffers, GiveWhatWasBoughtToTheChainThatRuns) {
    chain.EndTime = chain.Now() - 1s;  // it stays listed for some days
    // A ContentId of its own makes this a second event beside the first instead of an update of
    // it.
    auto& next = Offer<ChainOfferEvent>(name, [](EventModel& entry) { entry.ContentId = "next"; });
    events.UpdateEvents();
    // Both chains now stand before the same product, so only their times can tell which of them
    // gets the purchase.
    for (ChainOfferEvent* each : {&chain, &next}) {
        each->DebugQuickOffersOverride = true;
        each->BuyOffer(), each->BuyOffer();
    }
    EXPECT_TRUE(ChainOfferSales(events).Grant("chain_breakfast_1", "purchase:1"));
    EXPECT_EQ(chain.GetEventProgress(), 2);
    EXPECT_EQ(next.GetEventProgress(), 3);
}

// Else a game that is killed after the save gets the purchase again, and with it the next offer of the same product.
TEST_F(ChainOffers, AreNeverSavedWithoutTheRecordOfTheirPurchase) {
    OpenHome();
    ShopOf shop(game);
    ASSERT_TRUE(WaitFor([&] { return shop.purchases.IsReady(); }));
    shop.store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    // The override takes the first two offers without advert or store. It is switched off again so
    // that the third one really passes through the store.
    chain.DebugQuickOffersOverride = true;
    chain.BuyOffer(), chain.BuyOffer();
    chain.DebugQuickOffersOverride = false;
    int saves = 0;
    struct : Tracked {
    } listener;
    Project().Player->OnStartUpdatingLocalSaveData.Add(&listener, [&] {
        // Counts the saves that contain the third offer. Without the check at the end, the test
        // would also pass if no such save had happened.
        saves += chain.GetEventProgress() == 3;
        // Progress and purchase record must change within the same save: a count of 3 goes with
        // one record, a lower count with none.
        EXPECT_EQ(shop.history.GetAllPurchases().size(), chain.GetEventProgress() == 3 ? 1u : 0u);
    });
    chain.BuyOffer();
    EXPECT_GT(saves, 0);
}

TEST_F(ChainOffers, OfAnUnknownTypeAreLeftOut) {
    // Spoils only the first offer of a second chain, so the intact one can serve as the measure.
    // The second chain has one offer less and begins with what is the second offer of the other.
    auto& next = Offer<ChainOfferEvent>(name, [](EventModel& entry) {
        entry.ContentId = "later";
        entry.Content.components["rewards"][0]["data"]["additional-unlock-criteria"] = "gems";
    });
    EXPECT_TRUE(logged.Take().contains("not recognised"));
    EXPECT_EQ(next.GetEventGoal(), chain.GetEventGoal() - 1);
    EXPECT_EQ(next.Offers()[0].RewardId, chain.Offers()[1].RewardId);
}

TEST_F(ChainOffers, BeginAnewAfterADamagedCount) {
    // If the damaged value were kept, one purchase would lead to -4. The count has to start from 0
    // again, which makes it 1.
    chain.GetSavedDataOfType<SavedDataCollectedItems>().CollectedItems[ChainOfferEvent::CollectibleId] = -5;
    chain.BuyOffer();
    EXPECT_EQ(chain.GetEventProgress(), 1);
}

TEST_F(ChainOffers, ShowWhatIsInAChest) {
    // Five offers are taken so that the sixth, which holds the chest, stands at place 0 when the
    // popup opens.
    chain.DebugQuickOffersOverride = true;
    while (chain.GetEventProgress() < 5) chain.BuyOffer();
    OpenHome();
    ASSERT_TRUE(OpensByItself(popup));
    const auto chest = Panels().at(0)->Object().GetAll<BaseRewardChest>().at(0);
    const auto bubble = chest->Object().GetAll<BaseEventRewardContainer>(true).at(0);
    const Vec2 onChest = chest->Object().Position(), elsewhere = {540, 900};

    // Held down, the chest shows its bubble only until the finger lifts. After a short tap, tested
    // below, the bubble stays until a touch lands elsewhere.
    Finger(TouchPhase::Began, onChest);
    EXPECT_TRUE(bubble->IsActive());
    EXPECT_GT(bubble->Object().order, CurrentScene().PopupManager->Object().order);  // it is not hidden by the popup
    Wait(1);
    Finger(TouchPhase::Ended, onChest);
    EXPECT_FALSE(bubble->IsActive());

    Finger(TouchPhase::Began, onChest);
    Finger(TouchPhase::Ended, onChest);
    Wait(1);
    EXPECT_TRUE(bubble->IsActive());  // after a short tap it stays
    Finger(TouchPhase::Began, elsewhere);
    Finger(TouchPhase::Ended, elsewhere);
    EXPECT_FALSE(bubble->IsActive());
}

TEST_F(ChainOffers, HaveOneLastChanceAfterTheEnd) {
    chain.EndTime = chain.Now() + 60s;
    OpenHome();
    ASSERT_TRUE(OpensByItself(popup));
    // Kept to tell the popup that was open at the end from the one that opens afterwards under the
    // same name.
    const Ref<AbstractPopupController> first = CurrentPopup();
    // Two minutes pass an end that is 60 seconds away. The chain then stays in Ending, where one
    // more offer can be taken, and closing the popup terminates it.
    clock.skipped += 2min;
    ASSERT_TRUE(WaitFor([&] { return chain.IsInState(EventStates::Ending) && CurrentPopup() != first; }));
    ASSERT_TRUE(OpensByItself(popup));
    EXPECT_EQ(TextOf("ChainOfferEventPopup countdown"), "Finished");
    PressOffer(0);
    EXPECT_EQ(chain.GetEventProgress(), 1);
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return chain.IsInState(EventStates::Terminated) && !Medallion(); }));
}

namespace {
// Stands in for a login whose end the test decides by clearing isRunning.
struct Login : IDeferredConnector {
    bool isRunning = true;
    bool IsConnectionInProgress() const override { return isRunning; }
};
}

TEST_F(ChainOffers, OpenByThemselvesAlsoAfterALossOnceTheLoginHasEnded) {
    LevelServices::Current().levels.LastPlayedLevel.Outcome = LevelOutcome::Lost;
    Login login;
    Project().DeferredConnector = &login;
    OpenHome();
    EXPECT_FALSE(WaitFor([] { return bool(CurrentPopup()); }, 4))
        << "its words may be those of a run in another language";
    login.isRunning = false;
    EXPECT_TRUE(OpensByItself(popup));
}

TEST_F(ChainOffers, DoNotWaitForEverForTheFilesOfTheirNextContent) {
    EventModel next;
    // Names under .invalid are reserved and never resolve, so this file cannot arrive.
    next.Assets = {{.href = "https://nobody.invalid/gone.png"}};
    auto& published = const_cast<ContentCatalogModel&>(ServiceManager::Get<ContentEngineService>()->ContentData());
    published.EventCatalog.Catalog[chain.Id()] = next;
    OpenIdleHome();
    // The popup is held back while the files are awaited, but only for a limited time, after which
    // it opens without them.
    EXPECT_FALSE(WaitFor([] { return bool(CurrentPopup()); }, 4));
    EXPECT_TRUE(OpensByItself(popup));
}

TEST_F(ChainOffers, KeepTheLastChanceForTheNextRunOfWhoeverHasSeenThem) {
    chain.EndTime = chain.Now() - 1s;
    events.UpdateEvents();
    EXPECT_TRUE(chain.IsInState(EventStates::Terminated));
    // Marks the chain as seen while it ran. Without this mark an ended chain goes straight to
    // Terminated, as just checked.
    chain.GetSavedDataOfType<ChainOfferEventSaveData>().AutomaticPopupTimestamp = chain.StartTime;
    chain.Initialise();  // as each run does
    Login login;
    Project().DeferredConnector = &login;
    // This update falls into the login and must not use up the last chance, which the update after
    // the login has to grant.
    events.UpdateEvents();
    login.isRunning = false;
    events.UpdateEvents();
    EXPECT_TRUE(chain.IsInState(EventStates::Ending));
}

TEST_F(ChainOffers, WithoutACountNeverStart) {
    auto forgetItem = [](EventModel& entry) {
        // The fixture's chain already has the usual id, so the entry without its counting item
        // needs another one to be built from scratch.
        entry.ContentId = "other";
        std::erase_if(entry.Content.components["items"], [](const Json& part) { return part["rel"] == "item"; });
    };
    EXPECT_THROW(Offer<ChainOfferEvent>(name, forgetItem), DataError);
}

TEST_F(ChainOffers, OpenByALinkOrSayWhyNot) {
    using enum GMCEventType;
    auto follow = [&](GMCEventType type, bool isInLevel) { return FollowEventLink(events, type, isInLevel, 5); };
    // Moves the start a day ahead and keeps the old value, which is put back two lines later.
    const DateTime start = std::exchange(chain.StartTime, chain.Now() + 24h);
    EXPECT_EQ(follow(ChainOfferEvent, false).kind, EventLinkAnswer::StartsSoon);
    chain.StartTime = start;
    // A chain that counts as shown does not open by itself, so the popup at the end can only come
    // from the link.
    chain.GetSavedDataOfType<ChainOfferEventSaveData>().AutomaticPopupTimestamp = chain.Now();
    OpenIdleHome();
    EXPECT_EQ(follow(ChainOfferEvent, true).kind, EventLinkAnswer::IsInLevel);
    EXPECT_EQ(follow(ChainOfferEvent, true).Banner(), chain.Picture("eventAlmostEndedHeraldRel"));
    EXPECT_EQ(follow(BingoEvent, true).kind, EventLinkAnswer::Inactive);
    EXPECT_EQ(follow(BingoEvent, true).Banner(), "") << "the general picture stays";
    Project().Player->SetLevelToPlay(5);
    EXPECT_EQ(follow(ChainOfferEvent, false).kind, EventLinkAnswer::LevelTooLow);
    // The refusal names the level that is needed. Exactly that level is enough, as the next call
    // shows.
    const int firstLevel = follow(ChainOfferEvent, false).level;
    EXPECT_GT(firstLevel, 5);
    Project().Player->SetLevelToPlay(firstLevel);
    EXPECT_EQ(follow(ChainOfferEvent, false).kind, EventLinkAnswer::Opened);
    EXPECT_TRUE(OpensByItself(popup));

    // The leading colons are needed because using enum brings in an enumerator BingoEvent that
    // hides the class.
    Offer<::BingoEvent>("bingo", [](EventModel& entry) { entry.Content.components.erase("levels"); });
    EXPECT_EQ(follow(BingoEvent, false).kind, EventLinkAnswer::Inactive) << "it asks for no level";
}
