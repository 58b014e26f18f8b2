/*
 * Writes and reads one small record to pin down the JSON format. Describe names each field once,
 * and both directions go through it. Writing has to match stored files exactly, down to the order
 * of the fields, while reading is lenient about names and enums but not about types.
 */
#include "packages/serialisation/Serialisation.h"

#include <gtest/gtest.h>

// The gap before 5 tells a value written as its number from one written as its position.
ENUM(Region, Europe, Asia = 5);

namespace {
struct Session {
    std::string token = "none";
    Region region = Region::Europe;
    DateTime expires;
    std::optional<int> level;
    void Describe(Fields& fields) {
        fields("token", token);
        fields("region", region);
        fields("expires", expires);
        fields("level", level);
    }
};
}

TEST(Serialisation, WritesAsStoredFilesHaveIt) {
    Session session{.region = Region::Asia};
    EXPECT_EQ(Serialize(session), R"({"token":"none","region":5,"expires":"0001-01-01T00:00:00","level":null})");
    EXPECT_TRUE(Serialize(session, true).starts_with("{\n  \"token\": \"none\",\n"));
    // With nulls switched off the empty level disappears, and the enum is written by name instead
    // of by number.
    EXPECT_EQ(Serialize(session, false, {.nulls = false}),
              R"({"token":"none","region":"Asia","expires":"0001-01-01T00:00:00"})");
}

TEST(Serialisation, ReadsWhatOthersWrote) {
    // Names match whatever their case, the enum may come by name, and the unknown x is ignored.
    // One o'clock at an offset of +01:00 is midnight UTC, which the check below expects.
    auto session = Deserialize<Session>(R"({"Token":"t","REGION":"Asia","expires":"2026-01-01T01:00:00+01:00","x":0})");
    EXPECT_EQ(session.token, "t");
    EXPECT_EQ(session.region, Region::Asia);
    EXPECT_EQ(session.expires, DateTime::FromText("2026-01-01"));
    // Only the fields that the text holds are changed; the token from before stays.
    Populate(R"({"level":3})", session);
    EXPECT_EQ(session.level, 3);
    EXPECT_EQ(session.token, "t");
    EXPECT_EQ(Deserialize<Session>(Json{{"LEVEL", 4}}).level, 4);
    EXPECT_FALSE(Deserialize<std::optional<Session>>("null"));
    EXPECT_THROW(Deserialize<Session>(R"({"level":"high"})"), DataError);
}
