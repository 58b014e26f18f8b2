#include "BackgroundServer.h"

#include "packages/FileManagement/FileSystem.h"
#include "server/GameServer.h"

#include <csignal>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using Lock = ServerFolder::Lock;

static std::string VersionOf(const std::string& contentFolder) {
    return World::Hash(ServerContent::StampOf("/proc/self/exe") + contentFolder
                       + PrintJson(ToJson(ServerContent::Stamps(contentFolder))));
}

// Covers what a game is handed too, so that a damaged notice or a lost certificate file gets a new server.
static std::string SealOf(const std::string& version, const NetworkSettings& settings) {
    return World::Hash(version + PrintJson(ToJson(settings)) + ServerContent::StampOf(settings.caFile));
}

// ---- In the server's process ----

// Whoever waits for the end of the game's output must not wait for the server too.
static void LeaveTheTerminal(const ServerFolder& folder, int report) {
    setsid();
    umask(0077);
    dup2(open("/dev/null", O_RDONLY), STDIN_FILENO);
    dup2(open((folder.path + "/server.log").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600), STDOUT_FILENO);
    dup2(STDOUT_FILENO, STDERR_FILENO);
    std::vector<int> inherited;
    for (auto& entry : std::filesystem::directory_iterator("/proc/self/fd"))
        inherited.push_back(std::stoi(entry.path().filename()));
    for (int descriptor : inherited)
        if (descriptor > STDERR_FILENO && descriptor != report && descriptor != folder.Descriptor()) close(descriptor);
}

static void SendReport(int report, const Json& json) {
    dprintf(report, "%s", PrintJson(json).c_str());
    close(report);
}

// Taking the games' lock succeeds only when there are none, and keeps a new one waiting until this server is gone.
static void WaitForTheEnd(ServerFolder& folder, const sigset_t& endingSignals) {
    const timespec interval{.tv_sec = 1};
    while (sigtimedwait(&endingSignals, nullptr, &interval) < 0 && !folder.TryTake(Lock::Games)) {}
}

[[noreturn]] static void RunServer(ServerFolder& folder, const std::string& contentFolder, int report) {
    try {
        sigset_t endingSignals;
        sigemptyset(&endingSignals);
        for (int signal : {SIGTERM, SIGINT}) sigaddset(&endingSignals, signal);
        sigprocmask(SIG_BLOCK, &endingSignals, nullptr);
        folder.Take(Lock::Server);  // once the one that is being replaced has ended
        LeaveTheTerminal(folder, report);

        std::string version = VersionOf(contentFolder);
        std::string packs = std::filesystem::read_symlink("/proc/self/exe").replace_filename("packs/served");
        GameServer server({.folder = folder.path, .content = contentFolder, .packs = packs});
        server.With([&](World& world) {
            folder.Publish({server.settings, SealOf(version, server.settings)});
            SendReport(report, {{"complaints", world.content.Complaints()}});
        });
        WaitForTheEnd(folder, endingSignals);
    } catch (const std::exception& error) { SendReport(report, {{"error", error.what()}}); }
    _exit(0);
}

// ---- In the game's process ----

static Json ReceiveReport(int report) {
    std::string text;
    char buffer[4096];
    for (ssize_t count; (count = read(report, buffer, sizeof buffer)) > 0;) text.append(buffer, count);
    close(report);
    return text.empty() ? Json{{"error", "it crashed; see server.log in its folder"}} : ParseJson(text);
}

static void StartServer(ServerFolder& folder, const std::string& contentFolder) {
    int report[2];
    pid_t child = pipe(report) == 0 ? fork() : -1;
    if (child < 0) throw std::system_error(errno, std::generic_category(), "no new process");
    if (child == 0) {  // the server is a grandchild, so that the game has no child to wait for
        if (fork() == 0) RunServer(folder, contentFolder, report[1]);
        _exit(0);
    }
    close(report[1]);
    waitpid(child, nullptr, 0);
    Json outcome = ReceiveReport(report[0]);
    if (outcome.contains("error")) throw std::runtime_error(outcome["error"].get<std::string>());
    for (const Json& complaint : outcome["complaints"]) fmt::print(stderr, "{}\n", complaint.get<std::string>());
}

NetworkSettings JoinBackgroundServer(ServerFolder& folder, const std::string& givenContent) {
    std::string contentFolder = FileSystem::GetCanonicalPath(givenContent);
    folder.Share(Lock::Games);
    folder.Take(Lock::Starter);
    std::optional<int> server = folder.HolderOf(Lock::Server);
    auto notice = folder.ReadNotice();
    if (!server || !notice || notice->version != SealOf(VersionOf(contentFolder), notice->settings)) {
        if (server > 0) kill(*server, SIGTERM);  // 0 stands for a process in another container
        StartServer(folder, contentFolder);
        notice = folder.ReadNotice();
    }
    folder.Release(Lock::Starter);
    if (!notice) throw std::runtime_error("it left no address in " + folder.path);
    return notice->settings;
}
