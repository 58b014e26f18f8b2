// Lessons of the home screen that no feature asks for.
#include "TutorialBench.h"
#include "game/home/HomeScreen.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/save/Player.h"

TEST_F(TutorialBench, TeamsAreIntroducedOnceTheirPageOpens) {
    // Sets the player's progress and the current level together, so that the two can't disagree.
    auto reach = [](int level) {
        Project().Player->SetLevelToPlay(level);
        LevelServices::Current().levels.SetLevelIndex(level);
    };
    OpenHome();
    // Level 20 is one short of the introduction. It is set before the tutorials are enabled, so
    // nothing may start until 21 is reached.
    reach(20);
    tutorials.ResetAllTutorials();
    tutorials.EnableTutorials();
    Wait(1);
    EXPECT_FALSE(tutorials.IsPlaying());
    reach(21);
    // The button is pressed only once the popup has stopped moving.
    ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
    EXPECT_EQ(tutorials.PlayingTutorial(), "ClanIntroduction");
    Press("ClanIntroOkay");
    EXPECT_GE(FollowHand(), 1);
    EXPECT_TRUE(WaitFor([] { return MainMenu().TabMenuScreen->IsCentredOnTabOfType(TabIconType::Social); }));
    EXPECT_TRUE(tutorials.HasCompletedTutorial("ClanIntroduction"));
}

TEST_F(TutorialBench, ALessonThatBeginsOnAnotherPageWaitsUntilThePlayerLeavesThat) {
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return HomeScreen::Current()->BootFlowCompleted(); }));
    Press("RecipeTabButton");
    ASSERT_TRUE(WaitFor([] { return MainMenu().TabMenuScreen->IsCentredOnTabOfType(TabIconType::RecipeBook); }));
    // Installed while the recipe book is open, this lesson waits for a change of tab. It must
    // still be playing after the wait below, and only the press on the home tab may complete it.
    tutorials.Install(TutorialLibrary::Parse(R"({"tutorials": [{"tutorialID": "A", "actions": [
        {"type": "EnableTabButtonsDuringTutorial", "data": {"Enabled": true}}, {"type": "WaitForTabIndexChange"}]}]})",
                                             "test", [](auto& complaint) { ADD_FAILURE() << complaint; }));
    Wait(1);
    EXPECT_TRUE(tutorials.IsPlaying());
    Press("HomeTabButton");
    EXPECT_TRUE(WaitFor([&] { return tutorials.HasCompletedTutorial("A"); }));
}
