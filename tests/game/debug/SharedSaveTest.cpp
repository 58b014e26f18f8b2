/*
 * Hands a save from one tester to another through a zip file. The sender makes progress, waits
 * until it is on the disk and shares it; receivers then start from the zip and must find the same
 * level and coins. Between two receivers the zip is repacked, so that both places where an
 * inventory can lie are covered.
 */
#include "DebugBench.h"
#include "packages/FileManagement/ZipArchive.h"

#include <fstream>

using Tester = DebugSessions::Session;

// Who has logged in has an inventory in a folder of his id.
static void MoveInventoryToAPlayer(const std::string& zip) {
    TemporaryFolder unpacked;
    UnpackZipArchive(zip, unpacked.path);
    std::map<std::string, std::string> files;
    for (const auto& each : std::filesystem::recursive_directory_iterator(unpacked.path)) {
        if (!each.is_regular_file()) continue;
        std::string name = std::filesystem::relative(each.path(), unpacked.path);
        // Only the inventory at the top is moved; the other files keep their names.
        if (name == "inventory.data") name = "player-1/inventory.data";
        std::ifstream file(each.path(), std::ios::binary);
        files[name] = std::string(std::istreambuf_iterator<char>(file), {});
    }
    // Stops before the zip is overwritten if there was no inventory to move.
    ASSERT_TRUE(files.contains("player-1/inventory.data"));
    std::ofstream(zip, std::ios::binary) << MakeZipArchive(files);
}

TEST(SharedSave, IsPlayedOnByAnotherTester) {
    TemporaryFolder documents;
    int coins = 0;
    {
        // The block ends the sender's game before a receiver starts its own.
        Tester sender;
        sender.game.engine.device.documents = documents.path;
        Project().Player->SetLevelToPlay(21);
        Project().Player->Inventory.Add("Coin", 77);
        // Read back after adding, as the player may have had coins before the 77.
        coins = Project().Player->Inventory.GetQuantity("Coin");
        bool isOnDisk = false;
        Project().Player->RequestWriteProgressSaveDataToExternal(
            "a test", {.immediate = true, .whenOnDisk = [&] { isOnDisk = true; }});
        // Sharing earlier could pack a save without the new coins.
        sender.StepUntil([&] { return isOnDisk; });
        sender.OpenPage("Progress");
        sender.Click("Share Save File");
        sender.StepUntil([&] { return sender.Texts().contains("The save file is "); });
    }
    const std::string zip = documents.path + "/savefilezip.zip";
    // The first receiver adds a coin to his copy. The second must find the old number again, this
    // time from the player's own folder.
    for (int opened = 0; opened < 2; ++opened) {  // the copy changes nothing in it
        Tester receiver({.sharedSave = zip});
        EXPECT_EQ(Project().Player->ReachedLevel(), 21);
        EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), coins);
        Project().Player->Inventory.Add("Coin", 1);
        EXPECT_EQ(receiver.logged.Take(), "");
        if (opened == 0) MoveInventoryToAPlayer(zip);
    }
    // A path without a file must fail at the start, not begin a new game in silence.
    EXPECT_THROW(Tester({.sharedSave = documents.path + "/another.zip"}), DataError);
}
