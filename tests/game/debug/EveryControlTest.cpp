// Opens every debug page and both debug popups, and works every control but the red buttons.  A new page or section is
// tested here by being listed.
#include "DebugBench.h"
#include "game/debug/popup/DebugSections.h"
#include "game/framework/scenes/SceneSettings.h"

namespace {
struct Situation {
    const char* name;
    const char* scene;  // none: as in the launcher
    int levelReached;
};

struct EveryControl : DebugBench, testing::WithParamInterface<Situation> {
    using Action = std::pair<std::string, std::function<void()>>;

    ~EveryControl() override { SetLogSink(sinkBefore); }

    // An action may change anything, so each gets the rows anew, in the scene as it was.
    void WorkAll(const std::string& place, const std::function<void()>& open) {
        for (std::size_t i = 0;; ++i) {
            ReturnToScene();
            open();
            Step();
            auto actions = ActionsOnFront();
            if (i < actions.size()) Guard("a control", actions[i].second);
            Step();
            std::lock_guard lock(mutex);
            EXPECT_EQ(std::exchange(exceptions, ""), "")
                << place << ": " << (i < actions.size() ? actions[i].first : "");
            if (i + 1 >= actions.size()) return;
        }
    }

    void ReturnToScene() {
        Menu().Close();
        game.engine.loop.timeScale = 1;
        const char* scene = GetParam().scene;
        if (!scene) return;
        ASSERT_TRUE(WaitFor([] { return !Project().TransitionService->IsTransitioning(); }));
        while (CurrentScene().PopupManager && CurrentPopup()) CurrentPopup()->Close(true);
        bool isLevel = scene == std::string("MatchGameScene");
        if (game.engine.scenes.ActiveName() == scene && (!isLevel || (IsSettled() && !Match().IsOver()))) return;
        Project().TransitionService->StartTransition(
            {.target = fmt::format("Assets/Scenes/{}.kavon", scene), .duration = 0, .useTransitionView = false});
        ASSERT_TRUE(ComesTo(scene) && WaitFor([&] { return !isLevel || IsSettled(); }));
    }

    std::vector<Action> ActionsOnFront() {
        SceneObject& rows = Menu().IsActive() ? Menu().CurrentPage()->Object() : *Front().Find("content");
        std::vector<Action> actions;
        auto add = [&](Ref<Component> control, auto action) { actions.emplace_back(control->Object().name, action); };
        for (auto button : rows.GetAll<DebugMenuButton>()) {
            bool isLaterInList =
                button->Object().GetInParents<FilteredListView>() && button->Object().SiblingIndex() > 1;
            if (!button->IsDangerous() && !isLaterInList) add(button, [=] { button->Press(); });
        }
        for (auto toggle : rows.GetAll<ToggleItem>()) add(toggle, [=] { toggle->SetValue(!toggle->IsOn()); });
        for (auto slider : rows.GetAll<Slider>())
            for (float end : {-1000.0f, 1000.0f}) add(slider, [=] { slider->TouchMoved({end, 0}); });
        for (auto entry : rows.GetAll<TextEntry>())
            for (const char* text : {"", "0", "-1", "2147483647"})
                add(entry, [=] {
                    entry->SetText(text);
                    entry->changed.Raise(text);
                    if (entry) entry->submitted.Raise(text);
                });
        return actions;
    }

    std::mutex mutex;
    std::string exceptions;  // lesser lines are left out: a page may well log that something is missing
    LogSink sinkBefore = SetLogSink([this](LogLevel level, const std::string& line) {
        std::lock_guard lock(mutex);
        if (level == LogLevel::Fatal) exceptions += line + "\n";
    });
};
}

TEST_P(EveryControl, WorksWithoutAnException) {
    LevelServices& services = LevelServices::Current();
    services.player->SetLevelToPlay(GetParam().levelReached);
    services.levels.SetLevelIndex(GetParam().levelReached);
    for (const DebugPageSettings& page : Menu().Pages()) WorkAll(page.id, [&] { OpenPage(page.id); });
    if (!GetParam().scene) return;
    WorkAll("the debug popup", [&] {
        auto popup = DebugPopup::Create("Cheats");
        PopulateDebugPopup(*popup, IsSettled() ? MatchDebugSections() : MainMenuDebugSections());
        popup->Launch();
    });
}

INSTANTIATE_TEST_SUITE_P(, EveryControl,
                         testing::Values(Situation{"BeforeTheFirstScene", nullptr, 1},
                                         Situation{"NewPlayerAtHome", "MainMenuScene", 1},
                                         Situation{"AdvancedPlayerAtHome", "MainMenuScene", 23},
                                         Situation{"AdvancedPlayerInALevel", "MatchGameScene", 23}),
                         [](auto& each) { return each.param.name; });
