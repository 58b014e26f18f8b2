#include <gtest/gtest.h>

TEST(DateTime, ReadsAndWritesIso8601) {
    struct Case {
        std::string text, written;
    } cases[] = {
        {"2026-03-01T12:34:56Z", "2026-03-01T12:34:56Z"},
        {"2026-03-01T12:34:56.2500000Z", "2026-03-01T12:34:56.25Z"},
        {"2026-03-01T12:34:56.123456789", "2026-03-01T12:34:56.1234567Z"},
        {"2024-02-29T23:30:00+02:00", "2024-02-29T21:30:00Z"},
        {"2024-02-29T23:30-0130", "2024-03-01T01:00:00Z"},
        {"2024-02-29", "2024-02-29T00:00:00Z"},
        {"0001-01-01T00:00:00", "0001-01-01T00:00:00"},
        {"0001-01-01T00:00:00+05:00", "0001-01-01T00:00:00"},
        {"9999-12-31T23:59:59.9999999-01:00", "9999-12-31T23:59:59.9999999Z"},
    };
    for (auto& [text, written] : cases) EXPECT_EQ(DateTime::FromText(text).ToText(), written) << text;
    for (std::string text : {"", "2026", "2026-02-30", "2026-1-01", "0000-01-01", "2026-03-01T24:00",
                             "2026-03-01T12:00:00+", "2026-03-01T12:00:00 UTC", "2026-03-01T12:00:00.Z", "+026-03-01"})
        EXPECT_THROW(DateTime::FromText(text), DataError) << text;
}

TEST(DateTime, CountsFromTheEpochAndNeverOverflows) {
    auto date = DateTime::FromEpochMilliseconds(1500);
    EXPECT_EQ(date.ToText(), "1970-01-01T00:00:01.5Z");
    EXPECT_EQ(date.ToEpochSeconds(), 1);
    EXPECT_EQ((date - 3s).ToEpochMilliseconds(), -1500);
    EXPECT_EQ(date.ticks, 621355968015000000);
    EXPECT_EQ(DateTime::FromEpochSeconds(UINT64_MAX), DateTime::latest);
    EXPECT_EQ(date - Duration::max(), DateTime());
    EXPECT_LT(DateTime::UtcNow() - DateTime::FromText("2026-01-01"), std::chrono::days(36500));
}

TEST(DateTime, KnowsTheWallClock) {
    const char* zone = std::getenv("TZ");
    setenv("TZ", "XYZ-05:30", 1);
    tzset();
    Duration ahead = DateTime::WallClockNow() - DateTime::UtcNow();
    zone ? setenv("TZ", zone, 1) : unsetenv("TZ");
    tzset();
    EXPECT_NEAR(std::chrono::duration<double>(ahead).count(), 5.5 * 3600, 1);
}
