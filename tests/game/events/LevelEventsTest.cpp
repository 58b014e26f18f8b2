/*
 * Tests how an event learns what happens in levels and on the board, how that reaches its
 * medallion, and how its documents are read. PicnicEvent is a small event that writes down the
 * calls it gets; EventsAndLevels registers its type beside those of the game and offers one that
 * has already begun. Won levels add to Collected, whereas tokens on the board are counted during
 * the level and arrive through SubmitObjectiveProgress. BoardCounts and EventObjectiveTracker are
 * also tested directly, on a grid stage made by hand.
 */
#include "EventBench.h"
#include "game/account/web/AwaitingConnectionPopup.h"
#include "game/account/web/NoConnectionPopup.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/events/EventsRegistrar.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "packages/FileManagement/FileSystem.h"

namespace {
// Collects won levels, and rockets on the board.
struct PicnicEvent : SharedEvent {
    using SharedEvent::SharedEvent;
    // Borrowed from bingo: by this type the double reward finds its target below, and
    // CountedOnBoard finds the progress of the level.
    GMCEventType EventType() const override { return GMCEventType::BingoEvent; }
    EventKeys Keys() const override {
        static constexpr EventKey keys[] = {{"medallionRel", EventKey::Picture}, {"boardRel", EventKey::Data}};
        return keys;
    }
    std::vector<MedallionFace> Medallion() override {
        // Ten collected levels fill the ring, so 3 make 0.3. Because of needsServer the connection
        // has to be there before open is called.
        return {{.state = EventStates::Active,
                 .picture = "medallionRel",
                 .background = "medallionRel",
                 .progress = [this] { return float(CollectedAndShown()) / 10; },
                 .open = [this](auto&) { heard += "opened "; },
                 .needsServer = true}};
    }
    std::vector<EventCollectible> Collectibles() const override {
        return {{.Type = GmcEventCollectibleType::LevelWon, .UseGenericCollectibleProcessing = true}};
    }
    std::vector<BoardObjective> ObjectivesOnBoard() const override { return {{BoardCounts::TokensOf("Blue"), "star"}}; }
    void SubmitObjectiveProgress(int count) override { submitted = count; }
    void LevelEntered(GameProgressionMode) override { heard += "entered "; }
    void LevelWon(GameProgressionMode) override { heard += "won "; }
    void LevelLost(GameProgressionMode) override { heard += "lost "; }
    bool HasCompleted() const override { return false; }

    std::string heard;
    // Empty until the first call, which tells "nothing handed over yet" from a count of 0.
    std::optional<int> submitted;
};

struct EventsAndLevels : EventBench {
    TemporaryFolder files;
    EventSurroundings surroundings{.player = Project().Player, .payouts = RewardServices::Current().payouts};
    // Has to stay below files and surroundings, because OfferPicnic runs while the members are
    // being made and uses both.
    PicnicEvent& picnic = OfferPicnic();

    PicnicEvent& OfferPicnic() {
        auto types = EventTypes(surroundings);
        types.push_back({"picnic.v1", "Picnic", "picnic-view", [this](EventService& service) {
                             return std::make_unique<PicnicEvent>(service, surroundings);
                         }});
        events.Register(types);
        EventModel entry;
        entry.ContentId = "picnic", entry.ContentType = types.back().MediaType();
        // The start lies an hour back, so the event has begun by the time of the update below.
        entry.StartAt = (events.Now() - 1h).ToText(), entry.EndAt = (events.Now() + 50h).ToText();
        entry.Content.components["items"] = {ParseJson(
            R"({"type": "collectable-item-v1", "rel": "I", "data": {"type": "collectable-item", "item-group-rel": "", "view-rel": ""}})")};
        // This is how Document("boardRel") finds its file: the view gives boardRel the value B,
        // the asset B has the href "board", and localFiles leads from there to board.json.
        entry.Content.componentViews = {ParseJson(R"({"type": "picnic-view", "rel": "V", "data": {"boardRel": "B"}})")};
        entry.Assets = {{.href = "board", .rel = "B"}};
        events.localFiles["board"] = files.path + "/board.json";
        events.TakeUp(entry);
        events.UpdateEvents();
        return *events.GetEventById("picnic").As<PicnicEvent>();
    }
    int CountedOnBoard() {
        return static_cast<EventsInLevels&>(*LevelServices::Current().events)
            .GetEventOfTypeProgress(picnic.EventType());
    }
};
}

TEST_F(EventsAndLevels, HaveNoPlainFilesOnceTheServerEncryptsThem) {
    (void)UnencryptedFileSystem(files.path).SaveFile("board.json", R"({"basket": 3})");
    // The event's own start decides. If encryption begins a second after it, the plain file is
    // read; if both fall on the same second, the file is refused and that is logged.
    surroundings.encryptionBegins = [this] { return int(picnic.StartTime.ToEpochSeconds()) + 1; };
    EXPECT_EQ(picnic.Document("boardRel")["basket"], 3);
    surroundings.encryptionBegins = [this] { return int(picnic.StartTime.ToEpochSeconds()); };
    EXPECT_EQ(picnic.Document("boardRel"), nullptr);
    EXPECT_TRUE(logged.Take().contains("should be encrypted"));
}

TEST_F(EventsAndLevels, GetWhatAWonLevelBringsAndNothingOfALostOne) {
    OpenLevel("7");
    // A tap may clear other colours, so the test taps until a blue token has counted, but at most
    // 20 times.
    for (int taps = 0; taps < 20 && CountedOnBoard() == 0; ++taps) {
        ASSERT_TRUE(WaitFor([&] { return Tap(); }));
        Wait(1);
    }
    const int counted = CountedOnBoard();
    EXPECT_GT(counted, 0);
    LevelCheats::Win();
    ASSERT_TRUE(WaitFor([&] { return picnic.submitted.has_value(); }, 60));
    // More tokens may be cleared before the level is over, so the earlier count is a lower bound.
    // Collected has just the one won level, without the tokens.
    EXPECT_GE(*picnic.submitted, counted);
    EXPECT_EQ(picnic.Collected(), 1);
    EXPECT_EQ(picnic.Unprocessed(), 1);
    EXPECT_EQ(picnic.heard, "entered won ");

    Fire(MatchGameExitingSignal{});
    EXPECT_EQ(CountedOnBoard(), 0);
}

TEST_F(EventsAndLevels, FlyWhatWasCollectedToTheMedallionWhichThenFills) {
    LevelServices::Current().events->AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::LevelWon, 3);
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return bool(Medallion()); }));
    auto ring = Medallion()->Object().GetInChildren<RadialProgressBar>();
    // The medallion opens with the old amount. The ring moves to 3 / 10 during the boot flow,
    // which also leaves nothing unprocessed.
    EXPECT_EQ(ring->FillAmount(), 0);
    EXPECT_TRUE(BootFlowEnds());
    EXPECT_EQ(picnic.Unprocessed(), 0);
    EXPECT_NEAR(ring->FillAmount(), 0.3f, 0.01f);
}

TEST_F(EventsAndLevels, CountDoubleWhileADoubleRewardIsForThem) {
    ILiveEvents& levels = *LevelServices::Current().events;
    // The picnic collects won levels but no stars, so just 3 of these 6 arrive.
    levels.AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::LevelWon, 3);
    levels.AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::Stars, 3);
    EXPECT_EQ(picnic.Collected(), 3);
    // A coefficient of 150 means one and a half times: 3 levels make 4.5, which is rounded up to
    // 5.
    Offer<DoubleCollectableEvent>("double-reward", [](EventModel& entry) {
        entry.Content.componentViews[0]["data"]["targetEventRelData"] = "BingoEvent";
        entry.Content.componentViews[0]["data"]["announcingTimePeriodRelData"] = 0;
        entry.Content.componentViews[0]["data"]["rewardCoefficientRelData"] = 150;
    });
    events.UpdateEvents();
    levels.AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::LevelWon, 3);
    EXPECT_EQ(picnic.Collected(), 3 + 5);
    // A silent addition raises Collected but leaves nothing to be shown, so Unprocessed stays at
    // 8. The deduction takes those 3 away again, the stars are not the picnic's to lose, and after
    // the end nothing is added, which makes 8 once more.
    picnic.TryAddCollectibles(GmcEventCollectibleType::LevelWon, 3, {.isSilent = true});
    EXPECT_EQ(picnic.Unprocessed(), 3 + 5);
    picnic.TryDeductCollectibles(GmcEventCollectibleType::Stars, 3);
    picnic.TryDeductCollectibles(GmcEventCollectibleType::LevelWon, 3);
    picnic.EndTime = picnic.Now() - 1s;
    levels.AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType::LevelWon, 3);
    EXPECT_EQ(picnic.Collected(), 3 + 5);
}

TEST(BoardCounts, NameEachClearedTokenOnceAndThoseOfATapTogether) {
    GridResolutionStage stage(GridEntityModel(GridLayout(9, 9)), {}, {}, RandomNumberProvider(1));
    std::uint32_t lastId = 0;
    auto token = [&](const char* colour, GridIndex cell) {
        GridEntity entity = stage.model.AddEntity({{++lastId}, "Token", {cell}});
        stage.model.SetProperty(Property::MatchCategory, entity, Name(colour));
        return entity;
    };
    auto remove = [&](const GridEntity& entity, EntityRemovalCause cause) {
        stage.AddResolutionAction(EntityRemovedData{.entity = entity, .SourceIndex = {4, 4}, .RemovalCause = cause});
    };
    using enum EntityRemovalCause;
    // Tokens under direct damage belong to the tap, so the two blue ones are named together at its
    // cell 4,4, after the others. Area damage names its token alone, at the token's own cell. The
    // red one has the wrong colour, and the combined one does not count.
    remove(token("Blue", {0, 0}), DirectDamageReceived);
    remove(token("Blue", {1, 0}), DirectDamageReceived);
    remove(token("Red", {2, 0}), DirectDamageReceived);
    remove(token("Blue", {3, 0}), AreaDamageReceived);
    remove(token("Blue", {5, 0}), CombinedWithAdjacent);
    std::string found;
    BoardCounts::TokensOf("Blue")(
        stage, [&](int amount, GridIndex cell) { found += fmt::format("{} at {},{}; ", amount, cell.x, cell.y); });
    EXPECT_EQ(found, "1 at 3,0; 2 at 4,4; ");
}

TEST_F(EventsAndLevels, CountUntilTheirEndOrToTheEndOfTheLevel) {
    picnic.EndTime = picnic.Now() - 1s;
    GridResolutionStage stage(GridEntityModel(GridLayout(9, 9)), {}, {}, RandomNumberProvider(1));
    LevelAccountData account;
    for (int countsWholeLevel : {0, 1}) {
        // The event is over already, so the 1 found on the board counts only in the round where
        // countsWholeLevel is set.
        EventObjectiveTracker tracker(&picnic, {.count = [](auto&, auto& found) { found(1, {}); },
                                                .picture = "star",
                                                .countsWholeLevel = countsWholeLevel == 1});
        tracker.TrackProgress(stage, account);
        EXPECT_EQ(tracker.TotalProgress(), countsWholeLevel);
    }
}

TEST_F(EventsAndLevels, WaitForTheLoginAndSayIfThereIsNoConnection) {
    struct Login : IDeferredConnector {
        bool isRunning = true;
        bool IsConnectionInProgress() const override { return isRunning; }
    } login;
    OpenIdleHome();
    Project().DeferredConnector = &login;
    Medallion()->Object().GetInChildren<Button>()->Press();
    ASSERT_TRUE(WaitFor([] { return CurrentPopup().As<AwaitingConnectionPopup>() && CurrentPopup()->IsAtRest(); }));
    // Set before the event is raised, so that a listener who asks meanwhile hears that the attempt
    // is over.
    login.isRunning = false;
    login.OnDeferredConnectionCompleted.Raise(ResponseType::Offline);
    EXPECT_TRUE(WaitFor([] { return bool(CurrentPopup().As<NoConnectionPopup>()); }));
    // Being offline kept the medallion's own action from running.
    EXPECT_EQ(picnic.heard, "");
}
