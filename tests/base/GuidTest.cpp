#include "base/Guid.h"

#include <gtest/gtest.h>

TEST(Guid, IsReadInAllItsSpellings) {
    std::string usual = "3f2504e0-4f89-41d3-9a0c-0305e82c3301";
    for (std::string text : {usual, ToUpper(usual), Replaced(usual, "-", ""), "{" + usual + "}", "(" + usual + ")"})
        EXPECT_EQ(ToJson(Guid::FromText(text)), usual) << text;
    for (std::string text : {std::string(), usual + "0", "{" + usual + ")", Replaced(usual, "f", "g"),
                             Replaced(usual, "0-4", "-04"), Replaced(usual, "3f", "--")})
        EXPECT_FALSE(Guid::TryParse(text)) << text;
}

TEST(Guid, NewOnesDifferAndAreOfVersion4) {
    std::set<std::string> seen;
    for (int i = 0; i < 100; ++i) {
        std::string text = Guid::New().ToText();
        EXPECT_TRUE(seen.insert(text).second && text[14] == '4' && std::string("89ab").contains(text[19])) << text;
    }
}
