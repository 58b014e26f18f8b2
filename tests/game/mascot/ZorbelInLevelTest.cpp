// Zorbel watches a level, and reacts to it.
#include "game/RunningGame.h"
#include "game/mascot/figure/ZorbelAnimationController.h"
#include "game/mascot/level/ZorbelInGameReferenceHelper.h"
#include "game/mascot/states/ZorbelStateBehaviour.h"

namespace {
struct ZorbelInLevel : RunningGame {
    Animator& States() { return *Find("levelZorbel")->Get<Animator>(); }
    // The state follows its cause only after some frames, so tests wait for it, for ten seconds
    // unless they ask for less.
    bool Becomes(const std::string& state, float seconds = 10) {
        return WaitFor([&] { return States().CurrentState() == state; }, seconds);
    }
    std::string Face() { return Find("levelZorbel face")->Get<Image>()->picture; }

    const std::string idle = "Gameplay_ExBobbing_idle";
};
}

TEST_F(ZorbelInLevel, SweatsWhenFewMovesAreLeftAndIsGladOfMore) {
    OpenLevel("2");
    EXPECT_EQ(States().CurrentState(), idle);
    // Forces the count down instead of playing the level that far; the tap after it must be
    // accepted as a real move.
    Match().level.lossCondition.SetMoveCount(4);
    ASSERT_TRUE(Tap());
    ASSERT_TRUE(Becomes("Nervous"));
    // The state is entered before the face has changed, so the picture gets half a second to
    // follow.
    Wait(0.5f);
    EXPECT_EQ(Face(), "cat-alarmed");
    Scene().OnMovesAdded.Raise(8);
    ASSERT_TRUE(Becomes("Relieved", 1));
    ASSERT_TRUE(Becomes(idle));
}

TEST_F(ZorbelInLevel, StaysInSightWhileAPopupCoversTheLevel) {
    OpenLevel("2");
    Press("OptionsButton");
    EXPECT_TRUE(Becomes("Options", 1));
    // The drawing order is what keeps him in sight: his window rises above the overlay while the
    // popup is open and sinks below it again after it closes.
    EXPECT_GT(Find("zorbelWindow")->order, Find("Overlay")->order);
    CurrentPopup()->Close(false);
    EXPECT_TRUE(Becomes(idle));
    EXPECT_TRUE(WaitFor([&] { return Find("zorbelWindow")->order < Find("Overlay")->order; }, 2));
    MenuServices::Current().OpenShop("Test", "Test");
    // The order is compared only once the popup has come to rest, as it may still change on the
    // way in.
    ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
    EXPECT_GT(Find("zorbelWindow")->order, Find("Overlay")->order);
    EXPECT_LT(Find("zorbelWindow")->order, Find("popups")->order) << "he would hide what it says";
}

TEST_F(ZorbelInLevel, IsSadOrCrossAfterALossUntilTheLevelBeginsAnew) {
    OpenLevel("2");
    Scene().OnQuitOptionConfirmed.Raise();
    ASSERT_TRUE(Becomes("Failed", 1));
    Wait(0.5f);
    // Either face is a valid answer to a loss, so the test must not insist on one.
    EXPECT_TRUE(Face() == "cat-lost" || Face() == "cat-cross") << Face();
    Scene().ReInitScene();
    EXPECT_TRUE(Becomes(idle));
}

TEST_F(ZorbelInLevel, CheersAfterAWinAndLeavesTheWindowForTheResult) {
    OpenLevel("2");
    // Taken before the win, to tell later both that he has moved and that he is back.
    float rest = Find("levelZorbelMover")->y;
    Scene().ForceLevelWin(3, true);
    ASSERT_TRUE(Becomes("Won"));
    ASSERT_TRUE(WaitFor([&] { return Find("levelZorbelMover")->y > rest + 100; }, 30));
    Scene().ReInitScene();
    ASSERT_TRUE(Becomes(idle));
    // Compared exactly: starting anew has to restore the place itself, not come close to it.
    EXPECT_EQ(Find("levelZorbelMover")->y, rest);
}

TEST_F(ZorbelInLevel, IsInAPlaceThatCanJoinIn) {
    OpenLevel("2");
    // The place behind him has an animator of its own, with parameters separate from his.
    Ref<Animator> place = Find("zorbelWindow")->Get<ZorbelInGameReferenceHelper>()->BackgroundAnimator;
    auto becomes = [&](const char* state) { return WaitFor([&] { return place->CurrentState() == state; }, 3); };
    place->SetInteger("Nervous Trigger Move", 2);
    EXPECT_TRUE(becomes("Trembles"));
    place->SetTrigger("Level failed");
    EXPECT_TRUE(becomes("Quakes"));
    // The number is still 2 while the place quakes, so it has to be set to 0 before calm can
    // return.
    place->SetInteger("Nervous Trigger Move", 0);
    EXPECT_TRUE(becomes("Calm"));
}

TEST_F(ZorbelInLevel, HasTheAnimationOfEveryState) {
    OpenLevel("2");
    auto zorbel = Find("levelZorbel")->GetInChildren<ZorbelAnimationController>();
    for (auto& behaviour : Find("levelZorbel")->GetAll<ZorbelStateBehaviour>()) {
        EXPECT_TRUE(States().Find(behaviour->state)) << behaviour->state;
        // Enters the state by a direct call, without playing the level into it, so that states
        // which are hard to reach are covered too. A behaviour whose clip is missing fails on the
        // length below.
        behaviour->OnStateEnter(States());
        EXPECT_GT(zorbel->ActiveTrackInfo()->Duration(), 0) << behaviour->state;
    }
}
