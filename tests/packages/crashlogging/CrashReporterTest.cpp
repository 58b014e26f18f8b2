/*
 * Has a CrashReporter write its reports to a temporary folder and reads them back as files. Each
 * report is a folder with a rising number and its kind, holding the message, stack, metadata and
 * attachments. Restart puts a new reporter on the same folder, as a new start of the game would.
 * Fatal signals are raised in a child process, whose report the parent then finds on the disk.
 */
#include "packages/crashlogging/CrashReporter.h"

#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {
struct CrashReports : testing::Test {
    TemporaryFolder device;
    UnencryptedFileSystem files{device.path + "/reports"};
    std::optional<CrashReporter> reporter;

    void SetUp() override { Restart(); }
    // The callback supplies the attachments for exceptions. emplace destroys the old reporter
    // before it makes the new one.
    void Restart() {
        reporter.emplace(files.GetBasePath(), [](const ErrorReportData& error) {
            return ErrorReportAttachments{{"about " + error.ExceptionMessage, "Log"}};
        });
    }
    std::string Read(const std::string& path) { return files.LoadFile(path).value_or("(missing)"); }
};

// Must not be inlined, or the stack would have no frame of this name to find.
[[gnu::noinline]] int ReadPastTheEnd() { return std::vector<int>().at(1); }

[[gnu::noinline]] int RecurseForEver(int depth) {
    // Reading the pointer through volatile keeps the compiler from seeing the recursion, and the
    // store after the call keeps it from becoming a loop. Either would spare the stack that is
    // meant to overflow.
    static int (*volatile again)(int) = RecurseForEver;
    volatile int below = again(depth + 1);
    return below;
}
}

TEST_F(CrashReports, AnExceptionHasTheStackOfItsThrow) {
    std::exception_ptr error;
    try {
        ReadPastTheEnd();
    } catch (...) { error = std::current_exception(); }
    reporter->SetMetadata("Level", "1");
    reporter->SetMetadata("Level", "2");
    // The stack has long been unwound here, so the function's name can only come from a stack
    // noted at the throw.
    reporter->ReportException("the shop", error, 0);

    EXPECT_EQ(Read("0001-exception/message.txt"), "the shop\n");
    EXPECT_TRUE(Read("0001-exception/stack.txt").contains("ReadPastTheEnd")) << Read("0001-exception/stack.txt");
    EXPECT_EQ(ParseJson(Read("0001-exception/metadata.json")), ParseJson(R"({"Level": "2"})"));
    EXPECT_EQ(Read("0001-exception/Log"), "about the shop");
}

TEST_F(CrashReports, AnExceptionInEveryFrameIsOneReport) {
    // The last argument is the time in seconds. The texts differ in their number alone and count
    // as the same error.
    for (int second = 0; second < 60; ++second) reporter->ReportException(fmt::format("no row {}", second), {}, second);
    EXPECT_EQ(reporter->Reports().size(), 1u);
    reporter->ReportException("no column 1", {}, 60);
    // The same error as before, but 21 s after its last occurrence at 59, so it is reported anew.
    reporter->ReportException("no row 1", {}, 80);
    EXPECT_EQ(reporter->Reports().size(), 3u);
}

TEST_F(CrashReports, TheNewestTwentyAreKeptAcrossRestartsAndNothingElseIsDeleted) {
    ASSERT_TRUE(files.SaveFile("0001-keep this/notes", "mine"));
    // Makes the numbering go on at 9991. The 21 reports below are then 9991 to 10011, and the
    // newest twenty begin at 9992. Sorted as text, 10011 would come before 9992 and the wrong ones
    // would go.
    ASSERT_TRUE(files.SaveFile("9990-signal/message.txt", ""));
    for (int i = 0; i < 21; ++i) {
        if (i % 10 == 0) Restart();
        // 100 s apart, so that the equal texts are not taken for one error.
        reporter->ReportException("again", {}, i * 100);
    }
    auto reports = reporter->Reports();
    ASSERT_EQ(reports.size(), 20u);
    EXPECT_EQ(reports.front(), "9992-exception");
    EXPECT_EQ(reports.back(), "10011-exception");
    EXPECT_EQ(Read("0001-keep this/notes"), "mine");
}

TEST_F(CrashReports, AFatalSignalLeavesAReportAndStillEndsTheProcess) {
    const std::pair<void (*)(), const char*> crashes[] = {{[] { std::abort(); }, "SIGABRT"},
                                                          {[] { std::raise(SIGFPE); }, "SIGFPE"},
                                                          {[] { RecurseForEver(0); }, "SIGSEGV"}};
    for (auto [crash, signal] : crashes) {
        if (__has_feature(thread_sanitizer) && signal == std::string("SIGSEGV"))
            continue;  // no overflow is reported there
        Restart();
        reporter->SetMetadata("UserId", "p1");
        // Handed over beforehand: the report of a signal holds this text and not the callback's
        // "about".
        reporter->SetFatalSignalAttachments({{"Showing home", "Log"}});
        // The crash happens in a child process, so the test lives on to read what was left.
        EXPECT_DEATH(crash(), "");
        ASSERT_FALSE(reporter->Reports().empty());
        std::string report = reporter->Reports().back();
        EXPECT_TRUE(Read(report + "/message.txt").contains(signal)) << signal;
        // Names the module and an offset into it, so the test program has to be called
        // crashlogging-test.
        EXPECT_TRUE(Read(report + "/stack.txt").contains("crashlogging-test(+0x")) << signal;
        EXPECT_TRUE(Read(report + "/metadata.json").contains("p1"));
        EXPECT_EQ(Read(report + "/Log"), "Showing home");
    }
}

TEST_F(CrashReports, NoSignalHandlerOutlivesTheReporter) {
    auto handler = [] {
        struct sigaction action;
        // Without a new action this merely asks for the present one.
        sigaction(SIGSEGV, nullptr, &action);
        return action.sa_sigaction;
    };
    auto reporters = handler();
    reporter.reset();
    EXPECT_NE(handler(), reporters);
}
