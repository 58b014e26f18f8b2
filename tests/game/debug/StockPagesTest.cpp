/*
 * Works the debug menu's stock pages through their rows and buttons and looks at what they do to
 * the engine, the clipboard and the disk. The pages act on the same game the fixture runs, so a
 * test changes the game first and then reads the page, or the other way round.
 */
#include "DebugBench.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/pages/ResourcePage.h"
#include "packages/FileManagement/FileSystem.h"

using StockPages = DebugBench;

// Whole units are cut, not rounded: 1,049,599 bytes are just under 1025 KB and show as 1024 KB,
// while 1,049,600 are exactly 1025 KB and move on to 1 MB. TB is the last unit, so 5000 stays
// there.
TEST(MemoryText, TakesTheNextUnitAbove1024) {
    for (auto [bytes, text] : {std::pair(1024ull, "1024 B"),
                               {1025, "1 KB"},
                               {1'049'599, "1024 KB"},
                               {1'049'600, "1 MB"},
                               {5000ull << 40, "5000 TB"}})
        EXPECT_EQ(ResourcePage::MemoryText(bytes), text);
}

TEST_F(StockPages, StopTheGameAndSetItGoingAgain) {
    OpenPage("Time scale");
    Rect slider = Row("Time scale")->GetInChildren<Slider>()->Object().Bounds();
    Hold({slider.x + slider.width / 8, slider.Center().y}, 0);
    EXPECT_TRUE(Texts().contains("TimeScale: 50%\n")) << Texts();
    game.engine.loop.timeScale = 0;
    Click("Reset");
    EXPECT_EQ(game.engine.loop.timeScale, 1);
    EXPECT_EQ(Row("Time scale")->GetInChildren<Slider>()->value, 1);
}

TEST_F(StockPages, SaveAnEnlargedScreenshotWithoutTheMenuAlsoWhileTheGameIsStopped) {
    DebugMenuStorage::SetIsDebugPlayer(true);
    OpenPage("Screenshots");
    Click("2X");
    // The menu and the debug player flag must be off straight after the click, before the picture
    // is taken.
    EXPECT_FALSE(Menu().IsActive() || DebugMenuStorage::IsDebugPlayer());
    // A width of 54 makes the 2X picture 108 wide, which is checked below.
    game.engine.SetWindowSize({54, 96});
    game.engine.loop.timeScale = 0;

    std::string said;
    game.console.lineLogged.Add(&Menu(), [&said](LogLevel, auto& line) { said = line; });
    const std::string saved = "Saved 2X screen to ";
    ASSERT_TRUE(WaitFor([&] { return said.contains(saved); }, 600));
    std::string file = said.substr(said.find(saved) + saved.size());
    // The folder's path is used as a plain prefix, with no separator added before the file name.
    EXPECT_TRUE(file.starts_with(DebugFolders::Current().player.string() + "_Screenshot_"));
    EXPECT_EQ(DecodePicture(*UnencryptedFileSystem("").LoadFile(file))->width, 108);
    logged.Take();  // a popup may have opened at home meanwhile, and there are no pictures in tests
}

TEST_F(StockPages, ShowAndCopyTheFilesThatLieDirectlyInThePlayersFolder) {
    TemporaryFolder folder;
    ServiceManager::Get<DebugFolders>()->player = folder.path;
    UnencryptedFileSystem files(folder.path);
    // The file in the subfolder isn't counted, hence three found out of four. The empty one is
    // counted but gets no row.
    for (auto [name, contents] :
         {std::pair("a.txt", "<b>soup"), {"b.bin", "\xFF\xFE"}, {"empty", ""}, {"below/c", "c"}})
        ASSERT_TRUE(files.SaveFile(name, contents));
    OpenPage("Stored files");
    EXPECT_TRUE(Texts().contains("3 files found"));
    EXPECT_FALSE(Row("empty") || Row("c") || Texts().contains("soup"));

    // Two clicks open both files, as a button whose file is shown reads Hide Contents.
    Click("Show Contents");
    Click("Show Contents");
    EXPECT_TRUE(Texts().contains("\n<b>soup\n") && Texts().contains("\n2 bytes, encrypted or binary\n")) << Texts();
    Click("Hide Contents");
    EXPECT_FALSE(Texts().contains("soup"));
    Click("Copy");
    EXPECT_EQ(game.engine.device.Clipboard(), "<b>soup");

    // The row outlives its file, so Copy has to read the disk again and cope with finding nothing.
    ASSERT_TRUE(files.DeleteFile("a.txt"));
    Click("Copy");
    EXPECT_EQ(game.engine.device.Clipboard(), "No data found in file.");
    EXPECT_TRUE(logged.Take().starts_with("[PersistentFileView::GetFileData] "));
}
