/*
 * Checks how a player profile is kept in step between the device and the server. A save changes
 * the local copy at once and is then uploaded; if that fails, the change stays marked as unsent
 * and is settled after a restart by comparing update times. Deletions and switches of player must
 * outlive a restart too.
 */
#include "DevicesTest.h"

namespace {
constexpr auto profileUpload = "PUT /player-profiles";

struct ProfileClient : DevicesTest {
    using MergeOperation = GMPlayerProfileService::MergeOperation;
    Device phone;

    ProfileClient() { Restart(); }
    void Restart() {
        // Update times count in seconds, so the clock moves on to keep the saves of two runs
        // apart.
        server->AdvanceClock(10s);
        Launch(phone);
        LogIn(phone);
    }
    GMPlayerProfileService& Client() { return phone.game->PlayerProfileService; }
    static Json Named(const std::string& name) { return {{"name", name}}; }
    bool Save(const std::string& name) { return Await(Client().TrySaveRemoteAsync(Named(name))); }
    // One refusal is enough here, as a 403 is not tried again. The change then exists in the local
    // copy alone.
    void SaveOnDeviceOnly(const std::string& name) {
        server->Add({.route = profileUpload, .status = 403});
        EXPECT_FALSE(Save(name));
    }
    // Writes to the server and past the local copy, as another device would. The clock moves
    // first, so this copy is newer than what was saved before.
    void SaveElsewhere(const std::string& name) {
        server->AdvanceClock(10s);
        EXPECT_FALSE(Await(Client().PutRemoteAsync(Named(name))).WasError);
    }
    Json OnServer() { return Await(Client().GetRemoteAsync()).data; }
};
}

TEST_F(ProfileClient, SettlesByTheNewerCopy) {
    EXPECT_EQ(Await(Client().InitialiseAsync()).ErrorMessage, "Unknown error");  // a new player
    // The first call uses up the one initialisation of a launch even though it found no profile.
    EXPECT_EQ(Await(Client().InitialiseAsync()).ErrorMessage, "Player Profile service already initialised");
    // The callback is asked just when the device holds an unsent change. The later time wins:
    // "here" is saved 5 s after the server's copy, "elsewhere" 10 s after the device's. On a tie,
    // as in "same second", the device's copy wins. The cases share one server, so each begins with
    // the winner of the one before.
    struct Case {
        const char* winner;
        std::function<void()> before;
        bool asks;
    } cases[] = {
        {"first", [&] { SaveOnDeviceOnly("first"); }, true},
        {"saved", [&] { Save("saved"); }, false},
        {"same second", [&] { Save("old"), SaveOnDeviceOnly("same second"); }, true},
        {"elsewhere", [&] { SaveOnDeviceOnly("old"), SaveElsewhere("elsewhere"); }, true},
        {"here", [&] { SaveElsewhere("old"), server->AdvanceClock(5s), SaveOnDeviceOnly("here"); }, true},
    };
    for (auto& [winner, before, asks] : cases) {
        before();
        Restart();
        bool wasAsked = false;
        Await(Client().MergeAsync([&](const MergeOperation&) { wasAsked = true; }));
        EXPECT_EQ(wasAsked, asks) << winner;
        EXPECT_FALSE(Await(Client().InitialiseAsync()).WasError) << winner;
        EXPECT_EQ(Client().GetData(), Named(winner));
        EXPECT_EQ(OnServer(), Named(winner));
    }
}

TEST_F(ProfileClient, KeepsAnUnsentChangeUntilTheServerTakesIt) {
    Save("old");
    Launch(phone);
    server->TakeCalls();
    // Offline the save reports false, yet the change is kept and comes back from the
    // initialisation.
    EXPECT_FALSE(Save("new"));
    EXPECT_EQ(Await(Client().InitialiseAsync()).data, Named("new"));
    EXPECT_EQ(Await(Client().GetRemoteAsync()).ErrorMessage, "Client is offline, impossible to perform the request!");
    EXPECT_TRUE(server->TakeCalls().empty());

    Restart();
    // Loading sends the unsent change first. Three errors use up the tries of that upload, so the
    // first load still brings "old", and the second gets the change through.
    server->Add({.route = profileUpload, .times = 3, .status = 500});
    EXPECT_EQ(Await(Client().TryLoadRemoteAsync()).data, Named("old"));
    EXPECT_EQ(Await(Client().TryLoadRemoteAsync()).data, Named("new"));

    server->Add({.route = "GET /player-profiles", .status = 200, .body = "<html>"});
    // An unreadable answer falls back to the local copy and is not reported as an error.
    GetPlayerProfileResponse fallback = Await(Client().TryLoadRemoteAsync());
    EXPECT_FALSE(fallback.WasError);
    EXPECT_EQ(fallback.data, Named("new"));
}

TEST_F(ProfileClient, ALateAnswerUndoesNothing) {
    Save("old");
    server->Add({.route = profileUpload, .seconds = 0.1});
    Task<bool> upload = Client().TrySaveRemoteAsync(Named("first"));
    EXPECT_EQ(Client().GetData(), Named("first"));
    while (OnServer() != Named("first")) Frame();
    // The server has taken "first", but its answer is held back. When it arrives it must not
    // replace the newer "second" on the device.
    SaveOnDeviceOnly("second");
    EXPECT_TRUE(Await(upload));
    EXPECT_EQ(Client().GetData(), Named("second"));

    SaveElsewhere("the old player's");
    server->Add({.route = "GET /player-profiles", .seconds = 0.1});
    Task<MergeOperation> merge = Client().MergeAsync();
    // The player changes while the fetch is under way, so its answer belongs to the former player
    // and must not become the new one's profile.
    SwitchTo(phone, server->With(SamplePlayers)[0]);
    Await(merge);
    EXPECT_FALSE(Client().ProfileExist());
}

TEST_F(ProfileClient, RemembersADeletionUntilTheServerKnows) {
    for (bool hasLocalCopy : {true, false}) {
        // SaveElsewhere returns void, so the other branch needs the cast to void as well.
        hasLocalCopy ? (void)Save("me") : SaveElsewhere("me");
        server->Add({.route = "DELETE", .status = 403});
        Await(Client().TryDeleteRemoteAsync());
        EXPECT_FALSE(Client().ProfileExist());
        Restart();
        EXPECT_EQ(OnServer(), Named("me"));
        // Logging in did not repeat the deletion; the initialisation does, and then reports that
        // there is no profile.
        EXPECT_TRUE(Await(Client().InitialiseAsync()).WasError);
        EXPECT_EQ(OnServer(), nullptr);
        EXPECT_EQ(Client().GetData(), nullptr);
    }
}

TEST_F(ProfileClient, ARelinkKeepsTheChosenProfile) {
    Save("mine");
    std::string first = phone.game->Id();
    Json mine = Client().GetData();
    SwitchTo(phone, server->With(SamplePlayers)[0]);
    EXPECT_TRUE(Await(Client().UseLocalStateWithRemotePlayer(mine)));
    EXPECT_EQ(OnServer(), Named("mine"));

    Save("second");
    GetPlayerProfileResponse theirs = Await(Client().GetPlayerProfileById(first));
    SwitchTo(phone, first);
    Client().SwitchPlayerWithRemoteState(theirs);
    // A new launch shows that the fetched profile was stored on the device. It keeps the server's
    // time, not that of the switch, as later merges compare by it.
    Launch(phone);
    EXPECT_EQ(Client().GetData(), Named("mine"));
    EXPECT_EQ(Client().GetLocalUpdatedAt(), theirs.updated_at);
}

TEST_F(ProfileClient, ReadsAndStoresTheAgreedFormats) {
    // Null counts as absent for the bans. The clan and ban keys are written with dashes, the time
    // with an underscore.
    server->Add({.status = 200, .body = R"({"data":{},"updated_at":5,"clan-id":null,"clan-name":"Cooks","chat-ban":null,
        "report-ban":{"expire-at":"2030-01-01","id":"b"},"clan-name-changed":{"clan-id":"c"}})"});
    GetPlayerProfileResponse other = Await(Client().GetPlayerProfileById("a/../b?c"));
    EXPECT_EQ(server->TakeCalls().back().Url, "/player-profiles/profiles/a%2F%2E%2E%2Fb%3Fc");
    EXPECT_EQ(other.updated_at, 5u);
    EXPECT_EQ(other.clanName, "Cooks");
    EXPECT_FALSE(other.chatBan);
    EXPECT_EQ(other.reportBan.value().expireAt, "2030-01-01");
    EXPECT_EQ(other.clanNameChanged.value().clanId, "c");

    // The stored time is taken from the Date header, 7 s after the epoch, and not from the 5 in
    // the body.
    server->Add({.status = 200, .body = R"({"updated-at":5})", .headers = {{"Date", "Thu, 01 Jan 1970 00:00:07 GMT"}}});
    EXPECT_TRUE(Save("me"));
    EXPECT_EQ(server->TakeCalls().back().Body, R"({"data":{"name":"me"}})");
    phone.game.reset();
    // Data is a JSON text inside the JSON, hence the escaped quotes. The comparison is by text, so
    // the order of the fields counts too.
    EXPECT_EQ(phone.Files().LoadFile("Datastores/Vantrel.GameManager.PlayerProfile.PlayerProfileDataStore.ds"),
              R"({"PlayerProfile":{"SavedWhileOffline":false,"Data":"{\"name\":\"me\"}","UpdatedAt":7,)"
              R"("DeleteRequested":false}})");
}
