/*
 * Runs the whole game without a window and checks it from outside: start and restart, language,
 * saved preferences, application events, forced quit, launch codes and a move on the board. Each
 * test makes a Game of its own, calls Start, StartServices or StartLevel as far as it needs, and
 * then drives it by stepping the engine, either through Frames or until a condition holds. Input
 * is given by writing into engine.input, and a step has to follow before the game can react to it.
 * What is checked is mostly read through globals such as Project() and CurrentScene(), so it
 * belongs to the running Game.
 */
#include "game/startup/Game.h"
#include "base/BackgroundWork.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/AudioMuteToggle.h"
#include "game/level/MatchGameSceneController.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/Localisation/LocalisationManager.h"

#include <gtest/gtest.h>

namespace {
// Counts a sixtieth of a second for each step and does not sleep, so 0.5 makes about thirty steps
// as fast as the machine can. Work on other threads gets no more real time than that.
void Frames(Game& game, float seconds) {
    for (float time = 0; time < seconds; time += 1 / 60.0f) game.engine.Step();
}
}

TEST(Game, OpensTheFirstSceneAndCanBeginAnew) {
    // The second run checks that nothing left over from the first Game, which ends in the middle
    // of a transition, hinders a new start.
    for (int run = 0; run < 2; ++run) {
        Game game;
        game.Start();
        Frames(game, 0.5f);
        EXPECT_EQ(game.engine.scenes.ActiveName(), "LauncherScene");
        EXPECT_TRUE(game.engine.HitAt({540, 960}));  // the launcher's cover
        // The service does not exist at first and then has no current scene for a while, so both
        // are asked, the pointer first. There is no limit: a start that never reaches a scene
        // hangs here.
        while (!Project().TransitionService || Project().TransitionService->CurrentSceneName().empty()) {
            Frames(game, 0.1f);
            BackgroundWork::AwaitNextEnd(1ms);  // packs are being unpacked
        }
        Frames(game, 1);
        EXPECT_EQ(game.engine.scenes.ActiveName(), "MainMenuScene");
        EXPECT_EQ(Project().TransitionService->CurrentSceneName(), "MainMenuScene");
        EXPECT_TRUE(CurrentScene().PopupManager);
        EXPECT_FALSE(game.engine.HitAt({540, 960}));
        // Begun only to be cut off: after 0.3 seconds the block ends and the Game is destroyed
        // with the transition under way.
        Project().TransitionService->StartTransition({.target = "Assets/Scenes/InbetweenScenesScene.kavon"});
        Frames(game, 0.3f);  // and ends in the middle of it
    }
}

TEST(Game, SpeaksThePlayersLanguageAndChangesItAnywhere) {
    // The first locale is passed over and the second one decides, by its language alone: de-AT
    // gives the German word.
    Game game({.locales = {"nl-NL", "de-AT"}});
    game.StartServices();
    Ref<SceneObject> home = LoadObject("Prefabs/Scenes/Home");
    auto label = home->Find("ButtonPlay")->GetInChildren<Label>();
    EXPECT_EQ(label->Words(), "Spielen");
    // The label has been loaded already and is not loaded again, so the new word shows that a
    // change of language reaches texts that are on display.
    ServiceManager::Get<LocalisationManager>()->SetCurrentLanguage("ar");
    EXPECT_EQ(label->Words(), "العب");
}

TEST(Game, RemembersSwitchesAndLaunchesThoughItIsKilled) {
    // The first game saves into one folder, the second starts from a copy in the other. What the
    // first still writes when it is destroyed therefore cannot reach the second.
    TemporaryFolder folder, afterKill;
    std::int64_t launch = 0;
    {
        Game game({.player = folder.path, .passPhrase = "test"});
        game.StartServices();
        launch = LocalSaveData::CurrentLaunchTime();
        EXPECT_EQ(LocalSaveData::PreviousLaunchTime(), 0);
        Project().MuteSwitches->SetMuted(MuteAudioType::Music, true);
        LocalSaveData::CachedGmId.Set("p1");
        // The pause is what makes the game write its preferences. The copy is taken while the game
        // is still alive, as if it were killed in the background.
        game.engine.input.isPaused = true;
        Frames(game, 0.05f);
        std::filesystem::copy(folder.path + "/preferences.json", afterKill.path);
    }
    {
        Game game({.player = afterKill.path, .passPhrase = "test"});
        game.StartServices();
        EXPECT_TRUE(game.engine.sounds.IsMuted(MuteAudioType::Music));
        EXPECT_FALSE(game.engine.sounds.IsMuted(MuteAudioType::Sfx));
        EXPECT_EQ(LocalSaveData::CachedGmId.Get(), "p1");
        // The launch time of the first game has become the previous one of the second. In the
        // first, on an empty folder, the previous one was 0.
        EXPECT_EQ(LocalSaveData::PreviousLaunchTime(), launch);
        EXPECT_GT(launch, 0);
    }
}

TEST(Game, TellsWhatHappensToTheApplication) {
    Game game;
    AppLifecycle& application = AppLifecycle::GetInstance();
    EXPECT_EQ(&application, &AppLifecycle::GetInstance());
    // All handlers append to this one string, so that the comparison at the end checks the order
    // of the events as well as their number.
    std::string heard;
    application.OnApplicationPaused.Add(&application, [&heard] { heard += "paused "; });
    application.OnApplicationResumed.Add(&application, [&heard] { heard += "resumed "; });
    application.OnApplicationWillQuit.Add(&application, [&heard] { heard += "quits"; });
    application.OnApplicationFocusStateChanged.Add(
        &application, [&heard](bool hasFocus) { heard += hasFocus ? "seen " : "unseen "; });
    application.OnPlayerReturned.Add(&application, [&heard] { heard += "is back "; });
    Input& input = game.engine.input;
    // Sets one flag of the input and runs a few frames, as the change is noticed in a step and not
    // when it is written.
    auto step = [&](bool& state, bool value) {
        state = value;
        Frames(game, 0.05f);
    };
    step(input.isFocused, false);
    step(input.isPaused, true);
    step(input.isPaused, false);
    step(input.isFocused, true);
    // Each number moves the clock by so many minutes before a touch. Two minutes twice bring no
    // return, though they add up to four, because the time counts from the last touch. Four
    // minutes at once do, and so does a clock put back by an hour.
    for (int minutes : {2, 2, 4, 0, -60}) {  // since the last touch; the clock may be put back
        TimeUtils::SetDebugTimeOffset(TimeUtils::GetDebugTimeOffset() + 60 * minutes);
        // One touch that is gone again before the next round. The number is added after the
        // frames, so "is back" stands before the number that caused it.
        input.touches = {{}};
        Frames(game, 0.05f);
        input.touches.clear();
        heard += fmt::format("{} ", minutes);
    }
    game.engine.Quit(3);
    Frames(game, 0.05f);
    EXPECT_EQ(heard, "unseen paused resumed is back seen 2 2 is back 4 0 is back -60 quits");
}

TEST(Game, EndsWhereNobodyCanPressUpdate) {
    Game game;
    game.StartServices();
    (void)game.engine.scenes.Load("Assets/Scenes/ForceUpdateScene.kavon");
    // The test asks for no quit itself: the scene ends the game within these frames, with exit
    // code 1.
    Frames(game, 0.1f);
    EXPECT_TRUE(game.engine.input.quits);
    EXPECT_EQ(game.engine.exitCode, 1);
}

TEST(Game, NumbersTheStepsOfItsStart) {
    Game game;
    LaunchCodeHandler codes;
    codes.Init();
    EXPECT_TRUE(codes.Report().starts_with("Main Launch Sequence, None => LaunchSceneAwake,"));
    // With no critical code set, the number of this step is shown as it is.
    Project().ErrorCode_PreGameManagerInitialiseAsync = 316;
    EXPECT_EQ(codes.ShownCode(), 316);
    // A critical code takes precedence over the 316, which is still set.
    codes.SetCriticalErrorCode(LaunchErrorCodes::InitPlayerStateController022);
    EXPECT_EQ(codes.ShownCode(), 1154001022);
}

TEST(Game, ATouchOnTheBoardIsAMove) {
    Game game;
    game.StartLevel("Match/Data/Levels/Kitchen");
    Frames(game, 10);
    auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>();
    ASSERT_TRUE(scene);
    while (scene->Controller().IsResolving()) game.engine.Step();  // on a busy machine the frames outrun the worker
    Frames(game, 3);
    ASSERT_TRUE(scene->IsReadyForGameplay());
    // The board tells where the cell lies, so the test holds for any layout of the screen.
    Vec2 cell = scene->Board().RectOfCell({4, 6}).Center();
    // A tap is two phases of the same finger at the same place, each in a step of its own.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        game.engine.input.touches = {{.finger = 1, .phase = phase, .position = cell}};
        game.engine.Step();
    }
    // Without this the ended touch would be handed to the game again in each step that follows.
    game.engine.input.touches.clear();
    // Asked right after the tap, before any further step, while the move is still being worked
    // out. The moves are counted once the scene is idle.
    EXPECT_TRUE(scene->Controller().IsResolving());
    while (!scene->IsIdle()) game.engine.Step();
    EXPECT_EQ(scene->Controller().level.lossCondition.MovesRemaining(), 31);
}
