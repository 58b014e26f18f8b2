/*
 * Drives the widgets of one screen, Kit, loaded from test data, and checks what a player would
 * then see: active objects, texts, pictures and bounds. The fixture registers the types and loads
 * the screen before each test, and Run switches it on and steps the engine. A test can therefore
 * prepare widgets before their first frame, or run more frames until an animation has ended.
 * Objects are found by their names in the frame data, so renaming one there breaks the tests that
 * look it up.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/widgets/ActionTooltip.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/RankView.h"
#include "game/framework/widgets/RewardSpriteConfig.h"
#include "game/framework/widgets/RewardView.h"
#include "game/framework/widgets/TabButtonGroup.h"
#include "game/framework/widgets/TierView.h"

#include <gtest/gtest.h>

namespace {
// The real frames of data/Frames on one screen, which is loaded inactive.
struct Kit : testing::Test {
    // Types are registered before the screen is loaded, so that the loader knows them. Its
    // complaints are compared with an empty list, which reports a faulty frame here and not at
    // some later lookup.
    Kit() {
        RegisterTypesOnce();
        engine.resources.AddFolder("tests/game/framework/data");
        std::vector<std::string> complaints;
        LoadScreen({"Kit", nullptr, false, &complaints}, &screen, fieldType<Ref<SceneObject>>);
        EXPECT_EQ(complaints, std::vector<std::string>());
    }
    // The first call is the moment the widgets come alive; later calls find the screen active
    // already and just step. Run(0) would activate without a frame.
    void Run(int frames = 1) {
        screen->SetActive(true);
        while (frames-- > 0) engine.Step();
    }
    template<class T> Ref<T> Get(const char* name) { return screen->Find(name)->Get<T>(); }

    // Those of the objects that can be seen.
    std::string Shown(std::initializer_list<const char*> names) {
        // Names are joined in the order of the argument, not of the screen, so expected texts must
        // keep that order. If none is active the result is empty.
        std::string shown;
        for (const char* name : names)
            if (screen->Find(name)->IsActive()) shown += (shown.empty() ? "" : " ") + std::string(name);
        return shown;
    }
    // A hidden label counts as empty, whatever words it still holds.
    std::string TextOf(const char* name) { return screen->Find(name)->IsActive() ? Get<Label>(name)->Words() : ""; }

    std::vector<Ref<SceneObject>> AddRows(int count) {
        std::vector<Ref<SceneObject>> rows;
        while (count-- > 0) {
            rows.push_back(&SceneObject::Create("row", &Get<ListView>("list")->Rows()));
            rows.back()->height = 100;
        }
        return rows;
    }

    // Members are destroyed in reverse order: the screen's Ref, then the engine, then refs, which
    // thus outlives both.
    GameRefs refs;
    Engine engine;
    Ref<SceneObject> screen;
};
}

TEST_F(Kit, OneTabIsOpenWithItsPage) {
    std::vector<int> changes;
    auto tabs = Get<TabButtonGroup>("subTabs");
    // Listening starts before the first frame, so a report about the tab that is open from the
    // start would show up in changes. The final list of 1 and 2 proves there is none.
    tabs->changed.Add(tabs.Get(), [&](int index) { changes.push_back(index); });
    Run();
    EXPECT_EQ(Shown({"pageA", "pageBC"}), "pageA");
    // The second press on b hits the open tab and must add no change. Both b and c show pageBC, so
    // going from one to the other keeps the page.
    for (const char* name : {"b", "b", "c"}) Get<Button>(name)->Press();
    EXPECT_EQ(Shown({"pageA", "pageBC"}), "pageBC");
    EXPECT_FALSE(screen->Find("b")->Find("activeStateObject")->IsActive());
    EXPECT_TRUE(screen->Find("c")->Find("activeStateObject")->IsActive());
    // With the buttons disabled, the press on a may not add a 0 to the list.
    tabs->TabButtonsEnabled = false;
    Get<Button>("a")->Press();
    EXPECT_EQ(changes, (std::vector{1, 2}));
}

TEST_F(Kit, TabsKeepASetupFromBeforeTheyWereShown) {
    auto tabs = Get<TabButtonGroup>("subTabs");
    auto a = Get<TabButton>("a"), b = Get<TabButton>("b");
    // Setup runs before the first frame, and that frame must not put the defaults back. The list
    // of a and b hides c, and the false keeps the later press on a from changing the page.
    tabs->Setup(b, false, TabButtonGroup::Tabs{a, b});
    Run();
    Get<Button>("a")->Press();
    EXPECT_EQ(Shown({"a", "b", "c", "pageA", "pageBC"}), "a b pageBC");
    // Without the other arguments c is back and its press works again.
    tabs->Setup(a);
    Get<Button>("c")->Press();
    EXPECT_EQ(Shown({"a", "b", "c", "pageA", "pageBC"}), "a b c pageBC");
}

TEST_F(Kit, AListShowsOneStateAndOffersToTryAgain) {
    auto list = Get<ListView>("list");
    auto state = [&] { return Shown({"listRows", "listLoading", "listEmpty", "listFailed"}); };
    std::vector<std::string> atRetry;
    // Records the state at the moment a listener hears of the retry. The list must already be
    // loading by then, and the second press must not be reported, so two presses leave one entry.
    list->retry.Add(list.Get(), [&] { atRetry.push_back(state()); });
    Run();
    EXPECT_EQ(state(), "listLoading");
    list->ShowFailed();
    Run(2);
    EXPECT_EQ(state(), "listFailed");
    EXPECT_LT(screen->Find("listFailed")->Bounds().height, 500);
    Get<Button>("listRetry")->Press();
    Get<Button>("listRetry")->Press();
    EXPECT_EQ(atRetry, std::vector<std::string>{"listLoading"});
    auto rows = AddRows(20);
    list->ShowRows();
    Run(60);
    EXPECT_EQ(state(), "listRows");
    EXPECT_EQ(rows.back()->alpha, 1);
    // ShowRows with no rows shows the empty state, so a caller need not tell the two cases apart.
    list->Clear();
    list->ShowRows();
    EXPECT_EQ(state(), "listEmpty");
}

TEST_F(Kit, ARefreshKeepsTheScrollPositionAndANewLoadStartsAtTheTop) {
    auto list = Get<ListView>("list");
    AddRows(20);
    Run(60);
    list->Scroll().SetOffset({0, 700});
    list->Clear();
    // Clear, new rows and ShowRows make a refresh: the offset of 700 survives the short time
    // without rows.
    auto rows = AddRows(20);
    list->ShowRows();
    Run(2);
    EXPECT_EQ(list->Scroll().Offset().y, 700);
    // Just two frames have passed, against sixty in the test before, so a full alpha means that
    // this row did not fade in slowly again.
    EXPECT_EQ(rows[8]->alpha, 1);
    // Passing through ShowLoading makes it a new load, which puts the offset back to 0.
    list->ShowLoading();
    list->ShowRows();
    EXPECT_EQ(list->Scroll().Offset().y, 0);
}

TEST_F(Kit, ALongListHasOnlyTheRowsInSightAndHoldsOne) {
    auto ranks = Get<LongList>("ranks");
    auto scroll = screen->Find("longView")->GetInChildren<ScrollView>(true);
    int fillings = 0;
    // Shows count rows, with the row at index held kept in sight; -1 holds none. Indices start at
    // 0, so 40 holds rank 41.
    auto show = [&](int count, int held) {
        ranks->Show<RankView>(
            count,
            [&fillings, held](RankView& row, int index) {
                ++fillings, row.Show({.rank = index + 1, .isOwn = index == held});
            },
            held);
        Run(2);
    };
    // The ranks that can be seen from the top, as they lie there: "1 2 3 [41]".
    auto seen = [&](float offset) {
        scroll->SetOffset({0, offset});
        Run();
        // Keyed by the negated y, because y grows upwards and the map sorts ascending: the topmost
        // row comes first.
        std::map<int, std::string> byHeight;
        const Rect view = scroll->Object().Bounds();
        for (auto& row : ranks->Object().GetAll<RankView>()) {
            const std::string number = row->Object().Find("rankNumber")->Get<Label>()->text;
            const bool isHeld = row->Object().Find("rankCard")->Get<Image>()->picture == "card-on";
            // Inactive rows are skipped, and so are rows with 8 units or less inside the view,
            // which would otherwise count as seen when a mere edge shows.
            if (row->IsActive() && row->Object().Bounds().Intersection(view).height > 8)
                byHeight[-int(row->Object().Bounds().y)] = isHeld ? "[" + number + "]" : number;
        }
        std::string all;
        for (auto& [y, number] : byHeight) all += (all.empty() ? "" : " ") + number;
        return all;
    };
    show(101, 40);
    // The number of objects is taken once and compared again after scrolling: 101 ranks share
    // fewer than ten objects, which are filled anew as they come into sight.
    const std::size_t objects = ranks->Object().Children().size();
    EXPECT_LT(objects, 10u);
    EXPECT_EQ(seen(0), "1 2 3 [41]");  // it covers the fourth
    EXPECT_EQ(seen(148 * 39), "40 [41] 42 43");
    // Rows are 148 apart, so this offset brings rank 61 to the top. The held 41 has been scrolled
    // past and stays at the upper edge, where it covers 61.
    EXPECT_EQ(seen(148 * 60), "[41] 62 63 64");
    EXPECT_EQ(seen(scroll->Range().y), "[41] 99 100 101");
    EXPECT_EQ(ranks->Object().Children().size(), objects);

    // Frames in which nothing scrolls must not fill any row again.
    fillings = 0;
    Run(5);
    EXPECT_EQ(fillings, 0);
    show(2, -1);
    EXPECT_EQ(seen(0), "1 2");
    show(0, -1);
    EXPECT_EQ(seen(0), "");
}

TEST_F(Kit, ATooltipGoesWithTheNextRelease) {
    Run();
    auto tooltip = Get<ActionTooltip>("actionTooltip");
    // The ended touch is there for one step and then removed, so later steps see no further
    // release.
    auto release = [&] {
        engine.input.touches = {{0, TouchPhase::Ended, {}}};
        engine.Step();
        engine.input.touches.clear();
    };
    std::string done;
    auto show = [&] { tooltip->Show(*screen, {{"A", [&] { done += "A"; }}, {"B", [&] { done += "B"; }}}); };
    show();
    engine.Step();
    EXPECT_EQ(Shown({"tooltipFirst", "tooltipSecond", "tooltipThird"}), "tooltipFirst tooltipSecond");
    release();
    EXPECT_FALSE(tooltip->IsActive());
    // Pressing a button of the tooltip runs its own action and closes the tooltip; the A of the
    // first button is not run.
    show();
    Get<Button>("tooltipSecond")->Press();
    EXPECT_EQ(done, "B");
    EXPECT_FALSE(tooltip->IsActive());

    // The press on the row opens the tooltip with its actions and runs none; C follows with the
    // press on the tooltip's button.
    Get<RankView>("rank")->Show({.actions = {{"C", [&] { done += "C"; }}}});
    Get<Button>("rank")->Press();
    EXPECT_EQ(done, "B") << "a row of a leaderboard shows it first";
    Get<Button>("tooltipFirst")->Press();
    EXPECT_EQ(done, "BC");
}

TEST_F(Kit, ATooltipStandsOverItsRowOrBelowTheTopmostOne) {
    Run();
    auto tooltip = Get<ActionTooltip>("actionTooltip");
    SceneObject& row = *screen->Find("rank");
    // At -500 there is room above the row. At 850 a tooltip above it would pass the top of the
    // screen, so it goes below, where its centre has the smaller y.
    for (const auto& [y, isBelow] : {std::pair(-500.0f, false), {850.0f, true}}) {
        row.y = y;
        tooltip->Show(row, {{"A", {}}, {"B", {}}});
        engine.Step();
        const Rect place = tooltip->Object().Bounds();
        EXPECT_LE(place.Max().y, screen->Bounds().Max().y);
        EXPECT_EQ(place.Center().y < row.Bounds().Center().y, isBelow) << y;
    }
}

TEST_F(Kit, APayoutShowsAnAmountOrATime) {
    RewardSpriteConfig config;
    FromJson(ParseJson(*engine.resources.ReadText("Settings/RewardSpriteConfig", ".json")), config);
    // RewardView gets its pictures from this config through refs, so it is set before the screen
    // is switched on.
    refs.project.RewardSpriteConfig = &config;
    Run();
    // Quantities of timed items are seconds: 1800 become 30 minutes. No texts are set up here, so
    // the key of the unit stands in the result as it is. An item the config does not know has no
    // picture, and its view hides itself.
    struct {
        const char* item;
        int quantity;
        std::string picture, amount, time;
        bool isEndless = false;
    } cases[] = {{"Coin", 250, "coin", "250", ""},
                 {"Coin", 1, "coin", "1", ""},
                 {"InfiniteLives", 1800, "heart", "", "30Info[Time_MinuteShorter]"},
                 {"InfinitePreGameAreaBomb", 1800, "bomb", "", "30Info[Time_MinuteShorter]", true},
                 {"InGameBoostDamageCell", 2, "hammer", "x2", ""},
                 {"OfANewerServer", 1, "", "", ""}};
    for (auto& [item, quantity, picture, amount, time, isEndless] : cases) {
        Get<RewardView>("payout")->Show(item, quantity);
        EXPECT_EQ(Get<Image>("icon")->picture, picture);
        EXPECT_EQ(TextOf("quantityText"), amount);
        EXPECT_EQ(TextOf("infiniteTimerText"), time);
        EXPECT_EQ(screen->Find("infinitySymbol")->IsActive(), isEndless) << item;
        EXPECT_EQ(Get<RewardView>("payout")->Object().IsActive(), !picture.empty()) << item;
    }
}

TEST_F(Kit, ARankRowKeepsNothingOfItsLastEntry) {
    Run();
    auto row = Get<RankView>("rank");
    // The fall of 3 shows as a downward arrow and a 3 without its sign. The tags in the name must
    // stay plain characters, hence the check of hasMarks.
    row->Show({.rank = 2, .name = "<b>Bo</b>", .detail = "Soup Troop", .level = 9, .change = -3});
    EXPECT_EQ(Get<Image>("rankCard")->picture, "card-silver");
    EXPECT_EQ(Get<Image>("rankArrow")->picture, "rank-down");
    EXPECT_EQ(TextOf("rankChange"), "3");
    EXPECT_EQ(TextOf("avatarLevel"), "9");
    EXPECT_FALSE(Get<Label>("rankName")->hasMarks || Get<Label>("rankDetail")->hasMarks);
    row->Show({.rank = 1, .isOwn = true});
    EXPECT_EQ(Get<Image>("rankCard")->picture, "card-on-gold");
    // An empty entry must take away all that the earlier ones had switched on, since rows are used
    // again for other ranks.
    row->Show({});
    EXPECT_EQ(Get<Image>("rankCard")->picture, "card");
    EXPECT_EQ(Shown({"rankArrow", "rankChange", "rankDetail", "avatarBadge"}), "");
}

TEST_F(Kit, OnlyAReadyTierCanBeClaimed) {
    using enum TierView::State;
    Run();
    // A locked tier shows what it needs in place of the rail; the claim button belongs to Ready
    // alone.
    for (auto [state, shown] :
         {std::pair{Ready, "tierRail claimButton"}, {Claimed, "tierRail tierCheck"}, {Locked, "tierNeeds"}}) {
        Get<TierView>("tier")->Show(4, state, 120);
        EXPECT_EQ(Shown({"tierRail", "claimButton", "tierCheck", "tierNeeds"}), shown);
    }
}

TEST_F(Kit, AGoalBarStaysWithinItsEnds) {
    // 150 of 120 is cut to 120/120 and -5 to 0. A goal of 0 counts as reached, with a fill of 1,
    // so nothing is divided by zero.
    for (auto [collected, goal, text, fill] :
         {std::tuple{30, 120, "30/120", 0.25f}, {150, 120, "120/120", 1}, {-5, 10, "0/10", 0}, {0, 0, "0/0", 1}}) {
        Get<GoalBar>("goalBar")->Show(collected, goal);
        // Sixty frames let the fill arrive, and it must then equal its target exactly.
        Run(60);
        EXPECT_EQ(TextOf("goalText"), text);
        EXPECT_EQ(Get<Image>("goalFill")->fill, fill);
    }
}

TEST_F(Kit, ACaptionIsCentredAndStaysInsideItsButton) {
    Run();
    Rect button = screen->Find("long")->Bounds(), text = screen->Find("longText")->Bounds();
    // The long caption has to leave more than 68 units free on the left and end before the right
    // edge.
    EXPECT_GT(text.x, button.x + 68);
    EXPECT_LT(text.Max().x, button.Max().x);
    EXPECT_NEAR(screen->Find("shortText")->Bounds().Center().x, screen->Find("short")->Bounds().Center().x, 0.5);
}

TEST_F(Kit, ASmallButtonAndItsCaptionAreGreyOnlyWhileItIsOff) {
    // Off, on and off again, so that the grey is seen both to come and to go.
    for (bool isOff : {true, false, true}) {
        Get<Button>("short")->interactable = !isOff;
        Run(3);
        EXPECT_EQ(Get<Image>("short")->picture, isOff ? "small-grey" : "small-blue");
        EXPECT_EQ(Get<Label>("shortText")->outlineColor.has_value(), isOff);
    }
}
