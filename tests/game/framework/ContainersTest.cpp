/*
 * Checks the edge cases of small containers and helpers that need no running engine, such as
 * changes made during a call, duplicates, bad indices and missing partners. Where listeners are
 * involved, they append to a string or list, and the test compares the whole record, so a
 * notification too many or in the wrong place fails as well. The shuffle is checked against a
 * second generator with the same seed.
 */
#include "game/framework/text/RegexPatterns.h"
#include "game/framework/utilities/Callback.h"
#include "game/framework/utilities/KavonSerializedDictionary.h"
#include "game/framework/utilities/Library.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/framework/utilities/ObjectPool.h"
#include "game/framework/utilities/Reactive.h"

#include <gtest/gtest.h>

namespace {
struct Listener {
    std::string name;
    std::string* heard;
    // The default does nothing rather than being empty, because OnCall runs it without asking and
    // an empty std::function would throw.
    std::function<void()> act = [] {};
    void OnCall(int value) {
        *heard += name + std::to_string(value) + " ";
        act();
    }
};
}

TEST(Callback, ToleratesChangesDuringACall) {
    Callback<int> callback;
    std::string heard;
    Listener a{"a", &heard}, b{"b", &heard}, c{"c", &heard}, d{"d", &heard};
    // The same listener is added twice here. One Remove is enough to be rid of it, as the count of
    // 2 below stands for b and d.
    for (Listener* each : {&a, &b, &c, &a}) callback.Add(each, &Listener::OnCall);
    auto call = [&](int value) {
        callback.Call(value);
        return std::exchange(heard, "");
    };
    a.act = [&] {
        callback.Remove(&c, &Listener::OnCall);
        // This has to come before the nested call, which would otherwise reach a again and run
        // this function within itself without end.
        callback.Remove(&a, &Listener::OnCall);
        callback.Add(&d, &Listener::OnCall);
        callback.Call(5);
        a.act = [] {};
    };
    EXPECT_EQ(call(1), "a1 b5 d5 b1 ") << "removed ones are left out, new ones wait for the next call";
    EXPECT_EQ(callback.Count(), 2);

    b.act = [] { throw std::runtime_error("no"); };
    EXPECT_THROW(callback.Call(2), std::runtime_error);
    // The exception reaches the caller, but the mark of a running call must be taken back on the
    // way, or later changes would be treated as made during a call.
    EXPECT_FALSE(callback.IsCallInProgress());
    for (bool afterCall : {false, true}) {
        b.act = [&] {
            // Clearing at once spares c, which is added afterwards. Clearing after the call is put
            // off until the listeners have run and takes c along.
            callback.Clear(afterCall);
            callback.Add(&c, &Listener::OnCall);
        };
        callback.Clear();
        callback.Add(&b, &Listener::OnCall);
        // The call that threw left its note behind, since it did not go through the helper that
        // empties the string.
        heard = "";
        EXPECT_EQ(call(3), "b3 ");
        EXPECT_EQ(callback.HasCallback(&c, &Listener::OnCall), !afterCall);
    }
}

TEST(ObjectPool, UsesTheLastOneAgain) {
    int made = 0;
    std::string heard;
    using Pool = ObjectPool<int>;
    // The optional allows the pool to be destroyed before its owners, which the end of this test
    // needs.
    std::optional<Pool> pool(
        std::in_place, [&] { return ++made; }, [&](int& item) { heard += fmt::format("+{} ", item); },
        [&](int& item) { heard += fmt::format("-{} ", item); });
    Pool::Owner first = pool->Rent(), second = pool->Rent();
    first = {};
    second = {};
    first = pool->Rent();
    EXPECT_EQ(first.Item(), 2);
    // A new item goes through the return function before it is first handed out, hence -1 +1 and
    // -2 +2. Then both come back, 2 as the last, so 2 is rented next and no third one is made.
    EXPECT_EQ(heard, "-1 +1 -2 +2 -1 -2 +2 ");
    pool.reset();  // whoever still has an item keeps it
    EXPECT_EQ(first.Item(), 2);
}

TEST(Library, FindsEntriesByTheirKeys) {
    struct Tutorial {
        std::string id;
        const std::string& Key() const { return id; }
    };
    Library<Tutorial> library;
    auto first = std::make_shared<Tutorial>("Bomb"), second = std::make_shared<Tutorial>("Bomb");
    // Adding the same entry again changes nothing, while another entry with the same key is kept:
    // size 2. The lookup finds the one added first, and removing the key removes both.
    for (auto& entry : {first, second, first}) library.Add(entry);
    EXPECT_EQ(library.size(), 2u);
    EXPECT_EQ(library.TryGet("Bomb"), first);
    EXPECT_TRUE(library.RemoveKey("Bomb"));
    EXPECT_FALSE(library.ContainsKey("Bomb"));
}

TEST(Reactive, TellsOnlyRealChanges) {
    ReactiveProp<int> level(12);
    ReactiveChild<int, int> decade(level, [](const int& value) { return value / 10; });
    std::vector<int> heard;
    // Add tells the current value at once, which is the 1 from level 12. Then 11 leaves the decade
    // at 1 and the second 25 changes nothing, so just 2 and 3 follow.
    decade.Add(&heard, [&heard](const int& value) { heard.push_back(value); });
    for (int value : {11, 25, 25, 31}) level.Set(value);
    EXPECT_EQ(heard, (std::vector<int>{1, 2, 3}));
}

TEST(Reactive, TellsEachChangeOfAList) {
    ReactivePropList<std::string> order;
    ReactiveChild<int, ReactivePropList<std::string>> count(order, [](auto& dishes) { return dishes.Count(); });
    std::string heard;
    order.Add(&heard, [&heard](const ReactivePropList<std::string>& dishes) {
        heard += fmt::format("{} ", fmt::join(dishes.List(), "+"));
    });
    order.Add("soup");
    order.Insert(0, "pie");
    order.SetAt(1, "cake");
    EXPECT_TRUE(order.Remove("cake"));
    EXPECT_FALSE(order.Remove("cake"));
    order.Set({"pie", "pie"});
    order.RemoveAt(0);
    // The leading space is the still empty list, told when the listener was added. Between
    // pie+cake and pie+pie the single pie is heard twice, so the number of notifications counts
    // here and not just the contents.
    EXPECT_EQ(heard, " soup pie+soup pie+cake pie pie pie+pie pie ");
    EXPECT_EQ(count.Value(), 1);
    // One entry is left, so index 1 is past the last one for RemoveAt, and 2 is past the end for
    // Insert.
    EXPECT_THROW(order.RemoveAt(1), std::out_of_range);
    EXPECT_THROW(order.Insert(2, "tea"), std::out_of_range);
}

TEST(KavonSerializedDictionary, IsStoredAsTwoLists) {
    using Prices = KavonSerializedDictionary<std::string, int>;
    auto read = [](const char* text) {
        Prices prices;
        FromJson(ParseJson(text), prices);
        return prices;
    };
    const Prices prices = read(R"({"keyData": ["a", "b", "a"], "valueData": [1, 2, 3, 4]})");
    EXPECT_EQ(prices, (Prices{{"a", 3}, {"b", 2}})) << "the later value counts, and what has no partner does not";
    // A repeated key keeps its first place in the order, though its value is the later one.
    EXPECT_EQ(PrintJson(ToJson(prices)), R"({"keyData":["a","b"],"valueData":[3,2]})");
    EXPECT_THROW(read(R"({"keyData": ["a"], "valueData": ["one"]})"), DataError);
}

TEST(ListUtils, ShufflesFromTheEndWithOneDrawLess) {
    RandomNumberProvider random(987654321), twin(987654321);
    std::string letters = "abc", expected = letters;
    ListUtils::Shuffle(letters, random);
    // Three letters need two draws, one of three for the last place and one of two for the middle.
    // The first place is left without a choice.
    std::swap(expected[std::size_t(twin.Next(3))], expected[2]);
    std::swap(expected[std::size_t(twin.Next(2))], expected[1]);
    EXPECT_EQ(letters, expected);
    // Equal next numbers prove that the shuffle drew exactly twice. Another draw would shift
    // whatever follows from the same seed.
    EXPECT_EQ(random.Next(1000000), twin.Next(1000000));
}

TEST(RegexPatterns, KnowMailAddresses) {
    // The line break at the end needs a case of its own because an end anchor in many regex
    // dialects also matches just before it. The very long text must be answered with false and not
    // break the matching.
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
