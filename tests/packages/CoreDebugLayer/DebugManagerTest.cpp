/*
 * Checks the logging from both ends: which calls DebugManager lets through under the XML that
 * ConfigurationBuilder makes, and how Console passes logged lines on to its listeners. The
 * DebugManager tests that read output catch it by putting a Lines object in the place of the log
 * sink. The configuration outlives a single call and is replaced by a later Initialise, so the
 * steps within a test build on one another.
 */
#include "packages/CoreDebugLayer/DebugManager.h"

#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/Console.h"

#include <gtest/gtest.h>
#include <thread>

namespace {
struct Lines {
    std::string text;
    // SetLogSink hands back the sink it replaces, and the destructor restores that one. The lambda
    // holds this, so a Lines must stay where it was made for as long as it is the sink.
    LogSink before =
        SetLogSink([this](LogLevel level, const std::string& line) { text += fmt::format("{}: {}\n", level, line); });
    ~Lines() { SetLogSink(before); }
    std::string Take() { return std::exchange(text, {}); }
};

// Both are made before any Initialise runs, so the tests also show that a later configuration
// reaches an IDebug that already exists.
const IDebug timeDebug = DebugManager::GetDebug("Vantrel.Core.TimeService.TimeService");
const IDebug httpDebug = DebugManager::GetDebug("Vantrel.Core.CommunicationServices.Http.HttpRequest");

void LogAll(const IDebug& debug) {
    debug.Verbose("verbose {}");
    debug.Debug("debug {}", 1);
    debug.Info("info");
    debug.Warn("warn {0} {1} {0}", "a", 2);
    // The exception becomes a line of its own at Fatal, after the message at Error, whereas the
    // Fatal call below is written as Error.
    debug.Error("error", std::make_exception_ptr(std::runtime_error("why")));
    debug.Fatal("fatal");
}
}

TEST(DebugManager, WritesWhatItsConfigurationAdmits) {
    Lines lines;
    LogAll(timeDebug);
    EXPECT_EQ(lines.Take(), "");  // not configured yet

    ConfigurationBuilder builder;
    builder.AddAppender("Console", {.logThreshold = LogLevel::Verbose}).AttachAppenderToRoot("Console");
    // The level applies to a prefix: httpDebug's name begins with it and gets Verbose, while
    // timeDebug falls back to the root's Warn.
    builder.SetRootLogLevel(LogLevel::Warn).SetLogLevelForType("Vantrel.Core.CommunicationServices", LogLevel::Verbose);
    DebugManager::Initialise(builder.BuildXml());
    std::string severe =
        "Warn: warn a 2 a\nError: error\nFatal: Vantrel.Core.TimeService.TimeService: why\nError: fatal\n";
    LogAll(timeDebug);
    EXPECT_EQ(lines.Take(), severe);
    LogAll(httpDebug);
    EXPECT_TRUE(lines.Take().starts_with("Verbose: verbose {}\nVerbose: debug 1\nInfo: info\nWarn: "));
    EXPECT_TRUE(httpDebug.IsVerboseEnabled());
    EXPECT_FALSE(timeDebug.IsVerboseEnabled());

    builder.AddAppender("Console", {.logThreshold = LogLevel::Fatal});  // replaces the first
    DebugManager::Initialise(builder.BuildXml());
    // The logger still admits Verbose, but the appender's threshold now stops everything below
    // Fatal; the exception's line goes with its Error call.
    LogAll(httpDebug);
    EXPECT_EQ(lines.Take(), "Error: fatal\n");

    DebugManager::Initialise(ConfigurationBuilder().AddAppender("Console", {}).BuildXml());  // attached to nothing
    LogAll(httpDebug);
    EXPECT_EQ(lines.Take(), "");
}

TEST(DebugManager, ComplainsAboutAFaultyConfiguration) {
    Lines lines;
    DebugManager::Initialise(R"(<stavel><appender name="File" type="FileAppender"/>
        <root><level value="LOUD"/><appender-ref ref="File"/></root></stavel>)");
    EXPECT_EQ(lines.Take(), "Error: There is no appender of type \"FileAppender\"\n"
                            "Error: There is no log level \"LOUD\"\nError: There is no appender \"File\"\n");
    DebugManager::Initialise("<stavel>");
    EXPECT_TRUE(lines.Take().starts_with("Error: The logging configuration is no XML"));
}

TEST(ConfigurationBuilder, MakesTheDocument) {
    ConfigurationBuilder builder;
    builder.AddAppender("KavonAppender", {.logThreshold = LogLevel::Verbose});
    // The level 7 is written as INFO, and the root, for which no level was set, as VERBOSE.
    builder.AttachAppenderToRoot("KavonAppender").SetLogLevelForType("A.B", LogLevel(7));
    EXPECT_EQ(builder.BuildXml(), R"(<?xml version="1.0" encoding="UTF-8"?>
<stavel>
  <appender type="Vantrel.Core.Debug.KavonLogAppender, CoreDebugLayer" name="KavonAppender">
    <threshold value="VERBOSE" />
  </appender>
  <root>
    <level value="VERBOSE" />
    <appender-ref ref="KavonAppender" />
  </root>
  <logger name="A.B">
    <level value="INFO" />
  </logger>
</stavel>
)");
}

TEST(DebugManager, KeepsBreadcrumbsForALateCrashReporter) {
    for (int i = 0; i < 11; ++i) DebugManager::BreadcrumbLeft(std::to_string(i));
    // Eleven were left, 0 to 10, and the first ten stay: when the list is full, the newest is
    // dropped and not the oldest.
    EXPECT_EQ(DebugManager::unsentBreadcrumbs.size(), 10u);
    EXPECT_EQ(DebugManager::unsentBreadcrumbs.back(), "9");
}

static void Whisper() { Log(LogLevel::Warn, "from a thread"); }

TEST(Console, TellsListenersOnTheMainThread) {
    static constexpr auto lines = "Warn DebugManagerTest::Whisper - from a thread;Fatal the shop: closed;";
    MainLoop loop;
    std::string heard;
    {
        Console console(loop, LogLevel::Off);
        console.lineLogged.Add(
            &heard, [&heard](LogLevel level, const std::string& text) { heard += fmt::format("{} {};", level, text); });
        std::thread(&Whisper).join();
        Guard("the shop", [] { throw std::runtime_error("closed"); });
        // Even the line logged on this thread waits for the loop's next Update.
        EXPECT_EQ(heard, "");
        loop.Update(0);
        EXPECT_EQ(heard, lines);
        // This line is still waiting when the console is destroyed, so the Update below must not
        // bring it to the listener.
        Log(LogLevel::Info, "last words");
    }
    loop.Update(0);
    EXPECT_EQ(heard, lines);
}
