/*
 * Takes a side map of few levels through its life: the invitation at home, the way to the map,
 * levels, lives and shop, and the way back when it is won, over or dropped by the server. The
 * controller leads the player between home and map, while the event keeps progress and lives in
 * its saved data. Moves between scenes take many frames, so the tests wait for a state of rest
 * before they act. The fixture cuts the level file short, which lets a map be won quickly.
 */
#include "EventBench.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/sidemap/SideMapEventController.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/shop/firstpurchase/FirstTimePurchaseController.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/FileManagement/FileSystem.h"

using namespace std::chrono_literals;

namespace {
// Three levels, whose places come with no pack.  The third pays coins.
struct SideMaps : EventBench {
    TemporaryFolder files;
    // Read whenever a map is offered, so a new value counts from the next OfferMap on. It has to
    // stand before map, as does files: members are initialised in this order, and the first offer
    // already uses both.
    int levelCount = 3;
    SideMapEventController& mode = Made<SideMapEventController>();
    Ref<SideMapEvent> map = OfferMap("first-map");

    Ref<SideMapEvent> OfferMap(const std::string& id) {
        SideMapEvent& offered = Offer<SideMapEvent>("side-map", [&](EventModel& entry) {
            entry.ContentId = id;
            entry.Content.componentViews[0]["data"]["HamperFileNameRel"] = "";
            for (const AssetsModel& asset : entry.Assets)
                if (asset.rel == "SideMapDataRel") Shorten(events.localFiles[asset.href]);
        });
        // One update isn't enough: the event passes through its early states one after another
        // until it is active.
        for (int i = 0; i < 3; ++i) events.UpdateEvents();
        return &offered;
    }
    // Works on a copy and points the caller's entry to it, so the original asset stays whole for
    // the next offer. The file must have "Levels" in this spelling, with at least levelCount
    // entries, or the range to erase would begin beyond the end.
    void Shorten(std::string& file) {
        Json document = ParseJson(UnencryptedFileSystem("/").LoadFile(file).value());
        document["Levels"].erase(document["Levels"].begin() + levelCount, document["Levels"].end());
        document["SideMapEnvironments"] = Json::object();
        // The list moves to the new key and leaves null under the old one, which is then removed
        // so that the document doesn't hold both.
        document["levels"] = std::exchange(document["Levels"], nullptr);  // any letter case will do
        document.erase("Levels");
        (void)UnencryptedFileSystem(files.path).SaveFile("map.json", PrintJson(document));
        file = files.path + "/map.json";
    }
    void DropMap() {  // the server lists no events any longer
        auto& published = const_cast<ContentCatalogModel&>(ServiceManager::Get<ContentEngineService>()->ContentData());
        // The source counts as remote for just this refresh, so that the missing events are taken
        // as the server's word; afterwards it is put back for later offers. The event itself is
        // then gone, and map, which only refers to it, becomes empty.
        published.DataSource = DataSource::Remote;
        events.RefreshEventsFromContentEngine();
        published.DataSource = DataSource::None;
        ASSERT_FALSE(map);
    }
    void OpenMap() {
        // Has to be set before home opens, otherwise the invitation would play and might lead to
        // the map before EnterMap does.
        map->Saved().IntroDialoguePlayed = true;
        OpenIdleHome();
        EnterMap();
    }
    void EnterMap() {
        mode.EnterSideMapMode();
        ASSERT_TRUE(RestsOnMap());
    }
    void PlayLevel() {
        Press("PlayButton");
        ASSERT_TRUE(OpensByItself("LevelSelectPopup"));
        Press("LevelSelectPlayButton");
        ASSERT_TRUE(ComesTo("MatchGameScene"));
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    }
    bool RestsOnMap() {
        // mode.home is tested before it is used, because it may still be empty while the scenes
        // change.
        return WaitFor([&] { return mode.IsOnMap() && mode.home && mode.home->IsAtRest(); }, 60);
    }
    // Having left the mode isn't enough: the transition must be over and home must have finished
    // its opening news, or the next step would meet a screen that is still busy.
    bool RestsAtHome() {
        return WaitFor([&] { return !mode.IsPlayingSideMap() && !mode.IsTransitioning() && BootFlowIsOver(); }, 60);
    }
    static bool BootFlowIsOver() { return HomeScreen::Current() && HomePage().BootFlowCompleted(); }
    // Counts levels as won without playing them, since the collectible of this event is the
    // completed level.
    void Win(int levels) { map->Items.CollectItemById(SharedEvent::CollectibleId, unsigned(levels)); }
};
}

// Replaces the name of a known tile by one that this game doesn't have. The offer must fail as a
// whole with a DataError, before a player could enter such a level.
TEST_F(SideMaps, DoNotBeginWithLevelsOfALaterVersion) {
    auto takeLaterLevels = [&](EventModel& entry) {
        entry.ContentId = "later";
        for (const AssetsModel& asset : entry.Assets)
            if (asset.rel == "SideMapDataRel") {
                std::string& file = events.localFiles[asset.href];
                const std::string document = UnencryptedFileSystem("/").LoadFile(file).value();
                (void)UnencryptedFileSystem(files.path)
                    .SaveFile("later.json", Replaced(document, "BoardTile", "Later"));
                file = files.path + "/later.json";
            }
    };
    EXPECT_THROW(Offer<SideMapEvent>("side-map", takeLaterLevels), DataError);
}

TEST_F(SideMaps, PromiseNoMedalsOfTheFirstTryEvent) {
    Offer<FirstTryCompletionEvent>("first-try").Inbox.ConsumeAllNotifications();
    events.UpdateEvents();
    // The same services are asked at home and on the map: the other event goes on running, but its
    // medals are not promised for levels of the side map.
    const ILiveEvents& levels = *LevelServices::Current().events;
    EXPECT_TRUE(levels.IsFirstTryCompletionRunning());
    OpenMap();
    EXPECT_FALSE(levels.IsFirstTryCompletionRunning());
}

TEST_F(SideMaps, InviteThePlayerOnceAndPayTheWonLevels) {
    map->Components.view["SideMapDialogueIntroRel"] = "Dialogue[CoconutCove_Entry1]";  // which leads there
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return mode.IsOnMap(); }, 60));
    ASSERT_TRUE(RestsOnMap());
    EXPECT_EQ(map->Lives(), 5);
    // Two of three levels are won in advance, so the one played below is the last. Coins are
    // counted after that, which makes the 80 the prize of the third level alone.
    Win(2);
    const int coins = Coins(), level = Project().Player->LevelToPlay();

    PlayLevel();
    EXPECT_EQ(LevelServices::Current().sideMap->ComponentProxy()->InGameOptionQuitLabelRel,
              "<sprite name=\"" + map->Picture("SideMapGLMroSpriteSheetImageRel") + "\"> Back to the map");
    LevelCheats::Win();
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    ASSERT_TRUE(WaitFor([] {
        if (CurrentPopup()) CurrentPopup()->Escape();
        return ObjectIdentifier::Find("ClaimButton") != nullptr;
    }));
    EXPECT_FALSE(Find("sideMapPath")->IsActive()) << "no level is left on it";
    Press("ClaimButton");
    EXPECT_EQ(Coins(), coins + 80);
    (void)logged.Take();  // the hamper is not on this device
    ASSERT_TRUE(RestsAtHome()) << "all levels are won";
    // The index equals the number of levels when none is left. The won level has cost no life, and
    // the level of the main game hasn't moved.
    EXPECT_EQ(map->CurrentLevelIndex(), 3);
    EXPECT_EQ(map->Lives(), 5);
    EXPECT_EQ(Project().Player->LevelToPlay(), level);
    // Opening home again must not repeat the invitation or lead back to a finished map.
    OpenHome();
    ASSERT_TRUE(RestsAtHome());
    EXPECT_FALSE(mode.IsPlayingSideMap());
}

TEST_F(SideMaps, LeaveThePlayerAtHomeWhenTheirInvitationIsMissing) {
    map->Components.view["SideMapDialogueIntroRel"] = "Dialogue[Nowhere]";
    OpenIdleHome();
    EXPECT_TRUE(logged.Take().contains("Dialogue[Nowhere]"));
    EXPECT_FALSE(mode.IsPlayingSideMap());
    // A dialogue that can't be found doesn't count as played, unlike the one in the next test,
    // which plays but leads nowhere.
    EXPECT_FALSE(map->Saved().IntroDialoguePlayed);
}

TEST_F(SideMaps, LeaveThePlayerAtHomeAfterAnInvitationForWhichTheViewHasComeCloser) {
    map->Components.view["SideMapDialogueIntroRel"] = "Dialogue[LongAbsence_1]";
    OpenIdleHome();
    EXPECT_TRUE(map->Saved().IntroDialoguePlayed);
    Wait(1);
    EXPECT_FALSE(mode.IsPlayingSideMap());
}

TEST_F(SideMaps, LeadHomeWhenTheyEndOrAreGone) {
    OpenMap();
    PressBack();
    ASSERT_TRUE(RestsAtHome());

    mode.EnterSideMapMode();
    ASSERT_TRUE(RestsOnMap());
    map->EndTime = map->Now() - 1s;
    events.UpdateEvents();
    // The end is put off while the player is on the map. Only when he is back home is the event
    // told of and released by the controller.
    EXPECT_TRUE(map->IsActive()) << "while the player is there";
    ASSERT_TRUE(RestsAtHome());
    EXPECT_TRUE(WaitFor([&] { return !mode.Event(); })) << "Zorbel has told of it";
}

TEST_F(SideMaps, TellOfTheirEndAlsoWhoWasNeverThere) {
    ASSERT_TRUE(map->IsActive());
    map->EndTime = map->Now() - 1s;
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return map->IsInState(EventStates::Terminated); }));
}

TEST_F(SideMaps, PayWhatWasWonAlsoWhenTheyEndBeforeThePlayerComesBack) {
    // The first map has to go before levelCount changes, since its file was already cut to three.
    DropMap();
    levelCount = 4;  // another device has left the third one's prize
    map = OfferMap("longer-map");
    const int coins = Coins();
    for (int level = 0; level < levelCount; ++level) {
        // The levels are added singly, with an update after each, so that every one passes through
        // the progress by itself. The prize must arrive though the map is never entered.
        map->TryAddCollectibles(GmcEventCollectibleType::SideMapCompletedLevels, 1);
        map->Progress.Update();
    }
    map->EndTime = map->Now() - 1s;
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return map->IsInState(EventStates::Terminated); }));
    EXPECT_GT(Coins(), coins);
}

TEST_F(SideMaps, EndInSilenceForWhoReachesTheirLevelLater) { ExpectSilenceForLatecomers(*map); }

TEST_F(SideMaps, HideTheStopwatchOfTheMiniGameThatWaitsAtHome) {
    // At this level home shows the stopwatch. It is hidden by its scale, which changes over time,
    // so the checks wait for it instead of looking once.
    Project().Player->SetLevelToPlay(26);
    auto hasStopwatch = [&] { return Find("playStopwatch")->scale > 0.9f; };
    map->Saved().IntroDialoguePlayed = true;
    OpenIdleHome();
    ASSERT_TRUE(WaitFor(hasStopwatch));
    EnterMap();
    EXPECT_TRUE(WaitFor([&] { return !hasStopwatch(); }));
    PressBack();
    ASSERT_TRUE(RestsAtHome());
    EXPECT_TRUE(WaitFor(hasStopwatch));
}

TEST_F(SideMaps, LeadHomeWhenTheServerDropsThem) {
    const struct {
        const char* when;
        // The map is dropped right after the entry was asked for, while the transition is still
        // under way.
        std::function<void()> drop;
    } cases[] = {{"on the way there", [&] { mode.EnterSideMapMode(), DropMap(); }},
                 {"on the map", [&] { EnterMap(), DropMap(); }},
                 {"in a level", [&] {
                      EnterMap();
                      PlayLevel();
                      DropMap();
                      LevelCheats::Win();
                      ASSERT_TRUE(ComesTo("MainMenuScene"));
                  }}};
    map->Saved().IntroDialoguePlayed = true;
    OpenIdleHome();
    for (const auto& [when, drop] : cases) {
        SCOPED_TRACE(when);
        // Each case empties map, so the next one needs a new offer. Home is opened only once:
        // every case starts from where the one before has led back to.
        if (!map) map = OfferMap("first-map");
        drop();
        ASSERT_TRUE(RestsAtHome());
        EXPECT_TRUE(HomeServices::Current().TakesPresses());
        // Being home isn't all: presses must work again and the look of the side map must be gone.
        EXPECT_NE(Project().ThemeManager->GetThemeId(), SideMapEvent::ThemeId);
    }
}

TEST_F(SideMaps, LeadHomeToTheKitchenFromTheGiftForAFirstPurchase) {
    OpenMap();
    Project().Player->Model<FirstPurchaseBonusDataModel>()->Purchased = true;
    // The gift is locked first, so that there is something for the purchase to give.
    Project().Player->Model<KitchenCustomizationModel>()->FindOption("Premium_GoldenMixer")->OptionState =
        CustomizationOptionState::Locked;
    Made<FirstTimePurchaseController>().OnPurchaseShown();
    ASSERT_TRUE(OpensByItself("FirstPurchaseBonusPurchasedPopup"));
    Press("SeeKitchenGiftButton");
    EXPECT_TRUE(WaitFor([&] { return HomeServices::Current().IsFurnishing(); }, 60));
    EXPECT_FALSE(mode.IsPlayingSideMap());
    EXPECT_FALSE(HomePage().BootFlowCompleted()) << "home shows its news afterwards";
}

TEST_F(SideMaps, BeginAnewWithTheNextOneOfARun) {
    OpenMap();
    Win(3);
    ASSERT_TRUE(RestsAtHome());
    DropMap();
    map = OfferMap("second-map");
    map->Saved().IntroDialoguePlayed = true;
    EnterMap();
    // Entering has already played the greeting of the new map, while the mark of the last level
    // shown starts from 0 and doesn't carry over the three levels of the first map.
    EXPECT_TRUE(map->Saved().FirstEntryDialoguePlayed);
    EXPECT_EQ(map->Saved().LastLevelIndicated, 0);
    Win(3);
    ASSERT_TRUE(RestsAtHome());
    EXPECT_TRUE(map->Saved().AlreadyShowedEventEndedPopup) << "Zorbel has said goodbye";
}

TEST_F(SideMaps, GrowLivesWithTimeAndTakeOneForALevelLeftByClosingTheGame) {
    const struct {
        int lives;
        std::chrono::seconds away;
        int then;
    } cases[] = {{2, 29min, 2}, {2, 30min, 3}, {0, 61min, 2}, {0, 24h, 5}, {7, 24h, 7}};
    for (const auto& [lives, away, then] : cases) {
        map->Saved().SideMapLives = lives;
        map->Saved().TimeOfLastLifeRegenerationCheck = map->Now().ToEpochSeconds();
        clock.skipped += away;
        Step();
        EXPECT_EQ(map->Lives(), then) << lives << " after " << away.count();
    }
    map->Saved().SideMapLives = 3;
    // The promise is made on entering a level and redeemed at the next start if the level was
    // never finished. It is used up by that: the first start takes one life, from 3 to 2, the
    // second none.
    map->TrySetLifeDeductionPromise();
    map->DoInitialisationTasks();
    EXPECT_EQ(map->Lives(), 2);
    map->DoInitialisationTasks();
    EXPECT_EQ(map->Lives(), 2);
}

TEST_F(SideMaps, LetTheMascotSayAtHomeThatTheLastRunEndedInALevel) {
    map->Saved().IntroDialoguePlayed = true;
    map->TrySetLifeDeductionPromise();
    OpenHome();
    EXPECT_TRUE(WaitFor([&] { return TextOf("speechText").starts_with("The last stage of our journey"); }, 40));
}

TEST_F(SideMaps, AreLeftOnlyForALinkThatLeadsElsewhere) {
    OpenMap();
    auto follow = [&](const std::string& link) {
        game.engine.device.ActivateLink("brevlin://?deeplinkId=" + link);
        Wait(1);
    };
    // An unknown link is logged and leaves the player where he is; the link to this very event
    // opens its info on the map; only one to another place leads away.
    follow("nobody");
    EXPECT_TRUE(mode.IsOnMap());
    EXPECT_FALSE(logged.Take().empty());
    follow("event&eventtype=sidemapevent");
    EXPECT_TRUE(mode.IsOnMap());
    EXPECT_TRUE(Find("sideMapInfo")->IsActive());
    follow("season");
    EXPECT_FALSE(mode.IsOnMap());
}

TEST_F(SideMaps, MayBringRemarksThatTheMascotMakesNowhereElse) {
    DialogueModel& mascot = Project().DialogueProvider->Model;
    // The remark names a condition, so the conditions must have been loaded before it is added.
    ASSERT_TRUE(WaitFor([&] { return !mascot.Conditions.empty(); }));
    DialogueGroupData remarks;
    remarks.DialogueGroupId = "Remarks";
    remarks.DialogueRequiredConditions.RequiredConditionIds = {"ON_SIDEMAP_SCREEN = TRUE"};
    EXPECT_TRUE(mascot.LoadDialoguesFromList({remarks}).empty());
    EXPECT_FALSE(mascot.IsComplete(*mascot.GetDialogueGroupById("Remarks")));
}

TEST_F(SideMaps, SellLivesUntilTheyAreSoldOut) {
    using enum EventPurchase;
    map->RestockShop();
    Project().Player->Inventory.Add("Coin", 1000);
    const int coins = Coins();
    // The stock is 12. After 7 are sold, another 7 are refused as a whole and not sold in part,
    // but the remaining 5 can be bought. Refused purchases cost nothing, so 200 coins are gone,
    // and bought lives may exceed the limit of 5: 5 + 12 = 17.
    EXPECT_EQ(map->Buy({.quantity = 0, .price = 100}), Closed);
    EXPECT_EQ(map->Buy({.quantity = 1, .price = 1'000'000}), TooFewCoins);
    EXPECT_EQ(map->Buy({.quantity = 7, .price = 100}), Done);
    EXPECT_EQ(map->Buy({.quantity = 7, .price = 100}), OutOfStock);
    EXPECT_EQ(map->Buy({.quantity = 5, .price = 100}), Done);
    EXPECT_EQ(Coins(), coins - 200);
    EXPECT_EQ(map->Lives(), 17);
    // After 8 hours the sold-out shop is full again.
    clock.skipped += 8h;
    map->RestockShop();
    EXPECT_EQ(map->Stock(), 12);

    EXPECT_TRUE(map->PayForAd());
    EXPECT_FALSE(map->PayForAd());
}
