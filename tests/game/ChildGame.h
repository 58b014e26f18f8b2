#pragma once
#include "RunningGame.h"
#include "packages/CommunicationServices/Http/RequestClock.h"

#include <csignal>
#include <poll.h>
#include <random>
#include <spawn.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// What two processes tell each other: lines of JSON.
class ProcessLine {
public:
    explicit ProcessLine(int end) : end(end) {}
    ~ProcessLine() { close(end); }
    ProcessLine(const ProcessLine&) = delete;

    void Say(const Json& words) const {
        const std::string line = PrintJson(words) + "\n";
        (void)!write(end, line.data(), line.size());
    }
    std::optional<Json> Hear() {  // waits; nothing once the other process has ended
        for (char part[4096];;) {
            if (auto size = heard.find('\n'); size != std::string::npos) {
                const std::string line = heard.substr(0, size);
                heard.erase(0, size + 1);
                return ParseJson(line);
            }
            const ssize_t size = read(end, part, sizeof part);
            if (size <= 0) return std::nullopt;
            heard.append(part, std::size_t(size));
        }
    }
    bool HasNews() const {  // or has ended
        pollfd line = {end, POLLIN, 0};
        return heard.contains('\n') || poll(&line, 1, 0) > 0;
    }

private:
    const int end;
    std::string heard;
};

// A game that can really be killed: a disabled test of this program, in a process of its own.
class ChildGame : public ProcessLine {
public:
    ChildGame(const std::string& test, const Json& order) : ChildGame(Ends(), test, order) {}
    ~ChildGame() {
        Kill();
        Wait();
    }

    void Kill() const {
        if (process > 0) kill(process, SIGKILL);
    }
    int Wait() {  // for its end; returns that as waitpid() tells it
        int status = 0;
        if (process > 0) waitpid(std::exchange(process, 0), &status, 0);
        return status;
    }
    // Kills it at a random moment after its first words, and returns its last ones.
    Json KillSoon() {
        static std::mt19937 random(std::random_device{}());
        std::optional<Json> last = Hear();
        if (!last) throw std::runtime_error("the game has ended before it said a word");
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 60'000));
        Kill();
        while (auto words = Hear()) last = words;
        return *last;
    }

    // For that test: what it shall do, and the line to the process that began it, with which it ends.
    static Json Order() {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        RequestClock::now = [] { return 0.0; };  // the server is in the other process, and never late on purpose
        return ParseJson(std::getenv(variable));
    }
    static ProcessLine& Parent() {
        static ProcessLine line(endOfChild);
        return line;
    }

private:
    static constexpr auto variable = "BREVLIN_ORDER";
    static constexpr int endOfChild = 3;

    static std::array<int, 2> Ends() {
        std::array<int, 2> ends;
        if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends.data()) != 0)
            throw std::runtime_error("there is no line to another process");
        return ends;
    }
    ChildGame(std::array<int, 2> ends, const std::string& test, const Json& order) : ProcessLine(ends[0]) {
        std::string setting = variable + ("=" + PrintJson(order)), filter = "--gtest_filter=*" + test;
        std::vector<char*> environment = {setting.data()};
        for (char** each = environ; *each; ++each)  // but not which part of all tests runs here
            if (!std::string_view(*each).starts_with("GTEST_")) environment.push_back(*each);
        environment.push_back(nullptr);
        const char* words[] = {"game-test", "--gtest_also_run_disabled_tests", filter.c_str(), "--gtest_brief",
                               nullptr};
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_adddup2(&files, ends[1], endOfChild);
        const int failure = posix_spawn(&process, "/proc/self/exe", &files, nullptr, (char**)words, environment.data());
        posix_spawn_file_actions_destroy(&files);
        close(ends[1]);
        if (failure) throw std::runtime_error("no other process can begin");
    }
    pid_t process = 0;
};
