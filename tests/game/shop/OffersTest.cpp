/*
 * Tests the offers shown when a level is lost, from the press on the button to the coins the
 * player owns, and the choice of the placement to show. Two tests play through a lost level, with
 * the store's answer set by AnswerWith. The last one builds a separate OffersController for each
 * list of placements and looks at the resulting panel state and the log.
 */
#include "ShopBench.h"
#include "game/content/OTAContentManager.h"
#include "game/settings/TestSettings.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/shop/offers/MatchGameOfferPanelPresenter.h"

namespace {
struct LevelOffers : RunningGame, ShopOf {
    LevelOffers() : ShopOf(game) {}
    void LoseLevel() {
        OpenLevel("2");
        // A failed ASSERT leaves only this helper, and the calling test goes on.
        ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
        Project().Player->SetLevelToPlay(12);
        Scene().ForceLevelLose();
    }
    void AnswerWith(TestStore::Answer answer) {
        // The answer is captured by value because the function is kept in the store after this
        // call returns.
        store.askPlayer = [answer](const IapProduct&, const TestStore::Answered& answered) { answered(answer); };
    }
    // What a placement of these members shows.
    OfferPanelState StateOf(const std::string& placements) {
        // Settings, controller and panels are built anew for each call, so no placement carries
        // over to the next. The text is pasted into a JSON array, so several placements are joined
        // by commas.
        TestSettings settings;
        settings.Serve<OffersSettingsModel>(R"({"OfferPlacementModels": [)" + placements + "]}");
        OTAContentManager downloads;
        OffersController offers(
            {.settings = settings.provider,
             .criteria = ValidationCriteriaFactory(game.Initialization().startup.Get<IPlayerFacts>()),
             .packs = *Project().AssetManager,
             .downloads = downloads,
             .store = purchases.GetGameIapService(),
             .featureFlags = Project().FeatureFlags});
        offers.offerModelSources = {std::bind_front(&Shop::TryGetOfferModel, &shop)};
        (void)offers.Init();
        OfferPanels panels(offers, purchases, *Project().AssetManager);
        return panels.CreateOfferPanelPresenter("Test", game.engine.Root())->TryShowOffer();
    }
};
}

TEST_F(LevelOffers, StandBelowThePlayOnButtonAndSellOnTheSpot) {
    LoseLevel();
    AnswerWith(TestStore::Answer::Fail);
    Press("BuyOfferButton");
    Press("PurchaseInfoButton");
    AnswerWith(TestStore::Answer::Buy);
    // Counted after the failed attempt, so the 2500 coins must come from the second one alone.
    const int before = Owned("Coin");
    Press("BuyOfferButton");
    Press("PurchaseInfoButton");
    Press("CollectPurchaseButton");
    EXPECT_EQ(Owned("Coin"), before + 2500);
    Press("PlayOnButton");
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 5);
    EXPECT_FALSE(ObjectIdentifier::Find("BuyOfferButton"));
}

TEST_F(LevelOffers, GoWithTheLevelWhenNobodyBuysThem) {
    LoseLevel();
    // Without this wait the last check could pass simply because the offer had not appeared yet.
    ASSERT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("BuyOfferButton")); }));
    Press("CloseButton");
    Press("CloseButton");  // now that one knows what goes with the level
    EXPECT_TRUE(WaitFor([&] { return Find("LevelLostPopup") && !ObjectIdentifier::Find("BuyOfferButton"); }));
}

TEST_F(LevelOffers, AreLeftOutWhereTheirScreenDoesNotFitOrIsNotInTheirPack) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    const std::string fits = R"({"PlacementType": "EndOfLevelPlacement", "ProductId": "SnackBox",
                                 "AssetBundlesPackId": "built-in-offers", "PrefabAssetPath": "Offers/SnackBoxOffer.xml"})";
    // Changes one member of a placement that works, so each case has a single reason to fail.
    auto with = [&](const std::string& member, const std::string& value) {
        Json placement = ParseJson(fits);
        placement[member] = value;
        return PrintJson(placement);
    };
    EXPECT_EQ(StateOf(fits), OfferPanelState::Shown);
    // A placement whose pack is absent is passed over, and the next in the list gets its turn.
    EXPECT_EQ(StateOf(with("AssetBundlesPackId", "not-here") + "," + fits), OfferPanelState::Shown);
    EXPECT_EQ(StateOf(with("ProductId", "Unknown")), OfferPanelState::Hidden);
    // An absent pack and an unknown product are ordinary cases and must leave no message.
    EXPECT_EQ(logged.Take(), "");
    // This product exists, but its 5 payouts do not match the 4 places of the screen, so the offer
    // is hidden and the mismatch logged.
    EXPECT_EQ(StateOf(with("ProductId", "ChefsBanquet")), OfferPanelState::Hidden);
    EXPECT_EQ(logged.Take(), "Offer ChefsBanquet payouts: 5; expected 4\n");
    // The path climbs out of the pack's folder and must be refused.
    EXPECT_EQ(StateOf(with("PrefabAssetPath", "../../Prefabs/UI/Popups/ShopPopup.xml")), OfferPanelState::Hidden);
    EXPECT_TRUE(logged.Take().contains("failed to resolve asset path"));
}
