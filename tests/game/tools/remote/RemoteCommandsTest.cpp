// The local server drives a running game.
#include "game/OnlineSession.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/tools/remote/AutoplayController.h"
#include "packages/CommandService/WebsocketCommandService.h"

namespace {
struct RemoteCommands : testing::Test {
    TestServer server;
    TemporaryFolder device;
    OnlineSession session{device.path, server.settings};

    void SetUp() override {
        session.Connect();
        AwaitListeners(1);
        session.logged.Take();
    }
    void TearDown() override { EXPECT_EQ(session.logged.Take(), ""); }

    void AwaitListeners(std::size_t count) {
        session.StepUntil([&] { return server.With([](World& world) { return world.listeners.size(); }) == count; });
    }
    void Send(const Json& command) { SendText(PrintJson(command)); }
    void SendText(const std::string& text) {
        server.With([&](World& world) {
            for (auto& listener : world.listeners) world.letters.push_back({listener.socket, text});
        });
    }
    static int Coins() { return Project().Player->Inventory.GetQuantity("Coin"); }
};
}

TEST_F(RemoteCommands, SetTheCoinsWhateverUnreadableMessagesCameBefore) {
    for (const char* broken :
         {"{", "5", "[]", "null", R"({"Name": "SetCurrency", "Id": 1})", R"({"Name": "setcurrency"})",
          R"({"Name": "SetCurrency", "Config": {"Quantity": "many"}})", R"({"Name": "RunCoreGameTasks"})"})
        SendText(broken);
    Send({{"name", "SetCurrency"}, {"config", {{"item", "Coins"}, {"quantity", 4321}}}});
    session.StepUntil([] { return Coins() == 4321; });
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    EXPECT_EQ(std::ranges::count(session.logged.Take(), '\n'), 7);
}

TEST_F(RemoteCommands, AreHeardAgainAfterTheServerHasEndedTheConnection) {
    SendText("");
    AwaitListeners(0);
    AwaitListeners(1);
    Send({{"Name", "SetCurrency"}, {"Config", {{"Item", "Coins"}, {"Quantity", 77}}}});
    session.StepUntil([] { return Coins() == 77; });
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    session.logged.Take();
}

TEST_F(RemoteCommands, LeadTheGameThroughALevelAndHome) {
    Send({{"Name", "FullSkip"}});
    session.StepUntil([] { return LevelServices::Current().levels.LevelIndex() == 23; });
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    Json tasks = {{"10", "WaitForSceneChangeTask"},
                  {"1", "CloseAllPopups"},
                  {"2", "OpenLevelTask"},
                  {"3", "WaitForSceneChangeTask"},
                  {"4", "Nonsense"},
                  {"5", "WaitForGameplayReadyTask"},
                  {"6", "SkipLevelTask"}};
    Send({{"Name", "RunCoreGameTasks"}, {"Config", {{"OrderedTasks", tasks}}}});
    EXPECT_TRUE(session.WaitFor([] { return LevelServices::Current().levels.LevelIndex() == 24; }, 120));
    EXPECT_TRUE(session.ComesTo("MainMenuScene"));
    EXPECT_EQ(session.TextOf("LastTaskStatusText"), "Complete");
    EXPECT_EQ(session.logged.Take(), "Invalid IAutoplayTask: Nonsense\n");
}

static Task<AutoplayTaskResult> Fail(CancelToken) {
    co_await NextFrame();
    throw std::runtime_error("no luck");
}
static Task<AutoplayTaskResult> Succeed(CancelToken) { co_return AutoplayTaskResult::Complete; }

TEST_F(RemoteCommands, GoOnAfterATaskThatThrew) {
    AutoplayController& controller = AutoplayController::TheOne();
    controller.SetDebugUI(true);
    controller.AddTask({"Broken", 10, Fail});
    controller.AddTask({"Next", 10, Succeed});
    session.StepUntil([&] { return controller.IsIdle(); });
    EXPECT_EQ(session.TextOf("LastTaskText"), "Next");
    EXPECT_EQ(session.logged.Take(), "Broken: no luck\n");
}
