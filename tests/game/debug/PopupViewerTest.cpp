/*
 * Steps through the game's popups in the viewer and captures them as pictures. SetUp opens the
 * viewer over an empty popup scene and points the project folder at a temporary one, where the
 * captures land. The capturing tests share one helper that runs a capture and lists what is then
 * on the disk, so leftovers and unwanted deletions show up too.
 */
#include "DebugBench.h"
#include "game/content/gates/QJContentGateUI.h"
#include "game/debug/popupviewer/DebugPopupViewerUI.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/rows/DebugMenuButton.h"
#include "packages/FileManagement/FileSystem.h"

namespace {
struct PopupViewer : DebugBench {
    using DebugBench::DebugBench;
    void SetUp() override {
        // Has to come before a capture, which writes to this folder and clears old pictures from
        // it.
        ServiceManager::Get<DebugFolders>()->project = project.path;
        EXPECT_TRUE(WaitFor([&] { return !game.engine.Root().GetInChildren<QJContentGateUI>(); }));  // or it lies above
        LoadObject("Prefabs/Scenes/Popups");
        viewer = DebugPopupViewerUI::Open();
    }
    void Use(const std::string& control) { Click(*viewer->Object().Find(control)); }
    std::string ShownPopup() { return CurrentPopup()->Object().name; }

    std::set<std::string> FilesAfterCapture() {  // of one popup, in one small size
        viewer->popups = {"Prefabs/UI/Popups/QuitLevelPopup"};
        viewer->resolutionMap = {{"tiny", 54, 96}};
        viewer->StartAutomatedScreenShotCapture();
        // A finished capture closes the viewer, while a refused one leaves it open and idle;
        // either ends the wait.
        EXPECT_TRUE(WaitFor([&] { return !viewer || !viewer->IsCapturing(); }));
        std::set<std::string> names;
        for (auto& file : FileSystem::GetAllFilesRecursively(project.path).value())
            names.insert(file.substr(project.path.size() + 1));
        return names;
    }

    TemporaryFolder project;
    UnencryptedFileSystem files{project.path};
    // Turns empty when the viewer is destroyed, which the tests use to see that it has closed.
    Ref<DebugPopupViewerUI> viewer;
};

struct PopupViewerInProduction : PopupViewer {
    PopupViewerInProduction() : PopupViewer({.environment = GameManagerEnvironment::Production}) {}
};
}

TEST_F(PopupViewer, StepsInACircleThroughPopupsAndLanguagesAlsoWhileTheGameIsStopped) {
    // With a time scale of 0 no game time passes, so nothing in the viewer may wait for it.
    game.engine.loop.timeScale = 0;
    viewer->popups = {"Prefabs/UI/Popups/BuyBoostPopup", "Prefabs/UI/Popups/LevelLostPopup",
                      "Prefabs/UI/Popups/QuitLevelPopup"};
    OpenPage("Popup viewer");
    Click("Show popup viewer");
    // SetUp has opened a viewer already; the button must not add a second one.
    EXPECT_EQ(game.engine.Root().GetAll<DebugPopupViewerUI>().size(), 1u);

    // One step back from the first of the three leads to the last, and one step on from there to
    // the first again.
    Use("previousPopup");
    EXPECT_EQ(ShownPopup(), "QuitLevelPopup");
    Use("nextPopup");
    EXPECT_EQ(ShownPopup(), "BuyBoostPopup");

    Label goals;
    goals.text = "Heading[Goals]";
    // Words gives the text in the language of the moment, so the same label shows whether the
    // language has changed.
    std::string english = goals.Words();
    Use("previousLanguage");
    EXPECT_NE(goals.Words(), english);
    Use("nextLanguage");
    EXPECT_EQ(goals.Words(), english);

    Use("closeViewer");
    EXPECT_FALSE(viewer || CurrentScene().PopupManager->HasPopupQueued());
}

TEST_F(PopupViewer, FindsAPopupInItsList) {
    Use("toggleList");
    // Blanks around the text and its case do not matter to the search.
    viewer->Object().GetInChildren<TextEntry>()->changed.Raise("  QUITLEVEL ");
    auto entries = viewer->Object().Find("listViewRoot")->GetAll<DebugMenuButton>();
    ASSERT_EQ(entries.size(), 1u);
    Click(entries[0]->Object());
    EXPECT_EQ(ShownPopup(), "QuitLevelPopup");
    // Choosing an entry also folds the list away.
    EXPECT_FALSE(entries[0]->IsActive());
}

TEST_F(PopupViewer, CapturesEveryLanguageInPlaceOfTheLastCapture) {
    ASSERT_TRUE(files.SaveFile("PopupScreenshots/old.png", "old"));
    auto names = FilesAfterCapture();
    // One picture for each language. All files of the project folder are counted, so the old one
    // would be among them if it had stayed.
    EXPECT_EQ(names.size(), 13u);
    const std::string folder = "PopupScreenshots/tiny/QuitLevelPopup/";
    EXPECT_EQ(DecodePicture(files.LoadFile(folder + "de.png").value())->height, 96);
    // Different pictures prove that the language was really changed between the shots, not just
    // the file name.
    EXPECT_NE(files.LoadFile(folder + "de.png"), files.LoadFile(folder + "ja.png"));
    EXPECT_FALSE(viewer);
    EXPECT_EQ(game.engine.loop.timeScale, 1);
    for (auto& line : Split(Trimmed(logged.Take()), "\n"))
        EXPECT_TRUE(line.starts_with("there is no picture")) << line;  // tests run without the art
}

// A capture clears its folder first, so a name that leads elsewhere could cost a project its
// sources. Empty, "." and "a/.." mean the project itself, ".." its parent, and the last name is an
// absolute path.
TEST_F(PopupViewer, DeletesNoFolderThatAPathLeadsTo) {
    // The project is moved one folder down, so that ".." still lies in the temporary folder and
    // its loss would be seen.
    ServiceManager::Get<DebugFolders>()->project = project.path + "/inner";
    ASSERT_TRUE(files.SaveFile("inner/src/kept", "kept"));
    for (std::string name : {std::string(), std::string("."), std::string(".."), std::string("a/.."), project.path}) {
        viewer->capture.screenshotFolderName = name;
        // The refusal must also leave the viewer open, as the next turn uses it again.
        EXPECT_EQ(FilesAfterCapture(), std::set<std::string>{"inner/src/kept"}) << name;
        EXPECT_TRUE(logged.Take().contains("is no plain folder name")) << name;
    }
}

TEST_F(PopupViewerInProduction, DoesNotCapture) {
    // Refused before anything is written, and with this one line in the log.
    EXPECT_TRUE(FilesAfterCapture().empty());
    EXPECT_EQ(logged.Take(), "Cannot perform automated capture outside of editor.\n");
}
