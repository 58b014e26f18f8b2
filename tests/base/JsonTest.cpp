#include <gtest/gtest.h>

TEST(Json, KeepsTheOrderOfFewAndManyMembers) {
    for (int count : {5, 1000}) {
        Json json;
        std::string expected;
        for (int i = 0; i < count; ++i) json[std::to_string(i * 7919 % 1009)] = i;
        for (int i = 0; i < count; i += 2) json.erase(std::to_string(i * 7919 % 1009));
        json["new"] = json.size();
        json["new"] = "again";
        Json copy = json;
        for (auto& [key, value] : copy.items()) expected += key + " ";
        EXPECT_EQ(copy, json);
        EXPECT_EQ(copy.size(), count / 2 + 1u);
        for (int i = 0; i < count; ++i) {
            auto key = std::to_string(i * 7919 % 1009);
            EXPECT_EQ(copy.contains(key), i % 2 == 1);
            EXPECT_EQ(copy.value(key, -1), i % 2 ? i : -1);
            if (i % 2) {
                EXPECT_TRUE(expected.starts_with(key + " ")) << key;
                expected.erase(0, key.size() + 1);
            }
        }
        EXPECT_EQ(expected, "new ");
    }
}

TEST(Json, EqualityIgnoresTheOrderOfMembersOnly) {
    Json json = ParseJson(R"({"a":1,"b":[{"x":1,"y":2},3]})");
    EXPECT_TRUE(json == ParseJson(R"({"b":[{"y":2,"x":1},3],"a":1})"));
    for (auto other : {R"({"a":1,"b":[3,{"x":1,"y":2}]})", R"({"a":1})", R"({"a":1,"c":[{"x":1,"y":2},3]})",
                       R"({"a":1,"b":[{"x":2,"y":1},3]})"})
        EXPECT_TRUE(json != ParseJson(other) && ParseJson(other) != json) << other;
}

TEST(Json, RefusesBrokenTexts) {
    EXPECT_THROW(ParseJson(std::string("123\0", 4)), DataError);
    for (std::string text : {"", "{", "[1,]", "{\"a\":1}x", "\"\xFF\"", "1e999", "nul"})
        EXPECT_THROW(ParseJson(text), DataError) << text;
    try {
        ParseJson("[1,\n\"secret");
    } catch (const DataError& error) {
        EXPECT_TRUE(std::string(error.what()).contains("line 2, column 8"));
        EXPECT_FALSE(std::string(error.what()).contains("secret")) << error.what();
    }
    EXPECT_THROW(ParseJson(std::string(1'000'000, '[')), DataError);
    EXPECT_EQ(ParseJson("[" + std::string(100, '[') + std::string(100, ']') + ",{}]").size(), 2u);
    EXPECT_EQ(PrintJson(Json{{"a", "\xFF"}}), "{\"a\":\"\uFFFD\"}");
}
