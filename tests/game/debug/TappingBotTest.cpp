// The tapping bot on home and on every popup, for a new player and for one who has all events.
#include "DebugBench.h"
#include "engine/Screen.h"
#include "game/debug/ShowScreen.h"
#include "game/home/HomeScreen.h"
#include "game/home/pager/TabMenuScreen.h"
#include "packages/EventService/EventService.h"
#include "packages/UISpamBot/UISpamTestRunner.h"

namespace {
struct TappingBot : DebugBench, testing::WithParamInterface<int> {  // the level that the player has reached
    TappingBot() { game.engine.device.documents = documents.path; }
    ~TappingBot() override { SetLogSink(sinkBefore); }
    TemporaryFolder documents;

    void SetUp() override {
        Project().Player->SetLevelToPlay(GetParam());
        if (GetParam() > 30) Project().EventService->takeUpSamples();
        OpenHome();
    }
    void ReturnHome() {
        ASSERT_TRUE(WaitFor([] { return !Project().TransitionService->IsTransitioning(); }));
        while (CurrentScene().PopupManager && CurrentPopup()) CurrentPopup()->Close(true);
        if (game.engine.scenes.ActiveName() == "MainMenuScene") return;
        Project().TransitionService->StartTransition(
            {.target = "Assets/Scenes/MainMenuScene.kavon", .duration = 0, .useTransitionView = false});
        ASSERT_TRUE(ComesTo("MainMenuScene"));
    }

    // Each button twice, as an impatient player does, though the first press may have closed everything.
    void TapAllOf(SceneObject& screen, const std::string& name) {
        bool isOver = false;
        LoadScreen<UISpamTestRunner>(UISpamTestRunner::path)
            ->StartRunner(2, 0, screen.GetAll<Button>(), [&](const UISpamTestRunner::Results& results) {
                for (auto& result : results)
                    ADD_FAILURE() << name << " > " << result.id << ": " << result.exceptionCaused;
                isOver = true;
            });
        EXPECT_TRUE(WaitFor([&] { return isOver; })) << name;
        std::lock_guard lock(mutex);
        EXPECT_EQ(std::exchange(exceptions, ""), "") << name;
    }
    void TapPopups(std::size_t half) {
        const std::vector<std::string> popups = AllPopups(game.engine.resources);
        for (std::size_t i = half * popups.size() / 2; i < (half + 1) * popups.size() / 2; ++i) {
            ReturnHome();
            TapAllOf(OpenSamplePopup(popups[i])->Object(), popups[i]);
        }
    }

    std::mutex mutex;
    std::string exceptions;  // lesser lines are left out: a popup's sample data may lack something
    LogSink sinkBefore = SetLogSink([this](LogLevel level, const std::string& line) {
        std::lock_guard lock(mutex);
        if (level == LogLevel::Fatal) exceptions += line + "\n";
    });
};
}

TEST_P(TappingBot, CanPressEverythingAtHome) {
    ASSERT_TRUE(WaitFor([] {
        if (auto popup = CurrentPopup()) popup->Close(true);  // there is news about events
        return HomeScreen::Current()->BootFlowCompleted();
    }));
    TapAllOf(MainMenu().TabMenuScreen->Object(), "home");
}
TEST_P(TappingBot, CanPressEverythingInTheFirstPopups) { TapPopups(0); }
TEST_P(TappingBot, CanPressEverythingInTheOtherPopups) { TapPopups(1); }

INSTANTIATE_TEST_SUITE_P(, TappingBot, testing::Values(2, 60),
                         [](auto& each) { return fmt::format("AtLevel{}", each.param); });
