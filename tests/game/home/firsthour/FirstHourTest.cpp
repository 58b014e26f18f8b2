// A new player goes through the first hour by following the hand alone.  Nothing may lock him out: wherever the game is
// killed, the next start leads on.
#include "game/home/HomeScreen.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/save/models/FTUEModel.h"
#include "game/settings/TestSettings.h"
#include "game/tutorial/TutorialBench.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "game/tutorial/firsthour/TutorialGroupManager.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/gamemanager/GameManagerService.h"

namespace {
constexpr int lastLevel = 5;

struct NewPlayerWithHand : GameSurroundings, Bot {
    explicit NewPlayerWithHand(const std::string& device, bool isGroupA = true, const std::string& data = "data")
        : Bot({.data = data, .player = device, .hasFirstHour = true, .clock = &clock}) {
        settings.Serve<TutorialGroupSettingsModel>(PrintJson({{"isGroupA", isGroupA}}));
        Project().TutorialController->groups = &groups;
        RunningGame::HaveGifts();
        game.Start();
    }
    TestSettings settings;
    TutorialGroupManager groups{settings.provider};

    // ---- What the player does ----
    void Touch(Vec2 place) {
        ++taps;
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            game.engine.input.touches = {{0, phase, place}};
            Frame();
            game.engine.input.touches.clear();
        }
    }
    bool Tap(const char* key) {  // if it can be seen and reached
        Ref<SceneObject> object = ObjectIdentifier::Find(key);
        if (!object || !object->IsInteractable()) return false;
        Ref<SceneObject> hit = game.engine.HitAt(object->Position());
        if (!hit || hit->GetInParents<Button>() != object->Get<Button>()) return false;
        Touch(object->Position());
        return true;
    }
    void Frame() {
        constexpr float seconds = 1 / 20.0f;
        game.engine.Step(seconds);
        time += seconds;
        if (auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>(); scene && scene->IsPlaying())
            while (scene->Controller().IsResolving()) scene->Controller().Update();
    }
    // Where no hand points, he wins the level, and presses the one button that leads on.
    void Go() {
        Frame();
        if (Project().TransitionService->IsTransitioning()) return;
        TutorialController& tutorials = *Project().TutorialController;
        if (auto target = tutorials.Canvas().pointer->Target()) {
            if (time - lastTap > 0.5f) lastTap = time, Touch(*target);
        } else if (!tutorials.IsPlaying() && time - lastTap > 0.5f) {
            lastTap = time;
            if (IsSettled() && !Scene().ShowingLevelCompletePopup && !RunningGame::CurrentPopup())
                Scene().ForceLevelWin(3, /*skipHeroMode=*/true);
            else
                for (const char* key : {"ContinueButton", "LevelSelectPlayButton", "PlayButton"})
                    if (Tap(key)) return;
        }
    }
    bool GoesUntil(const std::function<bool()>& condition, float seconds) {
        for (float end = time + seconds; time < end; Go())
            if (condition()) return true;
        ADD_FAILURE() << "stuck on level " << Project().Player->LevelToPlay() << " in "
                      << game.engine.scenes.ActiveName() << ", tutorial "
                      << Project().TutorialController->PlayingTutorial() << " at "
                      << Project().TutorialController->CurrentActionIndex() << ", popup "
                      << (RunningGame::CurrentPopup() ? RunningGame::CurrentPopup()->Object().name : "");
        return false;
    }
    int taps = 0;
    float lastTap = 0;

    // ---- What he has ----
    static FTUEModel& Flags() { return *Project().Player->Model<FTUEModel>(); }
    static int Level() { return Project().Player->LevelToPlay(); }
    // A won level brings one piece of cash, and a task costs one.
    static void ExpectRightAccounts() {
        auto kitchen = KitchenCustomizationController::Find();
        EXPECT_EQ(kitchen->GetCurrentCash() + int(kitchen->GetCompletedTasksIds().size()), Level() - 1);
    }
    void GoToLastLevel() {
        if (!GoesUntil([] { return Level() >= lastLevel; }, 400)) return;
        ExpectRightAccounts();
        EXPECT_EQ(Project().FTUEController->RefreshFTUEState(), FTUEState::eFTUEFinished);
        EXPECT_EQ(logged.Take(), "");
    }
};
}

TEST(FirstHour, FollowingTheHandLeadsThroughItsLevelsAndTheFirstTwoTasks) {
    for (bool isGroupA : {true, false}) {
        TemporaryFolder device;
        NewPlayerWithHand player(device.path, isGroupA);
        player.GoToLastLevel();
        EXPECT_EQ(KitchenCustomizationController::Find()->GetCompletedTasksIds(), (TaskIds{"T1", "T2"}));
        EXPECT_TRUE(NewPlayerWithHand::Flags().Finished);
    }
}

TEST(FirstHour, GoesOnWithoutWhatTheMascotSays) {
    TemporaryFolder device, data;
    std::filesystem::copy("data", data.path, std::filesystem::copy_options::recursive);
    std::filesystem::remove_all(data.path + "/DialogueData");
    NewPlayerWithHand player(device.path, /*isGroupA=*/true, data.path);
    player.logged.Take();
    player.GoesUntil([] { return NewPlayerWithHand::Flags().KitchenCustomizationIntroPlayed; }, 200);
    player.logged.Take();
    player.GoToLastLevel();
}

// Each time a save has reached the disk, its files are what a kill would leave.  KILLS=100 tries them all.
TEST(FirstHour, KilledAnywhereTheNextStartLeadsOnWithTheRightCash) {
    const char* wanted = std::getenv("KILLS");
    const std::size_t most = wanted ? std::strtoul(wanted, nullptr, 10) : 8;
    TemporaryFolder device, copies;
    std::vector<std::string> killed;
    {
        NewPlayerWithHand player(device.path);
        GMPlayerStateService& client = ServiceManager::Get<GameManagerService>()->PlayerStateService;
        std::string before;
        player.GoesUntil(
            [&] {
                const std::string now =
                    fmt::format("{} {} {}", NewPlayerWithHand::Level(), Project().TutorialController->PlayingTutorial(),
                                Project().TutorialController->CurrentActionIndex());
                if (std::exchange(before, now) != now) {
                    client.WaitForDisk();
                    killed.push_back(fmt::format("{}/{}", copies.path, killed.size()));
                    std::filesystem::copy(device.path, killed.back(), std::filesystem::copy_options::recursive);
                }
                return NewPlayerWithHand::Level() >= lastLevel;
            },
            400);
    }
    const std::size_t stride = std::max<std::size_t>(killed.size() / most, 1);
    for (std::size_t i = stride / 2; i < killed.size(); i += stride) {
        SCOPED_TRACE(fmt::format("kill {} of {}", i, killed.size()));
        NewPlayerWithHand player(killed[i]);
        const int level = NewPlayerWithHand::Level();
        if (!player.GoesUntil([&] { return NewPlayerWithHand::Level() > std::min(level, lastLevel - 1); }, 200)) return;
        NewPlayerWithHand::ExpectRightAccounts();
        EXPECT_EQ(player.logged.Take(), "");
    }
}
