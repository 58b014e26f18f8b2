/*
 * Checks how the time attack bar turns tokens into layers, dishes and medals, in score mode with
 * three goals and in collect mode with one. The fixture binds the bar to its part of the screen
 * and counts two of its events. Tokens count at once for medals and targets, while texts, icons
 * and dishes catch up over time, so the tests wait before they check what is shown.
 */
#include "game/level/timeattack/TimeAttackProgressBar.h"
#include "InterfaceParts.h"
#include "game/match/MinigameLevelAccountData.h"

namespace {
struct TimeAttackBar : InterfaceParts {
    TimeAttackBar() {
        bar->SetupRefs(content.objectiveViewSettings, *screen->Find("timeAttackObjectiveRoot"));
        bar->OnFinalRankAchieved.Add(bar.Get(), [this] { ++timesFull; });
        bar->OnDishSlideEnd.Add(bar.Get(), [this] { ++plates; });
    }
    // Counts the layers that are switched on, which is how far the dish in view has been filled.
    int LayersShown() { return int(std::ranges::count_if(screen->Find("layers")->Children(), &SceneObject::IsActive)); }

    Ref<TimeAttackProgressBar> bar = screen->GetInChildren<TimeAttackProgressBar>();
    int timesFull = 0, plates = 0;
};
}

TEST_F(TimeAttackBar, GivesMedalsAndAccountsForThem) {
    struct Case {
        std::array<int, 3> dishes;
        int forLayer, tokens, medal;
        std::array<int, 3> accounted;
    };
    // Five layers make a dish, so with 2 tokens a layer a dish takes 10, and goals of 2, 1 and 3
    // dishes take 20, 10 and 30. Each medal starts from where the last one ended: 29 tokens give
    // 20 to bronze and 9 to silver, and what exceeds all three goals is not recorded.
    for (auto [dishes, forLayer, tokens, medal, accounted] : {
             Case{{2, 1, 3}, 2, 19, 0, {19, 0, 0}}, Case{{2, 1, 3}, 2, 29, 1, {20, 9, 0}},
             Case{{2, 1, 3}, 2, 30, 2, {20, 10, 0}}, Case{{2, 1, 3}, 2, 999, 3, {20, 10, 30}},
             Case{{2, 1, 3}, 0, 10, 1, {10, 0, 0}},   // a layer takes at least one
             Case{{2, 0, 3}, 1, 25, 2, {10, 0, 15}},  // no gold without a goal for silver
         }) {
        SCOPED_TRACE(tokens);
        bar->SetupScoreMode(dishes[0], dishes[1], dishes[2], "Burger", forLayer);
        bar->OnScoreIncrease(tokens);
        EXPECT_EQ(bar->Medal(), medal);
        MinigameLevelAccountData account;
        bar->RecordMinigameLevelAccountDataProgress(account);
        auto& progress = account.ObjectiveProgress;
        EXPECT_EQ((std::array{progress["Bronze"], progress["Silver"], progress["Gold"]}), accounted);
    }
}

TEST_F(TimeAttackBar, ShowsTheWayToTheNextMedalAndTellsOnceWhenItIsFull) {
    bar->SetupScoreMode(2, 4, 3, "Burger", 1);
    // 20 tokens are 4 dishes at 5 each. Two of them complete bronze, which is shown first, and the
    // other two become 2 of 4 for silver.
    bar->OnScoreIncrease(20);
    EXPECT_EQ(TextOf("rankProgressText"), "2/2");
    EXPECT_TRUE(IsShown("bronzeIcon"));
    Wait(3);
    EXPECT_EQ(TextOf("rankProgressText"), "2/4");
    EXPECT_FLOAT_EQ(screen->Find("progressFill")->Get<Image>()->fill, 0.5f);
    EXPECT_TRUE(IsShown("silverIcon") && !IsShown("bronzeIcon"));

    bar->OnScoreIncrease(100);
    // The tokens already exceed the 45 needed for gold, but the bar is not met until its display
    // has caught up.
    EXPECT_FALSE(bar->IsMet());
    Wait(4);
    bar->OnScoreIncrease(1);
    Wait(0.1f);
    EXPECT_TRUE(bar->IsMet() && IsShown("goldIcon"));
    // Tokens that arrive after the bar is full must not report the final rank again.
    EXPECT_EQ(timesFull, 1);
}

TEST_F(TimeAttackBar, ServesEachFullDishAndKeepsTheLastOne) {
    bar->SetupCollectMode("Trifle", 3, 2);
    bar->OnGamePlayable();
    for (int tokens : {3, 3, 9}) bar->OnScoreIncrease(tokens);  // seven layers and a half
    Wait(3);
    // The first plate slides in at the start and the second after five layers have filled the
    // first, which leaves two of the seven whole layers on it.
    EXPECT_EQ(plates, 2);
    EXPECT_EQ(LayersShown(), 2);
    EXPECT_EQ(TextOf("collectProgressText"), "1/3");
    EXPECT_FALSE(bar->IsBronzeTargetMet());

    bar->OnScoreIncrease(100);
    EXPECT_TRUE(bar->IsBronzeTargetMet());  // wins, though the time is up before the bar shows it
    Wait(5);
    EXPECT_EQ(plates, 3);
    // The third dish is the goal, so it stays in view with its five layers and no fourth plate
    // follows.
    EXPECT_EQ(LayersShown(), 5);
    EXPECT_EQ(logged, "");
}

TEST_F(TimeAttackBar, DoesWithoutADishThatNobodyKnows) {
    bar->SetupCollectMode("Haggis", 1, 1);
    EXPECT_EQ(logged, "Failed to find Objective View for Time Attack Level- Haggis\n");
    bar->OnGamePlayable();
    // No wait comes before this check: without a dish to slide in, the end of the slide has to be
    // reported at once.
    EXPECT_EQ(plates, 1);  // which starts the clock
    bar->OnScoreIncrease(5);
    bar->PlayFireworks();
    Wait(6);
    EXPECT_EQ(timesFull, 1);
}
