// The local server drives a running game.
#include "../../debug/DebugBench.h"
#include "engine/Screen.h"
#include "game/OnlineSession.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/save/Player.h"
#include "game/tools/remote/AutoplayController.h"
#include "packages/CommandService/WebsocketCommandService.h"

namespace {
// The session takes its folder and settings from the two members above it, so they must be
// declared first: they are then built before it and destroyed after it.
struct RemoteCommands : testing::Test {
    TestServer server;
    TemporaryFolder device;
    OnlineSession session{device.path, server.settings};

    void SetUp() override {
        session.Connect();
        // A command reaches only listeners that are already registered, so the tests may not send
        // before this. The log of the start is then thrown away.
        AwaitListeners(1);
        session.logged.Take();
    }
    // A test that expects log lines has to take them itself, otherwise it fails here.
    void TearDown() override { EXPECT_EQ(session.logged.Take(), ""); }

    // Steps the game until the server counts exactly this many connections.
    void AwaitListeners(std::size_t count) {
        session.StepUntil([&] { return server.With([](World& world) { return world.listeners.size(); }) == count; });
    }
    void Send(const Json& command) { SendText(PrintJson(command)); }
    // Queues the text once for each connection of the moment. With no listener nothing is queued,
    // and one that connects later doesn't get it.
    void SendText(const std::string& text) {
        server.With([&](World& world) {
            for (auto& listener : world.listeners) world.letters.push_back({listener.socket, text});
        });
    }
    static int Coins() { return Project().Player->Inventory.GetQuantity("Coin"); }
    // The command calls the item "Coins", while the inventory that Coins() reads calls it "Coin".
    static Json Coins(int quantity) {
        return {{"Name", "SetCurrency"}, {"Config", {{"Item", "Coins"}, {"Quantity", quantity}}}};
    }
};
}

TEST_F(RemoteCommands, SetTheCoinsWhateverUnreadableMessagesCameBefore) {
    for (const char* broken :
         {"{", "5", "[]", "null", R"({"Name": "SetCurrency", "Id": 1})", R"({"Name": "setcurrency"})",
          R"({"Name": "SetCurrency", "Config": {"Quantity": "many"}})", R"({"Name": "RunCoreGameTasks"})"})
        SendText(broken);
    // The keys are in lower case here and have to be understood as well as the capitalised ones.
    Send({{"name", "SetCurrency"}, {"config", {{"item", "Coins"}, {"quantity", 4321}}}});
    session.StepUntil([] { return Coins() == 4321; });
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    // Seven lines are logged for the eight unreadable messages and the good one together. Taking
    // them also empties the log for TearDown.
    EXPECT_EQ(std::ranges::count(session.logged.Take(), '\n'), 7);
}

TEST_F(RemoteCommands, AreHeardAgainAfterABrokenConnectionButNotAfterOneThatTheServerHasEnded) {
    server.CutSockets();
    // The drop has to be seen first. Waiting for 1 straight away would be met by the old
    // connection.
    AwaitListeners(0);
    AwaitListeners(1);
    SendText("");
    AwaitListeners(0);
    // Leaves ample time for a reconnection that must not come. Only the Init below connects again.
    session.Wait(120);
    AwaitListeners(0);
    (void)ServiceManager::Get<WebsocketCommandService>()->Init();
    AwaitListeners(1);
    session.logged.Take();
}

TEST_F(RemoteCommands, SetWhatTheCountersShowAndLeadHomeHoweverManyComeAtOnce) {
    IPlayerInventory& inventory = Project().Player->Inventory;
    inventory.AddItemToInventoryBlock("Coin", 30);
    Send(Coins(100));
    session.StepUntil([] { return Coins() == 130; });  // those on their way to the counter come on top
    // All three are sent before the game takes a step. The last one wins, and the 30 coins from
    // above must not be added again: the result is 7, not 37.
    for (int quantity : {5, 6, 7}) Send(Coins(quantity));
    session.StepUntil([] { return Coins() == 7; });
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));

    Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
    // Arrives while the transition to the match is still running. The coins are set at once, but
    // the way home has to wait until that scene has opened.
    Send(Coins(8));
    session.StepUntil([] { return Coins() == 8; });
    EXPECT_TRUE(session.ComesTo("MatchGameScene"));  // which was on its way
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
}

TEST_F(RemoteCommands, LeaveANewPlayerThePopupThatOnlyLeadsOn) {
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::PopupPath);
    // Without a close button the player can only go on through this popup, so the task must leave
    // it open and report a failure.
    popup->Setup({.showCloseButton = false});
    CurrentScene().PopupManager->Open(popup);
    Project().autobotController = nullptr;  // as in a store build
    Send({{"Name", "RunCoreGameTasks"}, {"Config", {{"OrderedTasks", {{"1", "CloseAllPopups"}}}}}});
    // The label may be absent or still blank at first, so both are checked before its text is
    // compared.
    session.StepUntil([&] { return session.Find("LastTaskStatusText") && session.TextOf("LastTaskStatusText") != ""; });
    EXPECT_EQ(session.TextOf("LastTaskStatusText"), "Failed");
    EXPECT_TRUE(popup && !popup->IsClosing());
}

TEST_F(RemoteCommands, LeadTheGameThroughALevelAndHome) {
    Send({{"Name", "FullSkip"}});
    session.StepUntil([] { return LevelServices::Current().levels.LevelIndex() == 23; });
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    // The keys give the order, read as numbers. The last step is listed first, and as text "10"
    // would sort between "1" and "2", making the game wait for a scene change before a level was
    // opened.
    Json tasks = {{"10", "WaitForSceneChangeTask"},
                  {"1", "CloseAllPopups"},
                  {"2", "OpenLevelTask"},
                  {"3", "WaitForSceneChangeTask"},
                  {"4", "Nonsense"},
                  {"5", "WaitForGameplayReadyTask"},
                  {"6", "SkipLevelTask"}};
    Send({{"Name", "RunCoreGameTasks"}, {"Config", {{"OrderedTasks", tasks}}}});
    // Skipping the level moves the index from 23 to 24, which shows that the tasks after the
    // unknown one still ran.
    EXPECT_TRUE(session.WaitFor([] { return LevelServices::Current().levels.LevelIndex() == 24; }, 120));
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    EXPECT_EQ(session.TextOf("LastTaskStatusText"), "Complete");
    EXPECT_EQ(session.logged.Take(), "Invalid IAutoplayTask: Nonsense\n");
}

TEST(DebugLog, WritesAlsoWhereTheGameItselfLogsOnlyErrors) {
    DebugSessions::Session storeBuild({.environment = GameManagerEnvironment::Production});
    std::string lines;
    storeBuild.game.console.lineLogged.Add(&storeBuild,
                                           [&](LogLevel, const std::string& line) { lines += line + "\n"; });
    Log(LogLevel::Info, "a line of the game");
    // Runs the command directly, without a server. Its line must come through although the info
    // line above is held back in this environment.
    ServiceManager::Get<WebsocketCommandService>()->TryExecuteCommand(
        {.Name = "DebugLog", .Config = {{"Message", "a line that was asked for"}}});
    storeBuild.Step();
    EXPECT_EQ(lines, "a line that was asked for\n");
}

static Task<AutoplayTaskResult> Fail(CancelToken) {
    // Lets a frame pass, so that the exception comes out of a task that is already under way.
    co_await NextFrame();
    throw std::runtime_error("no luck");
}
static Task<AutoplayTaskResult> Succeed(CancelToken) { co_return AutoplayTaskResult::Complete; }

TEST_F(RemoteCommands, GoOnAfterATaskThatThrew) {
    AutoplayController& controller = AutoplayController::TheOne();
    // The name of the last task is read from the screen below, so the debug UI has to be on.
    controller.SetDebugUI(true);
    controller.AddTask({"Broken", 10, Fail});
    controller.AddTask({"Next", 10, Succeed});
    session.StepUntil([&] { return controller.IsIdle(); });
    // "Next" can only stand here if the queue went on after the exception, which is logged behind
    // the name of its task.
    EXPECT_EQ(session.TextOf("LastTaskText"), "Next");
    EXPECT_EQ(session.logged.Take(), "Broken: no luck\n");
}
