#include "game/framework/text/RegexPatterns.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/framework/utilities/Reactive.h"

#include <gtest/gtest.h>

TEST(Reactive, TellsOnlyRealChanges) {
    ReactiveProp<int> level(12);
    ReactiveChild<int, int> decade(level, [](const int& value) { return value / 10; });
    std::vector<int> heard;
    decade.Add(&heard, [&heard](const int& value) { heard.push_back(value); });
    for (int value : {11, 25, 25, 31}) level.Set(value);
    EXPECT_EQ(heard, (std::vector<int>{1, 2, 3}));
}

TEST(ListUtils, ShufflesFromTheEndWithOneDrawLess) {
    RandomNumberProvider random(987654321), twin(987654321);
    std::string letters = "abc", expected = letters;
    ListUtils::Shuffle(letters, random);
    std::swap(expected[std::size_t(twin.Next(3))], expected[2]);
    std::swap(expected[std::size_t(twin.Next(2))], expected[1]);
    EXPECT_EQ(letters, expected);
    EXPECT_EQ(random.Next(1000000), twin.Next(1000000));
}

TEST(RegexPatterns, KnowMailAddresses) {
    std::pair<std::string, bool> cases[] = {{"a.b-c@mail.example.org", true},
                                            {"cook@[10.0.0.1]", true},
                                            {"jörg@küche.de", true},
                                            {"cook@example", false},
                                            {"a b@example.org", false},
                                            {"cook@example.org\n", false},
                                            {std::string(100000, 'a') + "@b.org", false}};
    for (auto& [text, isAddress] : cases)
        EXPECT_EQ(RegexPatterns::MatchesEmailRegex(text), isAddress) << text.substr(0, 30);
}
