#include "DebugBench.h"

using Tester = DebugSessions::Session;

TEST(SharedSave, IsPlayedOnByAnotherTester) {
    TemporaryFolder documents;
    int coins = 0;
    {
        Tester sender;
        sender.game.engine.device.documents = documents.path;
        Project().Player->SetLevelToPlay(21);
        Project().Player->Inventory.Add("Coin", 77);
        coins = Project().Player->Inventory.GetQuantity("Coin");
        bool isOnDisk = false;
        Project().Player->RequestWriteProgressSaveDataToExternal(
            "a test", {.immediate = true, .whenOnDisk = [&] { isOnDisk = true; }});
        sender.StepUntil([&] { return isOnDisk; });
        sender.OpenPage("Progress");
        sender.Click("Share Save File");
        sender.StepUntil([&] { return sender.Texts().contains("The save file is "); });
    }
    const std::string zip = documents.path + "/savefilezip.zip";
    for (int opened = 0; opened < 2; ++opened) {  // the copy changes nothing in it
        Tester receiver({.sharedSave = zip});
        EXPECT_EQ(Project().Player->ReachedLevel(), 21);
        EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), coins);
        Project().Player->Inventory.Add("Coin", 1);
        EXPECT_EQ(receiver.logged.Take(), "");
    }
    EXPECT_THROW(Tester({.sharedSave = documents.path + "/another.zip"}), DataError);
}
