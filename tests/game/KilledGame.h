#pragma once
#include "RunningGame.h"

#include <csignal>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// A game that is really killed: a disabled test of this program, which runs in a process of its own.
struct KilledGame {
    // For that test: the folder of its player, and what it tells the process that kills it.
    static std::string Player() { return std::getenv("KILLED_PLAYER"); }
    static void Report(int progress) { ASSERT_EQ(write(3, &progress, sizeof progress), ssize_t(sizeof progress)); }

    // Kills it at a random moment after its first report, and returns the last one.
    static int Run(const std::string& test, const std::string& player) {
        static std::mt19937 random(std::random_device{}());
        const std::string setting = "KILLED_PLAYER=" + player, filter = "--gtest_filter=*" + test;
        const char* words[] = {"game-test", "--gtest_also_run_disabled_tests", filter.c_str(), nullptr};
        const char* environment[] = {setting.c_str(), nullptr};
        int reports[2];
        EXPECT_EQ(pipe(reports), 0);
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_addclose(&files, reports[0]);
        posix_spawn_file_actions_adddup2(&files, reports[1], 3);
        pid_t child;
        EXPECT_EQ(posix_spawn(&child, "/proc/self/exe", &files, nullptr, (char**)words, (char**)environment), 0);
        posix_spawn_file_actions_destroy(&files);
        close(reports[1]);

        int reported = 0;
        EXPECT_GT(read(reports[0], &reported, sizeof reported), 0);
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 60'000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(reports[0], &reported, sizeof reported) > 0) {}
        close(reports[0]);
        return reported;
    }
};
