/*
 * Tests the goals in the level's interface: how a goal's number follows the calls and gives way to
 * a tick, and how the window orders the goals and shows the moves. The display lags behind the
 * calls, so the tests let time pass before they read it.
 */
#include "InterfaceParts.h"
#include "game/level/hud/ObjectiveWindowController.h"

using Goals = InterfaceParts;

TEST_F(Goals, CountDownWithEachThatArrivesAndAreTickedOff) {
    auto goal = LoadScreen<ObjectiveView>("Prefabs/UI/Match/ObjectiveView");
    auto shown = [&] {
        // Lets the number finish moving before it is read. The result is the visible counter, "v"
        // for the tick, or both if both are active.
        Wait(0.6f);
        auto count = goal->Object().Find("objectiveCounter");
        return (count->IsActive() ? count->Get<Label>()->text : "")
               + (goal->Object().Find("tick")->IsActive() ? "v" : "");
    };
    int collected = 0;
    engine.sounds.played.Add(goal.Get(),
                             [&](const std::string& sound) { collected += sound == "gameplay/objective_collect"; });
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
    goal->IncrementObjectiveCounter();  // it has spread again
    EXPECT_EQ(shown(), "1");
    // Two decrements and the drop from 3 to 0, which sounds once; the increments are silent.
    EXPECT_EQ(collected, 3) << "heard with each that arrives, and not with what spreads";

    goal = LoadScreen<ObjectiveView>("Prefabs/UI/Match/ObjectiveView");
    // A goal that starts at zero is ticked off from the beginning.
    goal->Initialise(0, "crate");
    EXPECT_EQ(shown(), "v");
}

TEST_F(Goals, StandInTheLevelsOrderBesideTheMoves) {
    auto window = screen->GetInChildren<ObjectiveWindowController>();
    Level level(content.match,
                {.data = ParseLevelData(*engine.resources.ReadText("Match/Data/Levels/Kitchen", ".json"))});
    const GameObjectiveModel& goals = level.resolver->CurrentResolutionStage().objectives;
    window->SetUpObjectives(goals, content);
    Wait(0.1f);
    EXPECT_LT(window->GetLocationOfObjectiveView(goals.Objectives[0].ID)->x,
              window->GetLocationOfObjectiveView(goals.Objectives[1].ID)->x);
    // No goal has this ID. Claiming it must leave a line in the log and change nothing else that
    // is checked here.
    window->ClaimObjective({4711});
    EXPECT_FALSE(window->GetLocationOfObjectiveView({4711}));
    EXPECT_EQ(logged, "Failed to retrieve objective view 4711\n");

    // A count of -1 means unlimited moves, while 0 is shown as a number.
    for (int moves : {-1, 0}) {
        window->SetMoveCounter(moves);
        EXPECT_EQ(IsShown("infinitySymbol"), moves == -1);
        EXPECT_EQ(IsShown("moveCounter"), moves == 0);
    }
}
