/*
 * Builds a debug popup row by row and checks the layout of its buttons, the values its controls
 * report and how it holds back input from the game. The fixture goes to the home scene and opens
 * an empty popup with a log box, to which the tests add rows while it is shown. The last test
 * compares the registered section bodies with the two orders in which sections are listed.
 */
#include "game/debug/popup/DebugPopup.h"

#include "DebugBench.h"
#include "game/debug/popup/DebugSections.h"
#include "game/framework/input/InputService.h"

struct DebugPopups : DebugBench {
    DebugPopups() {
        OpenHome();
        popup = DebugPopup::Create("Test", DebugPopup::PopupPathWithLogBox);
        popup->Open();
    }
    Ref<DebugPopup> popup;
};

TEST_F(DebugPopups, ButtonsShareLinesAsFarAsTheirGroupAndCaptionsAllow) {
    for (auto caption : {"a", "b", "c", "d"}) popup->AddButton(caption, nullptr);
    popup->BeginRow();
    for (auto caption : {"e", "f", "g"}) popup->AddButton(caption, nullptr);
    popup->BeginRow();
    for (auto caption : {"h", "a caption that needs most of a line to itself"}) popup->AddButton(caption, nullptr);
    Step();
    // Keyed by height with the greatest first, so the lines read from top to bottom, each as the
    // first letters of its buttons. Four short buttons split into two and two, three share a line,
    // and the long caption pushes "h" onto a line of its own.
    std::map<float, std::string, std::greater<>> lines;
    for (auto& button : popup->Object().GetAll<DebugMenuButton>())
        lines[button->Object().Position().y] += button->Object().name[0];
    EXPECT_EQ(fmt::format("{}", fmt::join(std::views::values(lines), " ")), "ab cd efg h a");
}

TEST_F(DebugPopups, TheIntegerEditorAppliesOnSetAndTakesItsBoundsAsAdvice) {
    struct Case {
        const char *typed, *presses;
        int applied;
    };
    std::vector<int> applied;
    popup->AddIntValueEditor("Lives", 9, 1, 10, [&](int value) { applied.push_back(value); });
    // A step up may pass the maximum, 9 + 10 = 19, while a step down stops at the minimum, 19 -
    // 100 giving 1. A typed value below the minimum is kept on the way up, so -7 + 1 is -6. Empty
    // text counts as 0, and what exceeds an int is held at its limit: 99999999999 becomes
    // 2147483647 before the -1.
    for (auto [typed, presses, expected] : {Case{"9", "+10", 19},
                                            {"9", "+10 -100", 1},
                                            {"5", "Max -1", 9},
                                            {"", "+1", 1},
                                            {"-7", "+1", -6},
                                            {"2147483600", "+100", 2147483647},
                                            {"99999999999", "-1", 2147483646},
                                            {"-2147483648", "-100", 1}}) {
        Type("Lives", typed);
        for (const std::string& button : Split(presses, " ")) Click("Lives/" + button);
        Click("Lives/Set");
        // The exchange empties the list for the next case. A single entry proves that the step
        // buttons applied nothing before Set was pressed.
        EXPECT_EQ(std::exchange(applied, {}), std::vector{expected}) << typed << presses;
        // Red marks a value above the maximum of 10; one below the minimum, such as -6, stays
        // unmarked.
        EXPECT_EQ(Row("Lives/label")->Get<Label>()->color->red, expected > 10 ? 255 : 0);
    }
}

TEST_F(DebugPopups, RowsReportChangesButNotTheirFirstValue) {
    std::string heard;
    auto hear = [&](auto value) { heard += fmt::format("{} ", value); };
    int count = 3;
    popup->AddToggle("toggle", true, hear);
    popup->AddSlider("speed", 2, 2, 4, hear);
    popup->AddChoice("choice", {"x", "y", "z"}, "y")->onChanged = hear;
    popup->AddMultiStepItem("stars", count, {10, 1}, [&](int step) { return count += step; });
    popup->AddLiveLabel([&] { return fmt::format("live {}", count); });
    for (auto row : {"toggle", "speed/slider", "choice/next", "choice/next", "stars/+10", "stars/-1"}) Click(row);
    Step();
    EXPECT_TRUE(Texts().contains("12 stars\n-10\n-1\n+1\n+10\nlive 12\n")) << Texts();
    // The toggle goes from true to false, a tap on the slider's middle gives 3 between 2 and 4,
    // and the choice moves from y to z and wraps to x. The starting values true, 2 and y are
    // missing because adding a row reports nothing.
    EXPECT_EQ(heard, "false 3 z x ");
}

TEST_F(DebugPopups, KeepTouchesFromTheGameUntilTheLastOneHasClosedAlsoWhileTimeStandsStill) {
    Step();
    game.engine.loop.timeScale = 0;
    // Closing the upper popup brings back the one it replaced, so input stays withheld until that
    // is closed as well.
    DebugPopup::Create("Upper")->OpenInPlaceOfCurrent();
    Click("closeButton");
    EXPECT_EQ(CurrentPopup(), popup);
    EXPECT_FALSE(Project().InputService->IsListening());
    EXPECT_EQ(game.engine.loop.timeScale, 0) << "a tester has stopped the game";
    Click("closeButton");
    EXPECT_TRUE(Project().InputService->IsListening());
}

TEST_F(DebugPopups, EverySectionWithABodyHasAPlace) {
    std::set<std::string> places;
    // Both orders go into one set, as it is enough for a section to be listed in either. A body in
    // neither would have no place in a popup filled from them.
    for (auto* order : {&MainMenuDebugSections(), &MatchDebugSections()})
        for (auto& row : *order) places.insert(row.begin(), row.end());
    for (auto& [name, body] : DebugSectionBodies()) EXPECT_TRUE(places.contains(name)) << name;
}
