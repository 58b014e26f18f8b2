// The player's name and face on his devices and on the server.
#include "game/account/Phone.h"
#include "game/account/age/AgeGateService.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/hub/MetaGameHandler.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"

namespace {
// Server and device folder outlive the phones a test makes from them, so a second Phone on the
// same pair stands for opening the game again with its save and its row on the server still there.
struct PublicProfile : testing::Test {
    TestServer server;
    TemporaryFolder device;

    static PlayerProfileManager& Manager() { return Made<PlayerProfileManager>(); }
    static ServerPlayerProfile Own() { return Manager().Profile(); }
    // For a player without a row the text "null" is parsed instead, which gives a JSON null and no
    // parse error.
    Json OnServer(const std::string& player) {
        return server.With([&](World& world) {
            return ParseJson(
                world.db.Value<std::string>("SELECT data FROM profiles WHERE player = ?", player).value_or("null"));
        });
    }
    // Replaces the whole row, so a test that changes a few fields reads the row with OnServer
    // first and writes it back complete.
    void Write(const std::string& player, const Json& profile) {  // as another device, or the server's makers
        server.With([&](World& world) {
            world.db.Run("INSERT OR REPLACE INTO profiles VALUES (?, ?, ?)", player, PrintJson(profile),
                         world.Now().ToEpochSeconds());
        });
    }
    // Waits for the task to end, not to succeed: a sync whose request was refused gets past this
    // too.
    static void Sync(Phone& phone, bool uploads = true) {
        Task<> sync = uploads ? Manager().SavePlayerProfileTask() : Manager().RunSyncTask();
        phone.Until("the sync", [&] { return sync.IsEnded(); });
    }
    static std::string FaceAtHome(Phone& phone) {
        return phone.Find("playerProfile avatarFace")->Get<Image>()->picture;
    }
};
}

TEST_F(PublicProfile, IsInventedOnceAndStaysTheSame) {
    std::string name, face;
    {
        // The block closes the first phone before the second one opens the same folder; name and
        // face are declared outside it so that they can be compared across the two.
        Phone phone(device, server);
        name = Own().displayName;
        face = Manager().GetPlayerIcon();
        EXPECT_TRUE(name.contains(' ')) << name;
        EXPECT_EQ(FaceAtHome(phone), face);
        EXPECT_EQ(phone.TextOf("playerName"), name);
        Json stored = OnServer(Phone::Id());
        EXPECT_EQ(stored["display-name"], name);
        EXPECT_EQ(stored["gm-id"], Phone::Id());
        EXPECT_EQ(stored["levels-played"], 1);
        EXPECT_EQ(phone.logged.Take(), "");
    }
    Phone phone(device, server);
    EXPECT_EQ(FaceAtHome(phone), face);
    EXPECT_EQ(phone.TextOf("playerName"), name);
    Manager().SetPlayerIcon("panda");
    EXPECT_EQ(FaceAtHome(phone), "face-panda");
}

TEST_F(PublicProfile, ShowsAnotherFaceOnceItIsConfirmed) {
    Phone phone(device, server);
    Manager().SetPlayerIcon("fox");
    CurrentScene().PopupManager->OpenAbove(PlayerProfilePopup::CreateOwn());
    // Both rounds pick the panda in the same popup. CloseButton must drop the choice and leave the
    // fox, AvatarDone must keep it. The order matters, because after a confirmed panda a dropped
    // choice would look the same as a kept one.
    for (const auto& [button, face] : {std::pair("CloseButton", "face-fox"), std::pair("AvatarDone", "face-panda")}) {
        phone.Press("EditAvatarButton");
        phone.Wait(1);  // no popup takes a press at once
        for (const Ref<Image>& picture : phone.Find("avatars")->GetAll<Image>())
            if (picture->picture == "face-panda") picture->Object().GetInParents<Button>()->Press();
        phone.Press(button);
        phone.Wait(1);
        EXPECT_EQ(phone.Find("profileFace avatarFace")->Get<Image>()->picture, face);
    }
}

TEST_F(PublicProfile, TakesWhatIsNewerOnTheServer) {
    Phone phone(device, server);
    Manager().SetPlayerName("Mine");
    Manager().SetPlayerIcon("fox");
    Sync(phone);
    const std::string id = Phone::Id();
    const int now = Own().displayNameTimeStamp;
    // The cases build on each other, as each sync leaves its result on both sides. "Newer" comes
    // with now + 5 and is taken; "Stale" then comes with now, which is older, so the device keeps
    // its name and two medals and writes them over the row's one. On a tie the server wins:
    // "Equal" brings no stamp of its own and still replaces "Mine". Nulls and values of the wrong
    // type leave name and icon as they were.
    struct Case {
        Json change;
        const char *name, *icon;
        int medals;
    } cases[] = {
        {{{"display-name", "Older"}, {"display-name-time-stamp", now - 5}}, "Mine", "fox", 0},
        {{{"display-name", "Equal"}, {"icon", "dog"}}, "Equal", "dog", 0},
        {{{"display-name", "Newer"}, {"display-name-time-stamp", now + 5}, {"gold-medal", 2}}, "Newer", "dog", 2},
        {{{"display-name", "Stale"}, {"gold-medal", 1}, {"display-name-time-stamp", now}}, "Newer", "dog", 2},
        {{{"display-name", nullptr}, {"icon", nullptr}, {"display-name-time-stamp", now + 9}}, "Newer", "dog", 2},
        {{{"display-name", 7}, {"icon", Json::array()}}, "Newer", "dog", 2},
    };
    for (auto& [change, name, icon, medals] : cases) {
        Json profile = OnServer(id);
        profile.update(change);
        // A field that this game does not know has to survive the upload, even when other fields
        // of the row are unusable.
        profile["from-a-newer-game"] = {{"a", 1}};
        Write(id, profile);
        Sync(phone);
        EXPECT_EQ(Own().displayName, name) << change;
        EXPECT_EQ(Own().icon, icon) << change;
        Json stored = OnServer(id);
        EXPECT_EQ(stored["display-name"], name);
        EXPECT_EQ(stored["gold-medal"], medals);
        EXPECT_EQ(stored["from-a-newer-game"], (Json{{"a", 1}})) << change;
    }
    EXPECT_TRUE(phone.logged.Take().contains("profile cannot be read"));
}

TEST_F(PublicProfile, IsOnTheDeviceBeforeTheServerHasAnswered) {
    Phone phone(device, server);
    Manager().SetPlayerName("Rosemary");
    // Nothing is awaited between this call and the check, so the name has to be in the device's
    // data by the time Save returns.
    Manager().Save();
    EXPECT_EQ(ServiceManager::Get<GameManagerService>()->PlayerProfileService.GetData()["display-name"], "Rosemary");
}

TEST_F(PublicProfile, AFailedRequestChangesNothingAndStopsNothing) {
    Phone phone(device, server);
    GetPlayerProfileResponse banned;
    banned.chatBan = BanModel{.id = "1"};
    PlayerBehaviour& behaviour = *Project().Player->Model<PlayerBehaviour>();
    behaviour.SetCachedRemotePlayerProfile(&banned);
    Manager().SetPlayerName("Kept");
    Json elsewhere = OnServer(Phone::Id());
    elsewhere["gold-medal"] = 2;
    Write(Phone::Id(), elsewhere);
    // Refuses the read of the first sync. The two medals in the row have then not been seen, so
    // nothing may be uploaded, and the cached chat ban stays.
    server.Add({.route = "GET /player-profiles", .status = 403});
    Sync(phone);
    EXPECT_EQ(Own().displayName, "Kept");
    EXPECT_TRUE(behaviour.CachedRemotePlayerProfile()->chatBan);
    EXPECT_EQ(OnServer(Phone::Id()), elsewhere);  // which is not overwritten unread

    // This time the read succeeds and only the write is refused: the server's answer replaces the
    // cached one, which lifts the ban, while the row stays untouched.
    server.Add({.route = "PUT /player-profiles", .status = 403});
    Sync(phone);
    EXPECT_FALSE(behaviour.CachedRemotePlayerProfile()->chatBan);
    EXPECT_EQ(OnServer(Phone::Id()), elsewhere);

    // With both requests answered the two sides are merged: the name comes from the device, the
    // medals from the server.
    Sync(phone);
    EXPECT_EQ(OnServer(Phone::Id())["display-name"], "Kept");
    EXPECT_EQ(OnServer(Phone::Id())["gold-medal"], 2);
    phone.logged.Take();
}

TEST_F(PublicProfile, AChildGetsARandomNameOnAllDevices) {
    Phone phone(device, server);
    Manager().SetPlayerName("Anna Miller");
    Sync(phone);
    Project().AgeGateService->SetAge(12);
    EXPECT_NE(Own().displayName, "Anna Miller");
    EXPECT_FALSE(Project().Player->Model<PlayerBehaviour>()->ClanChatActive());
    const std::string name = Own().displayName;
    // The server still holds "Anna Miller" from the first sync, so this one has to send the random
    // name up and not bring the old one back.
    Sync(phone);
    EXPECT_EQ(Own().displayName, name);
    EXPECT_EQ(OnServer(Phone::Id())["display-name"], name);
}
