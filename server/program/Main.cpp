/*
 * Either runs a program against the local game server or sends one tester's command to it, as the
 * first argument says. For a program it joins the server, puts the way to reach it into the
 * environment and then turns into that program. A command finds the running server by the notice
 * in its folder, posts the JSON and prints the answer.
 */
#include "BackgroundServer.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "server/World.h"

#include <cstring>
#include <thread>
#include <unistd.h>

static constexpr auto usage =
    R"(server run PROGRAM [ARGUMENTS]   runs a program against the local game server, which is started if need be
server trouble JSON              makes the next calls go wrong: '{"route": "PUT /session", "times": 3, "status": 503}'
server calm                      ends all troubles
server NAME [JSON]               any other command for testers; see server/README.md
)";

static void HandOverServer() {
    const char* content = std::getenv("BREVLIN_SERVER_CONTENT");
    std::optional<ServerFolder> folder;
    try {
        folder.emplace(ServerFolder::DefaultPath());
        NetworkSettings settings = JoinBackgroundServer(*folder, content ? content : "server/content");
        setenv("BREVLIN_HOSTS", PrintJson(ToJson(settings.hosts)).c_str(), true);
        setenv("BREVLIN_CA_FILE", settings.caFile.c_str(), true);
        setenv("BREVLIN_TESTER_KEY", settings.testerKey.c_str(), true);
    } catch (const std::exception& error) {
        // The program is run after a failure too, and keeps this process's locks. If Starter
        // stayed held, others would wait for it in vain until the game ends.
        if (folder) folder->Release(ServerFolder::Lock::Starter);
        std::string why = Split(error.what(), "\n")[0];
        fmt::print(stderr, "The local game server can't start, so the game runs offline: {}\n", why);
        setenv("BREVLIN_OFFLINE", "true", true);
    }
}

static int RunProgram(char** arguments) {
    HandOverServer();
    // Returns only on failure. On success the process keeps its id, and so its share of the Games
    // lock, which keeps the server running.
    execvp(arguments[0], arguments);
    fmt::print(stderr, "{}: {}\n", arguments[0], std::strerror(errno));
    return 127;
}

static HttpResponse SendAndWait(const NetworkSettings& settings, const HttpRequest& request) {
    MainLoop loop;
    KavonHttpRequestProvider provider(settings);
    HttpResponse response;
    // Taking the lambda by value puts it into the coroutine's own frame. Otherwise its captures
    // would be gone once this statement ends, while the task still waits.
    Task<> call = [&](this auto) -> Task<> { response = co_await provider.SendRequest(request); }();
    // No engine turns the main loop here, so it is turned by hand until the answer is in.
    while (!call.IsEnded()) {
        std::this_thread::sleep_for(1ms);
        loop.Update(0);
    }
    return response;
}

static int SendCommand(const std::string& name, const std::string& body) {
    ServerFolder folder(ServerFolder::DefaultPath());
    auto notice = folder.ReadNotice();
    // A notice can outlast its server, so the lock must confirm that one runs.
    if (!notice || !folder.HolderOf(ServerFolder::Lock::Server))
        throw std::runtime_error("No local game server is running: start the game with ./play first.");

    HttpResponse response =
        SendAndWait(notice->settings, {.Headers = {{"Authorization", "Bearer " + notice->settings.testerKey}},
                                       .Body = body,
                                       .Method = "POST",
                                       .Url = World::Link("/tester/" + name),
                                       .TimeoutSeconds = 30});
    if (!response.Success()) throw std::runtime_error(response.ErrorResultString + " " + response.Body);
    if (!response.Body.empty()) fmt::print("{}\n", response.Body);
    return 0;
}

int main(int count, char** arguments) {
    std::string command = count > 1 ? arguments[1] : "--help";
    try {
        if (command == "run" && count > 2) return RunProgram(arguments + 2);
        if (command != "run" && !command.starts_with('-') && count <= 3)
            return SendCommand(command, count == 3 ? arguments[2] : "{}");
        fmt::print("{}", usage);
        return command == "--help" ? 0 : 2;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
