/*
 * Drives the on-screen console as a tester does: opens it from the cheat popup or its page, folds
 * it, filters it and hands out its log. Messages are logged from another thread and show up once
 * the game loop has run. The last two tests start whole sessions one after another on the same
 * folder, because the switch that shows the console is a saved one.
 */
#include "DebugBench.h"
#include "game/debug/log/DebugOutputViewer.h"
#include "game/debug/log/OnScreenConsoleUtils.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"
#include "packages/FileManagement/FileSystem.h"

#include <thread>

namespace {
struct LogViewer : DebugBench {
    static OnScreenConsoleUtils& Utils() { return *Project().OnScreenConsoleUtils; }
    // Logs from a second thread, as background work does. The join in the same statement keeps the
    // referenced message alive long enough, and the wait gives the game loop time to show the
    // line.
    void Say(const std::string& message) {
        std::thread([&] { Log(LogLevel::Info, message, std::source_location()); }).join();
        Wait(0.05f);
    }
    std::string Shown() { return TextOf("DebugOutputViewer logText"); }
};
}

TEST_F(LogViewer, OpensFromTheCheatPopupAndWhenFoldedCoversNoOtherButton) {
    OpenHome();
    HoldCorner("debugPanelButton");
    Click("Display Console");
    Ref<SceneObject> toggle = Find("DebugOutputViewer toggleButton");
    ASSERT_TRUE(toggle);
    Click(*toggle);
    // Closes the cheat popup first, or its own buttons would be compared as well.
    Click("closeButton");
    // Compares the areas of the fold button and each other button in the scene; touching edges are
    // allowed, as they share no area. It runs at home and again in a level, where other buttons
    // are on the screen.
    auto expectNothingBelow = [&] {
        for (auto& button : game.engine.Root().GetAll<Button>())
            if (SceneObject& other = button->Object(); &other != toggle.Get())
                EXPECT_LE(other.Bounds().Intersection(toggle->Bounds()).Area(), 0) << other.name;
    };
    expectNothingBelow();
    OpenLevel("1");
    expectNothingBelow();
}

TEST_F(LogViewer, ShowsLinesOfAnyThreadAsTheyAreAlsoThoseLoggedWhileItWasFolded) {
    OpenHome();
    HoldCorner("debugPanelButton");
    Click("Display Console");
    CurrentPopup()->OnCloseButtonPressed();
    Click(*Find("DebugOutputViewer clearButton"));
    // An unclosed tag followed by the form of a text key: the console must neither format the one
    // nor translate the other.
    Say("<b>Heading[Goals]");
    EXPECT_TRUE(Shown().contains("> <b>Heading[Goals]\n")) << Shown();  // among lines of the game itself
    Click(*Find("DebugOutputViewer toggleButton"));
    // While folded the viewer leaves its text alone, but the message is kept and appears on
    // unfolding.
    Say("unseen");
    EXPECT_FALSE(Shown().contains("unseen"));
    Click(*Find("DebugOutputViewer toggleButton"));
    EXPECT_TRUE(Shown().contains("> unseen\n"));

    // "seen" is also part of "unseen". The filter hides the lines of the game itself, which allows
    // the exact comparison.
    Utils().OnScreenConsole()->ChangeFilterValue("seen");
    Step();
    EXPECT_EQ(Shown(), "> unseen\n");

    Guard("the soup", [] { throw std::runtime_error("it boils over"); });
    Step();
    EXPECT_TRUE(logged.Take().contains("it boils over"));
    // The search starts at the message, so the name of this test must come after it, in the trace
    // of the throw. If the message were missing, substr would throw, as npos lies beyond the end.
    const std::string all = Utils().OnScreenConsole()->WholeLog();
    EXPECT_TRUE(all.substr(all.find("it boils over")).contains("ShowsLinesOfAnyThread")) << "where it was thrown";
}

TEST_F(LogViewer, HandsOutItsLogByCommandAndFromItsPage) {
    OpenPage("Console");
    // No console exists yet, so copying is refused with a line in the log instead of an empty
    // clipboard.
    Click("Copy Logs");
    EXPECT_TRUE(logged.Take().starts_with("[DebugConsolePage] Cannot do CopyLogs as"));
    Click("Toggle Console");
    Utils().OnScreenConsole()->OnClearPressed();
    // Has a plus, an ampersand, spaces and a letter of two bytes, each of which must be escaped in
    // a mail address.
    Say("1 + 1 & ä");

    // The filter field takes commands too: submitting this word copies the log.
    Find("DebugOutputViewer filter")->Get<TextEntry>()->submitted.Raise("copylogs");
    EXPECT_TRUE(game.engine.device.Clipboard().contains("1 + 1 & ä\n"));  // the game itself may log meanwhile

    std::string mail;
    game.engine.addressOpened.Add(&Menu(), [&mail](std::string address) { mail = address; });
    OpenPage("Console");
    Click("Send Logs");
    EXPECT_TRUE(mail.starts_with("mailto:?subject=Brevlin%20Logs&body=")) << mail;
    // The message byte by byte: space is %20, plus %2B, ampersand %26, "ä" the two bytes %C3%A4,
    // and the line end %0A.
    EXPECT_TRUE(mail.contains("1%20%2B%201%20%26%20%C3%A4%0A")) << mail;

    Click("Save Logs");
    UnencryptedFileSystem beside(DebugFolders::Current().player.parent_path());
    auto files = *beside.GetFilesInDirectory("");
    // The log is written next to the player's folder, among other files, so the rest is sorted out
    // by name.
    std::erase_if(files, [](auto& file) { return !file.contains("_Log_"); });
    ASSERT_EQ(files.size(), 1u);
    EXPECT_TRUE(beside.LoadFile(files[0])->contains("1 + 1 & ä\n"));

    const std::filesystem::path report = SaveUnsentReport(mail);  // nobody has opened it
    EXPECT_TRUE(beside.LoadFile(report.filename())->contains("1 + 1 & ä\n"));
    // An address without a body holds no report to save and comes back unchanged.
    EXPECT_EQ(SaveUnsentReport("mailto:cook@brevlin.test"), "mailto:cook@brevlin.test");
}

// Each start shows what the toggle of the run before has saved: hidden at first, then shown, then
// hidden again. So switching off is kept just as well as switching on.
TEST(LogViewerSwitch, OutlivesARestart) {
    TemporaryFolder folder;
    for (bool isShownAtStart : {false, true, false}) {
        Bot session({.player = folder.path + "/player"});
        EXPECT_EQ(bool(session.Find("DebugOutputViewer")), isShownAtStart);
        Project().OnScreenConsoleUtils->ToggleOnScreenConsole();
        session.game.engine.Quit();
    }
}

TEST(LogViewerSwitch, CountsInProductionOnlyForADebugPlayer) {
    TemporaryFolder project;
    // The settings are changed below, so the game gets a copy of the data and the real files stay
    // as they are.
    std::filesystem::copy("data", project.path + "/data", std::filesystem::copy_options::recursive);
    UnencryptedFileSystem data(project.path + "/data");
    Json settings = ParseJson(data.LoadFile("Settings/GameSettings.json").value());
    Json& menu = settings["DataModels"]["Vantrel.Core.DebugMenuSystem.DebugMenuOTASettings"];
    menu["enabled"] = true;
    menu["password"] = "Soup";
    ASSERT_TRUE(data.SaveFile("Settings/GameSettings.json", PrintJson(settings)));

    // The first value is what the previous round has led to. After round one the console is
    // enabled but the player is no debug player, so round two starts without it; round two makes
    // him one, and round three shows it.
    for (auto [isShownAtStart, becomesDebugPlayer] : {std::pair(false, false), {false, true}, {true, true}}) {
        GameSetup setup = {.environment = GameManagerEnvironment::Production};
        setup.data = project.path + "/data";
        setup.player = project.path + "/player";
        Bot session(setup);
        EXPECT_EQ(bool(session.Find("DebugOutputViewer")), isShownAtStart);
        Project().OnScreenConsoleUtils->SetOnScreenConsoleEnabled(true);
        DebugMenuStorage::SetIsDebugPlayer(becomesDebugPlayer);
        session.game.engine.Quit();
    }
}
