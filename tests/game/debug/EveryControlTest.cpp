// Opens every debug page and both debug popups, and works every control but the red buttons.  A new page or section is
// tested here by being listed.
#include "DebugBench.h"
#include "game/debug/popup/DebugSections.h"
#include "game/framework/scenes/SceneSettings.h"
#include "packages/EventService/EventService.h"

namespace {
// One state of the game in which the whole suite is run; the list at the end of the file holds
// them.
struct Situation {
    const char* name;
    const char* scene;  // none: as in the launcher
    int levelReached;
    bool hasEvents = false;  // of every type; then only the pages about them are worked
};

// Each test takes the controls of a page or popup by index, works one, and looks for exceptions in
// the log before it goes on to the next. The log sink is replaced for the life of the fixture.
struct EveryControl : DebugBench, testing::WithParamInterface<Situation> {
    using Action = std::pair<std::string, std::function<void()>>;

    EveryControl() { game.engine.device.documents = documents.path; }
    ~EveryControl() override { SetLogSink(sinkBefore); }
    TemporaryFolder documents;  // for what is shared

    void SetUp() override {
        LevelServices& services = LevelServices::Current();
        services.player->SetLevelToPlay(GetParam().levelReached);
        services.levels.SetLevelIndex(GetParam().levelReached);
        if (GetParam().hasEvents) Project().EventService->takeUpSamples();
    }

    // Takes the pages from half * size / 2 up to the next such bound, so with 7 pages half 0 gets
    // the first 3 and half 1 the other 4. No page is lost or worked twice.
    void WorkPages(std::size_t half) {
        std::vector<DebugPageSettings> pages = Menu().Pages();
        if (GetParam().hasEvents) std::erase_if(pages, [](auto& page) { return page.parent != "Live events"; });
        for (std::size_t i = half * pages.size() / 2; i < (half + 1) * pages.size() / 2; ++i)
            WorkAll(pages[i].id, [&] { OpenPage(pages[i].id); });
    }

    // An action may change anything, so each gets the rows anew, in the scene as it was.  The debug popups that open on
    // the way are worked, too.
    void WorkAll(const std::string& place, const std::function<void()>& open) {
        // The count of 1 is only there to enter the loop; the real one is taken after each
        // opening, since an action may have added or removed rows. If fewer rows are left than
        // expected, the name is empty, nothing is pressed and just the opening is checked.
        for (std::size_t i = 0, count = 1; i < count; ++i) {
            ReturnToScene();
            open();
            Step();
            const std::vector<Action> actions = ActionsOnFront();
            count = actions.size();
            const std::string name = i < count ? actions[i].first : "", here = place + " > " + name;
            const Ref<AbstractPopupController> before = ShownPopup();
            if (i < count) Guard("a control", actions[i].second);
            StepUntilShown();
            ExpectNoException(here);
            // While the menu is open, ActionsOnFront would collect its rows instead of the
            // popup's, so a popup counts only once the menu is closed.
            const bool isNew = ShownPopup().As<DebugPopup>() && ShownPopup() != before && !Menu().IsActive();
            if (isNew && worked.insert(name).second)
                WorkAll(here, [=, this] {
                    // The popup is reached anew for each of its controls by the same path: open
                    // the outer place, then work control i again.
                    open();
                    Step();
                    ActionsOnFront()[i].second();
                    StepUntilShown();
                });
        }
    }
    // Names of controls whose popup has been worked. Each is followed once per test, wherever it
    // turns up, which also ends the recursion when popups open one another.
    std::set<std::string> worked;

    void StepUntilShown() {  // a popup may follow the one that closes
        // One frame with the menu open, three without it.
        for (int frame = Menu().IsActive() ? 2 : 0; frame < 3; ++frame) Step();
    }
    static Ref<AbstractPopupController> ShownPopup() { return CurrentScene().PopupManager ? CurrentPopup() : nullptr; }
    void ExpectNoException(const std::string& place) {
        std::lock_guard lock(mutex);
        // The exchange clears the text, so an exception is charged to the control that caused it
        // and not to later ones.
        EXPECT_EQ(std::exchange(exceptions, ""), "") << place;
    }

    void ReturnToScene() {
        Menu().Close();
        // A control may have stopped time, so it runs again before the waiting below.
        game.engine.loop.timeScale = 1;
        const char* scene = GetParam().scene;
        if (!scene) return;
        ASSERT_TRUE(WaitFor([] { return !Project().TransitionService->IsTransitioning(); }));
        while (CurrentScene().PopupManager && CurrentPopup()) CurrentPopup()->Close(true);
        // Compared as a string, since == on two char pointers would compare addresses.
        bool isLevel = scene == std::string("MatchGameScene");
        // The scene is kept if it is the right one, but a level only while it is settled and not
        // over. Otherwise it is loaded afresh.
        if (game.engine.scenes.ActiveName() == scene && (!isLevel || (IsSettled() && !Match().IsOver()))) return;
        Project().TransitionService->StartTransition(
            {.target = fmt::format("Assets/Scenes/{}.kavon", scene), .duration = 0, .useTransitionView = false});
        ASSERT_TRUE(ComesTo(scene) && WaitFor([&] { return !isLevel || IsSettled(); }));
    }

    // Rows with the same controls do the same, each to another thing: two of them are enough.
    std::vector<Action> ActionsOnFront() {
        SceneObject& rows = Menu().IsActive() ? Menu().CurrentPage()->Object() : *Front().Find("content");
        std::vector<Action> all;
        std::map<std::set<std::string>, int> rowsByControls;
        for (SceneObject* row : rows.Children()) {
            const std::vector<Action> actions = ActionsOf(*row);
            std::set<std::string> names;
            for (auto& [name, action] : actions) names.insert(name);
            // Rows are grouped by the set of their control names, so of ten rows that each have
            // "-1" and "+1" two are worked. Rows with fewer than two names are all kept, as a
            // single name does not show that they are alike.
            if (names.size() < 2 || ++rowsByControls[names] <= 2) all.insert(all.end(), actions.begin(), actions.end());
        }
        return all;
    }

    static std::vector<Action> ActionsOf(SceneObject& row) {
        constexpr int enoughOfAList = 2, enoughOfAGrid = 14;
        std::vector<Action> actions;
        auto add = [&](Ref<Component> control, auto action) { actions.emplace_back(control->Object().name, action); };
        for (auto button : row.GetAll<DebugMenuButton>()) {
            const int enough = button->Object().GetInParents<FilteredListView>() ? enoughOfAList : enoughOfAGrid;
            // Sibling indices start at 0, so a filtered list gives its first two buttons and
            // another parent its first fourteen. Red buttons are left out here.
            if (!button->IsDangerous() && button->Object().SiblingIndex() < enough)
                add(button, [=] { button->Press(); });
        }
        for (auto toggle : row.GetAll<ToggleItem>()) add(toggle, [=] { toggle->SetValue(!toggle->IsOn()); });
        for (auto slider : row.GetAll<Slider>())
            for (float end : {-1000.0f, 1000.0f}) add(slider, [=] { slider->TouchMoved({end, 0}); });
        for (auto entry : row.GetAll<TextEntry>())
            for (const char* text : {"", "0", "-1", "2147483647"})
                add(entry, [=] {
                    entry->SetText(text);
                    entry->changed.Raise(text);
                    // The handler of the change may have destroyed the entry, so the reference is
                    // asked again before submitting.
                    if (entry) entry->submitted.Raise(text);
                });
        return actions;
    }

    std::mutex mutex;
    std::string exceptions;  // lesser lines are left out: a page may well log that something is missing
    // Declared last because the sink uses the mutex and the text above, which must exist before
    // the first line arrives. The destructor puts the former sink back before either is destroyed.
    LogSink sinkBefore = SetLogSink([this](LogLevel level, const std::string& line) {
        std::lock_guard lock(mutex);
        if (level == LogLevel::Fatal) exceptions += line + "\n";
    });
};
}

// Two halves, since each control takes a few frames.
TEST_P(EveryControl, OfTheFirstPagesWorks) { WorkPages(0); }
TEST_P(EveryControl, OfTheOtherPagesWorks) { WorkPages(1); }

TEST_P(EveryControl, OfTheDebugPopupWorks) {
    // Without a scene the test has nothing to do, and the situation with events is there for the
    // event pages alone.
    if (!GetParam().scene || GetParam().hasEvents) return;
    WorkAll("the debug popup", [&] {
        auto popup = DebugPopup::Create("Cheats");
        // Asked at each opening, so the sections fit the scene that ReturnToScene has just
        // restored.
        PopulateDebugPopup(*popup, IsSettled() ? MatchDebugSections() : MainMenuDebugSections());
        popup->Open();
    });
}

// The names become part of the test names, so they have to be unique and consist of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(, EveryControl,
                         testing::Values(Situation{"BeforeTheFirstScene", nullptr, 1},
                                         Situation{"NewPlayerAtHome", "MainMenuScene", 1},
                                         Situation{"AdvancedPlayerAtHome", "MainMenuScene", 23},
                                         Situation{"PlayerWithEvents", "MainMenuScene", 50, true},
                                         Situation{"AdvancedPlayerInALevel", "MatchGameScene", 23}),
                         [](auto& each) { return each.param.name; });
