/*
 * Plays two devices, each with its own player, against one test server to see what happens when
 * both want the same social account. A device links the account, the other looks up its owner with
 * GetRelinkingPlayers, and the result of that lookup is handed to one of two switches: the account
 * moves to the asking player, or the device takes on the owner. Server troubles, refused disk
 * writes and copies of the files taken midway show that a change of player which fails leaves the
 * old one in place. The checks read the server's own database as well as what a relaunched device
 * finds on its disk.
 */
#include "DevicesTest.h"
#include "packages/FileManagement/CopyAsKilled.h"

#include <list>

namespace {
constexpr auto facebook = SocialNetwork::Facebook;

// Both devices are logged in before a test begins, so first and second stand for two different
// players. The account anna is linked to neither yet.
struct SocialAccounts : DevicesTest {
    Device first, second;
    const SocialAuth anna{"anna", "token of anna"};

    void SetUp() override {
        for (Device* device : {&first, &second}) {
            Start(*device);
            LogIn(*device);
            Await(
                device->game->InventoryService.Provider().WaitForPendingTransactionsCompleteAsync());  // its first copy
        }
    }
    // Apart from SetUp, a test calls this again on a running device to see which player comes back
    // from its files, before any login.
    void Start(Device& device) {
        Launch(device);
        device.game->InventoryService.content.defaultCatalog = [] {
            return *UnencryptedFileSystem("data").LoadFile("Inventory/catalog.data.json");
        };
        Await(device.game->InventoryService.BuildInventory());
    }
    GMSocialService& Social(Device& device) { return device.game->SocialService; }
    // The result is more than an answer: the switches need it as input, so tests keep it and pass
    // it on.
    GetRelinkingPlayersResult OwnerOf(const SocialAuth& auth, Device& asking) {
        return Await(Social(asking).GetRelinkingPlayers(auth, facebook));
    }
    void Link(Device& device) {
        EXPECT_EQ(Await(Social(device).LinkSocial(anna, facebook)).response, ResponseType::Success);
    }
    // Writes the rows straight into the server's database under the id of the device's player, so
    // the device itself learns nothing of them. INSERT OR REPLACE lets it run again for the same
    // player.
    void GiveProgress(Device& device, int coins) {
        server->With([&](World& world) {
            const std::string id = device.game->Id();
            world.db.Run("INSERT OR REPLACE INTO player_states VALUES (?, ?, 'tag', ?)", id, R"({"Data":{}})",
                         world.Now());
            world.db.Run("INSERT OR REPLACE INTO inventories VALUES (?, 1)", id);
            world.db.Run("INSERT OR REPLACE INTO inventory_items VALUES (?, 'Coin', ?, NULL)", id, coins);
        });
    }
    // Gives "" when the account has no row, so an unlinked account can be compared like a player
    // id.
    std::string LinkedPlayer() {
        return server->With([](World& world) {
            return world.db.Value<std::string>("SELECT player FROM social_links WHERE account = 'anna'").value_or("");
        });
    }
};
}

TEST_F(SocialAccounts, ANewOneBelongsToThePlayerWhoAsksAndIsLinkedAndUnlinked) {
    EXPECT_TRUE(Social(first).IsSocialLinkAvailable(facebook));
    // An account without an owner is no obstacle, and neither is one's own: the same check is
    // repeated after the link.
    EXPECT_FALSE(OwnerOf(anna, first).IsRelinkUnacceptable());
    Link(first);
    EXPECT_TRUE(Social(first).IsSocialNetworkLinked(facebook));
    EXPECT_FALSE(OwnerOf(anna, first).IsRelinkUnacceptable());
    EXPECT_EQ(LinkedPlayer(), first.game->Id());

    EXPECT_EQ(Await(Social(first).LinkSocial(anna, SocialNetwork::AppleID)).message, "Network unavailable: apple");
    for (int round = 0; round < 2; ++round)  // the second time there is none: an answer may have been lost
        EXPECT_EQ(Await(Social(first).UnlinkSocial(facebook)).response, ResponseType::Success);
    EXPECT_FALSE(Social(first).IsSocialNetworkLinked(facebook));
}

TEST_F(SocialAccounts, LookingAtAnotherPlayersChangesNothingHere) {
    GiveProgress(first, 70);
    Link(first);
    // Spoils one answer only. The first lookup gets a save without data and must fail, and the
    // lookup in the block below gets the real one.
    server->Add({.route = "GET /player-state", .status = 200, .body = "{}"});  // who has no save would lose his account
    EXPECT_EQ(OwnerOf(anna, second).errorMessage, "Error relinking player");
    const std::string id = second.game->Id(), token = second.game->gmAuth.SessionToken;
    // Forgets the calls made so far, so that the check at the end sees just those of the second
    // lookup.
    server->TakeCalls();
    {
        // The folder OtherPlayer holds files for this result and goes away with it, hence the
        // block: it exists before the closing brace and must be gone after it.
        auto owner = OwnerOf(anna, second);
        EXPECT_TRUE(owner.playerChanging);
        EXPECT_EQ(owner.errorMessage, "");
        EXPECT_EQ(owner.remoteInventoryState.Inventory->items.at(0).quantity, 70);
        EXPECT_EQ(owner.remotePlayerState.data, ParseJson(R"({"Data":{}})"));
        while (BackgroundWork::IsUnderWay()) BackgroundWork::AwaitNextEnd(1ms);  // files are written beside this thread
        EXPECT_TRUE(std::filesystem::exists(second.folder.path + "/OtherPlayer"));
    }
    EXPECT_FALSE(std::filesystem::exists(second.folder.path + "/OtherPlayer"));
    // PUT and DELETE are allowed on the session alone, so nothing of either player can have been
    // changed by them at the server.
    for (const Call& call : server->TakeCalls())
        EXPECT_TRUE(call.Method == "GET" || call.Method == "POST" || call.Url.starts_with("/session")) << call.Url;
    EXPECT_EQ(second.game->Id(), id);
    EXPECT_EQ(second.game->gmAuth.SessionToken, token);
    // The other player's save was fetched, yet it must not pass for this player's own, which still
    // has no ETag.
    EXPECT_EQ(second.game->PlayerStateService.GetLocalETag(), "");
}

// Both ways out of a conflict are tried twice with the same owner result: once refused by the
// server, once let through. The refusal must change nothing, or the second try would start from a
// half-made switch.
TEST_F(SocialAccounts, AnotherPlayersCanBeTakenOverOrHeCanBeTakenOn) {
    GiveProgress(first, 70);
    Link(first);
    const std::string firstId = first.game->Id(), secondId = second.game->Id();
    auto owner = OwnerOf(anna, second);
    // If the owner's player cannot be deleted, the account must stay with him; the next check
    // reads that from the database.
    server->Add({.route = "DELETE /players/" + firstId, .status = 403});
    EXPECT_EQ(Await(Social(second).SwitchPlayerWithLocalState(owner, anna, facebook)).response,
              ResponseType::NetworkError);
    EXPECT_EQ(LinkedPlayer(), firstId);
    EXPECT_EQ(Await(Social(second).SwitchPlayerWithLocalState(owner, anna, facebook)).response, ResponseType::Success);
    EXPECT_EQ(LinkedPlayer(), secondId);
    EXPECT_EQ(second.game->Id(), secondId);

    // The roles are now reversed: anna belongs to second's player, and first is the one who asks.
    GiveProgress(second, 5);
    owner = OwnerOf(anna, first);
    // The session of the new player is refused here, and first must then still be its old player.
    server->Add({.route = "PUT /session", .status = 403});
    EXPECT_NE(Await(Social(first).SwitchPlayerWithRemoteState(owner, facebook)), ResponseType::Success);
    EXPECT_EQ(first.game->Id(), firstId);
    EXPECT_EQ(Await(Social(first).SwitchPlayerWithRemoteState(owner, facebook)), ResponseType::Success);
    EXPECT_EQ(first.game->Id(), secondId);
    EXPECT_TRUE(first.game->AuthenticatedAndOnline());
    EXPECT_TRUE(first.game->persistentDataStore.Get<AuthData>()->FacebookLinked);
    // A relaunch shows that the new player was also written to the disk; the login after it shows
    // that the stored session can be used.
    Start(first);
    EXPECT_EQ(first.game->Id(), secondId);
    LogIn(first);
}

namespace {
// Copies a device's files at each step of a change of player.
struct Killer : IPlayerClient {
    explicit Killer(const std::string& device) : device(device) {}
    // These hooks are called in the course of a switch, so a copy taken in each shows what a kill
    // at that moment would leave behind.
    void LeavePlayer() override { Copy(); }
    void Invalidate() override { Copy(); }
    Task<> Refresh() override {
        Copy();
        co_return;
    }
    void Copy() {
        copies.emplace_back();
        CopyAsKilled(device, copies.back().path);
    }
    const std::string device;
    // A list grows without moving its elements, so a folder already copied into stays where it is.
    std::list<TemporaryFolder> copies;
};
}

TEST_F(SocialAccounts, AKillInAChangeOfPlayerLeavesAllOfOneOrAllOfTheOther) {
    GiveProgress(first, 70);
    Link(first);
    // Tells whether the profile file is on the disk, without asking the running game.
    auto ownSave = [](Device& device) {
        return std::filesystem::exists(device.folder.path + "/"
                                       + DataStoreManager::FileOf(PlayerProfileDataStore::fullName));
    };
    // Gives second something of its own to lose. Without a saved profile, a mix of the old login
    // and the new player's files could not be told from a proper state.
    Await(second.game->PlayerProfileService.TrySaveRemoteAsync({{"name", "second"}}));
    second.game->persistentDataStore.Finish();
    ASSERT_TRUE(ownSave(second));

    Killer killer(second.folder.path);
    // A copy from before the switch makes sure that the old player is among the results.
    killer.Copy();
    auto& clients = second.game->playerClients;
    // The killer stands both first and last among the clients, so copies are taken before and
    // after the others have done their part in a step.
    clients.insert(clients.begin(), &killer);
    clients.push_back(&killer);
    auto owner = OwnerOf(anna, second);
    const std::string secondId = second.game->Id(), firstId = first.game->Id();
    EXPECT_EQ(Await(Social(second).SwitchPlayerWithRemoteState(owner, facebook)), ResponseType::Success);
    std::set<std::string> players;
    for (TemporaryFolder& copy : killer.copies) {
        // Each copy becomes a device of its own. It is launched but not logged in, so its id and
        // profile come from the copied files.
        Device killed;
        std::filesystem::copy(copy.path, killed.folder.path, std::filesystem::copy_options::recursive);
        Launch(killed);
        players.insert(killed.game->Id());
        // The two must agree: a copy with first's id has no profile data yet, and a copy with
        // second's id still has the saved name. Any other pairing is a mixture of two players.
        EXPECT_EQ(killed.game->PlayerProfileService.GetData().is_null(), killed.game->Id() == firstId);
    }
    // Both ids must turn up, or the copies would have missed one side of the change.
    EXPECT_EQ(players, (std::set{firstId, secondId}));
    // The clients are plain pointers, and killer ends with this function while the device lives on
    // in the fixture.
    clients.clear();
}

TEST_F(SocialAccounts, NobodyElseIsTakenOnIfTheDiskRefusesHisLogin) {
    GiveProgress(first, 70);
    Link(first);
    const std::string id = second.game->Id();
    auto owner = OwnerOf(anna, second);
    // Waits for writes still under way, so that none of them meets the folder while it is being
    // moved.
    second.game->persistentDataStore.Finish();
    const std::string stores = second.folder.path + "/Datastores";
    std::filesystem::rename(stores, stores + ".away");
    // A link that points to itself cannot be resolved, so every path through it fails to open.
    std::filesystem::create_symlink(stores, stores);  // nothing can be written
    EXPECT_THROW(Await(Social(second).SwitchPlayerWithRemoteState(owner, facebook)), std::runtime_error);
    // Removes the link itself; the real folder then gets its name back with the old login in it.
    std::filesystem::remove(stores);
    std::filesystem::rename(stores + ".away", stores);
    EXPECT_EQ(second.game->Id(), id);
    Start(second);
    EXPECT_EQ(second.game->Id(), id);
}

// Unlinking takes two requests, a GET for the list and a DELETE. Refusing first the one and then
// the other must give false and leave the link; the third try meets no trouble.
TEST_F(SocialAccounts, AllOfAPlayersAreUnlinkedOnlyOnceTheServerHasSaidWhichThereAre) {
    Link(first);
    server->Add({.route = "GET /players", .status = 403});
    EXPECT_FALSE(Await(Social(first).UnlinkAll()));
    server->Add({.route = "DELETE /players", .status = 403});
    EXPECT_FALSE(Await(Social(first).UnlinkAll()));
    EXPECT_EQ(LinkedPlayer(), first.game->Id());
    EXPECT_TRUE(Await(Social(first).UnlinkAll()));
    EXPECT_EQ(LinkedPlayer(), "");
}

TEST(SocialModels, NameTheAccountAsEachNetworkDoes) {
    const SocialAuth auth{"anna", "secret"};
    const SocialLoginGame game{"qj", "1.2", "android"};
    // Login and link may differ for one network: AppleID sends userId only when linking, while
    // PlayGames and Xrb send it as null there and leave it out of the login.
    struct Case {
        SocialNetwork network;
        const char *login, *link;
    } cases[] = {
        {SocialNetwork::Facebook, R"({"userId":"anna","authToken":"secret"})",
         R"({"userId":"anna","authToken":"secret"})"},
        {SocialNetwork::AppleID, R"({"authToken":"secret"})", R"({"userId":"anna","authToken":"secret"})"},
        {SocialNetwork::FacebookLimited, R"({"userId":"anna","jwtToken":"secret"})",
         R"({"userId":"anna","jwtToken":"secret"})"},
        {SocialNetwork::PlayGames, R"({"authCode":"secret"})",
         R"({"userId":null,"socialPlatform":"google","authCode":"secret"})"},
        {SocialNetwork::Xrb, R"({"jwtToken":"secret"})", R"({"userId":null,"jwtToken":"secret"})"},
    };
    for (auto& [network, login, link] : cases) {
        // The table holds just what differs; the four fields common to all logins are added here.
        Json expected = ParseJson(login);
        expected.update({{"gameCode", "qj"},
                         {"version", "1.2"},
                         {"platform", "android"},
                         {"socialPlatform", SocialNetworkToString(network)}});
        EXPECT_EQ(SocialLoginModel(game, auth, network), expected);
        EXPECT_EQ(SocialLinkModel(auth, network), ParseJson(link));
    }
}
