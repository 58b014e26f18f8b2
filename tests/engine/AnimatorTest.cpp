#include "engine/Animator.h"
#include "EngineTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"

#include <gtest/gtest.h>

namespace {
struct Animators : testing::Test {
    Animators() {
        RegisterEngineTypesOnce();
        figure = LoadObject("Figure");
        animator = figure->Get<Animator>();
        animator->entered.Add(this, [this](const std::string& name) { heard += "+" + name + " "; });
        animator->left.Add(this, [this](const std::string& name) { heard += "-" + name + " "; });
        animator->cycleEnded.Add(this, [this](const std::string& name) { heard += name + ". "; });
        animator->fired.Add(this, [this](const std::string& name) { heard += name + "! "; });
    }

    // The events of some frames of a quarter of a second each.
    std::string Run(int frames) {
        for (int i = 0; i < frames; ++i) engine.Step(0.25f);
        return std::exchange(heard, "");
    }

    Engine engine{{.data = "tests/engine/data"}};
    Ref<SceneObject> figure;
    Ref<Animator> animator;
    std::string heard;
};
}

TEST_F(Animators, ATriggerWaitsUntilAllConditionsOfItsTransitionHold) {
    EXPECT_EQ(animator->GetInteger("Failure Animations"), 3);
    animator->SetTrigger("Move Resolved");
    EXPECT_EQ(Run(5), "+Idle Idle. ");
    animator->SetInteger("Moves left", 5);
    EXPECT_EQ(Run(8), "-Idle +Nervous Nervous. ");
    EXPECT_EQ(animator->CurrentState(), "Nervous");
    EXPECT_FALSE(animator->IsPlaying("Nervous"));

    animator->Play("Idle");
    EXPECT_EQ(Run(2), "-Nervous +Idle ") << "the trigger was used up";
    animator->SetTrigger("Move Resolved");
    animator->ResetTrigger("Move Resolved");
    EXPECT_EQ(Run(1), "");
}

TEST_F(Animators, TransitionsWaitForTheEndOfTheirClip) {
    animator->SetTrigger("Play Antic");
    EXPECT_EQ(Run(5), "+Idle Idle. ");
    EXPECT_EQ(Run(5), "-Idle +Wave StartVO! Wave. ");
    EXPECT_EQ(Run(1), "-Wave +Idle ");
}

TEST_F(Animators, ATransitionFromAnyStateDoesNotRestartItsOwn) {
    animator->SetFloat("Anger", 0.75f);
    animator->SetBool("isCalm", true);
    EXPECT_EQ(Run(2), "+Idle ");
    animator->SetBool("isCalm", false);
    EXPECT_EQ(Run(10), "-Idle +Angry Angry. ");
}

TEST_F(Animators, AnUnknownTriggerLeavesAStateMachineInItsState) {
    animator->SetTrigger("Level failed");
    Run(3);
    EXPECT_EQ(animator->CurrentState(), "Idle");
}

TEST_F(Animators, ACrossFadeBlendsAndBringsTheRestOfTheFigureBack) {
    auto pose = [&] { return Vec2{figure->Find("arm")->rotation, figure->Find("head")->x}; };
    Run(1);
    animator->CrossFade("Wave", 0.5f);
    for (Vec2 expected : {Vec2{50, 0}, {30, 50}, {10, 100}}) {
        Run(1);
        EXPECT_EQ(pose(), expected) << pose().ToText();
    }
    figure->Find("arm")->rotation = 77;
    Run(1);
    EXPECT_EQ(pose().x, 77) << "after the fade it is no longer animated";

    animator->CrossFade("Nervous", 2);
    Run(9);
    EXPECT_EQ(pose().y, 0) << "a fade may outlast its clip";
    animator->CrossFade("Nervous", 0, true);
    EXPECT_EQ(Run(9), "-Nervous +Nervous Nervous. Nervous. ");
}

TEST_F(Animators, SettingTheTimeSkipsCallsAndGoingBackRepeatsThem) {
    animator->Play("Wave");
    animator->SetTime(0.75f);
    EXPECT_EQ(Run(1), "+Wave ");
    EXPECT_EQ(animator->Time(), 0.75f);
    animator->SetTime(0.25f);
    EXPECT_EQ(Run(3), "StartVO! Wave. ");
}

TEST_F(Animators, AParameterCanBeAClipsTime) {
    animator->Play("Level");
    for (float level : {0.25f, 1.0f, 0.5f}) {
        animator->SetFloat("time", level);
        Run(12);
        EXPECT_FLOAT_EQ(figure->Find("fill")->Get<Image>()->fill, level);
    }
}

TEST_F(Animators, TracksMoveColoursAndOptionalFields) {
    Ref<Label> label = figure->Find("label")->Get<Label>();
    animator->Play("Flash");
    Run(3);
    EXPECT_EQ(figure->Find("fill")->Get<Image>()->color.ToText(), "#64320080");
    EXPECT_EQ(label->color, Color::FromText("#FF0000"));
    EXPECT_EQ(label->size, 20.5f);
    animator->CrossFade("Level", 0);
    Run(1);
    EXPECT_FALSE(label->color || label->size) << "its style counts again";
}

TEST_F(Animators, ListenersMayStartClipsAndDestroyTheFigure) {
    animator->entered.Add(
        this, [this](const std::string& name) { name == "Idle" ? animator->Play("Wave") : figure->Destroy(); });
    EXPECT_EQ(Run(8), "+Idle -Idle +Wave ");
}

TEST_F(Animators, AClipIsDoneAtItsEndAtTheLatest) {
    Clip late;
    late.name = "Late", late.length = 0.5f, late.done = 2;
    animator->clips.push_back(late);
    animator->done.Add(this, [this](const std::string& name) { heard += name + " done "; });
    animator->Play("Late");
    EXPECT_TRUE(Run(4).contains("Late done"));
}

TEST(AnimatorConditions, NoneHoldsForAParameterThatIsNoNumber) {
    for (auto text : {"stars=3", "stars<3", "stars>3"})
        EXPECT_FALSE(AnimatorConditions::FromText(text).Hold([](auto&) { return std::nan(""); })) << text;
}

TEST_F(Animators, WhatAClipSwitchesOnShowsTheBeginningOfItsOwnClipInThatFrame) {
    Ref<SceneObject> hat = figure->Find("hat");
    animator->Play("Dress");
    Run(3);
    ASSERT_TRUE(hat->Get<Animator>()->IsActive());
    EXPECT_EQ(hat->scale, 0);
    Run(1);
    EXPECT_EQ(hat->scale, 0.25f);
}

TEST_F(Animators, WhatIsMadeWithinAFrameShowsTheBeginningOfItsClipInThatFrame) {
    Ref<SceneObject> other;
    engine.loop.Post([&] { other = LoadObject("Figure"); });
    Run(1);
    EXPECT_EQ(other->Find("arm")->rotation, 50);
}
