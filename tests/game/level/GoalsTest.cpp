#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/RegisterFramework.h"
#include "game/level/ObjectivesDisplay.h"
#include "game/level/RegisterLevel.h"

#include <gtest/gtest.h>

TEST(Goals, CountDownWithEachThatArrivesAndAreTickedOff) {
    RegisterEngineTypes(Types::All());
    RegisterFramework(Types::All());
    RegisterLevel(Types::All());
    Engine engine;
    auto goal = LoadScreen<ObjectiveView>("Prefabs/UI/Match/ObjectiveView");
    auto shown = [&] {
        for (int i = 0; i < 30; ++i) engine.Step();
        auto count = goal->Object().Find("objectiveCounter");
        return (count->IsActive() ? count->Get<Label>()->text : "")
               + (goal->Object().Find("tick")->IsActive() ? "v" : "");
    };
    goal->Initialise(4, "crate");
    EXPECT_EQ(shown(), "4");
    goal->DecrementObjectiveCounter();
    engine.Step();
    goal->DecrementObjectiveCounter();  // while the first one still moves the number
    EXPECT_EQ(goal->Object().Find("objectiveCounter")->Get<Label>()->text, "4");
    EXPECT_EQ(shown(), "2");
    goal->IncrementObjectiveCounter();
    EXPECT_EQ(shown(), "3");
    goal->SetObjectiveCounter(0);
    EXPECT_EQ(shown(), "v");

    goal = LoadScreen<ObjectiveView>("Prefabs/UI/Match/ObjectiveView");
    goal->Initialise(0, "crate");
    EXPECT_EQ(shown(), "v");
}
