/*
 * Checks the debug pages that report on the game itself: crash reports, hang detection, recorded
 * traffic and the content catalogue. The first tests press a button that provokes a failure and
 * then read the report from the crash reporter's folder. The others need a login, so their fixture
 * runs the game against a test server and steps frames until the connection attempt has ended.
 * What they expect is read from the texts on the page and compared with the state of the services
 * behind it.
 */
#include "DebugBench.h"
#include "game/debug/crashes/CrashLoggingServiceIntegrator.h"
#include "packages/ANRSupervisor/ANRSupervisorService.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/RemoteSettingsService/ReadModel.h"
#include "packages/TrafficMonitor/TrafficMonitorService.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

namespace {
struct DiagnosticsPages : DebugBench {
    // Declared before the file system below, which is built from this reporter's folder.
    const CrashReporter& reporter = CrashLoggingServiceIntegrator::Instance()->Reporter();
    UnencryptedFileSystem reports{reporter.Folder()};
};

// A base of its own, listed ahead of DebugBench: bases are built in that order, so the server's
// settings exist when the game is constructed with them, and the server outlives the game.
struct ServerOfTrafficPage {
    TestServer server;
};
struct TrafficPage : ServerOfTrafficPage, DebugBench {
    TrafficPage() : DebugBench({.network = server.settings}) {}
};
}

TEST_F(DiagnosticsPages, ThrowingWithTheSaveGameLeavesAReportWithTheSaves) {
    OpenPage("Crash logging");
    Click("[Crash reports] Throw exception");
    Click("[Crash reports] Throw exception with save game");
    logged.Take();
    // The two presses make reports 0001 and 0002, and only the second one carries the save game.
    EXPECT_TRUE(Texts().contains("Newest report: 0002-exception"));
    EXPECT_FALSE(reports.FileExists("0001-exception/SaveData.zip"));
    EXPECT_TRUE(reports.FileExists("0002-exception/SaveData.zip"));
}

TEST_F(DiagnosticsPages, AProvokedHangIsReportedByBothChecks) {
    // The report is expected below to name this scene and to hold the log line about its loading.
    OpenHome();
    // Shipped they are off; the server switches them on.
    ServiceManager::Get<ANRSupervisorService>()->OnRemoteSettingsUpdated(
        ReadModel<ANRSupervisorOTASettings>({{"isEnabled", true}}));
    ServiceManager::Get<AnrWatchdogService>()->OnRemoteSettingsUpdated(
        ReadModel<AnrWatchdogSettings>({{"Enabled", true}}));
    OpenPage("Hang supervisor");
    Click("Timeout +1");
    EXPECT_TRUE(Texts().contains("Timeout: 4s"));
    Click("Hang in the next update");
    Wait(0.1f);
    EXPECT_EQ(logged.Take(), "KavonAnrListener: App Not Responding\n");
    // One hang leaves two reports, as each of the two checks files its own.
    EXPECT_EQ(reporter.Reports(), (std::vector<std::string>{"0001-error", "0002-exception"}));
    EXPECT_TRUE(reports.LoadFile("0001-error/AppStats")->contains("MainMenuScene"));
    EXPECT_TRUE(reports.LoadFile("0001-error/CrashLogAttachment")->contains("Finished loading MainMenuScene"));
}

TEST_F(TrafficPage, ListsTheLoginAtOnceAndNeitherShowsNorCopiesItsSecrets) {
    OpenPage("Traffic monitor");
    auto client = ServiceManager::Get<GameManagerService>();
    StepUntil([login = client->Connect()] { return login.IsEnded(); });
    auto monitor = ServiceManager::Get<TrafficMonitorService>();
    monitor->OnStopMonitor();  // each request that comes while one looks would move the rows
    Step();

    std::string seen;
    for (const auto& item : monitor->TrafficMonitorList()) {
        // Must match the object name that the page gives its row, including the double spaces, or
        // Find returns nothing and the request is skipped.
        const std::string name = fmt::format("{}  {}  {}", item.Index(), item.RequestMethod(), item.Url());
        if (!Front().Find(name)) continue;  // a download from before the login, on the next page
        Click(*Front().Find(name));
        // Each round copies both sides and then presses the button beside their view, so the texts
        // are gathered from more than one way of showing them, along with the clipboard.
        for (int view = 0; view < 3; ++view)
            for (std::string side : {"Request", "Response"}) {
                Click("Copy " + ToLower(side));
                seen += Texts() + game.engine.device.Clipboard();
                Click(Row(side + " view")->GetInChildren<Button>()->Object());
            }
        Click("Back to the list");
    }
    Ref<AuthData> auth = client->persistentDataStore.Get<AuthData>();
    // These three prove that the login was really seen, with its secrets masked. Without them the
    // search for secrets below would also pass on an empty text.
    EXPECT_TRUE(seen.contains(auth->PlayerID));
    EXPECT_TRUE(seen.contains(R"("session-secret": "***")"));
    EXPECT_TRUE(seen.contains("Authorization: Bearer ***"));
    for (const std::string& secret : {auth->SessionSecret, auth->DeviceSecret, client->gmAuth.SessionToken})
        EXPECT_FALSE(seen.contains(secret));
}

using CataloguePage = TrafficPage;

TEST_F(CataloguePage, FetchesAndShowsTheEntriesAndTheGameHasThem) {
    auto client = ServiceManager::Get<GameManagerService>();
    StepUntil([login = client->Connect()] { return login.IsEnded(); });
    OpenPage("Content catalogue");
    EXPECT_TRUE(Texts().contains("No catalogue has come from the server."));
    Click("Fetch");
    // Both texts are awaited, because the end of the requests alone does not say that the fetched
    // entries are ready to publish.
    StepUntil([&] { return Texts().contains("Active Requests: 0") && Texts().contains("wait to be published"); });
    EXPECT_TRUE(Texts().contains("No catalogue has come from the server.")) << "it is not published yet";
    Click("Publish");
    EXPECT_TRUE(Texts().contains("Fetched in this run"));
    Click(*Front().Find("settings/kvx.anrsupervisor-settings-model.v1"));
    EXPECT_TRUE(Texts().contains(R"("isEnabled": true)"));
    // Publishing has to reach the service, not just the page: the entry shown above switches on a
    // check that is off as shipped.
    EXPECT_TRUE(ServiceManager::Get<ANRSupervisorService>()->EnabledByOTA());
    Click("Whole catalogue");
    EXPECT_TRUE(Texts().contains("Events: ("));
}
