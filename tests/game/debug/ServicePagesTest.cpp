/*
 * Works the debug pages of the clock, the connection and the downloads, and checks both the page
 * and the service behind it. What a page sets for later shows only after a restart, so the first
 * two tests start several sessions on one folder. Restart replaces the session, and services are
 * then fetched anew or asked for through the page.
 */
#include "DebugBench.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/DLCService/DLCService.h"
#include "packages/TimeService/TimeService.h"

using ServicePages = DebugSessions;

TEST_F(ServicePages, PushTheClockForward) {
    Restart().OpenPage("Time service");
    auto time = ServiceManager::Get<TimeService>();
    EXPECT_TRUE(session->Texts().contains("\nNo Offset\n"));
    DateTime before = time->UtcNow();
    // Two hours less one minute are 1 h 59 min, or 119 * 60 = 7140 seconds. The tolerance of 30
    // covers the real time that passes between the two readings.
    for (auto caption : {"+1h", "+1h", "-1m"}) session->Click(caption);
    EXPECT_TRUE(session->Texts().contains("\n1H 59M \n"));
    EXPECT_NEAR(std::chrono::duration<double>(time->UtcNow() - before).count(), 7140, 30);
    session->Click("+10x");
    // Two seconds at ten times the speed add 20. Frames of the running game may add more, so the
    // check asks for at least that.
    time->HandleUpdate(2);
    EXPECT_GE(time->timeOffsetHandler.TimeMultiplierOffset, 20);
    session->Click("Clear the multiplier");
    EXPECT_TRUE(session->Texts().contains("\nMultiplier Factor: 0\nOffset: \n"));

    // The switch is itself kept: the first click turns it on and the offset survives, the click
    // after the restart turns it off and the next start has none.
    for (auto shownAfterRestart : {"\n1H 59M \n", "\nNo Offset\n"}) {
        session->Click("Keep both after a restart");
        // The game needs a step to notice that it has lost the focus, as when a player leaves it,
        // before the restart.
        session->game.engine.input.isFocused = false;
        session->Step();
        Restart().OpenPage("Time service");
        EXPECT_TRUE(session->Texts().contains(shownAfterRestart)) << session->Texts();
    }
}

TEST_F(ServicePages, DecideWhetherTheGameIsOnlineNowAndInTheNextSession) {
    using enum ConnectivityOverrideStates;
    auto service = [] { return ServiceManager::Get<ConnectivityService>(); };
    Restart().OpenPage("Connectivity");
    session->Click("Connected");
    EXPECT_TRUE(session->Texts().contains("Connection Status: True\n"));
    // The switch comes before the choice, which is then meant for the next session too. It holds
    // for one restart and is used up by the second.
    session->Click("Override the next session, too");
    session->Click("Unconnected");
    for (auto expected : {OverrideToUnconnected, NoOverride}) {
        Restart();
        EXPECT_EQ(service()->ConnectivityOverrideState, expected);
    }
    session->OpenPage("Connectivity");
    session->Click("Override the next session, too");
    session->Click("Unconnected");
    // Hiding the menu drops the switch, so the choice made before it must not reach the next
    // session.
    session->Menu().Hide();
    session->OpenPage("Connectivity");  // where the switch is off again
    Restart();
    EXPECT_EQ(service()->ConnectivityOverrideState, NoOverride);
    // The session is ended before the file is written, or its own saving could replace it.
    session.reset();
    ASSERT_TRUE(UnencryptedFileSystem(folder.path + "/player")
                    .SaveFile("Datastores/Vantrel.Core.ConnectivityService.ConnectivityServiceDataStore.ds",
                              R"({"overrideState":2})"));  // as earlier releases wrote it
    Restart().OpenPage("Connectivity");
    EXPECT_EQ(service()->ConnectivityOverrideState, OverrideToUnconnected);

    // The first entry sets 200. Then zero, a number too great for 32 bits and a word are each
    // refused and leave it alone.
    for (auto typed : {"200", "0", "99999999999", "soon"}) {
        session->Type("Error shelf life in mS", typed, true);
        EXPECT_EQ(service()->ErrorShelfLifeInMilliseconds(), 200) << typed;
    }
}

TEST_F(ServicePages, UninstallADownloadThatThenComesAgain) {
    Restart().OpenPage("Downloads");
    auto files = ServiceManager::Get<DLCService>();
    auto numberOf = [&](DLCFileState state) { return files->GetAllDLCFileIds({.state = state}).size(); };
    // Waits until each file has come to rest in one of three states. Before that the rows still
    // move, and a click could hit the wrong one.
    ASSERT_TRUE(session->WaitFor([&] {  // the rows move while the totals above them change
        return numberOf(DLCFileState::Installed) + numberOf(DLCFileState::ReadyToDownload)
                   + numberOf(DLCFileState::CriticalError)  // tried too often on a quick machine, as no server has them
               == files->GetAllDLCFileIds().size();
    }));
    // Throws, and so fails the test, if nothing is installed.
    const std::string id = files->GetAllDLCFileIds({.state = DLCFileState::Installed}).at(0);
    const std::string row = files->GetDLCFileName(id);
    int timesInstalled = 0;
    struct Listener : Tracked {
    } listener;
    // Counts events instead of asking for the state: the file is installed already, so a question
    // right after the click could be answered by the old state.
    files->OnDLCFileStateChange.Add(&listener, [&](const std::string& changed, DLCFileState state, ManifestType) {
        timesInstalled += changed == id && state == DLCFileState::Installed;
    });
    session->Click(row + "/Uninstall");
    EXPECT_TRUE(session->WaitFor([&] { return timesInstalled > 0; }));
    session->Type(row + "/Priority", "0.5", true);
    EXPECT_EQ(session->Row(row + "/state")->Get<Label>()->Words(),
              "Status: Installed, Error: None, Uninstall Requested: False\n100%, Size: 0 Kb, Priority: 0.5");
}
