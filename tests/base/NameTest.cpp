#include "base/Name.h"
#include "base/Few.h"

#include <gtest/gtest.h>

TEST(Name, IsOneForEqualTexts) {
    Name token = "Token", empty;
    EXPECT_EQ(token, Name(std::string("To") + "ken"));
    EXPECT_NE(token, Name("token"));
    EXPECT_TRUE(token == "Token" && Name("") == empty && empty.empty() && empty == "");
    struct Record {
        Name id;
        void Describe(Fields& fields) { fields("id", id); }
    } record;
    FromJson(Json::parse(R"({"id":"Gap"})"), record);
    EXPECT_EQ(ToJson(record).dump(), R"({"id":"Gap"})");
}

TEST(Few, HoldsAnyNumber) {
    using List = Few<int, 3>;
    List list = {1, 3};
    list.insert(1, 2);
    List three = list;
    for (int i = 4; i < 10; ++i) list.push_back(i);
    List nine = list;
    list.insert(0, 0);
    EXPECT_EQ(list, List({0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
    EXPECT_EQ(nine.size(), 9);
    while (list.size() > 2) list.erase(list.begin() + 1);
    List two = list;  // came back within its owner
    std::swap(two, nine);
    EXPECT_EQ(nine, List({0, 9}));
    EXPECT_EQ(three, List({1, 2, 3}));
    three = two;
    EXPECT_EQ(three, two);
}
