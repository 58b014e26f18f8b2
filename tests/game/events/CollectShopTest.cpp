/*
 * Plays a shop in which stickers won in levels buy items, and a hamper rewards whoever has bought
 * them all. The balance and the purchases live in the save data, while CollectedCurrency holds
 * what home has yet to show and what an advert can double. Most tests set the balance with
 * ChangeCurrency or SubmitObjectiveProgress, then buy through the popup or by
 * HandlePurchaseOfShopItem. One test without a player checks at the level of the grid which tokens
 * count as collected.
 */
#include "EventBench.h"
#include "game/debug/ShowScreen.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/events/collectshop/CollectShopItem.h"

namespace {
struct CollectShops : EventBench {
    static constexpr auto shopPopup = "CollectShopEventPopup";
    // Every level criterion is set to 1, so that the shop is open to a player of any level.
    CollectShopEvent& shop = Offer<CollectShopEvent>("collect-shop", [](EventModel& entry) {
        for (Json& criterion : entry.Content.components["levels"]) criterion["data"]["value"] = "1";
    });
    CollectShopEventSaveData& Saved() { return shop.GetSavedDataOfType<CollectShopEventSaveData>(); }
    // Tests begin as if the introduction had been seen. Those that want it set the flag back to
    // false before they open home.
    CollectShops() {
        events.UpdateEvents();
        Saved().AlreadyShowedEventStartedPopup = true;
    }

    void PressItem(std::size_t place) {
        const auto items = CurrentPopup()->Object().GetAll<CollectShopItem>();
        items.at(place)->Object().Find("buy")->Get<Button>()->Press();
        Step();
    }
    // The balance must cover the whole pack beforehand, since each purchase is expected to
    // succeed.
    void BuyAllWithoutAScreen() {
        for (const CollectShopItemData& item : shop.GetShopItemPack().PackItems)
            EXPECT_TRUE(shop.HandlePurchaseOfShopItem(item));
    }
};
}

TEST_F(CollectShops, IntroduceThemselvesSellOutAndAreCompleted) {
    Saved().AlreadyShowedEventStartedPopup = false;
    shop.ChangeCurrency(1000);
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventStartPopup"));
    // Home must not report its opening steps as completed while the event still has popups to
    // show.
    EXPECT_FALSE(HomePage().BootFlowCompleted());
    CurrentPopup()->Escape();
    ASSERT_TRUE(OpensByItself(shopPopup));
    EXPECT_EQ(TextOf("CollectShopEventPopup stickerAmountLabel"), "1,000");
    const int coins = Coins();
    const auto& items = shop.GetShopItemPack().PackItems;
    ASSERT_EQ(items.at(0).ItemId, "Coin");
    // Each item is pressed twice. The second press must change nothing, so the coins rise by one
    // quantity and each price is paid once.
    for (std::size_t i = 0; i < items.size(); ++i) PressItem(i), PressItem(i);
    EXPECT_EQ(Coins(), coins + items[0].Quantity);
    EXPECT_EQ(TextOf("CollectShopEventPopup goalText"), "6/6");
    int spent = 0;
    for (const auto& item : items) spent += item.Price;
    EXPECT_EQ(shop.GetCurrentCurrency(), 1000 - spent);

    ASSERT_TRUE(OpensByItself("BaseEventRewardHamperPopup"));
    EXPECT_FALSE(HomePage().BootFlowCompleted());
    const int before = Coins();
    // Escapes whatever popup is open on every pass, because the hamper may take more than one step
    // before its reward is recorded.
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup()->Escape(), Saved().EventCompletedByPlayer; }));
    EXPECT_EQ(Coins(), before + shop.GetShopItemPack().RewardItems.at(0).Quantity);
    ASSERT_TRUE(
        WaitFor([&] { return CurrentPopup()->Escape(), CurrentPopup()->Object().name == "BaseEventEndPopup"; }));
    EXPECT_EQ(TextOf("BaseEventEndPopup title"), "Sold out!");
    ClosePopup();
    // Only now, with the last popup closed, may home end its steps and the medallion go.
    EXPECT_TRUE(BootFlowEnds());
    EXPECT_TRUE(WaitFor([&] { return !Medallion(); }));
}

TEST_F(CollectShops, SendWhoeverHasTooFewStickersIntoALevel) {
    Saved().AlreadyShowedEventStartedPopup = false;
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventStartPopup"));
    CurrentPopup()->Escape();
    ASSERT_TRUE(OpensByItself(shopPopup));
    // The balance is 0, so even the first item cannot be paid for. Escaping the refusal leads back
    // to the shop, while its button leads on to the choice of a level.
    PressItem(0);
    ASSERT_TRUE(OpensByItself("CollectShopNotEnoughStickersPopup"));
    CurrentPopup()->Escape();
    ASSERT_TRUE(OpensByItself(shopPopup));
    PressItem(0);
    ASSERT_TRUE(OpensByItself("CollectShopNotEnoughStickersPopup"));
    Press("FindStickersButton");
    EXPECT_TRUE(OpensByItself("LevelSelectPopup"));  // once home has ended its steps
    EXPECT_TRUE(HomePage().BootFlowCompleted());
    EXPECT_EQ(shop.NumberOfPurchasedItems(), 0);
}

TEST_F(CollectShops, FillTheRingOfTheirMedallionWithEachPurchase) {
    OpenIdleHome();
    // The currency arrives after home is open and must not move the ring, which counts purchases
    // rather than stickers.
    shop.ChangeCurrency(1000);
    const auto ring = Medallion()->Object().Find("ring")->Get<RadialProgressBar>();
    EXPECT_EQ(ring->FillAmount(), 0);
    EXPECT_TRUE(shop.HandlePurchaseOfShopItem(shop.GetShopItemPack().PackItems[0]));
    // One of six items fills about 0.17 of the ring. The limit of 0.1 lies below that, and the
    // animation has to be over before the value counts.
    EXPECT_TRUE(WaitFor([&] { return !ring->Animating() && ring->FillAmount() > 0.1f; }));
}

// As if the game had been killed between the payment and the save.
TEST_F(CollectShops, PayNothingTwice) {
    OpenIdleHome();
    shop.ChangeCurrency(1000);
    // A copy, so the item stays the same whatever the purchases below do to the shop.
    const CollectShopItemData coinsForSale = shop.GetShopItemPack().PackItems.at(0);
    const int coins = Coins();
    EXPECT_TRUE(shop.HandlePurchaseOfShopItem(coinsForSale));
    EXPECT_FALSE(shop.HandlePurchaseOfShopItem(coinsForSale));
    // Forgets the purchase but not its payment. Buying again succeeds and restores the record, yet
    // the coins have been added only once.
    Saved().PurchasedItems.clear();
    EXPECT_TRUE(shop.HandlePurchaseOfShopItem(coinsForSale));
    EXPECT_EQ(Coins(), coins + coinsForSale.Quantity);
    // Far more than the balance is taken away, and the result stops at 0 instead of turning
    // negative. The second item can then no longer be bought.
    shop.ChangeCurrency(-100'000);
    EXPECT_EQ(shop.GetCurrentCurrency(), 0);
    EXPECT_FALSE(shop.HandlePurchaseOfShopItem(shop.GetShopItemPack().PackItems.at(1)));
}

TEST_F(CollectShops, StillGiveTheHamperAfterTheEnd) {
    shop.ChangeCurrency(1000);
    BuyAllWithoutAScreen();
    // All items are bought, but the hamper is still closed when the event ends.
    shop.EndTime = shop.Now() - 1s;
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventRewardHamperPopup"));
}

TEST_F(CollectShops, DoNotReopenAHamperByThemselvesThatCouldNotBePaid) {
    shop.ChangeCurrency(1000);
    BuyAllWithoutAScreen();
    // With this flag the medallion must report nothing to open, or a hamper that cannot be paid
    // would come back at each visit.
    shop.HasFailedToPay = true;
    OpenIdleHome();
    EXPECT_FALSE(Medallion()->OpenForNews());
}

TEST_F(CollectShops, SayGoodbyeToWhoeverHasNotBoughtAll) {
    OpenIdleHome();
    // The end comes while the player is at home with items left, so the farewell has another title
    // than the one for a shop that is sold out.
    shop.EndTime = shop.Now() - 1s;
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    EXPECT_EQ(TextOf("BaseEventEndPopup title"), "The market is over");
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return !Medallion() && shop.IsInState(EventStates::Terminated); }));
}

TEST_F(CollectShops, EndInSilenceForWhoReachesTheirLevelLater) { ExpectSilenceForLatecomers(shop); }

TEST_F(CollectShops, TakeTheStickersOfAWonLevel) {
    OpenLevel("7");
    const Level& level = Match().level;
    ASSERT_TRUE(level.setup.collectibleCurrency);
    EXPECT_GT(level.setup.collectibleCurrency->TotalTokensSpawned, 0);
    EXPECT_EQ(Scene().Board().collectibleCurrencyPicture, shop.Picture("InGameCollectibleCurrencyImageRel"));
    LevelCheats::Win();
    ASSERT_TRUE(WaitFor([&] { return Scene().ShowingLevelCompletePopup; }, 60));
    // The level's own account must agree with the setup on what was spawned and with the shop on
    // what was collected. The balance began at 0, so it equals the collected amount, too.
    EXPECT_EQ(level.account.CollectEventTokensSpawnedInLevel, level.setup.collectibleCurrency->TotalTokensSpawned);
    EXPECT_EQ(level.account.CollectEventTokensCollectedInLevel, shop.CollectedCurrency);
    EXPECT_EQ(shop.GetCurrentCurrency(), shop.CollectedCurrency);
}

TEST_F(CollectShops, DoubleForAnAdvertWhatHomeThenShowsFlying) {
    // Seven stickers raise both the balance and the amount home has yet to show. Doubling adds the
    // same seven again to each of them, which makes 14.
    shop.SubmitObjectiveProgress(7);
    OpenHome();
    ASSERT_TRUE(OpensByItself("CollectShopEventDoubleCurrencyPopup"));
    Press("DoubleButton");
    EXPECT_EQ(shop.GetCurrentCurrency(), 14);
    EXPECT_EQ(shop.CollectedCurrency, 14);
    Press("GreatButton");
    EXPECT_TRUE(BootFlowEnds());
    // Home has shown the stickers, so nothing is left to fly, while the balance stays as it is.
    EXPECT_EQ(shop.CollectedCurrency, 0);
    shop.SubmitObjectiveProgress(1);
    shop.TryShowDoubleCurrencyPopup();  // not so soon again
    EXPECT_FALSE(shop.IsShowingPopup());
}

TEST_F(CollectShops, AskWhoeverDeclinesAgainAfterTheNextLevel) {
    shop.SubmitObjectiveProgress(7);
    OpenHome();
    ASSERT_TRUE(OpensByItself("CollectShopEventDoubleCurrencyPopup"));
    // Closing the popup is a refusal, and unlike an accepted offer it does not hold back the next
    // one.
    ClosePopup();
    shop.SubmitObjectiveProgress(1);
    EXPECT_TRUE(shop.CanDoubleCurrency());
}

TEST_F(CollectShops, ChooseTheirPackByTheLevelAtWhichThePlayerMeetsThem) {
    // Offers the same shop with other packs. The level is set before the packs arrive, and
    // emptying the save drops the pack chosen earlier.
    auto offer = [&](int level, std::vector<int> packs) {
        Json list = Json::array();
        for (int pack : packs) list.push_back({{"PackLevelSegmentation", pack}});
        Project().Player->SetLevelToPlay(level);
        Offer<CollectShopEvent>("collect-shop",
                                [&](EventModel& entry) { entry.CustomPayload["ShopItemPacks"] = list; });
        Saved() = {};
        return shop.GetShopItemPack().PackLevelSegmentation;
    };
    // The pack with the highest threshold not above the level wins, in whatever order they are
    // listed: level 15 takes 10 from 0, 10 and 30. Below all thresholds the answer is -1.
    EXPECT_EQ(offer(15, {0, 10, 30}), 10);
    EXPECT_EQ(offer(35, {30, 0, 10}), 30);
    EXPECT_EQ(offer(5, {10, 30}), -1);
    // No pack was found at level 5, so the choice is still open and level 12 settles it at 10.
    // After that it is fixed, and level 40 does not move it to 30.
    Project().Player->SetLevelToPlay(12);
    EXPECT_EQ(shop.GetShopItemPack().PackLevelSegmentation, 10);
    Project().Player->SetLevelToPlay(40);
    EXPECT_EQ(shop.GetShopItemPack().PackLevelSegmentation, 10);
}

TEST_F(CollectShops, WithoutAShopNeverStart) {
    EXPECT_THROW(Offer<CollectShopEvent>("collect-shop",
                                         [](EventModel& entry) {
                                             entry.ContentId = "other";
                                             // The packs are part of this payload, and without
                                             // them the event refuses to be built.
                                             entry.CustomPayload = {};
                                         }),
                 DataError);
}

TEST(CollectibleCurrency, IsCollectedWhenItsTokenGoesButNotWhenItIsHandedOn) {
    GridResolutionStage stage(GridEntityModel(GridLayout(9, 9)), {}, {}, RandomNumberProvider(1));
    std::uint32_t lastId = 0;
    // Puts each token in a column of its own, so the column in the result tells which token was
    // found. A currency of 0 leaves the property out.
    auto token = [&](int x, int currency) {
        GridEntity entity = stage.model.AddEntity({{++lastId}, "Token", {{x, 0}}});
        if (currency > 0) stage.model.SetProperty(Property::CollectibleCurrency, entity, currency);
        return entity;
    };
    using enum EntityRemovalCause;
    auto remove = [&](const GridEntity& entity, EntityRemovalCause cause) {
        stage.AddResolutionAction(EntityRemovedData{.entity = entity, .RemovalCause = cause});
    };
    auto change = [&](const GridEntity& entity, TransformType type) {
        stage.AddResolutionAction(EntityTransformedData{.entity = entity, .transformType = type});
    };
    // Tokens that are damaged, combined or replaced for good count as collected. The ones in
    // columns 3 and 5 live on in another form and keep their currency, and column 1 has none to
    // give.
    remove(token(0, 3), DirectDamageReceived);
    remove(token(1, 0), DirectDamageReceived);
    remove(token(2, 1), CombinedWithAdjacent);
    remove(token(3, 1), ReplacedByRotarySpawner);
    change(token(4, 1), TransformType::ReplaceEntity);
    change(token(5, 1), TransformType::UpdateProperty);
    stage.AddResolutionAction(EntityPreGameBoostTransformData{.transformDataList = {{.originalEntity = token(6, 1)}}});
    std::string found;
    FindCollectedCurrency(stage,
                          [&](int amount, GridIndex cell) { found += fmt::format("{} at {}; ", amount, cell.x); });
    EXPECT_EQ(found, "3 at 0; 1 at 2; 1 at 4; 1 at 6; ");

    CollectibleCurrency currency({}, RandomNumberProvider(1));
    currency.SpawnedTokens = 5;
    currency.OnStageClosing(stage);
    // Four tokens were collected from five, which leaves 1. Tokens are counted, not their amounts:
    // the token worth 3 counts once, otherwise 6 would be subtracted.
    EXPECT_EQ(currency.SpawnedTokens, 1);
}

TEST_F(CollectShops, KeepWhatThePlayerHasWhileATesterLooksAtASample) {
    OpenHome();
    // Adds the difference to the present balance, so that it is exactly 7 whatever it was before.
    shop.ChangeCurrency(7 - shop.GetCurrentCurrency());
    for (const char* popup : {"CollectShopEventPopup", "CollectShopEventDoubleCurrencyPopup"}) {
        Ref<AbstractPopupController> sample = OpenSamplePopup(fmt::format("Prefabs/UI/Popups/{}", popup));
        // The event reports the sample's 30 while the save keeps 7, so a save made in the meantime
        // would not store the sample. Once the popup is gone, the real balance is reported again.
        EXPECT_EQ(shop.GetCurrentCurrency(), 30);
        EXPECT_EQ(Saved().CurrencyBalance, 7);
        sample->Close(true);
        ASSERT_TRUE(WaitFor([&] { return !sample; }));
        EXPECT_EQ(shop.GetCurrentCurrency(), 7);
        EXPECT_EQ(shop.NumberOfPurchasedItems(), 0);
    }
}
