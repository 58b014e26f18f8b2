/*
 * Runs one visit in a child process, which is this same program with a filter for one test, and
 * hears from it line by line. Run hands the visit over as JSON in an environment variable and a
 * pipe as descriptor 3. In the child, Ordered reads the one and Tell writes to the other.
 */
#include "Visit.h"

#include <csignal>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

static constexpr auto variable = "BREVLIN_VISIT";
static constexpr int reports = 3;  // the file to which a visit tells

Visit Visit::Ordered() {
    Visit visit;
    FromJson(ParseJson(std::getenv(variable)), visit);
    return visit;
}

void Visit::Tell(const Json& line) {
    const std::string text = PrintJson(line) + "\n";
    (void)!write(reports, text.data(), text.size());
}

int Visit::Run(const std::string& name, const std::function<bool(const Json& line)>& hear) const {
    std::string order = variable + ("=" + PrintJson(ToJson(*this))), filter = "--gtest_filter=*" + name;
    std::vector<char*> environment = {order.data()};
    for (char** each = environ; *each; ++each) environment.push_back(*each);
    environment.push_back(nullptr);
    const char* words[] = {"game-test", "--gtest_also_run_disabled_tests", filter.c_str(), "--gtest_brief", nullptr};

    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("there is no pipe");
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addclose(&files, ends[0]);
    posix_spawn_file_actions_adddup2(&files, ends[1], reports);
    pid_t child = 0;
    const int failure = posix_spawn(&child, "/proc/self/exe", &files, nullptr, (char**)words, environment.data());
    posix_spawn_file_actions_destroy(&files);
    // The parent has to let go of its writing end, or getline would wait for ever after the child
    // has ended.
    close(ends[1]);
    FILE* lines = fdopen(ends[0], "r");
    if (failure) return fclose(lines), failure;

    char* line = nullptr;
    std::size_t room = 0;
    bool isKilled = false;
    // A false answer from hear kills the child once, and reading goes on until the pipe is empty.
    while (getline(&line, &room, lines) > 0)  // what it still told before it was killed counts, too
        if (!hear(ParseJson(line)) && !std::exchange(isKilled, true)) kill(child, SIGKILL);
    free(line);
    fclose(lines);
    int status = 0;
    waitpid(child, &status, 0);
    // This is the raw status of waitpid: 0 after a clean exit, and not 0 after a kill.
    return status;
}
