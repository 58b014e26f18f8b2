/*
 * Drives the boot flow of the home screen, the announcements that wait for the player's attention,
 * the medallion columns and the entry analytics. Steps, listeners and medallions are registered in
 * HomeServices before home opens, since home takes them up as it is built. The steps and news
 * write a word each into a string, so one comparison checks both what ran and in which order.
 * Errors thrown on purpose are looked for in the log, which Take() hands over.
 */
#include "HomeBench.h"
#include "ScriptedPromotions.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/home/EntryAnalytics.h"
#include "game/home/popups/AreYouSureQuitPopup.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/tutorial/TutorialController.h"

struct BootFlow : HomeBench {
    // Registers a factory and not a flow, so each boot flow gets a fresh flow that runs the given
    // action once.
    void AddStep(HomeFlowTypes type, std::function<void()> run) {
        home.steps.Add(type, [run](IHomeScreenContext&) { return std::make_shared<SingleActionFlow>(run); });
    }
    std::string ran;
};

TEST_F(BootFlow, RunsTheStepsInTheOrderOfTheSceneAndLocksTheMenuUntilTheLastHasEnded) {
    using enum HomeFlowTypes;
    // The steps are registered out of order, and each writes a different word if it runs under the
    // wrong conditions: sales with an unlocked menu, name while the transition still hides the
    // scene.
    AddStep(eSalesFlow, [&] { ran += !Pager().TakesPresses() ? "sales " : "unlocked "; });
    AddStep(eNameChanged, [&] { ran += Project().TransitionService->IsTransitioning() ? "hidden " : "name "; });
    // A step that throws must not keep the later ones from running.
    AddStep(eWinStreak, [] { throw std::runtime_error("broken"); });
    // The scene does not list this type, so being registered is not enough to make it run.
    AddStep(eSideMapProgressBarFlow, [&] { ran += "unlisted "; });
    // A factory may return nothing, which means there is no such step this time.
    home.steps.Add(eFacebookLink, [](IHomeScreenContext&) { return nullptr; });
    OpenHome();
    // A swipe, the play button and a direct scroll all come during the boot flow. The checks for
    // page 2 and for no popup prove that none of them had an effect.
    Swipe({900, 1000}, {-600, 0});
    HomePage().OnPlayButtonPressed();
    Pager().ScrollToTab(0);
    ASSERT_TRUE(BootFlowEnds());
    EXPECT_EQ(ran, "name sales ");
    EXPECT_EQ(PageAtRest(), 2);
    EXPECT_FALSE(CurrentPopup());
    // A holder left behind would keep later announcements waiting for good, so the message names
    // who it is.
    EXPECT_TRUE(HomeServices::Current().attention.IsFree()) << HomeServices::Current().attention.Holders();
    EXPECT_TRUE(logged.Take().contains("broken"));
}

TEST_F(BootFlow, LeavesNothingBehindWhenTheSceneIsLeftInAStep) {
    // The step takes 2 seconds and the scene is left after 0.7. The wait of 3 seconds is longer
    // than the whole step, so the sales step would show up if the flow went on without its scene.
    home.steps.Add(HomeFlowTypes::eWinStreak, [](IHomeScreenContext&) { return std::make_shared<TimeOutFlow>(2); });
    AddStep(HomeFlowTypes::eSalesFlow, [&] { ran += "sales "; });
    OpenHome();
    Wait(0.7f);
    Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
    Wait(3);
    EXPECT_EQ(ran, "");
    EXPECT_FALSE(home.screen);
}

TEST_F(BootFlow, SetsThePagesUpThoughAFeatureFails) {
    // Fails while the pages are set up, yet still has to be told once that the boot flow is over.
    struct Kitchen : Tracked, IHomeListener {
        void OnPagesSetUp() override { throw std::runtime_error("no pictures"); }
        void OnBootFlowComplete() override { ++completed; }
        int completed = 0;
    } kitchen;
    home.listeners.push_back(&kitchen);
    OpenIdleHome();
    Press("ClanTabButton");
    EXPECT_EQ(PageAtRest(), 3);
    EXPECT_EQ(kitchen.completed, 1);
    EXPECT_TRUE(logged.Take().contains("no pictures"));
}

TEST_F(BootFlow, LocksForAnAdAtAPositiveBreakOnlyIfThereIsOne) {
    OpenIdleHome();
    // Without an ad to show, the menu must not lock even for a moment; with one, the lock must be
    // there as soon as the call returns.
    HomePage().OnPositiveBreak(InterstitialBreaks::CompleteRecipe);
    EXPECT_TRUE(Pager().TakesPresses());
    home.makeAdFlow = [](InterstitialBreaks) { return std::make_shared<TimeOutFlow>(1); };
    HomePage().OnPositiveBreak(InterstitialBreaks::CompleteRecipe);
    EXPECT_FALSE(Pager().TakesPresses());
    EXPECT_TRUE(WaitFor([] { return Pager().TakesPresses(); }));
}

namespace {
// Whatever has something to tell opens a popup with it.
struct NewsAtHome : HomeBench {
    // Erasing is also the test whether there is news: a second request for the same word finds
    // none and gets no popup. A word moves to told only when its popup is really made.
    Ref<AbstractPopupController> PopupFor(const std::string& what) {
        if (news.erase(what) == 0) return nullptr;
        told += what + " ";
        return LoadScreen<AreYouSureQuitPopup>(AreYouSureQuitPopup::PopupPath);
    }
    // A boot step with news. The popup is made inside the callback, so the word stays in news for
    // as long as Announce holds it back.
    struct NewsFlow : Flow {
        NewsFlow(NewsAtHome& home, std::string what) : home(home), what(std::move(what)) {}
        std::string GetFlowName() const override { return what; }
        Routine Run() override {
            if (!home.news.contains(what)) co_return;
            co_await Announce([this] { return home.PopupFor(what); });
        }
        NewsAtHome& home;
        const std::string what;
    };
    // A listener that opens its popup directly when home is idle, without Announce, so it relies
    // on home calling it at the right time.
    struct Feature : Tracked, IHomeListener {
        Feature(NewsAtHome& home, std::string what) : home(home), what(std::move(what)) {}
        void OnHomeIdle() override {
            if (auto popup = home.PopupFor(what)) CurrentScene().PopupManager->Open(popup);
        }
        NewsAtHome& home;
        const std::string what;
    };
    // Closes whatever is open on each check and asks isOver only when no popup is left.
    bool ClosesPopupsUntil(std::function<bool()> isOver) {
        return WaitFor([&] {
            if (CurrentPopup()) CurrentPopup()->OnCloseButtonPressed();
            return !CurrentPopup() && isOver();
        });
    }
    std::set<std::string> news = {"level-up", "clan", "sale", "reminder", "pig", "track"};
    std::string told;
};
}

TEST_F(NewsAtHome, AreTakenUpOnlyWhenNothingKeepsThePlayerBusy) {
    OpenIdleHome();
    ThemeManager& themes = *Project().ThemeManager;
    // Each pair holds a text that must appear among the holders of attention, and the action that
    // makes the player busy in that way.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"rewards that fly", [] { FlyMeanwhile({.type = "Coin", .endPos = {300, 300}, .vfxQuantity = 4}); }},
        {"a line of the mascot", [&] { home.mascot->ShowDialogue("Dialogue[Win_1]", true, 0); }},
        {"a lesson", [] { Made<TutorialController>().PlayTutorial("NameAndPortrait"); }},
        {"a curtain", [&] { themes.SetTheme("eoc"); }},
        {"a page that moves", [] { Pager().AutoScrollToTab(TabIconType::Kitchen, true, 1, false); }},
        {"a new scene",
         [] { Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene}); }}};
    for (const auto& [what, begin] : cases) {
        // The player has to be busy before the announcement starts, or it would be made at once.
        begin();
        news = {"sale"};
        Routine telling = Announce([this] { return PopupFor("sale"); });
        Wait(0.1f);
        EXPECT_TRUE(news.contains("sale") && HomeServices::Current().attention.Holders().contains(what))
            << what << " is not among: " << HomeServices::Current().attention.Holders();
        // The lesson is ended by hand here, so that the announcement can go on.
        if (what == std::string("a lesson")) Made<TutorialController>().Reset();
        EXPECT_TRUE(ClosesPopupsUntil([&] { return telling.IsEnded(); })) << what;
    }
}

TEST_F(NewsAtHome, AllComeOnOneVisitEachWhenTheOneBeforeHasClosed) {
    // Listeners are told in the order in which they are registered, so pig comes before track, and
    // both come after the four steps.
    Feature pig(*this, "pig"), track(*this, "track");
    home.listeners.push_back(&pig);
    home.listeners.push_back(&track);
    const std::map<HomeFlowTypes, std::string> steps = {{HomeFlowTypes::eProcessXP, "level-up"},
                                                        {HomeFlowTypes::eClanStateChange, "clan"},
                                                        {HomeFlowTypes::eSalesFlow, "sale"},
                                                        {HomeFlowTypes::eNotificationsReminderFlow, "reminder"}};
    for (const auto& [type, what] : steps)
        home.steps.Add(type, [this, what](IHomeScreenContext&) { return std::make_shared<NewsFlow>(*this, what); });
    OpenHome();
    ASSERT_TRUE(ClosesPopupsUntil([&] { return news.empty(); }));
    EXPECT_EQ(told, "level-up clan sale reminder pig track ");
}

using Medallions = HomeBench;

TEST_F(Medallions, SortIntoTheirColumnsAndLeaveCrossPromotionWhatRoomThereIs) {
    using enum HudColumnPosition;
    ScriptedGames games;
    home.promotedGames = &games;
    home.medallionSettings.MaxMedallionNumber = 5;
    home.medallions = {
        {mockMedallion, Right, 30}, {mockMedallion, Left, 5}, {mockMedallion, Right, 10}, {mockMedallion, Right, 40}};
    OpenIdleHome();
    // Added after the others with an equal order of 10, it goes behind the one already there, at
    // index 1.
    Ref<SceneObject> late = HomePage().AddMedallion({mockMedallion, Right, 10});
    Step();
    std::string order;
    for (SceneObject* medallion : Find("rightColumn")->Children())
        order += medallion->Find("time")->Get<Label>()->text + ", ";
    EXPECT_EQ(order, "Right 10, Right 10, Right 30, Right 40, ");
    EXPECT_EQ(late->SiblingIndex(), 1);
    EXPECT_TRUE(games.hasRoom);  // four of five places are taken

    // This takes the fifth and last place on the right. Hiding another one below frees a place
    // again, although it is still a child of the column.
    HomePage().AddMedallion({mockMedallion, Right, 50});
    Step();
    EXPECT_FALSE(games.hasRoom);
    late->SetActive(false);
    Step();
    EXPECT_TRUE(games.hasRoom);
}

TEST_F(Medallions, EndAboveTheWorktopAndStayLargeHoweverManyThereAre) {
    // Heights are measured from the bottom, so the column may reach down to 1920 - 994 = 926.
    constexpr float topOfOrnaments = 1920 - 994;
    game.engine.SetScreen({1080, 1920});
    home.medallions = {8, {mockMedallion, HudColumnPosition::Left}};
    OpenIdleHome();
    const SceneObject& column = *Find("topLeftColumn");
    // Eight medallions may shrink the column to about 0.8 but no further. After that each count
    // sets the least scale for the next smaller one, with a thousandth to spare for rounding.
    float scale = 0.8f;
    for (int count = 8; count > 0; --count, Step()) {
        const Rect lowest = column.Children()[std::size_t(count) - 1]->Bounds();
        EXPECT_GE(lowest.y, topOfOrnaments) << count;
        EXPECT_GT(column.scale, scale * 0.999f) << count;
        scale = column.scale;
        // Hides the lowest one; the step at the end of the loop lays the column out anew before it
        // is measured again.
        column.Children()[std::size_t(count) - 1]->SetActive(false);
    }
    EXPECT_EQ(scale, 1);
}

using MenuEntry = HomeBench;

TEST_F(MenuEntry, ReportsEachReturnAndMilestoneOnce) {
    std::string heard;
    SignalBus& bus = *Project().SignalBus;
    bus.Subscribe<FirstLaunchSignal>(&home, [&heard] { heard += "first "; });
    bus.Subscribe<D1RetainedSignal>(&home, [&heard] { heard += "day1 "; });
    bus.Subscribe<D3RetainedSignal>(&home, [&heard] { heard += "day3 "; });
    bus.Subscribe<CheckInSignal>(&home, [&heard] { heard += "row "; });
    EXPECT_EQ(Project().Player->Model<PlayerBehaviour>()->DaysSinceInstall(), 0) << "as long as nobody knows";
    for (int day = 0; day < 5; ++day, clock.skipped += 24h) {
        Step();
        for (int visit = 0; visit < 2; ++visit) RecordEntryAnalytics(*Project().Player, AppVersion(1, 2, 3));
        heard += "| ";
    }
    // Two entries a day leave at most one word before each bar, so the second entry reports
    // nothing. The third day brings the check-in signal, and the fifth brings nothing at all.
    EXPECT_EQ(heard, "first | day1 | row | day3 | | ");
    EXPECT_EQ(Project().Player->Model<PlayerBehaviour>()->FirstBootAppVersion, AppVersion(1, 2, 3));
}
