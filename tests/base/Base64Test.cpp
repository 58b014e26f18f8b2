#include "base/Base64.h"

#include <gtest/gtest.h>

TEST(Base64, GoesBothWaysAndRefusesOtherTexts) {
    std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {std::string("\xFB\xFF\0\0", 4), "+/8AAA=="}};
    for (auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    for (auto text : {"Zg", "Z===", "====", "Zg==Zg==", "Zm9\n", "-_8A"}) EXPECT_FALSE(FromBase64(text)) << text;
}
