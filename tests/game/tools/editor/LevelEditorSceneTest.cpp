/*
 * Uses the complete level editor as a person would, by clicks, drags and typing on its screen.
 * Each test opens a level or starts with the new one, acts through buttons and cells, and then
 * reads the record, the texts on screen or the saved file. Test runs play the drawn level inside
 * the editor, and their controller can be reached only while such a run exists.
 */
#include "engine/Dropdown.h"
#include "engine/TextEntry.h"
#include "game/RunningGame.h"
#include "game/tools/editor/LevelEditorSceneController.h"
#include "game/tools/editor/MatchThreeTestRunner.h"
#include "game/tools/editor/panels/EditorBoardView.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

// The editor after its own start-up, used with mouse and keyboard.  It saves to a temporary folder.
struct EditorScene : testing::Test, GameSurroundings, Bot {
    EditorScene() : Bot({}, /*startsServices=*/false) {
        game.engine.SetScreen({3200, 1800});
        game.StartEditor();
        scene = game.engine.Root().GetInChildren<LevelEditorSceneController>();
        // Set before any test can save, since Open() reads from the shipped levels and a save must
        // not land there.
        scene->Files().levelsFolder = folder.path;
        scene->Files().takePicture = nullptr;
        Step();
    }
    // Runs after every test, so a line logged anywhere along the way fails it.
    void TearDown() override { EXPECT_EQ(logged.Take(), "") << "was logged"; }

    TemporaryFolder folder;
    Ref<LevelEditorSceneController> scene;
    Input& input = game.engine.input;

    const RawLevelData& Record() { return scene->Editor().Level().record; }
    void Open(const std::string& level) {
        scene->LoadLevelFile("data/Match/Data/Levels/" + level + ".json");
        Step();
    }
    void Drag(Vec2 from, Vec2 to) {  // on the canvas
        // Touches are given in screen units, so the canvas mapping is turned round: if one screen
        // unit covers 0.5 on the canvas, scale is 2, and a point 100 from the origin becomes 200.
        // The x scale is used for both directions.
        Vec2 origin = game.engine.ToCanvas({});
        float scale = 1 / (game.engine.ToCanvas({1, 0}) - origin).x;
        for (auto [phase, at] :
             {std::pair{TouchPhase::Began, from}, {TouchPhase::Moved, to}, {TouchPhase::Ended, to}}) {
            // Each phase gets a step of its own, as a press, a move and a release within one frame
            // could not be told apart.
            input.touches = {{Touch::mouse, phase, (at - origin) * scale}};
            Step();
        }
        input.touches.clear();
        Step();
    }
    void Click(Ref<SceneObject> object) { Drag(object->Bounds().Center(), object->Bounds().Center()); }
    void Click(const std::string& name) { Click(game.engine.Root().Find(name)); }
    Vec2 Cell(GridIndex cell) {
        return scene->Object().GetInChildren<EditorBoardView>()->View().RectOfCell(cell).Center();
    }
    void Type(const std::string& text, std::vector<Key> keys = {}) {
        // Text and keys arrive in the same step, so {Key::Enter} confirms what has just been
        // typed. They are cleared before the next step, or they would be entered twice.
        input.typed = text;
        input.keys = std::move(keys);
        Step();
        input.typed.clear();
        input.keys.clear();
        Step();
    }

    MatchGameController& Run() { return scene->GetTestRunner()->GetMatchGameController(); }
    // Updates the controller until the current move is resolved and only then tests the condition,
    // so long cascades do not have to be waited for frame by frame.
    template<class Condition> bool RunUntil(Condition condition) {
        return WaitFor([&] {
            while (Run().IsResolving()) Run().Update();
            return condition();
        });
    }
    void Play() {
        Click("playButton");
        // A failure here leaves only this helper, and the test that called it goes on.
        ASSERT_TRUE(RunUntil([&] { return Run().IsBoardReady(); }));
    }
};

TEST_F(EditorScene, PaintsUndoesAndSavesUnderANewName) {
    Click("Red cube");
    Drag(Cell({0, 0}), Cell({3, 0}));
    Drag(Cell({0, 1}), Cell({3, 1}));
    // A whole drag is one step to undo: the second row disappears at once, and the four cubes of
    // the first remain.
    Click("undoButton");
    Click("saveButton");
    Type("Soup", {Key::Enter});
    EXPECT_EQ(ReadLevelFile(folder.path + "/Soup.json").gameplay.data.grids.at(0).tokens.size(), 4u);
    EXPECT_EQ(TextOf("title"), "Soup");
    // No spawner was painted, so the level draws a warning, but it is saved all the same.
    EXPECT_TRUE(TextOf("message").contains("Board 1: nothing can ever refill")) << TextOf("message");
}

TEST_F(EditorScene, ANumberThatIsTypedCountsWhenTheNextFieldIsClicked) {
    Open("Kitchen");
    Click(Find("Moves entry"));
    // No Enter follows, so the number can only be taken over when the click on the next field ends
    // the entry.
    Type("17");
    Click(game.engine.Root().Find("Three stars")->Find("entry"));
    Type("7000", {Key::Enter});
    EXPECT_EQ(Record().mode.moves, 17);
    EXPECT_EQ(Record().starValues[2], 7000);
    // Each field made its own step: the first undo takes back the star score, and the second
    // returns the moves to 32.
    Click("undoButton");
    Click("undoButton");
    EXPECT_EQ(Find("Moves entry")->Get<TextEntry>()->text, "32");
}

TEST_F(EditorScene, EveryButtonOfEveryPageWorksAndCanBeUndone) {
    Open("Kitchen");
    const LevelData opened = scene->Editor().Level();
    for (const char* page : {"LevelPage", "PiecePage", "BoardPage", "RefillPage", "ExtrasPage"})
        for (std::size_t i = 0;; ++i) {
            // Every button starts from the level as it was opened, with its last piece selected,
            // so that pages about a piece have something to show.
            scene->Editor().SetLevel(opened);
            scene->Editor().SetSelection({opened.CurrentGrid().Entities().back().id});
            Find(page)->Get<Button>()->Press();
            Step();
            auto buttons = Find("form")->GetAll<Button>();
            // The page is opened anew for each index and its buttons are collected again, so the
            // loop ends when the index passes the last one.
            if (i == buttons.size()) break;
            SCOPED_TRACE(fmt::format("{}: {} {}", page, i, buttons[i]->Object().name));
            // A dropdown is set to its last option directly, because pressing it would not yet
            // choose anything.
            if (auto dropdown = buttons[i]->Object().Get<Dropdown>())
                dropdown->Choose(int(dropdown->Options().size()) - 1);
            else
                buttons[i]->Press();
            Step();
            while (scene->Editor().CanUndo()) scene->Editor().HandleUndoHistoryPressed();
            // The levels are compared as text, after every step has been undone.
            EXPECT_TRUE(SerializeLevel(scene->Editor().Level().ToRaw()) == SerializeLevel(opened.ToRaw()));
        }
}

TEST_F(EditorScene, AsksBeforeUnsavedChangesAreLost) {
    Open("Kitchen");
    Click(Find("Moves +"));
    Click("newButton");
    Click("Cancel");
    EXPECT_EQ(Record().mode.moves, 33);

    input.quits = true;
    Step();
    // The editor withdraws the request to quit while its question is open, and makes it again once
    // the changes are given up.
    EXPECT_FALSE(input.quits);
    Click("Discard them");
    EXPECT_TRUE(input.quits);
}

TEST_F(EditorScene, AsksBeforeItReplacesAnotherLevel) {
    // Saves the new level, whose 20 moves differ from Kitchen's 32, so the file itself tells which
    // of the two it holds.
    ASSERT_TRUE(scene->SaveLevel(folder.path + "/Soup.json"));
    Open("Kitchen");
    Click("saveAsButton");
    Type("Soup", {Key::Enter});
    // The question is still open here, so the older level must be untouched.
    EXPECT_EQ(ReadLevelFile(folder.path + "/Soup.json").mode.moves, 20);
    Click("Replace it");
    EXPECT_EQ(ReadLevelFile(folder.path + "/Soup.json").mode.moves, 32);
}

TEST_F(EditorScene, ATestRunGoesOnAfterALossAndLeavesTheDrawingAlone) {
    Open("Kitchen");
    // Chosen so that a tap reaching the drawing during the run would paint a crate and show up as
    // an unsaved change.
    Click("Crate");
    Play();
    Run().ForceLevelLose();
    ASSERT_TRUE(RunUntil([&] { return Run().level.account.ContinueUsed && Run().IsBoardReady(); }));
    Vec2 twoBlueCubes = Find("boardArea")->GetInChildren<GridView>()->RectOfCell({1, 8}).Center();
    Drag(twoBlueCubes, twoBlueCubes);
    // The forced loss has been followed by a continue, and a further move takes the counter below
    // zero.
    EXPECT_TRUE(RunUntil([&] { return TextOf("moveCounter") == "-1"; }));
    Run().ForceLevelWin(0);
    ASSERT_TRUE(RunUntil([&] { return Run().level.HeroModeRequested; }));
    // Hero mode counts the overdrawn moves as none, not as -1.
    EXPECT_EQ(Run().NumMovesRemainingOnStartHeroMode(), 0);

    Click("stopButton");
    EXPECT_FALSE(scene->GetTestRunner());
    EXPECT_FALSE(scene->Editor().HasUnsavedChanges());
    // The same kind of click paints again once the run has stopped.
    Drag(Cell({4, 4}), Cell({4, 4}));
    EXPECT_TRUE(scene->Editor().HasUnsavedChanges());
}

TEST_F(EditorScene, ATestRunTeachesTheLevelsLessonEachTimeAndLeavesThePanelsFree) {
    Open("Rocket");
    auto& tutorials = Made<TutorialController>();
    // IsPlaying() is asked first, so the canvas and its pointer are looked at only while a
    // tutorial plays.
    auto handPoints = [&] { return tutorials.IsPlaying() && tutorials.Canvas().pointer->Target(); };
    Play();
    for (int tap = 0; tap < 2; ++tap) {
        ASSERT_TRUE(RunUntil(handPoints)) << tap;
        const Vec2 target = *tutorials.Canvas().pointer->Target();
        Drag(target, target);
        // Waits for the hand to go away, or the second pass could take the first target again.
        ASSERT_TRUE(RunUntil([&] { return !handPoints(); })) << tap;
    }
    EXPECT_FALSE(tutorials.IsPlaying());
    Click("Start again");
    ASSERT_TRUE(RunUntil(handPoints));
    Click("stopButton");
    EXPECT_FALSE(scene->GetTestRunner() || tutorials.IsAnyTutorialActive());
}

TEST_F(EditorScene, AWonTestRunShowsHeroMode) {
    Open("Kitchen");
    scene->Editor().Edit([](LevelData& level) { level.record.mode.moves = 2; });
    Play();
    Run().ForceLevelWin(0);
    // Hero mode uses up the moves that were left, while the summary keeps the 2 that remained at
    // the moment of winning.
    EXPECT_TRUE(RunUntil([&] { return TextOf("moveCounter") == "0"; }));
    EXPECT_TRUE(scene->GetTestRunner()->Summary().starts_with("Won with 2 moves left"));
}

TEST_F(EditorScene, RefusesALevelThatCannotBePlayed) {
    Click("playButton");
    EXPECT_TRUE(TextOf("message").contains("cannot be played: the board is empty")) << TextOf("message");

    Open("Kitchen");
    scene->Editor().SetLossCondition(LossConditionType::TimeLimit);
    scene->Editor().Edit([](LevelData& level) {
        level.record.objectives[0].type = ObjectiveType::TimeAttackScore;
        // One target where three are needed, so the run must be refused with a message and no
        // runner may be left behind.
        level.record.timeAttackDishObjectives = {4};
    });
    Click("playButton");
    EXPECT_TRUE(TextOf("message").contains("needs 3 targets, and has 1")) << TextOf("message");
    EXPECT_FALSE(scene->GetTestRunner());

    scene->Editor().Edit([](LevelData& level) { level.record.timeAttackDishObjectives = {4, 5, 6}; });
    Play();
    Run().ForceLevelLose();
    EXPECT_TRUE(RunUntil([&] { return scene->GetTestRunner()->Summary().starts_with("Lost"); }));
}
