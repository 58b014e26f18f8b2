#pragma once
#include "Bot.h"
#include "game/framework/popups/PopupManager.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusDataModel.h"
#include "packages/TimeService/ITimeProvider.h"

#include <gtest/gtest.h>
#include <mutex>

// Collects the warnings and errors that are logged while it lives, from any thread.
class LoggedLines {
public:
    ~LoggedLines() { SetLogSink(before); }
    std::string Take() {
        std::lock_guard lock(mutex);
        return std::exchange(text, "");
    }

private:
    std::mutex mutex;
    std::string text;
    LogSink before = SetLogSink([this](LogLevel level, const std::string& line) {
        std::lock_guard lock(mutex);
        if (level >= LogLevel::Warn) text += line + "\n";
    });
};

// A clock that begins at a fixed date and moves only with the game's frames, or when the test moves it.
struct SteppedClock : ITimeProvider {
    DateTime UtcNow() override {
        return start + std::chrono::seconds(std::int64_t(MainLoop::Current().realTime - phase)) + skipped;
    }
    // Else it would depend on the pace of the start-up in which frame of a test the next second comes.
    void BeginSecond() { phase = std::fmod(MainLoop::Current().realTime, 1) - 0.001; }  // safe from rounding
    const DateTime start = DateTime::FromText("2030-06-03T10:00:00Z");                  // a Monday
    std::chrono::seconds skipped{};
    double phase = 0;
};

struct GameSurroundings {  // made before the game, and ended after it
    LoggedLines logged;
    SteppedClock clock;
};

// The fixture for the tests of every room: the real game after its start-up, in English, offline, with a temporary
// folder and a stepped clock.  The test fails on any warning or error that it has not taken from `logged`.
struct RunningGame : testing::Test, GameSurroundings, Bot {
    explicit RunningGame(GameSetup setup = {}) : Bot((setup.clock = &clock, std::move(setup))) {
        clock.BeginSecond();
        if (Project().Player) HaveGifts();
    }
    // Those of the first purchase and of the seasons, or they would be announced at home.
    static void HaveGifts() {
        Project().Player->Model<FirstPurchaseBonusDataModel>()->Purchased = true;
        for (auto& look : Project().Player->Model<KitchenCustomizationModel>()->AllCustomizationOptions)
            if (look.OptionID == "Premium_GoldenMixer" || look.OptionID.starts_with("Seasonal_"))
                look.OptionState = CustomizationOptionState::Default;
    }
    void TearDown() override { EXPECT_EQ(logged.Take(), "") << "was logged"; }

    void OpenHome() {
        game.Start();
        ASSERT_TRUE(ComesTo("MainMenuScene"));
    }
    void OpenLevel(const std::string& level) {
        game.StartLevel(level);
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    }
    static Ref<AbstractPopupController> CurrentPopup() { return CurrentScene().PopupManager->CurrentPopup(); }
    static std::string PopupText(const std::string& name) {  // of the first label there
        return CurrentPopup()->Object().Find(name)->GetInChildren<Label>()->Words();
    }
};
