/*
 * Asks for a rating at home and checks when the question appears, what it reports and what holds
 * it back. The fixture joins the reported signals into one string, so their order is tested along
 * with their content. Time is moved by the clock's skipped part instead of waiting.
 */
#include "game/RunningGame.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/home/rateus/RateUsPopup.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
struct RateUs : RunningGame {
    RateUs() {
        // Each signal adds its context and a mark: an initial "load" gives "load ", a later one
        // "load(second) ".
        Project().SignalBus->Subscribe<RateUsSignal>(
            this, [this](auto& signal) { reported += signal.PressedContext + (signal.IsInitial ? " " : "(second) "); });
    }
    bool IsAsked(float withinSeconds = 3) {
        return WaitFor([] { return bool(CurrentPopup().As<RateUsPopup>()); }, withinSeconds);
    }
    std::string reported;
};
}

TEST_F(RateUs, WinningLevelTenBringsTheQuestionAndAThumbsDownItsSecondFace) {
    OpenLevel("10");
    Match().level.events.OnLevelWonEvent.Raise();
    EXPECT_TRUE(Project().Player->Model<PlayerBehaviour>()->ShouldShowRating);
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    Press("ThumbsDownButton");
    Press("LaterButton");
    EXPECT_EQ(reported, "load Thumbs_Down load(second) Later(second) ");
}

TEST_F(RateUs, AnAnswerHoldsTheNextQuestionBack) {
    OpenHome();
    LevelServices::Current().rateUs->SetShouldShowRating();
    Press("CloseButton");
    Wait(1);
    // Comes about a second after the answer, which is too early.
    LevelServices::Current().rateUs->SetShouldShowRating();
    EXPECT_FALSE(IsAsked());
    clock.skipped = 15 * 24h;
    EXPECT_FALSE(IsAsked()) << "a question that came too early is dropped";
    // The fifteen days alone don't bring the question back; it has to be requested anew.
    LevelServices::Current().rateUs->SetShouldShowRating();
    EXPECT_TRUE(IsAsked(30)) << "after what the mascot has to say";
}

TEST_F(RateUs, TheQuestionWaitsForTheLogin) {
    struct Login : IDeferredConnector {
        bool IsConnectionInProgress() const override { return isRunning; }
        bool isRunning = true;
    } login;
    OpenHome();
    Project().DeferredConnector = &login;
    LevelServices::Current().rateUs->SetShouldShowRating();
    EXPECT_FALSE(IsAsked());
    // The request was made during the login and is kept, so no second one is needed.
    login.isRunning = false;
    EXPECT_TRUE(IsAsked(30));
}
