// The game killed on its way from one account to the next, and started anew.
#include "Phone.h"

#include <csignal>
#include <random>
#include <spawn.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>

namespace {
// The roads of an account, as the process that is killed goes them.
struct Road {
    const char* name;
    int calls;  // those that change something on the server, roughly
    std::function<void(Phone&)> go;
};
const Road roads[] = {
    {"link", 3, [](Phone& phone) { phone.SignIn("berta"); }},
    {"keep", 7,
     [](Phone& phone) {
         phone.SignIn("anna");
         phone.Confirm("KeepSaveButton");
     }},
    {"take", 7,
     [](Phone& phone) {
         phone.SignIn("anna");
         phone.Confirm("TakeSaveButton");
     }},
    {"reconnect", 2,
     [](Phone& phone) {
         phone.Reach(3);
         SocialFlow::Current()->TryReconnectToGM();
     }},
};

void CopyFolder(const std::string& from, const std::string& to) {
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

pid_t StartKilledPhone(const char* road, const std::string& folder, const NetworkSettings& network, int report) {
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, report, 3);
    const std::string settings[] = {fmt::format("KILLED_ROAD={}", road), "KILLED_DEVICE=" + folder,
                                    "KILLED_NETWORK=" + PrintJson(ToJson(network))};
    const char* environment[] = {settings[0].c_str(), settings[1].c_str(), settings[2].c_str(), nullptr};
    const char* words[] = {"game-test", "--gtest_also_run_disabled_tests", "--gtest_filter=*UntilTheAccountIsKilled",
                           nullptr};
    pid_t child = 0;
    EXPECT_EQ(posix_spawn(&child, "/proc/self/exe", &files, nullptr, (char**)words, (char**)environment), 0);
    posix_spawn_file_actions_destroy(&files);
    return child;
}
}

TEST(ChangeOfAccount, DISABLED_GoesOnUntilTheAccountIsKilled) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    NetworkSettings network;
    FromJson(ParseJson(std::getenv("KILLED_NETWORK")), network);
    Phone phone(std::getenv("KILLED_DEVICE"), network);
    auto report = [] { EXPECT_EQ(write(3, "!", 1), 1); };
    char go;
    report();
    ASSERT_EQ(read(3, &go, 1), 1);
    std::ranges::find(roads, std::string(std::getenv("KILLED_ROAD")), &Road::name)->go(phone);
    for (double end = phone.time + 5; phone.time < end; std::this_thread::sleep_for(1ms)) phone.Step();
    report();
    pause();
}

// KILLS=50 searches longer; each kill takes some seconds.
TEST(ChangeOfAccount, KilledAtAnyCallTheNextStartIsWhollyOnePlayerAndCanGoOn) {
    TemporaryFolder world, first, second;
    std::string firstId, secondId;
    {
        TestServer server(world.path);
        for (auto [device, id, level] : {std::tuple(&first, &firstId, 9), {&second, &secondId, 3}}) {
            Phone phone(*device, server);
            *id = Phone::Id();
            phone.Reach(level);
            if (device == &first) phone.SignIn("anna"), phone.Touch("SignInSuccessButton");
            phone.Wait(1);
            phone.Until("the upload", [&] { return Project().PlayerStateController->IsAvailable(); });
        }
    }
    std::mt19937 random(std::random_device{}());
    const int kills = std::atoi(std::getenv("KILLS") ?: "4");
    for (int i = 0; i < kills; ++i) {
        const Road& road = roads[i % std::size(roads)];
        int callsLeft = 1 + int(random() % road.calls);
        SCOPED_TRACE(fmt::format("{} at call {}", road.name, callsLeft));
        TemporaryFolder run;
        CopyFolder(world.path, run.path + "/world");
        CopyFolder(second.path, run.path + "/device");
        TestServer server(run.path + "/world");
        const bool isOffline = std::string(road.name) == "reconnect";
        if (isOffline) server.Add({.route = "PUT /session", .times = 99, .status = 503});

        int line[2];
        ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, line), 0);
        const pid_t child = StartKilledPhone(road.name, run.path + "/device", server.settings, line[1]);
        close(line[1]);
        char report;
        ASSERT_EQ(read(line[0], &report, 1), 1);
        server.With([](World& world) { world.troubles.clear(); });
        server.TakeCalls();
        ASSERT_EQ(write(line[0], "!", 1), 1);
        auto isOver = [&] { return recv(line[0], &report, 1, MSG_DONTWAIT) >= 0; };
        while (callsLeft > 0 && !isOver()) {
            for (const Call& call : server.TakeCalls()) callsLeft -= call.Method != "GET";
            std::this_thread::sleep_for(200us);
        }
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(line[0]);

        Phone next(run.path + "/device", server.settings);
        const bool isOther = Phone::Id() == firstId;
        EXPECT_TRUE(Phone::Id() == secondId || (isOther && std::string(road.name) == "take")) << Phone::Id();
        EXPECT_EQ(Phone::Level(), isOther ? 9 : 3);
        if (!SocialFlow::Current()->IsFacebookLinked()) {
            next.SignIn(road.name == std::string("link") ? "berta" : "anna");
            next.Until("an answer", [] {
                return ObjectIdentifier::Find("SignInSuccessButton") || ObjectIdentifier::Find("KeepSaveButton");
            });
            if (ObjectIdentifier::Find("KeepSaveButton")) next.Confirm("KeepSaveButton");
            next.Touch("SignInSuccessButton");
        }
        EXPECT_TRUE(SocialFlow::Current()->IsFacebookLinked());
        EXPECT_EQ(Phone::Level(), isOther ? 9 : 3);
        next.logged.Take();
    }
}
