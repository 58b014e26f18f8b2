// The main() of every test program.  Beside GoogleTest's options it takes --room=game/level, which runs only the tests
// whose files lie below tests/game/level.
#include <csignal>
#include <gtest/gtest.h>
#include <unistd.h>

// Whoever draws text with these libraries leaves their caches of fonts, which last until the program ends.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libcairo\n"; }

namespace {
// Aborts a test that hangs, so that the report shows its name and where it stood.
class Watchdog : public testing::EmptyTestEventListener {
    static constexpr unsigned seconds = 600;  // generous: the machine may be busy
    static inline std::string complaint;

    void OnTestStart(const testing::TestInfo& test) override {
        complaint =
            fmt::format("{}.{} has run for {} s and is aborted\n", test.test_suite_name(), test.name(), seconds);
        std::signal(SIGALRM, [](int) {
            (void)!write(STDERR_FILENO, complaint.data(), complaint.size());
            std::abort();
        });
        alarm(seconds);
    }
    void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

// A filter that leaves out the tests of all other rooms.
std::string FilterForRoom(const std::string& room) {
    std::string filter = "-";
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i)
        for (int j = 0; j < all.GetTestSuite(i)->total_test_count(); ++j) {
            const testing::TestInfo& test = *all.GetTestSuite(i)->GetTestInfo(j);
            if (!std::string_view(test.file()).contains("tests/" + room + "/"))
                filter += fmt::format("{}.{}:", test.test_suite_name(), test.name());
        }
    return filter;
}
}

// The checks that are left out would double the time of a game's start.  For a suspected use after return:
// ASAN_OPTIONS=detect_stack_use_after_return=1
extern "C" const char* __asan_default_options() {
    return "handle_abort=1:detect_stack_use_after_return=0:quarantine_size_mb=16:malloc_context_size=10";
}
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

int main(int count, char** words) {
    GTEST_FLAG_SET(brief, true);
    testing::InitGoogleTest(&count, words);
    for (std::string word : std::span(words, count))
        if (word.starts_with("--room=")) GTEST_FLAG_SET(filter, FilterForRoom(word.substr(word.find('=') + 1)));
    testing::UnitTest::GetInstance()->listeners().Append(new Watchdog);
    return RUN_ALL_TESTS();
}
