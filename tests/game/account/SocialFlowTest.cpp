// Linking an account on one device, and meeting it on another.
#include "Phone.h"
#include "game/account/age/AgeGateService.h"
#include "game/framework/time/TimeUtils.h"
#include "game/progression/piggybank/PiggyBankDataModel.h"
#include "game/progression/winstreak/WinStreakProgressModel.h"
#include "game/shop/sales/SalesDataModel.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/BuildManager/Settings.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/EventService/EventService.h"
#include "packages/FileManagement/CopyAsKilled.h"

namespace {
// Two devices and one server, which outlive the phones that the tests create. SetUp leaves the
// first player linked to the account at level 7 and the second one unlinked at level 3, with both
// games closed. A test then starts a Phone on either folder and goes on as that player; signing in
// on the second device meets the save of the first.
struct SaveConflict : testing::Test {
    TestServer server;
    TemporaryFolder first, second;
    std::string firstId, secondId, firstName;

    // Reads the game that is running at the moment, so it needs a living Phone and changes its
    // answer when the player changes.
    static const std::string& Name() { return Made<PlayerProfileManager>().GetPlayerName(); }
    void SetUp() override {
        {
            Phone phone(first, server);
            firstId = Phone::Id();
            firstName = Name();
            phone.Reach(7);
            phone.SignIn();
            phone.Touch("SignInSuccessButton");
            EXPECT_TRUE(SocialFlow::Current()->IsFacebookLinked());
            // The phone must not close before the server has the level, for the tests compare what
            // the server holds and offer it to the other device.
            phone.Until("the server or the popup",
                        [&] { return StateOf(firstId).contains("\"CurrentLevelIndex\":7"); });
            EXPECT_EQ(phone.logged.Take(), "");
        }
        Phone phone(second, server);
        secondId = Phone::Id();
        phone.Reach(3);
        phone.Until("the server or the popup", [&] { return StateOf(secondId).contains("\"CurrentLevelIndex\":3"); });
    }
    // The save as the server stores it, as JSON text. A player without a row gives an empty text,
    // in which no level is found, so a wait on it simply goes on.
    std::string StateOf(const std::string& player) {
        return server.With([&](World& world) {
            return world.db.Value<std::string>("SELECT data FROM player_states WHERE player = ?", player).value_or("");
        });
    }
    // Asks for no particular account, which is enough because every sign-in here uses the same
    // name. An empty text means that nobody is linked.
    std::string LinkedPlayer() {
        return server.With(
            [](World& world) { return world.db.Value<std::string>("SELECT player FROM social_links").value_or(""); });
    }

    // What a start would find if the game were killed now.  A player who has just changed may still lack his save.
    struct Killed {
        std::string player;
        // Null when the files hold no save for this player.
        Json level;
    };
    // Starts only the services, on a copy of a device's files and without a network, so the player
    // and the level it returns come from the disk alone.
    Killed StartFrom(const std::string& folder) {
        MainLoop loop;
        ConnectivityService connectivity([] { return NetworkReachability::NotReachable; });
        const std::string files = folder + "/player";
        GameManagerService game({.config = {.GameCode = "qj"},
                                 .baseDomain = server.domain,
                                 .connectivityService = &connectivity,
                                 .fileSystem = UnencryptedFileSystem(files),
                                 .encryptedFileSystem = {files, AppSettings{.dataFolder = files}.PassPhrase()}});
        const Json save = game.PlayerStateService.GetLocalData();
        return {game.Id(),
                save.is_null() ? Json() : save["Data"]["Vantrel.MatchTwoLevelsProgressModel"]["CurrentLevelIndex"]};
    }
};

// Copies the device's files whenever the server is called.
struct KilledAtEachRequest {
    // Held by pointer, so a folder stays where it is while the vector grows, and lasts until the
    // test has read it.
    std::vector<std::unique_ptr<TemporaryFolder>> copies;
    void Step(Phone& phone, TestServer& server, const TemporaryFolder& device) {
        phone.Step();
        // The calls are taken and not merely looked at, so a later step without a new call makes
        // no further copy.
        if (server.TakeCalls().empty()) return;
        // What the game has handed over for writing must reach the disk before the copy is made;
        // otherwise the content of a copy would depend on how fast the disk was.
        Phone::Client().persistentDataStore.Finish();
        Phone::Client().PlayerStateService.WaitForDisk();
        copies.push_back(std::make_unique<TemporaryFolder>());
        CopyAsKilled(device.path, copies.back()->path);
    }
};
}

TEST_F(SaveConflict, ThePlayerTakesTheOtherSaveAndIsAtHomeInIt) {
    // Outlives the phone below, because its copies are opened only after that game has closed.
    KilledAtEachRequest killed;
    {
        Phone phone(second, server);
        // The identifier belongs to the device and not to the player, so it has to survive the
        // change of player.
        const std::string device = LocalSaveData::AnalyticsDeviceId.Get();
        phone.SignIn();
        phone.Touch("TakeSaveButton");
        phone.Touch("CloseButton");  // of the question whether he is sure
        phone.Confirm("TakeSaveButton");
        // Time of the main loop, so the limit of five seconds below measures the game's time and
        // not the speed of the computer.
        const double confirmed = MainLoop::Current().time;
        int refusedHearts = 0;
        // The callback may come while the scenes are still changing, so the loop also waits for
        // the transition; the checks of the home screen below need it to be over.
        while (phone.completed == 0 || Project().TransitionService->IsTransitioning()) {
            killed.Step(phone, server, second);
            // The old player's save is still there, with his clock and his rewards.
            if (Phone::Id() == firstId && !Made<PlayerStateController>().AreModelsThisPlayers())
                refusedHearts += !Project().Player->Inventory.Add("Heart", 1);
        }
        // Proves that the loop really met the moment when the new id is set but the models are
        // still the old player's. Without it the check of the hearts could pass with nothing
        // having been tried.
        EXPECT_GT(refusedHearts, 0);
        EXPECT_EQ(Project().Player->Inventory.GetQuantity("Heart"), 5);
        EXPECT_LT(MainLoop::Current().time - confirmed, 5);
        EXPECT_EQ(phone.game.engine.scenes.ActiveName(), "MainMenuScene");
        EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 7);
        EXPECT_EQ(phone.TextOf("playerName"), firstName);
        EXPECT_EQ(LocalSaveData::AnalyticsDeviceId.Get(), device);
        phone.Finish();
        phone.Reach(10);
        phone.Until("the server or the popup", [&] { return StateOf(firstId).contains("\"CurrentLevelIndex\":10"); });
        // Progress made after the change goes to the first player; the save that was given up
        // stays on the server at its level 3.
        EXPECT_TRUE(StateOf(secondId).contains("\"CurrentLevelIndex\":3"));
    }
    std::set<std::string> players;
    for (auto& copy : killed.copies) {
        auto [player, level] = StartFrom(copy->path);
        players.insert(player);
        // Each copy must be whole for one player. For example, the second player with level 3 is a
        // start before the change, and the first player with 7, or with no save yet, is one after
        // it. The first player with level 3 would be a mixture of both, and fails.
        EXPECT_TRUE(player == firstId ? level.is_null() || level == 7 : player == secondId && level == 3)
            << player << level;
    }
    // Both players have to turn up, so the copies are known to cover the time before the change as
    // well as after it.
    EXPECT_EQ(players, (std::set{firstId, secondId}));
}

TEST_F(SaveConflict, ThePlayerKeepsHisOwnOrCancels) {
    Phone phone(second, server);
    phone.SignIn();
    // Closing the choice counts as an end of the attempt: Finish would run out of time if the
    // callback did not come.
    phone.Touch("CloseButton");
    phone.Finish();
    EXPECT_EQ(LinkedPlayer(), firstId);

    phone.SignIn();
    phone.Confirm("KeepSaveButton");
    phone.Touch("SignInSuccessButton");
    // Keeping his own save moves the account to the second player, while the id, the name and the
    // level on the device stay his.
    EXPECT_EQ(LinkedPlayer(), secondId);
    EXPECT_EQ(Phone::Id(), secondId);
    EXPECT_NE(Name(), firstName);
    EXPECT_EQ(Phone::Level(), 3);
    phone.Reach(4);
    phone.Until("the server or the popup", [&] { return StateOf(secondId).contains("\"CurrentLevelIndex\":4"); });
    // The first player has lost the link but not his save, which nobody has overwritten.
    EXPECT_TRUE(StateOf(firstId).contains("\"CurrentLevelIndex\":7"));
}

TEST_F(SaveConflict, ThePlayerIsAtHomeBeforeAllContentHasCome) {
    // The content comes two seconds late in the first round and is gone for nine calls in the
    // second. The player has to be at home in both before it arrives, and has to get it in the
    // end.
    for (const Trouble& trouble : {Trouble{.route = "GET /contentengine", .seconds = 2},
                                   Trouble{.route = "GET /contentengine", .times = 9, .gone = true}}) {
        // A fresh device for each round, so each begins with a player who has no link and meets
        // the first player's save.
        TemporaryFolder third;
        Phone phone(third, server);
        Json save = ParseJson(StateOf(firstId));  // in it runs what only the server's settings know
        save["Data"]["Vantrel.MatchTwoLevelsProgressModel"]["CurrentLevelIndex"] = 20;
        // Dated 86400 seconds ahead, which is one day, so the date does not pass while the test
        // runs.
        save["Data"]["Vantrel.SalesDataModel"]["CachedActiveSales"]["summer"] = TimeUtils::GetUtcNow() + 86400;
        save["Data"]["Vantrel.PiggyBankDataModel"]["CachedPiggyBankId"] = "summer";
        save["Data"]["Vantrel.PiggyBankDataModel"]["CurrentCoinTotal"] = 4000;
        save["Data"]["Vantrel.WinStreakProgressModel"]["CachedGroupId"] = "summer";
        // Written straight into the database, which works because no game of the first player is
        // running that could upload over it.
        server.With([&](World& world) {
            world.db.Run("UPDATE player_states SET data = ? WHERE player = ?", PrintJson(save), firstId);
        });
        phone.Reach(3);
        phone.SignIn();
        phone.Touch("TakeSaveButton");
        phone.Touch("CloseButton");
        // Added only now, so that the sign-in and the offer of the save go undisturbed and the
        // trouble strikes what is loaded after the confirmation.
        server.Add(trouble);
        phone.Confirm("TakeSaveButton");
        phone.frame = 1;
        phone.Finish();
        auto content = ServiceManager::Get<ContentEngineService>();
        EXPECT_EQ(Phone::Level(), 20);
        // Shows that the test looks at the right moment: the server's content has not come and
        // there are no events, yet the save with level 20 is in use.
        EXPECT_FALSE(content->IsRemote());
        EXPECT_TRUE(Project().EventService->GetAllEvents().empty());
        const Player& player = *Project().Player;
        // The content at hand does not know "summer". What the save says about it has to be kept
        // until the real content arrives, not cleared away as unknown.
        EXPECT_TRUE(player.Model<SalesDataModel>()->CachedActiveSales.contains("summer"));
        EXPECT_EQ(player.Model<PiggyBankDataModel>()->CurrentCoinTotal, 4000);
        EXPECT_EQ(player.Model<WinStreakProgressModel>()->CachedGroupId, "summer");
        // The content must be that of the player who was taken over, so its user is compared and
        // not only its arrival.
        phone.Until("the content", [&] { return content->ContentData().UserId == firstId; });
        EXPECT_FALSE(Project().EventService->GetAllEvents().empty());
        phone.logged.Take();
    }
}

TEST_F(SaveConflict, ASaveIsOfferedThoughItsPlayerHasNoProfile) {
    // Only the profile goes; the save and the link remain, and they have to be enough for the
    // offer.
    server.With([&](World& world) { world.db.Run("DELETE FROM profiles WHERE player = ?", firstId); });
    Phone phone(second, server);
    phone.SignIn();
    phone.Confirm("TakeSaveButton");
    phone.Finish();
    EXPECT_EQ(Phone::Level(), 7);
}

TEST_F(SaveConflict, WhoeverKeepsHisOwnGetsTheAccountThoughTheLastCallFails) {
    Phone phone(second, server);
    phone.SignIn();
    // 99 failures outlast the attempts that the game makes by itself, so the player has to be
    // told.
    server.Add({.route = "PUT /players/", .times = 99, .status = 503});
    phone.Confirm("KeepSaveButton");
    phone.Until("the truth", [] { return ObjectIdentifier::Find("SignInAgainButton") != nullptr; });
    // The state in between: the account has already left the first player and has not reached the
    // second, so it belongs to nobody until the player tries again.
    EXPECT_EQ(LinkedPlayer(), "");
    server.With([](World& world) { world.troubles.clear(); });
    phone.Touch("SignInAgainButton");  // which asks neither for the name nor for the save
    phone.Touch("SignInSuccessButton");
    EXPECT_EQ(LinkedPlayer(), secondId);
    EXPECT_EQ(Phone::Level(), 3);
    phone.logged.Take();
}

TEST_F(SaveConflict, ATroubledServerNeverLeavesThePlayerWaitingNorWithTheWrongSave) {
    Phone phone(second, server);
    phone.SignIn();
    // Opens the question whether he is sure and closes it again, which leads back to the choice
    // between the saves. The loop below starts from there.
    phone.Touch("TakeSaveButton");
    phone.Touch("CloseButton");
    for (const char* route :
         {"POST /players/login", "PUT /session", "GET /players", "GET /player-state", "GET /inventory"})
        for (Trouble trouble : {Trouble{.status = 403}, Trouble{.loseAnswer = true}, Trouble{.seconds = 0.2f},
                                Trouble{.status = 200, .body = "[]"}}) {
            SCOPED_TRACE(ToJson(trouble).dump() + route);
            // Ends the attempt of the round before; in the first round that is the choice opened
            // above.
            phone.Touch("CloseButton");
            phone.Finish();
            trouble.route = route;
            server.Add(trouble);
            phone.SignIn();
            // Either popup will do, for what matters is that one comes. If neither did, the player
            // would be left waiting, and Until throws.
            phone.Until("the server or the popup", [&] {
                return ObjectIdentifier::Find("SignInErrorButton") || ObjectIdentifier::Find("TakeSaveButton");
            });
            // With a status of 403, or of 200 and a body of the wrong shape, some part of the
            // other save could not be read, so it must not be offered.
            if (trouble.status != 0) EXPECT_FALSE(ObjectIdentifier::Find("TakeSaveButton"));
            // No failed attempt may have changed the player already.
            EXPECT_EQ(Phone::Id(), secondId);
            server.With([](World& world) { world.troubles.clear(); });
        }
    EXPECT_EQ(LinkedPlayer(), firstId);
    phone.logged.Take();
}

TEST_F(SaveConflict, AGameThatBeganWithoutTheServerReconnectsOnceAndKeepsWhatWasPlayed) {
    // Enough failures to let the connection made by the phone's constructor end without a login.
    server.Add({.route = "PUT /session", .times = 3, .status = 503});
    Phone phone(second, server);
    EXPECT_FALSE(Phone::Client().AuthenticatedAndOnline());
    phone.Reach(5);
    server.With([](World& world) { world.troubles.clear(); });
    // Throws away the failed logins of the start, so that the count below covers the reconnection
    // alone.
    server.TakeCalls();
    bool goesOn = false;
    SocialFlow::Current()->TryReconnectToGM([&] { goesOn = true; });
    // Asked again while the first attempt is under way; it has to join that one, as the single
    // login counted below shows.
    SocialFlow::Current()->TryReconnectToGM();
    // Level 5 was reached without the server, so its arrival there shows that the reconnection
    // uploads the device's progress and does not replace it.
    phone.Until("the upload", [&] { return StateOf(secondId).contains("\"CurrentLevelIndex\":5"); });
    auto isLogin = [](const Call& call) { return call.Url.starts_with("/session"); };
    EXPECT_EQ(std::ranges::count_if(server.TakeCalls(), isLogin), 1);
    EXPECT_EQ(Phone::Id(), secondId);
    phone.Until("the end of the popup", [] { return !CurrentScene().PopupManager->CurrentPopup(); });
    EXPECT_TRUE(goesOn);
    phone.logged.Take();
}

TEST_F(SaveConflict, WithoutTheServerWhoIsLinkedIsOfferedNeitherToSaveHisProgressNorToSignOut) {
    // 1000 refusals keep the game without a login for the whole test.
    server.Add({.route = "PUT /session", .times = 1000, .status = 503});
    Phone phone(first, server);
    phone.Touch("SettingsButton");
    // The support button shows that the settings are open. Before that, the two buttons would be
    // missing for the wrong reason.
    phone.Until("the popup", [] { return ObjectIdentifier::Find("SupportButton") != nullptr; });
    for (const char* button : {"SocialConnectButton", "SocialDisconnectButton"})
        EXPECT_FALSE(ObjectIdentifier::Find(button)) << button;
    phone.logged.Take();
}

TEST_F(SaveConflict, WhoeverSignsOutInTheSettingsKeepsHisSaveAndFreesTheAccount) {
    Phone phone(first, server);
    phone.Until("the login", [] { return SocialFlow::Current()->IsFacebookLinked(); });
    phone.Touch("SettingsButton");
    for (const char* answer : {"SignOutStayButton", "SignOutButton"}) {
        // Checked before each answer, so in the second round it also proves that choosing to stay
        // left the link alone.
        EXPECT_EQ(LinkedPlayer(), firstId);
        phone.Touch("SocialDisconnectButton");
        phone.Touch(answer);
        phone.Until("the end of the question", [&] { return !ObjectIdentifier::Find(answer); });
    }
    phone.Until("the end of the link", [] { return !SocialFlow::Current()->IsFacebookLinked(); });
    EXPECT_EQ(LinkedPlayer(), "");
    EXPECT_EQ(Phone::Id(), firstId);
    EXPECT_EQ(Phone::Level(), 7);
    // With the link gone the settings offer to connect again; Touch would throw if the button did
    // not come back.
    phone.Touch("SocialConnectButton");
    phone.Touch("TestSignInCancel");
}

TEST_F(SaveConflict, WhereAccountsCanBeChosenThePlayerIsAskedFirst) {
    Phone phone(first, server);
    phone.Until("the login", [] { return SocialFlow::Current()->IsFacebookLinked(); });
    // With this set, SignIn first shows a popup that fits the state: a button to disconnect while
    // the account is linked, and one to connect after that.
    SocialFlow::Current()->AllowDummySIWAflow = true;
    SocialFlow::Current()->SignIn("a test");
    phone.Touch("SignInDisconnectButton");
    phone.Touch("SignOutButton");
    phone.Until("the end of the link", [] { return !SocialFlow::Current()->IsFacebookLinked(); });
    SocialFlow::Current()->SignIn("a test");
    phone.Touch("SignInConnectButton");
    phone.Touch("TestSignInCancel");
}

TEST_F(SaveConflict, AChildIsUnlinked) {
    Phone phone(first, server);
    phone.Until("the login", [] { return SocialFlow::Current()->IsFacebookLinked(); });
    Project().AgeGateService->SetAge(12);
    // Waits for the server to forget the link, not only the device.
    phone.Until("the end of the link", [&] { return LinkedPlayer().empty(); });
    EXPECT_FALSE(SocialFlow::Current()->CanShowSocialLogin());
}
