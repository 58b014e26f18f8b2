/*
 * Works the debug menu by pressing its buttons and checks both the labels and the services behind
 * them. The fixture builds its own clock and connectivity services over a temporary folder.
 * Restart replaces these services and the menu but keeps the folder, so a test can tell what lasts
 * into the next session from what is lost.
 */
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "engine/Screen.h"
#include "engine/TextEntry.h"
#include "engine/Widgets.h"
#include "game/startup/Game.h"
#include "packages/BuildManager/Settings.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/TimeService/TimeService.h"

#include <gtest/gtest.h>

namespace {
struct DebugPages : testing::Test {
    Game game{{.data = "data"}};
    TemporaryFolder folder;
    UnencryptedFileSystem files{folder.path};
    EncryptedFileSystem encryptedFiles{folder.path, "phrase"};
    Event<bool> focusChanged;
    std::optional<ConnectivityService> connectivity;
    std::optional<TimeService> time;
    Ref<DebugMenu> menu;

    DebugPages() { Restart(); }
    // Takes things down in the reverse order of their use: the menu first, then the registry, then
    // the clock, which holds a pointer to the connectivity service, and that service last.
    void Restart() {
        if (menu) menu->Object().Destroy();
        ServiceManager::Reset();
        time.reset();
        connectivity.reset();
        ServiceManager::Add(connectivity.emplace(files, encryptedFiles));
        ServiceManager::Add(time.emplace(TimeService::Surroundings{.connectivityService = &*connectivity,
                                                                   .fileSystem = files,
                                                                   .encryptedFileSystem = encryptedFiles,
                                                                   .applicationFocusChanged = focusChanged}));
        menu = LoadScreen<DebugMenu>(DebugMenu::prefab);
        menu->Init(ReadSettings<DebugMenuSettings>(game.engine.resources, "DebugMenuSettings"));
    }
    // Names from the outside in.
    void Press(const std::string& names) {
        game.engine.Step();
        Ref<SceneObject> object = &menu->Object();
        // Each name is searched inside the object found before it. "Hour/add" and
        // "Minute/subtract" need this, as buttons of the same name occur in several groups.
        for (auto& name : Split(names, "/")) object = object->Find(name);
        ASSERT_TRUE(object && object->IsActive()) << names;
        object->Get<Button>()->Press();
        game.engine.Step();
    }
    std::string Text(const char* label) { return menu->Object().Find(label)->Get<Label>()->text; }
};
}

TEST_F(DebugPages, PushTheClockForward) {
    Press("Clock");
    EXPECT_EQ(Text("currentOffset"), "No Offset");
    DateTime before = time->UtcNow();
    // Two hours less one minute are 119 minutes, or 7140 seconds. The 5 seconds of tolerance below
    // are for the real time that passes during the presses.
    for (auto names : {"Hour/add", "Hour/add", "Minute/subtract"}) Press(names);
    EXPECT_EQ(Text("currentOffset"), "1H 59M ");
    EXPECT_NEAR(std::chrono::duration<double>(time->UtcNow() - before).count(), 7140, 5);
    Press("x10/add");
    // Two seconds at a factor of 10 put the clock 20 seconds ahead.
    time->HandleUpdate(2);
    game.engine.Step();
    EXPECT_EQ(Text("timeMultiplier"), "Multiplier Factor: 10\nOffset: 20S ");
    Press("clearMultiplier");
    EXPECT_EQ(Text("timeMultiplier"), "Multiplier Factor: 0\nOffset: ");

    // With save mode on, the offset is there again after losing the focus and restarting. The
    // second press switches the mode off, and the same steps then end without an offset.
    Press("saveMode");
    focusChanged.Raise(false);
    Restart();
    Press("Clock");
    EXPECT_EQ(Text("currentOffset"), "1H 59M ");
    Press("saveMode");
    focusChanged.Raise(false);
    Restart();
    Press("Clock");
    EXPECT_EQ(Text("currentOffset"), "No Offset");
}

TEST_F(DebugPages, DecideWhetherTheGameIsOnlineNowAndInTheNextSession) {
    Press("Connectivity");
    Press("unconnected");
    EXPECT_FALSE(connectivity->ConnectionStatus());
    EXPECT_TRUE(Text("status").starts_with("Connection Status: False\n"));
    Press("overrideNextSession");
    Press("connected");
    auto state = [&] { return connectivity->ConnectivityOverrideState; };
    // The choice made for the next session holds for exactly one: the first restart finds it, the
    // second is back to no override.
    for (auto expected : {ConnectivityOverrideStates::OverrideToConnected, ConnectivityOverrideStates::NoOverride}) {
        Restart();
        EXPECT_EQ(state(), expected);
    }
    ASSERT_TRUE(files.SaveFile("Datastores/Vantrel.Core.ConnectivityService.ConnectivityServiceDataStore.ds",
                               R"({"overrideState":2})"));  // as earlier releases wrote it
    Restart();
    EXPECT_EQ(state(), ConnectivityOverrideStates::OverrideToUnconnected);

    Press("Connectivity");
    auto& shelfLife = *menu->Object().Find("shelfLife")->Get<TextEntry>();
    // Only the first entry is valid. Zero, a number too large for an int and a word must each
    // leave the 200 in place.
    for (auto [typed, milliseconds] : {std::pair("200", 200), {"0", 200}, {"99999999999", 200}, {"soon", 200}}) {
        shelfLife.submitted.Raise(typed);
        EXPECT_EQ(connectivity->ErrorShelfLifeInMilliseconds(), milliseconds) << typed;
    }
}

TEST_F(DebugPages, OpenAndCloseWithoutTheirService) {
    Press("Crash logging");
    EXPECT_EQ(Text("title"), "Crash logging");
    // The fixture registers no service for crash logging, so the press throws; the page still has
    // to open before it and close after it.
    EXPECT_THROW(Press("forceUnhandledExceptionButton"), std::runtime_error);
    Press("back");
    EXPECT_EQ(Text("title"), "Debug Menu");
}
