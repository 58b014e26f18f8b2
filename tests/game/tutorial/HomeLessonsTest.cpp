// Lessons of the home screen that no feature asks for.
#include "TutorialBench.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/save/Player.h"

TEST_F(TutorialBench, TeamsAreIntroducedOnceTheirPageOpens) {
    auto reach = [](int level) {
        Project().Player->SetLevelToPlay(level);
        LevelServices::Current().levels.SetLevelIndex(level);
    };
    OpenHome();
    reach(20);
    tutorials.ResetAllTutorials();
    tutorials.EnableTutorials();
    Wait(1);
    EXPECT_FALSE(tutorials.IsPlaying());
    reach(21);
    ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
    EXPECT_EQ(tutorials.PlayingTutorial(), "ClanIntroduction");
    Press("ClanIntroOkay");
    EXPECT_GE(FollowHand(), 1);
    EXPECT_TRUE(WaitFor([] { return MainMenu().TabMenuScreen->IsCentredOnTabOfType(TabIconType::Social); }));
    EXPECT_TRUE(tutorials.HasCompletedTutorial("ClanIntroduction"));
}
