#include <gtest/gtest.h>

ENUM(Taste, Sweet, Sour);

TEST(Text, CountsUtf16UnitsAndSurvivesBrokenUtf8) {
    std::string chef = "Zoë 👩‍🍳!";
    EXPECT_EQ(Utf16Length(chef), 10u);
    EXPECT_EQ(Utf16Prefix(chef, 5), "Zoë ");  // half of a pair is none
    EXPECT_EQ(Utf16Prefix(chef, 6), "Zoë 👩");
    EXPECT_EQ(Utf16Prefix(chef, 99), chef);
    EXPECT_EQ(ValidUtf8(chef), chef);
    struct Case {
        const char *bytes, *text;
    } cases[] = {{"a\xFF"
                  "b",
                  "a\uFFFDb"},
                 {"\xE2\x82", "\uFFFD\uFFFD"},                      // cut off
                 {"\xC0\xAF", "\uFFFD\uFFFD"},                      // longer than needed
                 {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},            // a surrogate
                 {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},  // above U+10FFFF
                 {"\xF0\x9F\x91z", "\uFFFD\uFFFD\uFFFDz"}};
    for (auto& [bytes, text] : cases) EXPECT_EQ(ValidUtf8(bytes), text) << ToHex(bytes);
}

TEST(Text, HasTheHelpersThatStdLacks) {
    EXPECT_EQ(Split("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(Split("", ","), std::vector<std::string>{""});
    EXPECT_EQ(Trimmed(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trimmed(" "), "");
    EXPECT_EQ(Replaced("a\\b\\\\c", "\\", "/"), "a/b//c");
    EXPECT_EQ(Replaced("aaa", "a", "aa"), "aaaaaa");
    EXPECT_TRUE(EqualsIgnoringCase("Content-TYPE", "content-type"));
    EXPECT_EQ(ToHex("\x01\xFE"), "01fe");
    EXPECT_EQ(fmt::format("{} {} {:>5}", Taste::Sour, DateTime(), Taste(7)), "Sour 0001-01-01T00:00:00     7");
}
