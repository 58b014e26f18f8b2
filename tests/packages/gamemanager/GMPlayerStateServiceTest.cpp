/*
 * Checks that a game's progress is neither lost nor overwritten through two devices, bad answers,
 * damaged files and switches of player. The state is a string of won levels plus a section that
 * its provider merges. Phone is both the device and the owner, so the service calls back into it
 * to read, merge and permit uploads. Progress is saved on the device first and uploaded with the
 * tag of the server's copy, and uploads stay barred until a fetch has gone well. A launch
 * therefore initialises, logs in, saves, loads and then uploads.
 */
#include "DevicesTest.h"

namespace {
using enum PutPlayerStateResult;
constexpr auto stateFile = "Datastores/Vantrel.GameManager.PlayerState.PlayerStateDataStore.ds";
constexpr auto fetchRoute = "GET /player-state", uploadRoute = "PUT /player-state";

// A game whose progress is the levels that were won, a letter for each.  "!" stands for a newer build's save.
struct WonLevels : PlayerState {
    std::string won;
    explicit WonLevels(std::string won) : won(std::move(won)) {}
    Json ToJson() const override {
        // A '?' among the levels makes the model fail while it is being written.
        if (won.contains('?')) throw std::logic_error("a model can't be written");
        return {{"won", won}};
    }
};
// No state reads like a state without levels. The cast relies on ReadState and CurrentState, which
// make nothing but WonLevels.
std::string WonIn(const PlayerStatePtr& state) { return state ? static_cast<const WonLevels&>(*state).won : ""; }

struct EventsSection : IPlayerStateProvider {
    Json value = Json::object();
    bool isBroken = false;

    std::string Name() const override { return "Events"; }
    Json GetStateData() override { return isBroken ? throw std::logic_error("broken") : value; }
    void MergeStateData(const Json& others) override {  // the higher score counts
        for (auto& [name, other] : others.items())
            if (!value.contains(name) || PrintJson(value[name]) < PrintJson(other)) value[name] = other;
    }
    void LoadStateData(const Json& data) override { value = data; }
    void Clear() override { value = Json::object(); }
};

struct Phone : DevicesTest::Device, IPlayerStateOwner {
    // Unset until a start has got its state, and CurrentState is null for that long. An empty
    // string is different: a running game with no level won.
    std::optional<std::string> won;
    EventsSection events;
    bool isLinking = false;

    // The arrow leads to the service and the dot to the device, so phone->Load() and phone.won
    // belong to different objects. It needs a launched game.
    GMPlayerStateService* operator->() { return &game->PlayerStateService; }
    // A document whose won is absent or not a string can't become a state; the bad answers and
    // damaged copies below count on that.
    PlayerStatePtr ReadState(const Json& document) override { return std::make_shared<WonLevels>(document.at("won")); }
    PlayerStatePtr CurrentState() override { return won ? std::make_shared<WonLevels>(*won) : nullptr; }
    // The set joins both sides without doubles and in order, so "ab" and "ac" give "abc". Null
    // refuses the merge, here when either side holds a '!'. The result also goes into the running
    // game, so the caller of Load need not take it over.
    PlayerStatePtr PerformMerge(const MergeOperation& operation) override {
        std::string both = WonIn(operation.local) + WonIn(operation.remote);
        if (both.contains('!')) return nullptr;
        std::set<char> levels(both.begin(), both.end());
        won.emplace(levels.begin(), levels.end());
        return CurrentState();
    }
    bool AllowsUpload() override { return !isLinking; }
};

struct PlayerStateClient : DevicesTest {
    Phone phone, tablet;

    void StartOffline(Phone& device, bool hasEvents = true) {
        server->AdvanceClock(10s);
        // What the former run had won is forgotten, so the levels after Initialise come from the
        // stored copy.
        device.won.reset();
        Launch(device);
        // The provider normally registers before the state is read; leaving it out lets a test
        // register it late.
        if (hasEvents) device->RegisterDataProvider(&device.events);
        device.won = WonIn(Await(device->Initialise(&device)));
    }
    void Start(Phone& device, bool hasEvents = true) {  // as the game does
        StartOffline(device, hasEvents);
        LogIn(device);
        Save(device);
        // Null tells the game that there is no new state to adopt.
        EXPECT_EQ(Await(device->Load()), nullptr);
    }
    // Leaves the server and both devices at level a. The tablet gets a copy of the phone's login
    // file, which has to be on disk by then, and so comes up as the same player.
    void StartBoth() {
        Start(phone);
        phone.game->persistentDataStore.Finish();
        std::string login = DataStoreManager::FileOf(AuthData::fullName);
        ASSERT_TRUE(tablet.Files().SaveFile(login, *phone.Files().LoadFile(login)));
        ASSERT_EQ(Win(phone, 'a'), Succuss);
        Start(tablet);
    }
    bool Save(Phone& device) { return Await(device->SaveLocal(device.CurrentState())); }
    // Needs a started device, as won is dereferenced. The level stays in the game and in the local
    // save even if the upload fails, so it turns up in later results.
    PutPlayerStateResult Win(Phone& device, char level) {
        *device.won += level;
        Save(device);
        return Await(device->SaveRemote());
    }
    // Reads the database directly, which makes no request and leaves the device's tag alone. A
    // player without a row gives JSON null.
    Json OnServer(Phone& device) {
        auto text = server->With([&](World& world) {
            return world.db.Value<std::string>("SELECT data FROM player_states WHERE player = ?", device.game->Id());
        });
        return ParseJson(text.value_or("null"));
    }
    // The row gets a fresh tag, so one that a device still holds no longer matches.
    void PutOnServer(const std::string& player, const std::string& text) {
        server->With([&](World& world) {
            world.db.Run("INSERT OR REPLACE INTO player_states VALUES (?, ?, ?, ?)", player, text, World::NewId("tag"),
                         world.Now());
        });
    }
    // The text becomes the Data of an otherwise valid file, so it may itself be broken JSON. The
    // game ends first, or its store could write over the file.
    static void Store(Phone& device, const std::string& text) {
        device.game.reset();
        ASSERT_TRUE(device.Files().SaveFile(stateFile, PrintJson({{"PlayerState", {{"Data", text}}}})));
    }
    static bool SomeFileHolds(Phone& device, const std::string& text) {
        std::vector<std::string> files = *device.Files().GetFilesInDirectory("Datastores");
        return std::ranges::any_of(files, [&](auto& file) { return device.Files().LoadFile(file) == text; });
    }
};
}

TEST_F(PlayerStateClient, KnowsItsDeviceAgainAfterARestart) {
    Start(phone);
    const std::string id = phone->FolderId();
    StartOffline(phone);
    EXPECT_EQ(phone->FolderId(), id);
}

TEST_F(PlayerStateClient, KeepsTheStoredFormat) {
    std::string stored =
        R"({"PlayerState":{"SavedWhileOffline":true,)"
        R"("Data":"{\"internalData\":{\"Events\":{\"e\":1}},\"won\":\"a\"}","Etag":"t1","UpdatedAt":99999999999}})";
    ASSERT_TRUE(phone.Files().SaveFile(stateFile, stored));
    StartOffline(phone);
    EXPECT_FALSE(phone->StartedWithoutSave());
    EXPECT_EQ(phone.events.value, ParseJson(R"({"e":1})"));

    (void)phone->SaveLocal(std::make_shared<WonLevels>("x"));
    // Two saves follow each other without a frame between them, and the later one has to be in the
    // file.
    Task<bool> last = phone->SaveLocal(std::make_shared<WonLevels>("ab"));
    phone->WaitForDisk();  // without a frame, as when the game quits
    // Just the levels may differ. The tag, the time and the offline mark stay, as a save on the
    // device is no upload.
    EXPECT_EQ(phone.Files().LoadFile(stateFile), Replaced(stored, R"(\"a\")", R"(\"ab\")"));
    EXPECT_TRUE(Await(last));
}

TEST_F(PlayerStateClient, UploadsOnlyAfterAFetchAndWithTheLatestTag) {
    StartOffline(phone);
    EXPECT_TRUE(phone->StartedWithoutSave());
    // Uploads are refused in turn without a login, without a fetch after the login, and while the
    // owner forbids them. None of these may reach the server.
    EXPECT_EQ(Win(phone, 'a'), Failure);
    LogIn(phone);
    EXPECT_EQ(Win(phone, 'b'), Failure);
    Await(phone->Load());
    phone.isLinking = true;
    EXPECT_EQ(Win(phone, 'c'), Failure);
    EXPECT_TRUE(TakeCalls(uploadRoute).empty());

    phone.isLinking = false;
    EXPECT_EQ(Win(phone, 'd'), Succuss);
    std::string tag = phone->GetLocalETag();
    EXPECT_EQ(Win(phone, 'e'), Succuss);
    std::vector<Call> uploads = TakeCalls(uploadRoute);
    ASSERT_EQ(uploads.size(), 2u);
    // With no save on the server there is no tag to name. The second upload carries the one that
    // the first was given.
    EXPECT_EQ(uploads[0].Header("If-Match"), "");
    EXPECT_EQ(uploads[1].Header("If-Match"), '"' + tag + '"');
    EXPECT_EQ(uploads[1].Header("Content-Type"), "application/vnd.vantrel.player-state.state.v1+json");
    // The refused levels a, b and c were kept on the device and go up with the others.
    EXPECT_EQ(uploads[1].Body, R"({"data":{"internalData":{"Events":{}},"won":"abcde"}})");

    server->With([](World& world) { world.db.Run("DELETE FROM player_states"); });  // the stored tag is of no use now
    Start(phone);
    EXPECT_EQ(Win(phone, 'f'), Succuss);
}

TEST_F(PlayerStateClient, TwoDevicesNeverOverwriteEachOther) {
    StartBoth();
    EXPECT_EQ(Win(tablet, 'b'), Succuss);
    // The phone still names the tag from before the tablet's upload, so the server turns it down.
    // The next start fetches "ab" and merges it with "ac".
    EXPECT_EQ(Win(phone, 'c'), Failure_Etag_Mismatch);
    EXPECT_EQ(OnServer(phone)["won"], "ab");
    Start(phone);
    EXPECT_EQ(Await(phone->SaveRemote()), Succuss);
    Start(tablet);
    StartOffline(tablet);  // the merge itself was saved
    EXPECT_EQ(tablet.won, "abc");
}

TEST_F(PlayerStateClient, UploadsNothingAfterAFetchThatWentWrong) {
    StartBoth();
    // The fetch is refused, fails on all three tries, or brings something that is no usable save;
    // the last one is a save that the owner declines to merge. Each time the game goes on with its
    // own progress but may not upload, as it can't tell what it would overwrite.
    const Trouble troubles[] = {
        {.status = 403},
        {.times = 3, .status = 500},
        {.times = 3, .gone = true},
        {.times = 3, .cut = true},
        {.status = 200, .body = "<html>Welcome to our hotel</html>"},
        {.status = 200},
        {.status = 200, .body = R"({"data":null})"},
        {.status = 200, .body = R"({"data":{"won":[]}})", .headers = {{"ETag", "\"t\""}}},
        {.status = 200, .body = R"({"data":{"won":"x","internalData":3}})"},
        {.status = 200, .body = R"({"data":{"won":"!"}})"},
    };
    std::string won = "a";
    for (Trouble trouble : troubles) {
        SCOPED_TRACE(PrintJson(ToJson(trouble)));
        trouble.route = fetchRoute;
        server->Add(trouble);
        Start(phone);
        EXPECT_EQ(phone.won, won);
        // Each round adds the next letter, on the device alone. After the ten rounds won is
        // "abcdefghijk".
        won += char(won.back() + 1);
        EXPECT_EQ(Win(phone, won.back()), Failure);
        EXPECT_EQ(OnServer(phone)["won"], "a");
    }
    Await(phone->Load());  // a good answer does not lift what a newer build's copy has caused
    EXPECT_FALSE(phone->MayUpload());
    // A new launch with a good fetch lifts the bar, and all the levels go up at once.
    Start(phone);
    EXPECT_EQ(Await(phone->SaveRemote()), Succuss);
    EXPECT_EQ(OnServer(phone)["won"], won);
}

TEST_F(PlayerStateClient, UploadsAgainAsSoonAsAFetchHasBroughtTheSave) {
    StartBoth();
    for (const char* body : {"{}", R"({"data":{"won":[]}})"}) {
        server->Add({.route = fetchRoute, .status = 200, .body = body});
        Start(phone);
        EXPECT_EQ(Win(phone, 'b'), Failure) << body;
        // Unlike a newer build's save, these answers bar uploads just until the next good fetch,
        // without a restart.
        Await(phone->Load());
        EXPECT_EQ(Await(phone->SaveRemote()), Succuss) << body;
    }
}

TEST_F(PlayerStateClient, FetchesALargeSaveOverAPoorLine) {
    StartBoth();
    phone.game.reset();
    // This clock runs twenty times as fast as the delays: 20,000 bytes at 10,000 a second take 2 s
    // of delay and 40 s here. A fetch that keeps moving must not be given up for its length.
    RequestClock::now = [] { return 20 * DeliberateDelay::Seconds(); };
    PutOnServer(tablet.game->Id(), PrintJson({{"won", "ab"}, {"notes", std::string(20'000, 'x')}}));
    server->Add({.route = fetchRoute, .bytesPerSecond = 10'000});  // for 40 s of that clock
    Start(phone);
    EXPECT_EQ(phone.won, "ab");
    // The clock is not part of the fixture and would stay fast for the tests that follow.
    RequestClock::now = &DeliberateDelay::Seconds;
}

TEST_F(PlayerStateClient, CatchesUpAtTheStartAfterAnUploadThatWentWrong) {
    StartBoth();
    // Three answers of 404 or 500 use up the tries, while a single 500 is made good by the next
    // one. 403 and 412 stand at once, and a 200 without a proper body counts as a failure.
    const std::pair<Trouble, PutPlayerStateResult> cases[] = {
        {{.status = 403}, Failure},
        {{.status = 412}, Failure_Etag_Mismatch},
        {{.times = 3, .status = 404}, Failure},
        {{.times = 3, .status = 500}, Failure},
        {{.status = 200, .body = "<html>"}, Failure},
        {{.status = 200, .body = "{}"}, Failure},
        {{.loseAnswer = true}, Failure_Etag_Mismatch},  // the second try meets the first one's tag
        {{.status = 500}, Succuss},
    };
    std::string won = "a";
    for (auto [trouble, result] : cases) {
        SCOPED_TRACE(PrintJson(ToJson(trouble)));
        trouble.route = uploadRoute;
        server->Add(trouble);
        won += char(won.back() + 1);
        // The provider compares values by their JSON text, where "abc" comes after "ab", so the
        // merge keeps the latest round.
        phone.events.value["last"] = won;
        EXPECT_EQ(Win(phone, won.back()), result);
        // Whatever the upload reported, the fetch at the start brings the tag of the copy that is
        // really there, so the next upload fits.
        Start(phone);
        EXPECT_EQ(Await(phone->SaveRemote()), Succuss);
        EXPECT_EQ(OnServer(phone), (Json{{"internalData", {{"Events", {{"last", won}}}}}, {"won", won}}));
    }
}

TEST_F(PlayerStateClient, MergesWhatWasWonWhileTheAnswerWasLate) {
    StartBoth();
    tablet.events.value["tablet"] = 1;
    Win(tablet, 'b');
    server->AdvanceClock(10s);
    server->Add({.route = fetchRoute, .seconds = 0.1});
    Task<PlayerStatePtr> load = phone->Load();
    Task<PutPlayerStateResult> upload = phone->SaveRemote();  // waits for the merge
    *phone.won += 'c';
    // Neither this nor level c has been saved. The merge has to work with the game as it is when
    // the answer arrives, or both would be lost.
    phone.events.value["phone"] = 1;
    EXPECT_EQ(Await(load), nullptr);
    EXPECT_EQ(Await(upload), Succuss);
    EXPECT_EQ(OnServer(phone), ParseJson(R"({"internalData":{"Events":{"phone":1,"tablet":1}},"won":"abc"})"));
}

TEST_F(PlayerStateClient, ASectionIsMergedByItsProvider) {
    StartBoth();
    tablet.events.value = {{"score", 1}, {"ofTablet", 1}};
    Win(tablet, 'b');
    // Starting offline lets the phone save its score of 2 before it sees the tablet's 1. The
    // provider then keeps the 2 and takes over ofTablet.
    StartOffline(phone);
    phone.events.value["score"] = 2;
    Save(phone);
    Start(phone);
    EXPECT_EQ(phone.events.value, (Json{{"score", 2}, {"ofTablet", 1}}));
}

TEST_F(PlayerStateClient, ASectionMayChangeDuringAnUpload) {
    StartBoth();
    server->Add({.route = uploadRoute, .status = 500});
    // The first try fails and the second is stored but its answer is lost, while the score changes
    // in between. The upload's result is left open; what counts is that the score saved on the
    // device is back after the restart.
    server->Add({.route = uploadRoute, .loseAnswer = true});
    Task<PutPlayerStateResult> upload = phone->SaveRemote();
    phone.events.value["score"] = 1;
    Task<bool> save = phone->SaveLocal(phone.CurrentState());
    server->AdvanceClock(5s);
    Await(save), Await(upload);
    Start(phone);
    EXPECT_EQ(phone.events.value["score"], 1);
}

TEST_F(PlayerStateClient, CarriesTheSectionsOfUnknownLateAndFailingProviders) {
    Store(phone, R"({"internalData":{"Events":{"score":1},"Mine":[1],"Theirs":1},"won":"a"})");
    Start(phone, /*hasEvents=*/false);
    phone->RegisterDataProvider(&phone.events);
    // The section was carried along without a provider and is handed over as soon as one
    // registers.
    EXPECT_EQ(phone.events.value["score"], 1);

    PutOnServer(phone.game->Id(), R"({"internalData":{"Events":{"score":0},"Theirs":2,"New":{}},"won":"b"})");
    server->AdvanceClock(10s);
    phone.events.value["score"] = 2;
    Await(phone->Load());
    // A provider that fails during the upload neither stops it nor loses its section: the score of
    // 2 from the merge is sent. Of the sections without a provider, the server's Theirs replaces
    // the local one, and Mine stays because the server has none.
    phone.events.isBroken = true;
    EXPECT_EQ(Win(phone, 'c'), Succuss);
    EXPECT_EQ(OnServer(phone),
              ParseJson(R"({"internalData":{"Events":{"score":2},"Mine":[1],"Theirs":2,"New":{}},"won":"abc"})"));
}

TEST_F(PlayerStateClient, SetsADamagedCopyAsideAndTakesTheServers) {
    Start(phone);
    phone.events.value["score"] = 1;
    Win(phone, 'a');
    // A text cut short, a wrong type and a document that is no object all count as having no save,
    // but each text is kept in a file.
    for (std::string damaged : {R"({"won":"ab)", R"({"won":{}})", "[]"}) {
        Store(phone, damaged);
        StartOffline(phone);
        EXPECT_TRUE(phone->StartedWithoutSave());
        // The game begins anew and saves before it is online. The fetch then merges this beginning
        // with the server's copy, so both entries are there.
        phone.events.value["begun"] = true;
        Save(phone);
        LogIn(phone);
        Await(phone->Load());
        EXPECT_EQ(phone.won, "a");
        EXPECT_EQ(phone.events.value, ParseJson(R"({"begun":true,"score":1})"));
        EXPECT_TRUE(SomeFileHolds(phone, damaged));
    }
    // The first damaged text must still be there after two more were set aside.
    EXPECT_TRUE(SomeFileHolds(phone, R"({"won":"ab)"));

    phone.game->Reset();
    // A reset removes the copies set aside along with the live files.
    EXPECT_EQ(phone.Files().GetFilesInDirectory("Datastores")->size(), 0u);
}

TEST_F(PlayerStateClient, ComesBackWithTheRightKeyEvenAfterAResetUnderAWrongOne) {
    Start(phone);
    std::string player = phone.game->Id();
    *phone.won += 'a';
    Save(phone);  // on the device only
    // Under another pass phrase the stored login is of no use, and the device comes up as a
    // different player.
    std::string rightKey = std::exchange(phone.passPhrase, "drawn anew");
    Start(phone);
    EXPECT_NE(phone.game->Id(), player);
    Win(phone, 'x');
    // Level a was never uploaded, so a reset under the wrong key must spare the files of the right
    // one.
    phone.game->Reset();
    Start(phone);
    Win(phone, 'y');

    phone.passPhrase = rightKey;
    Start(phone);
    EXPECT_EQ(phone.game->Id(), player);
    // The levels x and y were won under the wrong key and must not turn up here.
    EXPECT_EQ(phone.won, "a");
}

TEST_F(PlayerStateClient, KeepsBothCopiesWhenTheGameCannotWriteItsState) {
    StartBoth();
    *phone.won += '?';
    // The save fails before the file changes, so the restart comes back with the last good state.
    EXPECT_FALSE(Save(phone));
    EXPECT_EQ(Await(phone->SaveRemote()), Failure);
    StartOffline(phone);
    EXPECT_EQ(phone.won, "a");
}

TEST_F(PlayerStateClient, ASwitchNeverMixesTwoPlayers) {
    Start(phone);
    Win(phone, 'a');
    Start(tablet);
    tablet.events.value["score"] = 1;
    Win(tablet, 'x');
    GetRemotePlayerStateResult theirs = Await(tablet->GetRemote());
    // Being refused another player's save must be told apart from a save that doesn't exist.
    EXPECT_TRUE(Await(phone->GetRemote(tablet.game->Id())).WasNon404Error());

    server->Add({.route = fetchRoute, .seconds = 0.2});
    // This load starts for the old player and is answered after the switch, so its result has to
    // be dropped.
    Task<PlayerStatePtr> late = phone->Load();
    SwitchTo(phone, tablet.game->Id());
    phone->SwitchPlayerWithRemoteState(theirs);
    EXPECT_EQ(Await(late), nullptr);
    EXPECT_EQ(Win(phone, 'b'), Failure);  // the old player's models
    EXPECT_EQ(phone->GetLocalData(), theirs.data);
    EXPECT_EQ(phone->GetLocalUpdatedAt(), DateTime::FromText(theirs.updatedAt).ToEpochSeconds());

    // The first load after the switch hands over the new player's state. The b won in between was
    // the old player's and must not be in it.
    EXPECT_EQ(WonIn(Await(phone->Load())), "x");
    EXPECT_EQ(phone.events.value["score"], 1);
    EXPECT_EQ(Win(phone, 'y'), Succuss);
    EXPECT_EQ(OnServer(tablet)["won"], "xy");
}

TEST_F(PlayerStateClient, BeginsWithTheNewPlayersCopyWhileAnUploadOfTheFormerOneHangs) {
    Start(phone);
    Start(tablet);
    Win(tablet, 'x');
    GetRemotePlayerStateResult theirs = Await(tablet->GetRemote());
    *phone.won += 'a';
    Save(phone);
    server->Add({.route = uploadRoute, .seconds = 0.5});
    Task<PutPlayerStateResult> upload = phone->SaveRemote();
    SwitchTo(phone, tablet.game->Id());
    phone->SwitchPlayerWithRemoteState(theirs);

    // Forced offline, the load takes the copy on the device and has ended when the call returns,
    // so the new player need not wait for the hanging upload.
    Task<PlayerStatePtr> load = phone->Load(/*forceOffline=*/true);
    ASSERT_TRUE(load.IsEnded());
    phone.won = WonIn(Await(load));
    EXPECT_EQ(phone.won, "x");
    // The state was handed over by the load before, so this one has nothing new to adopt.
    EXPECT_EQ(Await(phone->Load()), nullptr);
    // The upload was for the former player, so its late answer must not count as a success for the
    // new one.
    EXPECT_EQ(Await(upload), Failure);
    EXPECT_EQ(Win(phone, 'y'), Succuss);
    EXPECT_EQ(OnServer(tablet)["won"], "xy");
}

TEST_F(PlayerStateClient, RepeatsTheUploadOfAChosenCopyInPlaceOfAMerge) {
    Start(phone);
    Win(phone, 'a');
    Start(tablet);
    Win(tablet, 'x');
    Json mine = phone->GetLocalData();
    SwitchTo(phone, tablet.game->Id());
    server->Add({.route = uploadRoute, .times = 3, .status = 403});
    // The chosen copy is to replace the new player's save. The refusals last through the first
    // restart, so the server still has "x" then, and the second restart gets the copy through.
    EXPECT_EQ(Await(phone->UseLocalStateWithRemotePlayer(mine)), Failure);
    EXPECT_EQ(Win(phone, 'b'), Failure);
    Start(phone);
    EXPECT_EQ(OnServer(phone)["won"], "x");
    Start(phone);
    // A merge would have given "abx"; the missing x shows that the copy was replaced.
    EXPECT_EQ(OnServer(phone)["won"], "ab");

    PutOnServer(phone.game->Id(), R"({"won":"abc"})");  // from now on they merge again
    // With the chosen copy uploaded, the replacing is over: "ab" must not go over the server's
    // "abc" again.
    Start(phone);
    EXPECT_EQ(phone.won, "abc");
}
