/*
 * Takes live events from the server's offer to the report of their end. Offer and PutPicture write
 * into the folder that a test server serves; Refresh updates the catalogue and then lets the event
 * service build its events from it; Install fetches their files. What a test collects takes effect
 * at the next UpdateEvents, and work under way goes on while Frame runs. Restart rebuilds the
 * three services on the same phone folder, as a new start of the app would. The last tests use
 * saved data, state machine and tasks alone, without phone or server.
 */
#include "packages/EventService/EventService.h"

#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DLCService/CatalogueManifests.h"
#include "packages/DLCService/DLCService.h"
#include "packages/gamemanager/DevicesTest.h"

using enum EventStateCategory;

namespace {
struct PicnicSaveData : EventRecord {
    static constexpr auto Name = "PicnicSaveData";
    int Guests = 0;
    void List(RecordMembers& members) override { members.Latest("Guests", Guests); }
};

// Both conditions read the saved guests, so a test steers the event with one number: above 0 it
// counts as completed, and from 100 on each update throws.
struct PicnicEvent : LiveEvent {
    using LiveEvent::LiveEvent;
    bool HasCompleted() const override { return GetSavedDataOfType<PicnicSaveData>().Guests > 0; }
    void OnUpdate() override {
        if (GetSavedDataOfType<PicnicSaveData>().Guests > 99) throw std::logic_error("too many guests");
    }
};

// A phone with a catalogue, and a server that offers picnics.
struct Events : DevicesTest, IPlayerStateOwner {
    struct EmptySave : PlayerState {
        Json ToJson() const override { return Json::object(); }
    };
    PlayerStatePtr ReadState(const Json&) override { return std::make_shared<EmptySave>(); }
    PlayerStatePtr CurrentState() override { return std::make_shared<EmptySave>(); }
    PlayerStatePtr PerformMerge(const MergeOperation&) override { return CurrentState(); }

    TemporaryFolder content;
    Device phone;
    Event<bool> focus;
    std::optional<ContentEngineService> catalogue;
    std::optional<DLCService> files;
    std::optional<EventService> service;

    // The order matters: the provider needs the server's settings, and Restart takes the phone's
    // game and connectivity, so launch and login come first.
    Events() {
        server.emplace("", content.path);
        provider.emplace(server->settings);
        Launch(phone);
        LogIn(phone);
        Restart();
    }
    // `parts`: the event's goals, rewards and items.
    void Offer(const std::string& name, const std::string& parts, const std::string& view = R"({"guests": 4})") {
        const std::string event = fmt::format(R"({{"type": "{}", "components": {{"all": [{}]}},
            "viewType": "picnic-view", "view": {}}})",
                                              type.TypeAndVersion, parts, view);
        ASSERT_TRUE(UnencryptedFileSystem(content.path).SaveFile("events/" + name + "/event.json", event));
    }
    void Restart() {
        // The event service points to the other two, so it goes first and is made last.
        service.reset(), files.reset(), catalogue.reset();
        catalogue.emplace(ContentEngineService::Surroundings{
            &*phone.connectivity, this, &*phone.game, UnencryptedFileSystem(phone.folder.path), phone.Files(), focus});
        catalogue->RefreshCooldownSeconds = 0;
        files.emplace(DLCService::Surroundings{phone.folder.path, &*provider, &*phone.connectivity});
        service.emplace(EventService::Surroundings{&*phone.game, &*catalogue, &*files, this});
        service->Register({type});
    }
    std::string Refresh() {  // the events and their states
        const EventCatalogModel& offered = catalogue->ContentData().EventCatalog;
        for (int attempt = 0; attempt < 5; ++attempt) {  // on a busy machine some contents come too late
            Await(catalogue->CompleteInitialisation());
            catalogue->UpdateData();
            if (offered.Catalog.size() == offered.ListedIds.size()) break;
        }
        service->RefreshEventsFromContentEngine();
        return States();
    }
    void PutPicture(const std::string& event, const std::string& file) {
        ASSERT_TRUE(UnencryptedFileSystem(content.path).SaveFile("packs/events/" + event + "/" + file, "a picture"));
    }
    void Install() {  // all files of the catalogue
        (void)files->LoadDLCManifest(EventContentManifest(catalogue->ContentData()));
        // Ends once every listed event has its files. The priorities are set again in each pass,
        // so that files which appear while the manifest is still loading get one as well.
        while (!std::ranges::all_of(service->ListedEventIds(),
                                    [&](auto& id) { return service->AllAssetsInstalledForEvent(id); })) {
            for (const std::string& file : files->GetAllDLCFileIds()) files->SetDLCFileDownloadPriority(file, 1);
            files->HandleUpdate(0);
            Frame();
        }
    }
    // The name is the sixth part of an id split at slashes, as ids end in /events/picnic/0.
    std::string States() const {
        std::string list;
        for (auto& event : service->GetAllEvents())
            list += fmt::format("{}: {}; ", Split(event->Id(), "/").at(5), event->CurrentState().Id);
        return list;
    }
    // Fetched anew for each use, because a refresh may drop or rebuild events. It is the first in
    // the list, and at(0) throws when there is none.
    PicnicEvent& Picnic() const { return *service->GetAllEvents().at(0).As<PicnicEvent>(); }

    const LiveEventType type = {"picnic.v1", "Picnic", "picnic-view",
                                [](EventService& events) { return std::make_unique<PicnicEvent>(events); }};
};

constexpr auto berries =
    R"({"type": "collectable-item-v1", "rel": "I", "data": {"type": "berry", "item-group-rel": "", "view-rel": ""}},
    {"type": "goal-v3", "rel": "G", "data": {"rules": [{"type": "berry", "collectable-item-rel": "I", "comparator": ">=",
        "formula-type": "constant-type", "values": [{"value": 10}]}]}},
    {"type": "reward-v2", "rel": "R", "data": {"type": "", "reward-view-rel": "", "credits": [],
        "rules": [{"comparator": "isGoalComplete", "goal-rel": "G"}]}})";

std::string TypesOf(const std::vector<Notification>& news) {
    std::string types;
    for (const Notification& notification : news) types += notification.Id + "=" + notification.Type + " ";
    return types;
}
}

TEST_F(Events, LeadFromWhatIsCollectedToAClaimedReward) {
    Offer("picnic", berries);
    EXPECT_EQ(Refresh(), "picnic: ActiveState; ");
    EXPECT_EQ(Picnic().Components.view["guests"], 4);
    Picnic().Inbox.ConsumeAllNotifications();

    service->CollectItemById("berry", 6);
    // The event has no cherries: if they counted, 6 + 6 would already meet the goal of 10.
    service->CollectItemById("cherry", 6);
    service->UpdateEvents();
    EXPECT_FALSE(Picnic().Progress.IsCompleted("G"));
    service->CollectItemById("berry", 4);
    service->UpdateEvents();
    EXPECT_EQ(TypesOf(Picnic().Inbox.GetPendingNotifications()), "G=goal-complete R=reward-claimable berry=berry ");
    EXPECT_EQ(Picnic().Inbox.GetPendingNotifications().back().Amount.value, 10);

    EXPECT_TRUE(Picnic().Progress.Claim("R"));
    EXPECT_FALSE(Picnic().Progress.Claim("R"));
    Picnic().Inbox.ConsumeAllNotifications();
    service->CollectItemById("berry", 1);
    service->UpdateEvents();
    // Eleven berries still meet the goal, but its completion is not announced twice, and since the
    // inbox was emptied the amount starts anew at 1.
    EXPECT_EQ(TypesOf(Picnic().Inbox.GetPendingNotifications()), "berry=berry ");
    EXPECT_EQ(Picnic().Inbox.GetPendingNotifications().back().Amount.value, 1);
    EXPECT_TRUE(Picnic().Progress.IsClaimed("R"));
}

TEST_F(Events, HaveTheirNewNumbersAtOnceAndTheirFormerFilesUntilAllNewOnesAreThere) {
    PutPicture("picnic", "map-1.png");
    Offer("picnic", "");
    // Listed but held back: an event with files does not appear before they are installed.
    EXPECT_EQ(Refresh(), "");
    Install();
    EXPECT_EQ(Refresh(), "picnic: ActiveState; ");
    const std::string former = Picnic().GetAssetPath("map");
    EXPECT_TRUE(former.ends_with("map-1.png")) << former;

    std::filesystem::remove(content.path + "/packs/events/picnic/map-1.png");
    PutPicture("picnic", "map-2.png");
    Offer("picnic", "", R"({"guests": 9})");
    Refresh();
    // Makes the new file known without installing it. This is the state under test: the view
    // already has its 9, the map is still the former picture.
    Await(files->LoadDLCManifest(EventContentManifest(catalogue->ContentData())));
    EXPECT_EQ(Refresh(), "picnic: ActiveState; ");
    EXPECT_EQ(Picnic().Components.view["guests"], 9);
    EXPECT_EQ(Picnic().GetAssetPath("map"), former);
    Install();
    Refresh();
    EXPECT_TRUE(Picnic().GetAssetPath("map").ends_with("map-2.png"));
}

TEST_F(Events, KeepTheListOfTheirFilesForAStartWithoutACatalogue) {
    PutPicture("picnic", "map.png");
    Offer("picnic", "");
    // Runs a manifest provider as at a start and counts the files it makes known. The frames at
    // the end let the files finish initialising before the next Restart takes the service away.
    auto filesOfStart = [&] {
        CatalogueManifestProvider<EventContentFile> provider(
            &*files, &*catalogue, [&] { return phone.game->Id(); }, UnencryptedFileSystem(phone.folder.path));
        Await(provider.Initialise());
        const std::size_t count = files->GetAllDLCFileIds().size();
        while (!files->GetAllDLCFileIds({.state = DLCFileState::Initialise}).empty()) Frame();
        return count;
    };
    Refresh();
    EXPECT_EQ(filesOfStart(), 1u);
    for (const std::string& player : {phone.game->Id(), std::string("player-9")}) {
        SCOPED_TRACE(player);
        // With the catalogue's own store gone, the files can come from the provider's stored list
        // alone. That list belongs to one player: the same id finds 1 file, player-9 finds 0.
        catalogue->DeleteStoredData();
        Restart();
        phone.game->persistentDataStore.Get<AuthData>()->PlayerID = player;
        EXPECT_EQ(filesOfStart(), player == "player-9" ? 0u : 1u);
    }
}

TEST_F(Events, ReportTheirEndUntilTheServerHasTakenIt) {
    Offer("picnic", "");
    Refresh();
    Picnic().GetSavedDataOfType<PicnicSaveData>().Guests = 3;
    Picnic().EndTime = UtcNow() - 1s;
    service->UpdateEvents();
    EXPECT_EQ(States(), "picnic: EndingState; ");
    Picnic().Inbox.ConsumeAllNotifications();
    server->Add({.route = "PUT /contentengine/events", .times = 2, .status = 503});
    server->TakeCalls();
    auto isReported = [&] { return Picnic().GetSavedDataOfType<SavedDataEvent>().TerminationTime != DateTime(); };
    int frames = 0;
    // The limit ends the loop if the report does not get through. The server's clock moves on a
    // second every 50 frames, up to 400 seconds in all.
    for (; !isReported() && frames < 20'000; ++frames) {
        service->UpdateEvents();
        Frame();
        if (frames % 50 == 0) server->AdvanceClock(1s);
    }
    EXPECT_EQ(States(), "picnic: TerminatedState; ");
    auto calls = TakeCalls("PUT /contentengine/events/picnic/0");
    ASSERT_EQ(calls.size(), 3u);
    EXPECT_EQ(ParseJson(calls[2].Body)["hasCompletedEvent"], true) << calls[2].Body;
    for (int i = 0; i < 20; ++i) service->UpdateEvents(), Frame();
    EXPECT_TRUE(TakeCalls("PUT").empty());
}

TEST_F(Events, MayGoWhileTheServerTakesTheReportOfTheirEnd) {
    Offer("picnic", "");
    Refresh();
    Picnic().EndTime = UtcNow() - 1s;
    service->UpdateEvents();
    Picnic().Inbox.ConsumeAllNotifications();
    service->UpdateEvents();
    // Without a task under way the rest would prove nothing: the event is dropped while its report
    // is running, and the call must reach the server all the same.
    ASSERT_TRUE(Picnic().Tasks.IsActiveTask("complete-event"));
    std::filesystem::remove_all(content.path + "/events/picnic");
    EXPECT_EQ(Refresh(), "");
    EXPECT_FALSE(TakeCalls("PUT /contentengine/events/picnic/0").empty());
}

TEST_F(Events, CostOnlyThemselvesWhenTheyAreBroken) {
    // An unknown goal version, an empty rel, and rules that are no list. Each costs its own event
    // and gives one warning.
    const std::string broken[] = {
        R"({"type": "goal-v9", "rel": "G", "data": {}})",
        R"({"type": "goal-v3", "rel": "", "data": {}})",
        R"({"type": "goal-v3", "rel": "G", "data": {"rules": 7}})",
    };
    for (int i = 0; i < int(std::size(broken)); ++i) Offer(fmt::format("broken{}", i), broken[i]);
    Offer("picnic", berries);
    EXPECT_EQ(Refresh(), "picnic: ActiveState; ");
    ASSERT_EQ(warnings.size(), std::size(broken)) << fmt::format("{}", fmt::join(warnings, "\n"));
    EXPECT_TRUE(warnings[0].contains("/events/broken0/0' failed")) << warnings[0];

    warnings.clear();
    Offer("second", berries);
    for (int i = 0; i < int(std::size(broken)); ++i)
        std::filesystem::remove_all(fmt::format("{}/events/broken{}", content.path, i));
    Refresh();
    // 100 guests make OnUpdate throw. The first update drops the event with one warning; the
    // second would show a repeated one.
    Picnic().GetSavedDataOfType<PicnicSaveData>().Guests = 100;
    service->UpdateEvents();
    service->UpdateEvents();
    EXPECT_EQ(States(), "second: ActiveState; ");
    EXPECT_EQ(warnings.size(), 1u);  // not one in each frame
}

TEST_F(Events, GoOnWithoutTheRulesThatOnlyALaterVersionKnows) {
    // Each case changes one detail of berries. The first three spoil the goal's rule, the last the
    // reward's. A rule that is not understood counts as unfulfilled, so ten berries do not make R
    // claimable.
    const std::pair<std::string, std::string> cases[] = {
        {Replaced(berries, ">=", "=="), "Unsupported comparator =="},
        {Replaced(berries, "constant-type", "square-root"), "Unsupported rule formula type square-root"},
        {Replaced(berries, R"({"value": 10})", R"({"value": 1}, {"value": 2})"), "a constant has one value"},
        {Replaced(berries, "isGoalComplete", "isSunny"), "Unsupported comparator isSunny"},
    };
    for (auto& [parts, warning] : cases) {
        SCOPED_TRACE(warning);
        warnings.clear();
        Offer("picnic", parts);
        EXPECT_EQ(Refresh(), "picnic: ActiveState; ");
        ASSERT_FALSE(warnings.empty());
        EXPECT_TRUE(warnings[0].ends_with(warning)) << warnings[0];
        service->CollectItemById("berry", 10);
        service->UpdateEvents();
        EXPECT_FALSE(Picnic().Progress.IsClaimable("R"));
        std::filesystem::remove_all(content.path + "/events/picnic");
        Refresh();
    }
}

TEST_F(Events, KeepTheirProgressUntilTheServerNoLongerListsThem) {
    Offer("picnic", berries);
    Offer("regatta", berries);
    Refresh();
    service->PlayerState.GetOrCreateEventData("long ago");
    // Takes the last part but one of an id, picnic for one that ends in /picnic/0. The slashes in
    // front make sure there is one: for "long ago" it is empty, which leaves the second space in
    // the expected text.
    auto remembered = [&] {
        std::string names;
        for (auto& [id, data] : service->PlayerState.GetStateData().items())
            names += Split("/////" + id, "/").rbegin()[1] + " ";
        return names;
    };
    server->Add({.route = "GET /contentengine/events/picnic", .times = 1, .status = 503});
    EXPECT_EQ(Refresh(), "picnic: ActiveState; regatta: ActiveState; ");
    EXPECT_EQ(remembered(), "picnic regatta  ");  // the save has not been read yet

    Await(phone.game->PlayerStateService.Initialise(this));
    service->PlayerState.GetOrCreateEventData("long ago");
    for (auto& event : service->GetAllEvents()) event->GetSavedDataOfType<PicnicSaveData>().Guests = 5;
    // Picnic fails to load once but is still listed, so it keeps its data; regatta is no longer
    // listed and loses them, along with "long ago".
    server->Add({.route = "GET /contentengine/events/picnic", .times = 1, .status = 503});
    std::filesystem::remove_all(content.path + "/events/regatta");
    EXPECT_EQ(Refresh(), "picnic: ActiveState; ");
    EXPECT_EQ(remembered(), "picnic ");
    service->PlayerState.MergeStateData({{"long ago", {{"data", Json::object()}}}});
    EXPECT_EQ(remembered(), "picnic ");
}

TEST(EventsPlayerState, WritesBackWhatItCouldNotRead) {
    std::vector<std::string> errors;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { errors.push_back(text); });
    EventsPlayerState state;
    // Holds an unknown record, a text in place of a number, date in place of data, and a number in
    // place of an object. The readable Rewards among them must still load.
    const Json stored =
        ParseJson(R"({"E1": {"data": {"Unknown": {"a": 1}, "PicnicSaveData": {"Guests": "Ada, ada@home"},
        "Rewards": {"Claimable": ["R1"], "Claimed": []}}}, "E2": {"date": {}}, "E3": 7})");
    state.LoadStateData(stored);
    EventSavedData& event = state.GetOrCreateEventData("E1");
    EXPECT_EQ(event.GetSavedDataOfType<SavedDataRewards>().Claimable, std::vector<std::string>{"R1"});
    EXPECT_EQ(event.GetSavedDataOfType<PicnicSaveData>().Guests, 0);
    EXPECT_EQ(state.GetStateData(), stored);
    // Once the value is changed, it replaces the unreadable text that was written back until then.
    event.GetSavedDataOfType<PicnicSaveData>().Guests = 2;
    EXPECT_EQ(state.GetStateData()["E1"]["data"]["PicnicSaveData"]["Guests"], 2);
    EXPECT_FALSE(fmt::format("{}", fmt::join(errors, "\n")).contains("ada@home"));
    SetLogSink(before);

    state.PurgeUnreferencedData({"E2"});
    EXPECT_EQ(state.GetStateData(), ParseJson(R"({"E2": {"date": {}}})"));
}

TEST(FSMModule, WalksOnUntilNoRuleHolds) {
    EventSavedData saved;
    InboxModule inbox([&]() -> EventSavedData& { return saved; });
    FSMModule states("picnic", inbox);
    std::string path;
    bool isSunny = false;
    auto yes = [] { return true; };
    // Writes " >id" on entering and " id!" on an update, so path shows the order of both.
    auto state = [&](const char* id, EventStateCategory category, std::vector<FSMTransition> transitions) {
        return FSMState{id, category, std::move(transitions), [&path, id] { path += fmt::format(" >{}", id); },
                        [&path, id] { path += fmt::format(" {}!", id); }};
    };
    states.Initialise({state("home", Loading, {{"road", yes}}),
                       state("road", Loading, {{"rain", [&] { return !isSunny; }}, {"lawn", yes}}),
                       state("rain", Active, {{"lawn", [&] { return isSunny; }}}), state("lawn", Active, {})});
    states.Update();
    states.Update();
    isSunny = true;
    states.Update();
    // The first update passes through home and road without updating them and stops in rain, whose
    // rule does not hold yet. Two rules hold in road, and the first one wins.
    EXPECT_EQ(path, " >home >road >rain rain! rain! >lawn lawn!");
    // A notification comes with a new category, not with each state: road is still Loading and
    // lawn still Active.
    EXPECT_EQ(TypesOf(inbox.GetPendingNotifications()), "home=event-loading rain=event-started ");

    FSMModule circle("circle", inbox);
    // The two states lead to each other for ever, so the update throws instead of looping. A rule
    // that leads to an undefined state is refused earlier, by Initialise.
    circle.Initialise({{"a", Active, {{"b", yes}}}, {"b", Active, {{"a", yes}}}});
    EXPECT_THROW(circle.Update(), std::logic_error);
    EXPECT_THROW(FSMModule("hole", inbox).Initialise({{"a", Active, {{"b", yes}}}}), std::logic_error);
}

TEST(EventTasks, AlwaysEndOnceForEachName) {
    using enum TaskWrapperResult;
    MainLoop loop;
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    auto tasks = std::make_unique<TaskManager>();
    TaskSource<TaskWrapperResult> server;
    auto resultOf = [](const Task<TaskWrapperResult>& task) {
        return task.IsEnded() ? *static_cast<TaskResult<TaskWrapperResult>*>(task.state)->value : Unknown;
    };
    auto first = tasks->RunTask("join", [&] { return server.task; });
    // A second task under the same name is cancelled while the first goes on.
    auto second = tasks->RunTask("join", [&] { return server.task; });
    // The co_return is not reached but makes the lambda a coroutine, so the exception ends up in
    // the task; "this auto" copies the lambda into the coroutine.
    auto broken = tasks->RunTask("leave", [](this auto) -> Task<TaskWrapperResult> {
        throw std::runtime_error("no");
        co_return Succeeded;
    });
    auto late = tasks->RunTask("late", [&] { return server.task; });
    EXPECT_EQ(resultOf(first), Unknown);
    EXPECT_EQ(resultOf(second), Cancelled);
    EXPECT_EQ(resultOf(broken), Failed);
    // Ends the tasks still waiting as Cancelled; the server's later Succeeded must not change
    // that.
    tasks.reset();  // the event was dropped
    server.Finish(Succeeded);
    loop.Update(0);
    EXPECT_EQ(resultOf(first), Cancelled);
    EXPECT_EQ(resultOf(late), Cancelled);
    SetLogSink(before);
}
