/*
 * Runs transitions between the main menu and a match and checks the order of all that happens on
 * the way. The fixture loads the prefab with the transition service, enters the match scene and
 * gathers service events, logged errors and the reports of its helper classes in one list, so a
 * test sees how they interleave. Tests start a transition, let some frames pass and then compare
 * and empty that list. Besides plain transitions they cover failures, loading screens,
 * advertisements and music.
 */
#include "../FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/framework/scenes/SceneActivityService.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/SignalBus.h"

#include <gtest/gtest.h>

namespace {
using Lines = std::vector<std::string>;
const std::string home = "Assets/Scenes/MainMenuScene.kavon", match = "Assets/Scenes/MatchGameScene.kavon";

// Fails on starting, but only after a wait, so the error comes out of a running task and not out
// of the call. Stopping takes time too, and the destructor shows when the activity is let go.
struct Activity : ISceneActivity {
    Lines* heard;
    explicit Activity(Lines* heard) : heard(heard) {}
    ~Activity() override { heard->push_back("activity gone"); }
    Task<> StartAsync() override {
        co_await Seconds(0.1);
        throw std::runtime_error("no kitchen");
    }
    Task<> StopAsync() override {
        heard->push_back("activity stops");
        co_await Seconds(0.1);
        heard->push_back("activity stopped");
    }
};

// Holds a transition back until the test sets the flag.
struct Loader : ISceneStartAsyncLoader, Tracked {
    bool isFinished = false;
    bool HasFinishedLoading() const override { return isFinished; }
};

// Answers each question from a field. The defaults are chosen so that an ad is due, and a test can
// turn one fact at a time.
struct Ads : IInterstitialAds {
    Lines* heard = nullptr;
    bool hasSegment = true, always = false, isInGroupA = false, isWon = true, hasBreak = true, isInGrace = false,
         isInCooldown = false, underCap = true, askedForCap = false;
    Ref<IInterstitialListener> listener;

    std::optional<Segment> GetConfigurationForInterstitial() const override {
        if (!hasSegment) return std::nullopt;
        // Without the wanted break the segment still exists but names another moment, which is a
        // different case from having no segment.
        return Segment{{hasBreak ? InterstitialBreaks::WinLevel : InterstitialBreaks::LevelUp}, "afterLevel"};
    }
    bool AlwaysShowInterstitials() const override { return always; }
    bool IsInGroupA() const override { return isInGroupA; }
    bool IsLevelWon() const override { return isWon; }
    bool IsInGracePeriod() const override { return isInGrace; }
    bool IsInCooldown() const override { return isInCooldown; }
    // Notes that it was asked before it answers, so a test can tell that the cap was left alone.
    bool CheckDailyCap(InterstitialBreaks) override { return askedForCap = true, underCap; }
    void IncrementDailyAdCounter(InterstitialBreaks moment) override {
        heard->push_back(fmt::format("one {}", moment));
    }
    void SetLastSawInterstitialAdAt(std::int64_t) override { heard->push_back("time"); }
    void WriteProgress(const std::string&) override { heard->push_back("saved"); }
    bool HasAdService() const override { return true; }
    void ShowInterstitial(const std::string& placementId, Ref<IInterstitialListener> newListener) override {
        heard->push_back("ad " + placementId);
        // Kept so that the test can play the events of the ad later.
        listener = newListener;
    }
    void RequestInterstitialAd() override { heard->push_back("next ad"); }
};

struct Transitions : testing::Test {
    static void SetUpTestSuite() { RegisterTypesOnce(); }

    GameRefs refs;
    ServiceManager services;
    SceneSettings settings{.inbetweenScenesScene = "Assets/Scenes/InbetweenScenesScene.kavon"};
    std::optional<SceneActivityService> activities;
    Engine engine;
    Lines heard;
    // Errors join the same list as events, which makes their order part of each check. The sink
    // writes to the list above, and the former sink is kept for the destructor to put back.
    LogSink before = SetLogSink([this](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Error) heard.push_back(text);
    });
    Ref<TransitionService> transitions;

    void SetUp() override {
        // The settings and the activity service are in place before the prefab is loaded. The
        // transition service is not built here but read from the project afterwards.
        refs.project.SceneSettings = &settings;
        ServiceManager::Add(activities.emplace());
        LoadObject("Prefabs/Transitions");
        transitions = Project().TransitionService;
        transitions->TransitionStartedEvent.Add(this, [this](std::string scene) { heard.push_back("from " + scene); });
        transitions->OutSceneHiddenEvent.Add(this, [this](std::string scene) { heard.push_back("hidden " + scene); });
        transitions->ShowingSceneEvent.Add(this, [this](std::string scene) { heard.push_back("showing " + scene); });
        transitions->TransitionCompleteEvent.Add(this, [this](std::string scene) { heard.push_back("in " + scene); });
        (void)engine.scenes.Load(match);
        engine.Step();
        engine.Step();
        // What entering the first scene has set off belongs to no test.
        heard.clear();
    }
    ~Transitions() override { SetLogSink(before); }

    void Frames(float seconds) {
        // Steps of 50 ms, so 0.1 gives two frames; the 0.01 guards against an extra one from
        // rounding.
        for (float time = 0; time < seconds - 0.01f; time += 0.05f) engine.Step(0.05f);
    }
    // Empties the list even when the check fails, so one mismatch doesn't spoil the next
    // comparison.
    void Expect(const Lines& lines) { EXPECT_EQ(std::exchange(heard, {}), lines); }
    std::string Cover() {  // the advice on the loading screen, if one is seen
        Ref<SceneObject> advice = transitions->Object().Find("transitionView")->Find("advice");
        return advice && advice->IsActive() ? advice->GetInChildren<Label>()->text : "";
    }
};
}

TEST_F(Transitions, CoverTheOldSceneUntilTheNewOneIsReady) {
    Loader loader;
    float loadTime = 0;
    transitions->LoadTimeEvent.Add(this, [&loadTime](float seconds) { loadTime = seconds; });
    // Too early: loaders are accepted only while a transition runs, so this one is refused with an
    // error and must be registered again below.
    transitions->RegisterSceneStartAsyncLoader(&loader);
    transitions->StartTransition({.target = home, .onFadeInComplete = [this] { heard.push_back("covered"); }});
    transitions->StartTransition({.target = match});
    Frames(0.1f);
    // The event at the start carries the name of the target, so "from MainMenuScene" is the way to
    // the menu. The second request is refused and not queued.
    Expect({"[SceneStartAsyncLoadingChecker] Registration attempted outside accepted period.", "from MainMenuScene",
            "Can't start a transition to " + match + " while another one is running"});
    EXPECT_EQ(engine.scenes.ActivePath(), match);
    Frames(0.2f);
    transitions->RegisterSceneStartAsyncLoader(&loader);
    Frames(3);
    // The new scene is active by now, but the loader keeps the cover up for as long as it isn't
    // finished.
    Expect({"covered", "hidden " + home});
    EXPECT_EQ(engine.scenes.ActivePath(), home);
    // The cover also catches touches in the middle of the screen, which therefore can't reach the
    // scene below.
    EXPECT_EQ(engine.HitAt({540, 960})->GetInParents<TransitionView>() != nullptr, true);
    loader.isFinished = true;
    Frames(0.1f);
    Expect({"showing MainMenuScene"});
    // Showing the scene is not yet the end: the cover still has to fade, and only then does the
    // transition count as complete.
    EXPECT_TRUE(transitions->IsTransitioning());
    Frames(0.25f);
    Expect({"in MainMenuScene"});
    EXPECT_FALSE(transitions->IsTransitioning());
    EXPECT_EQ(transitions->CurrentSceneName(), "MainMenuScene");
    EXPECT_EQ(loadTime, 0.4f);  // the least, as the scene was there sooner
    EXPECT_EQ(Cover(), "");
}

TEST_F(Transitions, MayDoSomethingBetweenTwoScenesAndNeedNoCover) {
    transitions->StartTransition({.target = home, .useTransitionView = false});
    // Without a cover these events come from within the call, before any frame has passed, and
    // hiding comes first.
    Expect({"hidden " + home, "from MainMenuScene"});
    Frames(0.3f);
    Expect({"in MainMenuScene"});
    transitions->StartTransition({.target = match, .useTransitionView = false, .inbetween = [this]() -> Task<> {
                                      heard.push_back("work in " + engine.scenes.ActiveName());
                                      // The outer lambda is no coroutine, so its line is heard as
                                      // soon as it is called. The inner one takes itself by value,
                                      // which keeps a copy in the coroutine after the temporary
                                      // lambda is gone.
                                      return [](this auto) -> Task<> { co_await Seconds(1); }();
                                  }});
    // The work takes 1 s, so after 0.9 s the transition still waits in the scene between the two.
    // That scene raises a completion event of its own.
    Frames(0.9f);
    Expect({"from MatchGameScene", "in InbetweenScenesScene", "work in InbetweenScenesScene"});
    Frames(0.5f);
    Expect({"hidden " + match, "in MatchGameScene"});
}

TEST_F(Transitions, GoOnWhateverFails) {
    // The activity is made by this function once its scene is there, and it fails while starting.
    activities->Register(home, [this](Ref<SceneObject> scene) {
        EXPECT_TRUE(scene);
        return std::make_shared<Activity>(&heard);
    });
    transitions->StartTransition({.target = home,
                                  .viewType = TransitionViewType::Minigame,
                                  .miniGame = {.LoadingScreenPrefabName = "NoSuchScreen"}});
    Frames(0.1f);
    // The missing loading screen is replaced by one of the usual covers.
    EXPECT_NE(Cover(), "");
    Frames(3);
    // Both failures are logged and neither keeps the transition from its end.
    Expect({"TimeAttackLoadingScreen prefab was null", "from MainMenuScene", "hidden " + home,
            "a transition goes on without this: no kitchen", "showing MainMenuScene", "in MainMenuScene"});
    (void)engine.scenes.Load(match);
    Frames(0.3f);
    // Loading a scene directly, without a transition, also stops the activity of the old one. It
    // is destroyed only after its stop has run to the end.
    Expect({"activity stops", "activity stopped", "activity gone"});
}

TEST_F(Transitions, NeverShowTheSameLoadingScreenTwiceInARow) {
    // Starts with the text for no cover, so the first round also proves that one is seen.
    Lines covers = {""};
    std::set<std::string> all;
    Ref<TransitionView> view = transitions->Object().GetInChildren<TransitionView>();
    for (int i = 0; i < 40; ++i) {
        view->StartRoutine(view->StartHideCurrent(0.05f));
        EXPECT_NE(Cover(), covers.back());
        covers.push_back(Cover());
        all.insert(Cover());
        // One frame of 0.1 s is longer than the 0.05 s of the fade, so each routine is over before
        // the next begins.
        engine.Step(0.1f);
        view->StartRoutine(view->StartRevealNext(0.05f));
        engine.Step(0.1f);
    }
    // Forty rounds give each of the four covers ample chance to turn up.
    EXPECT_EQ(all.size(), 4u);
}

TEST_F(Transitions, AnAdFollowsSomeWonLevels) {
    Ads ads;
    ads.heard = &heard;
    TransitionInterstitial& rules = transitions->interstitial;
    // Without an ad provider the answer is no.
    EXPECT_FALSE(rules.ShouldShowTransitionInterstitial(match, home));
    rules.ads = &ads;
    // Sets one fact for a single question and puts the usual value back, so the checks below don't
    // depend on each other.
    auto isShown = [&](bool Ads::* fact, bool value) {
        bool usual = std::exchange(ads.*fact, value);
        bool shown = rules.ShouldShowTransitionInterstitial(match, home);
        ads.*fact = usual;
        return shown;
    };
    EXPECT_TRUE(isShown(&Ads::isWon, true));
    // An ad belongs to the way from a match to the menu, not to the way back.
    EXPECT_FALSE(rules.ShouldShowTransitionInterstitial(home, match));
    EXPECT_FALSE(isShown(&Ads::underCap, false));
    ads.askedForCap = false;  // which may begin a new day: only after all other rules
    EXPECT_FALSE(isShown(&Ads::hasSegment, false));
    EXPECT_FALSE(isShown(&Ads::isWon, false));
    EXPECT_FALSE(isShown(&Ads::hasBreak, false));
    EXPECT_FALSE(isShown(&Ads::isInGrace, true));
    EXPECT_FALSE(isShown(&Ads::isInCooldown, true));
    EXPECT_FALSE(ads.askedForCap);
    ads.isWon = false;
    // This switch outweighs even a lost level.
    EXPECT_TRUE(isShown(&Ads::always, true));
    ads.isWon = ads.isInGroupA = true;
    // Group A gets no ad, although the other facts are in favour.
    rules.TryShowTransitionInterstitial();
    Expect({});
    ads.isInGroupA = false;
    transitions->StartTransition({.target = home});
    Frames(3);
    // The ad comes while the scene is still covered, and it is counted before it is shown. The
    // time and the progress are written right after, without waiting for the ad to close.
    Expect({"from MainMenuScene", "hidden " + home, "one WinLevel", "ad afterLevel", "time", "saved",
            "showing MainMenuScene", "in MainMenuScene"});

    SignalBus bus;  // the ad outlasts the transition
    refs.project.SignalBus = &bus;
    // The argument only names the type. A signal has to be declared before anyone subscribes to
    // it.
    auto hear = [&]<class Signal>(Signal) {
        bus.DeclareSignal<Signal>();
        bus.Subscribe<Signal>(this, [this] { heard.push_back(SignalBus::NameOf(typeid(Signal))); });
    };
    hear(AdShownSignal()), hear(AdWatchedSignal()), hear(AdClickedSignal()), hear(AdSeenSignal());
    hear(AdReturnedSignal());
    ads.listener->OnShow({"afterLevel"});
    ads.listener->OnAdClicked("afterLevel", "network");
    ads.listener->OnAdClosed("afterLevel", "network");
    // The next ad is requested before the signals tell that this one was seen and the player is
    // back.
    Expect({"AdShownSignal", "AdWatchedSignal", "AdClickedSignal", "next ad", "AdSeenSignal", "AdReturnedSignal"});
}

TEST_F(Transitions, TakeTheMusicAlong) {
    engine.sounds.played.Add(this, [this](std::string sound) { heard.push_back(sound); });
    Ref<MusicTriggers> music = Project().MusicTriggers;
    // The start takes the path of a scene and the end its short name. Both concern the menu, yet
    // its music is heard once, and an unknown moment is passed over in silence.
    music->TriggerTransitionStart(home);
    music->TriggerTransitionEnd("MainMenuScene");
    music->TryTrigger("NoSuchMoment");
    music->TriggerHeroModeStart();
    Expect({"music/main_menu", "music/heromode"});
}
