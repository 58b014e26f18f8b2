/*
 * Checks how the log pager cuts, filters, pages and limits its lines, without starting a game.
 * Messages go in through Add; the tests read back either the current page with its position, or
 * the whole log, which stays uncut.
 */
#include "game/debug/log/LogPager.h"

#include <gtest/gtest.h>

// Each line is its own number, so a text or position tells which lines are left. The policy is set
// before the first Add, as it decides what happens during the adding.
static LogPager PagerWithLines(int count, ExceedStoredLinesPolicy policy = ExceedStoredLinesPolicy::DiscardOldest) {
    LogPager pager;
    pager.WhenMaxStoredLinesExceeded = policy;
    for (int line = 1; line <= count; ++line) pager.Add(std::to_string(line));
    return pager;
}

// A line holds 64 characters: 64 stay whole, the 65th starts a new line and the cut is marked with
// dots. In the last case "ä" is character 64 but takes bytes 64 and 65 in UTF-8, so counting bytes
// would split it.
TEST(LogPager, CutsLongLinesBetweenCharactersAndKeepsTheMessageWhole) {
    const std::string full(64, 'a');
    const std::pair<std::string, std::string> cases[] = {
        {"", "> \n"},
        {"one\n\ntwo", "> one\n  \n  two\n"},
        {full, "> " + full + "\n"},
        {full + full + "end", "> " + full + "...\n  " + full + "...\n  end\n"},
        {full.substr(1) + "äö", "> " + full.substr(1) + "ä...\n  ö\n"},
    };
    for (auto& [message, shown] : cases) {
        LogPager pager;
        pager.Add(message);
        EXPECT_EQ(pager.CurrentPage().text, shown);
        EXPECT_EQ(pager.WholeLog(), message + "\n");
    }
}

// The three messages make 2 + 2 + 1 = 5 lines. "failed" is in the first and the last, which gives
// 3 lines but 2 matches. The 61 dashes put the cut inside "soup" after its third letter, so a
// search line by line would miss it. Case counts, as "Failed" shows.
TEST(LogPager, FiltersWholeMessages) {
    LogPager pager;
    for (auto& message : {std::string("login\nfailed"), std::string(61, '-') + "soup", std::string("save failed")})
        pager.Add(message);
    for (auto [filter, position] : {std::pair("failed", "1 - 3 of 3 (2 matches)"),
                                    {"save", "1 - 1 of 1 (1 match)"},
                                    {"soup", "1 - 2 of 2 (1 match)"},  // cut in two
                                    {"Failed", "0 - 0 of 0 (0 matches)"},
                                    {"", "1 - 5 of 5"}}) {
        pager.SetFilter(filter);
        EXPECT_EQ(pager.CurrentPage().position, position) << filter;
    }
}

TEST(LogPager, FollowsNewMessagesOnlyWhileTheReaderIsAtTheEnd) {
    LogPager pager = PagerWithLines(100);
    const std::pair<void (LogPager::*)(), const char*> pressThenOneMessage[] = {
        {&LogPager::PageUp, "20 - 60 of 101"}, {&LogPager::PageDown, "60 - 100 of 102"},
        {&LogPager::Last, "63 - 103 of 103"},  {&LogPager::PageDown, "64 - 104 of 104"},
        {&LogPager::First, "1 - 41 of 105"},   {&LogPager::PageUp, "1 - 41 of 106"},
        {&LogPager::Clear, "1 - 1 of 1"},
    };
    for (auto [press, position] : pressThenOneMessage) {
        (pager.*press)();
        pager.Add("new");
        EXPECT_EQ(pager.CurrentPage().position, position);
    }
}

TEST(LogPager, DropsTheOldestOrTheNewestLinesWhenItIsFull) {
    std::string discarding = PagerWithLines(50001).WholeLog();
    EXPECT_TRUE(discarding.starts_with("1001\n") && discarding.ends_with("\n50001\n"));
    std::string rejecting = PagerWithLines(50001, ExceedStoredLinesPolicy::Reject).WholeLog();
    EXPECT_TRUE(rejecting.starts_with("1\n") && rejecting.ends_with("\n50000\n"));
}
