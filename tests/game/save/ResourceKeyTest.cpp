/*
 * Checks how a text becomes a resource key, and how properties are grouped by the part of their
 * name before the dot.
 */
#include "game/save/ResourceKey.h"

#include <gtest/gtest.h>

TEST(ResourceKey, IsReadUpToTheFirstSeparator) {
    EXPECT_EQ(TryParseResourceKey("Global.a.b"), ResourceKey::Global("a.b"));
    EXPECT_EQ(TryParseResourceKey("Global."), ResourceKey::Global(""));
    EXPECT_EQ(TryParseResourceKey("Global.a", ':'), std::nullopt);
    EXPECT_NE(TryParseResourceKey("Global:a", ':'), ResourceKey::Global("a"));
}

TEST(ResourceKey, GroupsValuesByTheirOwners) {
    Json values = ParseJson(R"({"b.x": 1, "a.y": 2, "b.z": 3})");
    EXPECT_EQ(GetGroupedSerializedProperties(values).dump(), R"({"b":{"b.x":1,"b.z":3},"a":{"a.y":2}})");
    // A name without a dot has no owner, and this one entry empties the whole result.
    values["plain"] = 4;
    EXPECT_TRUE(GetGroupedSerializedProperties(values).empty());
}
