// Leaving for good: the server forgets the player, then the device does.
#include "NewPlayer.h"
#include "game/account/leaving/PlayerDeletion.h"
#include "packages/FileManagement/CopyAsKilled.h"

namespace {
// The tests share one device and one server across several runs of the game. AskToLeave notes the
// player's id, by which they later look for traces in the files and in the database.
struct Leaving : testing::Test {
    TemporaryFolder device;
    TestServer server;
    std::string id;

    // Through all questions, logged in, and to the button that deletes everything.
    void AskToLeave(NewPlayer& player) {
        // At 15 the partners' question does not come, so the way leads straight on to the
        // connection. The id is read after that, and the last press is not followed by any wait
        // for the server's answer.
        player.Press("ConfirmButton");
        player.ChooseAge(15);
        player.Connect();
        id = ServiceManager::Get<GameManagerService>()->Id();
        player.OpenSettings();
        player.Press("PrivacyButton");
        player.Press("DeleteDataButton");
        player.Press("ConfirmDeleteDataButton");
    }
    // Joins paths and contents, so a search for the id finds it in a file's name as well as in its
    // text.
    std::string AllFiles() const {
        std::string text;
        for (const std::string& path :
             FileSystem::GetAllFilesRecursively(device.path).value_or(std::vector<std::string>()))
            text += path + "\n" + UnencryptedFileSystem(device.path).LoadFile(path).value_or("");
        return text;
    }
};
}

TEST_F(Leaving, ThePlayerIsGreetedAsNewAndNothingOfHimIsLeft) {
    ASSERT_TRUE(UnencryptedFileSystem(device.path).SaveFile("elsewhere", "not the game's"));
    {
        NewPlayer player(device, server.settings);
        AskToLeave(player);
        // A link inside the player's folder to a file outside: deletion has to remove the link
        // without following it.
        std::filesystem::create_symlink(device.path + "/elsewhere", device.path + "/player/link");
        player.Press("StartAnewButton");
        EXPECT_TRUE(player.game.engine.restarts);
    }
    // The restart has been asked for but the files are still there. Clearing them is left to the
    // next start, which the constructor of the next player goes through.
    ASSERT_TRUE(AllFiles().contains(id));  // as if the game had been killed now
    NewPlayer stranger(device, server.settings);
    EXPECT_FALSE(AllFiles().contains(id));
    EXPECT_TRUE(std::filesystem::exists(device.path + "/elsewhere"));
    stranger.Press("ConfirmButton");
    stranger.ChooseAge(15);  // who is not asked for the partners
    stranger.Connect();
    EXPECT_NE(ServiceManager::Get<GameManagerService>()->Id(), id);
    EXPECT_FALSE(server.With([&](World& world) { return world.db.Has("SELECT 1 FROM players WHERE id = ?", id); }));
}

TEST_F(Leaving, IsFinishedWhenTheGameEndsBeforeTheServersAnswer) {
    {
        NewPlayer player(device, server.settings);
        // The server carries out the deletion but its answer is lost, so the device cannot know
        // that it succeeded.
        server.Add({.route = "POST /gdpr-service", .loseAnswer = true});
        AskToLeave(player);
        // Ends the game only once the player's row is gone from the database.
        player.StepUntil([&] {
            return server.With([&](World& world) { return !world.db.Has("SELECT 1 FROM players WHERE id = ?", id); });
        });
    }
    {
        NewPlayer next(device, server.settings);
        ASSERT_TRUE(AllFiles().contains(id));
        // This start takes up the unfinished leaving without a press and asks for a restart; the
        // start after it finds the files cleared.
        next.StepUntil([&] { return next.game.engine.restarts; });
    }
    NewPlayer stranger(device, server.settings);
    EXPECT_FALSE(AllFiles().contains(id));
}

TEST_F(Leaving, IsPossibleWhereAnotherDeviceHasDeletedThePlayer) {
    TemporaryFolder other;
    {
        NewPlayer player(device, server.settings);
        AskToLeave(player);
        // Taken before the first device finishes, so the copy still holds the id of a player the
        // server is about to forget.
        CopyAsKilled(device.path, other.path);
        player.Press("StartAnewButton");
    }
    // Without these two files the copy looks like a device on which nobody has asked to leave, so
    // it starts as usual instead of going on with the deletion.
    std::filesystem::remove(other.path + "/player/player-deleted");
    std::filesystem::remove(other.path + "/player/player-leaving");
    NewPlayer player(other, server.settings);
    player.Connect();
    player.OpenSettings();
    // AskToLeave cannot serve here: it begins with the questions, which were answered before the
    // copy was made.
    for (const char* button : {"PrivacyButton", "DeleteDataButton", "ConfirmDeleteDataButton"}) player.Press(button);
    player.Press("StartAnewButton");
    EXPECT_TRUE(player.game.engine.restarts);
    player.logged.Take();
}

TEST_F(Leaving, NothingIsDeletedWhenTheServerRefuses) {
    NewPlayer player(device, server.settings);
    // A refusal, in contrast to the lost answer above: the player must stay whole on the device.
    server.Add({.route = "POST /gdpr-service", .times = 3, .status = 422});
    AskToLeave(player);
    ASSERT_TRUE(player.ComesTo("DeletePlayerDataScene"));
    auto popup = [] { return CurrentScene().PopupManager->CurrentPopup(); };
    ASSERT_TRUE(player.WaitFor([&] { return bool(popup()); }));
    popup()->Escape();
    EXPECT_FALSE(popup()->IsClosing()) << "before the server has answered";
    player.Press("BackToKitchenButton");
    EXPECT_TRUE(player.ComesTo("MainMenuScene"));
    EXPECT_EQ(ServiceManager::Get<GameManagerService>()->Id(), id);
    // Even when called directly, this must delete nothing, because the refused request may not
    // leave behind an order to clear the folder.
    PlayerDeletion::Finish(device.path + "/player");
    EXPECT_TRUE(AllFiles().contains(id));
}
