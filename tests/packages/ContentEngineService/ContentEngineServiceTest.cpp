/*
 * Checks how the game fetches its catalogue of settings and events, keeps it on the device and
 * renews it. The fixture writes content files, starts a server on them and logs a device in.
 * Fetched data waits until UpdateData puts it in place and publishes it, so the tests first await
 * the fetch and then update. Describe turns a catalogue into a short text, which lets most tests
 * compare whole states at once.
 */
#include "packages/ContentEngineService/ContentEngineService.h"

#include "packages/ContentEngineService/ContentCatalog.h"
#include "packages/gamemanager/DevicesTest.h"
#include "packages/serialisation/Serialisation.h"

namespace {
// A device that has logged in, and a server with content of its own.
struct ContentEngine : DevicesTest {
    TemporaryFolder content;
    Device phone;
    Event<bool> focus;
    std::optional<ContentEngineService> service;
    std::vector<std::string> published;  // what each update brought

    ContentEngine() {
        // The files are written before the server starts on their folder. The provider is made
        // anew because the new server has settings of its own.
        Put("settings/prices.json", R"({"cost": 5})");
        Put("events/picnic/event.json", R"({"type": "picnic", "customPayload": {"day": 1}})");
        server.emplace("", content.path);
        provider.emplace(server->settings);
        Launch(phone);
        LogIn(phone);
        Restart();
    }
    void Put(const std::string& path, const std::string& text) {
        ASSERT_TRUE(UnencryptedFileSystem(content.path).SaveFile(path, text));
    }
    // Makes a new service on the phone's files, as a new start of the game would. The list
    // published is not emptied and goes on counting across restarts.
    void Restart(const std::string& mockDataFile = "") {
        service.reset();
        service.emplace(ContentEngineService::Surroundings{&*phone.connectivity, this, &*phone.game,
                                                           UnencryptedFileSystem(phone.folder.path), phone.Files(),
                                                           focus, mockDataFile});
        service->eventsAcceptHeader = "application/vnd.vantrel.events.picnic+json";
        service->OnDataUpdated.Add(
            this, [this](const ContentCatalogModel& catalog) { published.push_back(Describe(catalog)); });
    }
    // "prices=5 picnic/0=1"
    static std::string Describe(const ContentCatalogModel& catalog) {
        std::vector<std::string> parts;
        for (auto& [id, ota] : catalog.OtaCatalog.Catalog)
            parts.push_back(fmt::format("{}={}", ota.JsonData.type, ota.JsonData.payload["cost"].dump()));
        for (auto& [id, event] : catalog.EventCatalog.Catalog)
            parts.push_back(
                fmt::format("{}={}", id.substr(id.find("/events/") + 8), event.CustomPayload["day"].dump()));
        return fmt::format("{}", fmt::join(parts, " "));
    }
    // Fetches and puts in place what the server has now. Without the cooldown of 0, a second call
    // soon after the first would fetch nothing.
    std::string Refresh() {
        service->RefreshCooldownSeconds = 0;
        Await(service->CompleteInitialisation());
        service->UpdateData();
        return Describe(service->ContentData());
    }
    std::size_t Calls() { return TakeCalls("GET /contentengine").size(); }
};
}

TEST_F(ContentEngine, PublishesAtTheNextUpdateAndStillHasItAfterARestart) {
    Await(service->CompleteInitialisation());
    EXPECT_FALSE(service->IsRemote());
    service->UpdateData();
    // The second update finds nothing new and must not publish again.
    service->UpdateData();
    EXPECT_EQ(warnings, std::vector<std::string>());
    EXPECT_EQ(published, std::vector<std::string>{"prices=5 picnic/0=1"});
    EXPECT_TRUE(service->ContentData().IsFetchedInThisRun);
    EXPECT_EQ(service->ContentData().EventCatalog.Catalog.begin()->second.ContentType,
              "application/vnd.vantrel.events.picnic+json");

    // Started without a login, so what is published now comes from the device's own files.
    // IsFetchedInThisRun tells the two apart.
    Launch(phone);  // offline
    Restart();
    EXPECT_FALSE(service->IsRemote());
    service->UpdateData();
    EXPECT_EQ(published.size(), 2);
    EXPECT_EQ(published.back(), "prices=5 picnic/0=1");
    EXPECT_FALSE(service->ContentData().IsFetchedInThisRun);
    EXPECT_EQ(service->ContentData().EventCatalog.ListedIds.size(), 1);
}

TEST_F(ContentEngine, KeepsWhatCouldNotBeFetched) {
    // What fails keeps its old value while the rest moves on. In the second case the price stays 5
    // though the server says 6, and both events show day 2. In the last case regatta has no
    // earlier version to fall back on and is missing, yet it is still listed, since ListedIds
    // follows the index and not what could be fetched.
    struct Case {
        std::string failing, before, after;
        std::size_t listedEvents;
    } cases[] = {
        {"GET /contentengine", "prices=5 picnic/0=1", "prices=5 picnic/0=1", 1},
        {"GET /contentengine/settings", "prices=5 picnic/0=1", "prices=5 picnic/0=2 regatta/0=2", 2},
        {"GET /contentengine/events/picnic", "prices=5 picnic/0=1", "prices=6 picnic/0=1 regatta/0=2", 2},
        {"GET /contentengine/events/regatta/0/players", "prices=5 picnic/0=1", "prices=6 picnic/0=2", 2},
    };
    const std::string event = R"({"type": "picnic", "customPayload": {"day": )";
    for (auto& [failing, before, after, listedEvents] : cases) {
        SCOPED_TRACE(failing);
        Put("settings/prices.json", R"({"cost": 5})");
        Put("events/picnic/event.json", event + "1}}");
        // Takes back what the case before has added, so that each one starts from the same
        // content.
        std::filesystem::remove_all(content.path + "/events/regatta");
        EXPECT_EQ(Refresh(), before);

        Put("settings/prices.json", R"({"cost": 6})");
        for (std::string name : {"picnic", "regatta"}) Put("events/" + name + "/event.json", event + "2}}");
        server->Add({.route = failing, .times = 3, .status = 503});
        EXPECT_EQ(Refresh(), after);
        EXPECT_EQ(service->ContentData().EventCatalog.ListedIds.size(), listedEvents);
        // Removes whatever is left of the three failures, which would otherwise hit the next case.
        server->With([](World& world) { world.troubles.clear(); });
    }
    // Unlike a failed request, an index that no longer names an event removes it.
    for (std::string name : {"picnic", "regatta"}) std::filesystem::remove_all(content.path + "/events/" + name);
    EXPECT_EQ(Refresh(), "prices=6");  // what the server has withdrawn is gone
}

TEST_F(ContentEngine, GetsTheRestSomeMinutesLater) {
    // Nothing below asks for a new fetch. The service has to come back for the missing event by
    // itself while frames go by.
    server->Add({.route = "GET /contentengine/events/picnic", .times = 3, .status = 503});
    Await(service->CompleteInitialisation());
    auto isWhole = [&] {
        service->UpdateData();
        return Describe(service->ContentData()) == "prices=5 picnic/0=1";
    };
    EXPECT_FALSE(isWhole());
    while (!isWhole()) Frame();
}

// Else the game would forget what the player has reached in them.
TEST_F(ContentEngine, ListsTheEventsOfATestersOwnCatalogue) {
    Refresh();
    ContentDataStore own;
    own.ContentCatalogModel = service->ContentData();
    // The file holds events but no listed ids, so the service has to fill these in from the events
    // themselves.
    own.ContentCatalogModel.EventCatalog.ListedIds.clear();
    ASSERT_TRUE(UnencryptedFileSystem(phone.folder.path).SaveFile("Own.json", Serialize(own)));
    Restart("Own.json");
    EXPECT_EQ(Refresh(), "prices=5 picnic/0=1");
    EXPECT_EQ(service->ContentData().EventCatalog.ListedIds.size(), 1);
}

TEST_F(ContentEngine, TakesTheFirstOfTwoEntriesWithOneLinkAndNoneWithoutLinks) {
    // Builds one entry of the index; an empty self gives an entry with no links at all, which must
    // be skipped without harm to its neighbours.
    auto entry = [](const std::string& self, const std::string& path) {
        const Json links = self.empty() ? Json::array() : World::Links({{"self", self}, {"content", path}});
        return Json{{"content-analytics-id", ""}, {"start-at", ""}, {"end-at", ""}, {"links", links}};
    };
    const std::string event = "/contentengine/events/picnic/0", settings = "/contentengine/settings/prices";
    // The second picnic entry has the same self link but points to /nowhere for its content. The
    // expected day 1 shows that it did not replace the first.
    const Json index = {{"game-events", {entry(event, event), entry(event, "/nowhere"), entry("", "")}},
                        {"ota", {entry(settings, settings), entry(settings, settings), entry("", "")}},
                        {"announcements", Json::array()},
                        {"shops", Json::array()}};
    server->Add({.route = "GET /contentengine", .status = 200, .body = PrintJson({{"live-ops", index}})});
    EXPECT_EQ(Refresh(), "prices=5 picnic/0=1");
}

TEST_F(ContentEngine, IsFetchedAgainWhenTheFocusReturnsAfterTheCooldown) {
    focus.Raise(true);  // before the first fetch
    EXPECT_EQ(Calls(), 0);
    Await(service->CompleteInitialisation());
    // Four requests make one whole fetch of this content.
    EXPECT_EQ(Calls(), 4);
    auto regainFocusAfter = [&](Duration duration) {
        server->AdvanceClock(duration);
        focus.Raise(false);
        focus.Raise(true);
        while (service->IsRequestingContent()) Frame();
        return Calls();
    };
    // The cooldown counts from the last fetch: nothing happens after 299 seconds, and 2 more make
    // 301, which is enough. The return of the focus at 299 has therefore not started it again.
    EXPECT_EQ(regainFocusAfter(299s), 0);
    EXPECT_EQ(regainFocusAfter(2s), 4);
    service->DisableAutomaticRefresh();
    EXPECT_EQ(regainFocusAfter(400s), 0);
}

TEST_F(ContentEngine, AnAttemptWithoutAConnectionDoesNotDelayTheOneAfterTheLogin) {
    Launch(phone);
    Restart();
    // Without a login no request goes out. The attempt must not start the cooldown either, or the
    // fetch right after the login would be held back.
    Await(service->CompleteInitialisation());
    EXPECT_EQ(Calls(), 0);
    LogIn(phone);
    Await(service->CompleteInitialisation());
    EXPECT_EQ(Calls(), 4);
}

TEST_F(ContentEngine, BelongsToOnePlayer) {
    Refresh();
    // Holds the answer back for 0.2 seconds, so it arrives after the player has changed.
    server->Add({.route = "GET /contentengine", .seconds = 0.2});
    service->RequestRemoteContentData();  // still under way when the player changes
    SwitchTo(phone, server->With([](World& world) { return SamplePlayers(world)[0]; }));
    Put("settings/prices.json", R"({"cost": 7})");
    Task<> switched = service->SwitchUser();
    // The old player's content is gone as soon as the switch begins, before anything new has come.
    EXPECT_EQ(Describe(service->ContentData()), "");
    Await(switched);
    service->UpdateData();
    EXPECT_EQ(Describe(service->ContentData()), "prices=7 picnic/0=1");
    EXPECT_EQ(service->ContentData().UserId, phone.game->Id());
    for (int i = 0; i < 300; ++i) Frame();
    service->UpdateData();
    // One entry is from the first player and one from the second; emptying the catalogue in
    // between published nothing.
    EXPECT_EQ(published.size(), 2);  // the late answer has changed nothing
}

TEST_F(ContentEngine, TakesNothingFromTheCatalogueOfAnotherPlayer) {
    Refresh();
    SwitchTo(phone, server->With([](World& world) { return SamplePlayers(world)[0]; }));
    server->Add({.route = "GET /contentengine/settings", .times = 3, .status = 503});
    // For the same player a failed request would keep the old price. Here that price belongs to
    // somebody else, so it is left out.
    EXPECT_EQ(Refresh(), "picnic/0=1");
}

// An empty condition fits everybody, and within a list one match is enough. Versions are compared
// as numbers part by part: 2.4.9 is below 2.5 but not below 2.4. A comparison that lacks its
// target version fits nobody, except Any, which needs none.
TEST(Segmentation, TellsWhomAConfigurationIsFor) {
    const GMConfig config{.Vendor = VendorType::Amazon, .ClientVersion = "2.4.9"};
    for (auto [conditions, fits] : {
             // The first pair is written out because the type of the list is deduced from it; the
             // braces after it have no type of their own.
             std::pair("{}", true),
             {R"({"client-version": {"comparison-operator": "GreaterThanOrEqualTo", "target-version": "2.5"}})", false},
             {R"({"client-version": {"comparison-operator": "GreaterThanOrEqualTo", "target-version": "2.4"}})", true},
             {R"({"client-version": {"comparison-operator": "NotEqualTo", "target-version": "2.4.9"}})", false},
             {R"({"client-version": {"comparison-operator": "SmallerThan"}})", false},
             {R"({"client-version": {"comparison-operator": "Any"}})", true},
             {R"({"user-ids": ["you", "me"], "vendor-ids": ["Android", "Amazon"]})", true},
             {R"({"user-ids": ["you"]})", false},
             {R"({"vendor-ids": ["iOS"]})", false},
         }) {
        SegmentationContentModel model;
        FromJson(ParseJson(conditions), model);
        EXPECT_EQ(MatchSegmentationConditions(model, config, "me"), fits) << conditions;
    }
}
