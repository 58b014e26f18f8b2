/*
 * Checks which events the animation controller raises when clips end, loop or are replaced. The
 * fixture gives a bare animator two clips of one second each and writes every event into one
 * string. Run advances the engine and hands that string over, so each check sees only the events
 * since the last one.
 */
#include "game/mascot/figure/ZorbelAnimationController.h"

#include "engine/Engine.h"

#include <gtest/gtest.h>

namespace {
struct ZorbelAnimations : testing::Test {
    ZorbelAnimations() {
        for (const char* name : {"wave", "nod"}) {
            skeleton.clips.emplace_back();
            skeleton.clips.back().name = name;
            skeleton.clips.back().length = 1;
        }
        zorbel.OnAnimationComplete.Add(this, [this] { heard += "complete "; });
        zorbel.OnAnimationLoopComplete.Add(this, [this] { heard += "loop "; });
    }

    std::string Run(float seconds) {
        // Quarter-second steps divide the one-second clips evenly; a rest shorter than a step is
        // dropped.
        for (int i = 0; i < int(seconds * 4); ++i) engine.Step(0.25f);
        return std::exchange(heard, "");
    }

    // Declared first, so that it is built before the objects below and destroyed after them.
    Engine engine;
    SceneObject& object = SceneObject::Create("zorbel");
    Animator& skeleton = object.Add<Animator>();
    ZorbelAnimationController& zorbel = object.Add<ZorbelAnimationController>();
    std::string heard;
};
}

TEST_F(ZorbelAnimations, TellHowTheyEnd) {
    zorbel.PlayAnimation("wave", true, false, 0);
    // Two and a half seconds hold two full rounds of the clip; the unfinished third is not
    // reported.
    EXPECT_EQ(Run(2.5f), "loop loop ");
    EXPECT_TRUE(zorbel.IsPlayingLoopedAnimation());

    zorbel.PlayAnimation("nod", false, false, 0);  // what is replaced reports nothing
    EXPECT_EQ(Run(3), "complete ");
    EXPECT_FALSE(zorbel.IsPlayingAnimation());
    EXPECT_EQ(zorbel.CurrentAnimationPlaying(), "");
    EXPECT_FALSE(zorbel.ActiveTrackInfo());
}

TEST_F(ZorbelAnimations, MayBeFollowedFromWithinTheNews) {
    auto next = [this] { zorbel.PlayAnimation("nod", true, false, 0); };
    // Starts the next clip while the end of the last one is still being reported; the controller
    // must not clear the new clip when it finishes that report.
    zorbel.OnAnimationComplete.Add(this, next);
    zorbel.PlayAnimation("wave", false, false, 0);
    EXPECT_EQ(Run(3.25f), "complete loop ");
    EXPECT_EQ(zorbel.CurrentAnimationPlaying(), "nod");
}
