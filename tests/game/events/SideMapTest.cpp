#include "EventBench.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/events/sidemap/SideMapEventController.h"
#include "game/hub/MetaGameHandler.h"
#include "packages/FileManagement/FileSystem.h"

using namespace std::chrono_literals;

namespace {
// Three levels, whose places come with no pack.  The third pays coins.
struct SideMaps : EventBench {
    TemporaryFolder files;
    SideMapEventController& mode = *Project().MetaGameHandler->TryGetFeature<SideMapEventController>();
    SideMapEvent& map = Offer<SideMapEvent>("side-map", [this](EventModel& entry) {
        entry.Content.componentViews[0]["data"]["HamperFileNameRel"] = "";
        for (const AssetsModel& asset : entry.Assets)
            if (asset.rel == "SideMapDataRel") Shorten(events.localFiles[asset.href]);
    });

    void Shorten(std::string& file) {
        Json document = ParseJson(UnencryptedFileSystem("/").LoadFile(file).value());
        document["Levels"].erase(document["Levels"].begin() + 3, document["Levels"].end());
        document["SideMapEnvironments"] = Json::object();
        (void)UnencryptedFileSystem(files.path).SaveFile("map.json", PrintJson(document));
        file = files.path + "/map.json";
    }
    SideMaps() {
        for (int i = 0; i < 3; ++i) events.UpdateEvents();
    }
    void OpenMap() {
        map.Saved().IntroDialoguePlayed = true;
        OpenIdleHome();
        mode.EnterSideMapMode();
        ASSERT_TRUE(RestsOnMap());
    }
    bool RestsOnMap() {
        return WaitFor([&] { return mode.IsOnMap() && mode.home && mode.home->IsAtRest(); }, 60);
    }
    bool RestsAtHome() {
        return WaitFor([&] { return !mode.IsPlayingSideMap() && !mode.IsTransitioning() && BootFlowIsOver(); }, 60);
    }
    static bool BootFlowIsOver() { return MainMenu().HomeScreen && HomePage().BootFlowCompleted(); }
    void Win(int levels) { map.Items.CollectItemById(SharedEvent::CollectibleId, unsigned(levels)); }
};
}

TEST_F(SideMaps, InviteThePlayerOnceAndPayTheWonLevels) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return mode.IsOnMap(); }, 60));
    ASSERT_TRUE(RestsOnMap());
    EXPECT_EQ(map.Lives(), 5);
    Win(2);
    const int coins = Coins(), level = Project().Player->LevelToPlay();

    Press("PlayButton");
    ASSERT_TRUE(OpensByItself("LevelSelectPopup"));
    Press("LevelSelectPlayButton");
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    LevelCheats::Win();
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    ASSERT_TRUE(WaitFor([] {
        if (CurrentPopup()) CurrentPopup()->Escape();
        return ObjectIdentifier::Find("ClaimButton") != nullptr;
    }));
    Press("ClaimButton");
    EXPECT_EQ(Coins(), coins + 80);
    (void)logged.Take();  // the hamper is not on this device
    ASSERT_TRUE(RestsAtHome()) << "all levels are won";
    EXPECT_EQ(map.CurrentLevelIndex(), 3);
    EXPECT_EQ(map.Lives(), 5);
    EXPECT_EQ(Project().Player->LevelToPlay(), level);
    OpenHome();
    ASSERT_TRUE(RestsAtHome());
    EXPECT_FALSE(mode.IsPlayingSideMap());
}

TEST_F(SideMaps, LeadHomeWhenTheyEndOrAreGone) {
    OpenMap();
    PressBack();
    ASSERT_TRUE(RestsAtHome());

    mode.EnterSideMapMode();
    ASSERT_TRUE(RestsOnMap());
    map.EndTime = map.Now() - 1s;
    events.UpdateEvents();
    EXPECT_TRUE(map.IsActive()) << "while the player is there";
    ASSERT_TRUE(RestsAtHome());
    EXPECT_TRUE(WaitFor([&] { return !mode.Event(); })) << "Zorbel has told of it";
}

TEST_F(SideMaps, GrowLivesWithTimeAndTakeOneForALevelLeftByClosingTheGame) {
    const struct {
        int lives;
        std::chrono::seconds away;
        int then;
    } cases[] = {{2, 29min, 2}, {2, 30min, 3}, {0, 61min, 2}, {0, 24h, 5}, {7, 24h, 7}};
    for (const auto& [lives, away, then] : cases) {
        map.Saved().SideMapLives = lives;
        map.Saved().TimeOfLastLifeRegenerationCheck = map.Now().ToEpochSeconds();
        clock.skipped += away;
        map.UpdateLivesAndStock();
        EXPECT_EQ(map.Lives(), then) << lives << " after " << away.count();
    }
    map.Saved().SideMapLives = 3;
    map.TrySetLifeDeductionPromise();
    map.DoInitialisationTasks();
    EXPECT_EQ(map.Lives(), 2);
    map.DoInitialisationTasks();
    EXPECT_EQ(map.Lives(), 2);
}

TEST_F(SideMaps, SellLivesUntilTheyAreSoldOut) {
    using enum SideMapShopItemPurchaseResult;
    map.UpdateLivesAndStock();
    Project().Player->Inventory.Add("Coin", 1000);
    const int coins = Coins();
    EXPECT_EQ(map.TryPurchaseSideMapShopItem({.PriceCoins = 100, .Quantity = 0}), InvalidShopItem);
    EXPECT_EQ(map.TryPurchaseSideMapShopItem({.PriceCoins = 1'000'000, .Quantity = 1}), NotEnoughCoins);
    EXPECT_EQ(map.TryPurchaseSideMapShopItem({.PriceCoins = 100, .Quantity = 7}), Success);
    EXPECT_EQ(map.TryPurchaseSideMapShopItem({.PriceCoins = 100, .Quantity = 7}), OutOfStock);
    EXPECT_EQ(map.TryPurchaseSideMapShopItem({.PriceCoins = 100, .Quantity = 5}), Success);
    EXPECT_EQ(Coins(), coins - 200);
    EXPECT_EQ(map.Lives(), 17);
    clock.skipped += 8h;
    map.UpdateLivesAndStock();
    EXPECT_TRUE(map.IsInStock(12));

    EXPECT_EQ(map.TryClaimSideMapAdShopItem(), Success);
    EXPECT_EQ(map.TryClaimSideMapAdShopItem(), AdNotReady);
}
