/*
 * Checks how texts are found and filled in, and how times are read, rounded and written. The
 * fixture puts two text sources and a clock under the control of the test beside the real
 * LocalisationManager, and the engine's labels look their words up through LocalisationUtils. The
 * time is fixed once per frame, so a test that moves the clock has to step the engine before the
 * new time counts. AppVersion is tested at the end without the fixture.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/AppVersion.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/time/TimerLabel.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/TimeService/TimeService.h"

#include <gtest/gtest.h>

namespace {
// A missing key gives nullopt and not an empty text, so that the lookup can go on to another
// source.
struct Source : ITextSource {
    std::map<std::string, std::string> texts;
    std::optional<std::string> TryLookupString(const std::string& key, const TextParameters&) override {
        auto found = texts.find(key);
        return found == texts.end() ? std::nullopt : std::optional(found->second);
    }
};

struct Clock : ITimeProvider {
    // The time lies 0.3 seconds before 23:00:00, which lets the tests tell rounding from cutting
    // off.
    DateTime now = DateTime::FromText("2031-05-01T22:59:59.7Z");
    bool isBroken = false;
    DateTime UtcNow() override { return isBroken ? throw std::runtime_error("broken") : now; }
};

struct Localisation : testing::Test {
    GameRefs refs;
    ServiceManager services;
    Engine engine;
    // Takes the engine's resources when it is constructed, so it has to be declared after the
    // engine.
    LocalisationManager manager{engine.resources, {"en"}};
    Source downloads, events;
    Clock clock;

    Localisation() {
        RegisterTypesOnce();
        ServiceManager::Add(manager);
        refs.project.AdditionalLocalisationManager = &downloads;
        refs.project.EventLocalizationManager = &events;
        refs.project.GameTime.provider = &clock;
        engine.words.find = LocalisationUtils::GetLocalisedTextFromKey;
    }
    Label& MakeLabel() { return SceneObject::Create("label").Add<Label>(); }
};
}

TEST_F(Localisation, LooksForWordsWhereTheyAreNewest) {
    using namespace LocalisationUtils;
    // The downloaded text wins over the one of the events. A key found nowhere comes back
    // unchanged, so a gap is visible on the screen.
    downloads.texts = {{"Prompt[Okay]", "Aye"}};
    events.texts = {{"Prompt[Okay]", "never"}, {"Info[Event]", "Party"}};
    EXPECT_EQ(GetLocalisedTextFromKey("Prompt[Okay]"), "Aye");
    EXPECT_EQ(GetLocalisedTextFromKey("Heading[LevelNumber]", {7}), "Level 7");
    EXPECT_EQ(GetLocalisedTextFromKey("Info[Event]"), "Party");
    EXPECT_EQ(GetLocalisedTextFromKey("Info[Nobody knows]"), "Info[Nobody knows]");
}

TEST_F(Localisation, FillsNamedPlaces) {
    using namespace LocalisationUtils;
    downloads.texts = {{"K", "{0} for {price}{}"}};
    // The single value fills numbered and named places alike but leaves the empty braces. A {0}
    // inside the value is not filled in turn.
    EXPECT_EQ(GetLocalisedTextWithSingleParamFromKey("K", "$1.99 {0}"), "$1.99 {0} for $1.99 {0}{}");
    EXPECT_EQ(GetLocalisedTextWithNamedParamsFromKey("K", {{"price", 5}, {"other", 6}}), "{0} for 5{}");
    // Empty braces and a brace that is not closed yield no name.
    EXPECT_EQ(ExtractParamsFromText("{x} {} {y} {"), (std::vector<std::string>{"x", "y"}));
}

TEST_F(Localisation, LabelsFollowTheLanguage) {
    Label& label = MakeLabel();
    label.LocaliseWithKey("Heading[LevelNumber]", {128});
    EXPECT_EQ(label.Words(), "Level 128");
    manager.SetCurrentLanguage("ja");
    // The raised version makes labels look their key up again; the test does it by hand after
    // changing the language.
    ++engine.words.version;
    EXPECT_EQ(label.Words(), "レベル 128");
    // Text set directly replaces the key, and no lookup changes it.
    label.text = "as it stands";
    EXPECT_EQ(label.Words(), "as it stands");
    // Literal keeps a name that looks like a key from being replaced by the words for that key.
    label.text = TextShaper::Literal("Prompt[Okay]");  // a player of that name
    EXPECT_EQ(label.Words(), label.text);
}

TEST_F(Localisation, ShortTimes) {
    using enum TimeFormatType;
    // The last column is the result when days are not allowed: 51h turns from 2d 3h into 51h 00m.
    // From ten days on LongVariable drops the hours, so 243h is 10 days in both columns. Rounded
    // goes up: one second over 24h makes 2d. Negative times count as 0s.
    struct {
        Duration duration;
        TimeFormatType format;
        const char *expected, *withoutDays;
    } cases[] = {
        {62min + 3s, CompactMinuteSecond, "62:03", "62:03"},
        {100h, CompactVariable, "100:00:00", "100:00:00"},
        {59min + 9s, CompactVariable, "59:09", "59:09"},
        {26h + 5s, LongHourMinuteSecond, "26h 00m 05s", "26h 00m 05s"},
        {9min + 5s, LongHourMinuteSecond, "9m 05s", "9m 05s"},
        {5s, LongHourMinuteSecond, "5s", "5s"},
        {90min, LongMinuteSecond, "90m 00s", "90m 00s"},
        {243h, LongVariable, "10 days", "10 days"},
        {239h, LongVariable, "9d 23h", "239h 00m"},
        {51h, LongVariable, "2d 3h", "51h 00m"},
        {65s, LongVariable, "1m 05s", "1m 05s"},
        {59s, LongVariable, "59s", "59s"},
        {-5s, LongVariable, "0s", "0s"},
        {65s, MixedVariable, "1:05", "1:05"},
        {51h, MixedVariable, "2d 3h", "51h 00m"},
        {48h, SingleDigit, "2d", "2d"},
        {49h, SingleDigit, "2d 1h", "2d 1h"},
        {1h, SingleDigit, "1h", "1h"},
        {2min, SingleDigit, "2m", "2m"},
        {2min + 1s, SingleDigit, "2m 01s", "2m 01s"},
        {24h + 1s, Rounded, "2d", "2d"},
        {24h, Rounded, "1d", "1d"},
        {10h + 1s, Rounded, "11h", "11h"},
        {1h, Rounded, "1h 0m", "1h 0m"},
        {59min + 59s, Rounded, "59:59", "59:59"},
    };
    for (auto& [duration, format, expected, withoutDays] : cases) {
        EXPECT_EQ(LocalizationManager::LocalizeTimeSpan(duration, format), expected);
        EXPECT_EQ(LocalizationManager::LocalizeTimeSpan(duration, format, false), withoutDays);
    }
    // The downloaded unit reaches LongVariable, while LongMinuteSecond keeps its m.
    downloads.texts = {{"Info[Time_MinuteShorter]", "Min"}};
    EXPECT_EQ(LocalizationManager::LocalizeTimeSpan(65s, LongVariable), "1Min 05s");
    EXPECT_EQ(LocalizationManager::LocalizeTimeSpan(65s, LongMinuteSecond), "1m 05s");
    manager.SetCurrentLanguage("ja");
    EXPECT_EQ(LocalizationManager::LocalizeTimeSpan(14 * 24h, LongVariable), "14日");
}

TEST_F(Localisation, OneTimeForAFrameAndOffsetsForTesters) {
    std::int64_t now = clock.now.ToEpochSeconds() + 1;  // to the nearest second
    EXPECT_EQ(TimeUtils::GetUtcNow(), now);
    // The clock has moved, but the same frame still gets the same answer; the step below lets the
    // 5 seconds in.
    clock.now = clock.now + 5s;
    EXPECT_EQ(TimeUtils::GetUtcNow(), now);
    engine.Step();
    EXPECT_EQ(TimeUtils::GetUtcNow(), now + 5);
    engine.preferences.Set("QJ_DEBUG_TIME_OFFSET_SAVED", 1);
    TimeUtils::SetDebugTimeOffset(60);
    EXPECT_EQ(TimeUtils::GetUtcNow(), now + 65);
    // Milliseconds are not rounded and keep the .7 of the clock.
    EXPECT_EQ(TimeUtils::GetUtcMillisNow() % 1000, 700);
    // The field is emptied first, so the 60 seconds can come back through the restore alone.
    refs.project.GameTime.debugTimeOffset = 0;
    TimeUtils::RestoreDebugTimeOffsets();  // as after a new start
    EXPECT_EQ(TimeUtils::GetUtcNow(), now + 65);
    // A time just after 1970 is not believed: the device's clock takes over, with the offset of 60
    // still added.
    clock.now = DateTime::FromEpochSeconds(5);  // a clock that was never set
    engine.Step();
    EXPECT_NEAR(double(TimeUtils::GetUtcNow()), double(DateTime::UtcNow().ToEpochSeconds() + 60), 2);
    // A provider that throws also leads to the device's clock and must not pass its exception on.
    clock.isBroken = true;
    EXPECT_LT(std::chrono::abs(TimeProvider().UtcNow() - 60s - DateTime::UtcNow()), 2s);
}

TEST_F(Localisation, DaysBeginWhereThePlayerIs) {
    std::int64_t midnight = DateTime::FromText("2031-05-02").ToEpochSeconds();
    EXPECT_EQ(TimeUtils::GetPreviousUtcMidnight(), midnight - 86400);
    // An hour east, the rounded 23:00:00 is exactly midnight of the next day, and that midnight
    // already counts as the previous one. Its successor is 86400 seconds later.
    EXPECT_EQ(TimeUtils::GetPreviousUtcMidnight(3600), midnight);
    EXPECT_EQ(TimeUtils::GetNextUtcMidnight(3600), midnight + 86400);
    EXPECT_EQ(TimeUtils::GetWeekDayFromDay(TimeUtils::GetCurrentDay()), 3);  // a Thursday
    // Days count from 1970-01-01, a Thursday, so day 4 is a Monday, which is 0.
    EXPECT_EQ(TimeUtils::GetWeekDayFromDay(4), 0);
}

TEST_F(Localisation, TimersCountDownOnceASecond) {
    Label& label = MakeLabel();
    auto& timer = label.Object().Add<TimerLabel>();
    // Parts of a second are cut off: 1500ms read as 1s.
    Duration left = 1500ms;
    timer.SetupTimerVerbose([&left] { return left; }, TimeFormatType::LongVariable, "Info[Event_Ended]",
                            "Info[Event_EndsIn]");
    EXPECT_EQ(label.Words(), "Ends in 1s");
    // Overwriting the text shows whether the timer writes. With 1s left the whole seconds are
    // still 1, so it must not.
    label.text = "untouched";
    left = 1s;
    engine.Step();
    EXPECT_EQ(label.text, "untouched");
    // Half a second past the end still reads 0s; the closing text comes at a full second below
    // zero.
    left = -500ms;
    engine.Step();
    EXPECT_EQ(label.Words(), "Ends in 0s");
    left = -1s;
    engine.Step();
    EXPECT_EQ(label.Words(), "Finished");

    CountdownTimerView countdown(&label);
    int ends = 0;
    countdown.OnTimerCompleteEvent.Add(&countdown, [&ends] { ++ends; });
    countdown.StartTimer(TimeUtils::GetUtcNow() + 2, TimeFormatType::CompactMinuteSecond);
    countdown.Update();
    EXPECT_EQ(label.text, "0:02");
    clock.now = clock.now + 1h;
    engine.Step();
    // Long after the end the countdown stands at 0:00, and two updates report the end once.
    for (int i = 0; i < 2; ++i) countdown.Update();
    EXPECT_EQ(label.text, "0:00");
    EXPECT_EQ(ends, 1);
}

TEST(AppVersion, ComparesByNumbersAndMatchesRanges) {
    EXPECT_GT(AppVersion("2.10.0"), AppVersion("2.9.9"));
    // Missing parts count as 0 and a suffix after the dash is ignored.
    EXPECT_EQ(AppVersion("1.2"), AppVersion("1.2.0-rc1"));
    EXPECT_EQ(AppVersion("1.2.3.4").LeanVersion(), "1.2.3");
    EXPECT_FALSE(AppVersion("0").IsValid());
    // The last one has a part too large for an int, which must throw as well.
    for (const char* broken : {"", "3.", "a.1", "1.99999999999"}) EXPECT_THROW(AppVersion{broken}, DataError) << broken;
    // Both ends belong to the range, as 1.5-1.5 shows. A single version is no range, an end of 0
    // is no valid version, and an unreadable end gives false where the constructor would throw.
    std::pair<const char*, bool> ranges[] = {{"1.4.0-1.6.2", true}, {"1.5-1.5", true},  {"1.0-1.4", false},
                                             {"1.5.0", false},      {"0-2.0.0", false}, {"1.x-2", false}};
    for (auto& [range, matches] : ranges) EXPECT_EQ(AppVersion("1.5").DoesMatchVersionRange(range), matches) << range;
}
