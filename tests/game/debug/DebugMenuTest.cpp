/*
 * Checks who gets into the debug menu and what it then offers: navigation, search, password, the
 * remote settings and the list of pages it is built from. Two things decide about access, the
 * settings handed to the service by OnRemoteSettingsUpdated and the mark of a debug player in
 * DebugMenuStorage, and most tests set one or both before they show the menu. The last two tests
 * follow the same decision to the time offsets a tester has stored, within one session and across
 * a restart.
 */
#include "DebugBench.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/time/TimeUtils.h"
#include "packages/RemoteSettingsService/ReadModel.h"
#include "packages/TimeService/TimeService.h"

using DebugMenus = DebugBench;

TEST_F(DebugMenus, LeadFromTheButtonOfASceneThroughSubPagesAndBackWhileTimeStandsStill) {
    OpenLevel("1");
    // Time stays stopped for the whole walk, so a menu that waited for scaled game time would
    // never get to the next page.
    game.engine.loop.timeScale = 0;
    Press("DebugMenuButton");
    EXPECT_FALSE(Row("Haptics"));
    Click("STU");
    Click("Haptics");
    EXPECT_EQ(TextOf("DebugMenu title"), "Haptics");
    Ref<SceneObject> row = Row("Play haptics Selection");
    ASSERT_TRUE(row);
    Click("backButton");
    // The reference was full before the step back. It reads empty now because the page's row is
    // gone, not merely hidden.
    EXPECT_FALSE(row);
    EXPECT_EQ(TextOf("DebugMenu title"), "STU");
    Click("backButton");
    EXPECT_EQ(Menu().State(), DebugMenuState::LandingPage);
    Click("closeButton");
    EXPECT_FALSE(Menu().IsActive());
}

TEST_F(DebugMenus, FindARootPageByTheIdsAndTagsBelowIt) {
    Menu().Show();
    // "HAPT" finds STU through the Haptics page below it, whatever the case of the letters, and
    // "zzz" finds nothing. An empty term filters nothing, and it is the only one that leaves
    // Features in the list.
    for (auto [term, isFound] : {std::pair("stu", true), {"HAPT", true}, {"vibra", true}, {"zzz", false}, {"", true}}) {
        Type("searchBar", term);
        EXPECT_EQ(bool(Row("STU")), isFound) << term;
        EXPECT_EQ(bool(Row("Features")), *term == 0) << term;
    }
}

TEST_F(DebugMenus, AdmitOnlyWhoKnowsThePasswordAndForgetWhatWasTyped) {
    struct Case {
        const char *password, *typed;
        bool isAdmitted;
    };
    // An empty password lets nobody in, not even with an empty entry, and case counts. The
    // admitted case has to come last: once the player is marked, the menu opens on its landing
    // page and the password section expected here would not appear.
    for (auto [password, typed, isAdmitted] : {Case{"", "", false}, {"Soup", "soup", false}, {"Soup", "Soup", true}}) {
        SCOPED_TRACE(typed);
        Service().OnRemoteSettingsUpdated(ReadModel<DebugMenuOTASettings>({{"enabled", true}, {"password", password}}));
        Menu().Show();
        ASSERT_EQ(Menu().State(), DebugMenuState::PasswordSection);
        Type("passwordField", typed);
        Click("submitButton");
        EXPECT_EQ(Menu().IsActive(), isAdmitted);
        EXPECT_EQ(DebugMenuStorage::IsDebugPlayer(), isAdmitted);
        EXPECT_EQ(Find("passwordField")->Get<TextEntry>()->text, "");
    }
    Click("closeButton");
    Menu().Show();
    ASSERT_EQ(Menu().State(), DebugMenuState::LandingPage);
    Click("hideButton");
    game.engine.preferences.Set("Vantrel_Debug_Player", "True");  // as anybody could write it into the file
    // The preference now holds the plain word, yet the menu has to ask for the password again, so
    // the word alone does not make a debug player.
    Menu().Show();
    EXPECT_EQ(Menu().State(), DebugMenuState::PasswordSection);
}

TEST_F(DebugMenus, CountPressesAndFollowTheRemoteSwitch) {
    OpenHome();
    Service().OnRemoteSettingsUpdated(ReadModel<DebugMenuOTASettings>({{"enabled", true}, {"numClicksToOpen", 3}}));
    // With numClicksToOpen at 3 the first two presses leave the menu closed and the third opens
    // it.
    for (bool isShown : {false, false, true}) {
        Press("DebugMenuButton");
        EXPECT_EQ(Menu().IsActive(), isShown);
    }
    // The mark is set first so that its loss can be seen: settings with nothing in them keep the
    // menu shut, clear the mark and remove the button.
    DebugMenuStorage::SetIsDebugPlayer(true);
    Service().OnRemoteSettingsUpdated({});
    Menu().Show();
    Step();
    EXPECT_FALSE(Menu().IsActive());
    EXPECT_FALSE(DebugMenuStorage::IsDebugPlayer());
    EXPECT_FALSE(ObjectIdentifier::Find("DebugMenuButton"));
}

TEST_F(DebugMenus, RefuseAListOfPagesWithAMistake) {
    // One mistake each: an id used twice, a parent that is not in the list, a page name that does
    // not exist, and Label, which is a component but no page.
    std::vector<DebugPageSettings> lists[] = {{{.id = "A"}, {.id = "A"}},
                                              {{.id = "A", .parent = "B"}},
                                              {{.id = "A", .page = "NoSuchPage"}},
                                              {{.id = "A", .page = "Label"}}};
    for (auto& pages : lists) EXPECT_THROW(DebugMenuService({"Prefabs/Debug/DebugMenu", pages}), DataError);
}

TEST_F(ProductionBench, KeepsCheatsAndStoredOffsetsFromAllButDebugPlayersUnlessNoPasswordIsAsked) {
    LocalSaveData::DebugTimeOffsetSaved.Set(true);
    LocalSaveData::DebugTimeOffset.Set(3600);
    EXPECT_FALSE(Service().RemoteSettings().enabled);
    // A tester is allowed when the menu is enabled and either no password is required or the
    // player is marked. The first row shows that the mark does not help while the menu is off.
    const struct {
        bool isEnabled, needsPassword, isDebugPlayer, isAllowed;
    } cases[] = {{false, true, true, false},
                 {false, false, false, false},
                 {true, true, false, false},
                 {true, true, true, true},
                 {true, false, false, true}};
    for (auto [isEnabled, needsPassword, isDebugPlayer, isAllowed] : cases) {
        Service().OnRemoteSettingsUpdated(ReadModel<DebugMenuOTASettings>(
            {{"enabled", isEnabled}, {"passwordRequired", needsPassword}, {"password", "Soup"}}));
        // Set after the settings, since taking in disabled ones can clear the mark, and the first
        // case needs both together.
        DebugMenuStorage::SetIsDebugPlayer(isDebugPlayer);
        TimeUtils::RestoreDebugTimeOffsets();
        EXPECT_EQ(TimeUtils::GetDebugTimeOffset(), isAllowed ? 3600 : 0);
        if (!isEnabled) continue;
        OpenPage("STU");
        EXPECT_EQ(bool(Row("Time service")), isAllowed);
    }
}

TEST(TimeServiceOffset, OutlivesARestartInProductionOnlyForADebugPlayer) {
    TemporaryFolder folder;
    std::string data = folder.path + "/data", player = folder.path + "/player";
    // The settings are edited below, so the test works on its own copy of the data.
    std::filesystem::copy("data", data, std::filesystem::copy_options::recursive);
    UnencryptedFileSystem files(data + "/Settings");
    Json settings = ParseJson(*files.LoadFile("GameSettings.json"));
    Json& menu = settings["DataModels"]["Vantrel.Core.DebugMenuSystem.DebugMenuOTASettings"];
    menu["enabled"] = true;
    menu["password"] = "Soup";
    ASSERT_TRUE(files.SaveFile("GameSettings.json", PrintJson(settings)));
    for (bool isDebugPlayer : {false, true}) {
        {
            // This bot quits and is destroyed at the end of the inner block, before the next one
            // opens the same player folder. What passes between them is therefore what was stored
            // there.
            Bot tester({.data = data, .player = player});
            DebugMenuStorage::SetIsDebugPlayer(isDebugPlayer);
            ServiceManager::Get<TimeService>()->timeOffsetHandler.UptimeDebugOffset = 3600;
            ServiceManager::Get<TimeService>()->Store()->SaveOffsets = true;
            tester.game.engine.Quit();
        }
        Bot next({.data = data, .player = player, .environment = GameManagerEnvironment::Production});
        EXPECT_EQ(ServiceManager::Get<TimeService>()->timeOffsetHandler.UptimeDebugOffset, isDebugPlayer ? 3600 : 0);
    }
}
