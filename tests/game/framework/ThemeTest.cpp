/*
 * Sets and unsets themes and checks which one is worn, what the scene then shows, and when the
 * change is announced. The manager keeps the themes that are set and wears the one with the
 * highest priority, falling back to the default. Widgets in the loaded scene follow it, and some
 * themes change behind a curtain, which spreads the change over many frames. The fixture listens
 * to the start and end of changes and counts those that are finished.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/themes/ThemeManager.h"

#include <gtest/gtest.h>

namespace {
struct Themes : testing::Test {
    Themes() {
        RegisterTypesOnce();
        // The manager is registered before the scene is loaded, so that what the scene holds can
        // find it.
        Project().ThemeManager = &themes;
        engine.Mount("tests/game/framework/data");
        scene = LoadObject("Themed");
        awning = scene->Find("awning")->Get<Image>();
        themes.OnThemeChangingStarted.Add(&themes, [this] { isChanging = true; });
        themes.OnThemeChanged.Add(&themes, [this] {
            isChanging = false;
            ++changes;
        });
    }
    std::string Awning() const { return awning->picture; }
    bool IsHiddenBy(const char* drapes) const { return scene->Find(drapes)->IsActive(); }
    void Frames(int count) {
        while (count--) engine.Step(0.1f);
    }

    GameRefs refs;
    Engine engine;
    // Declared before the manager, which is built from it.
    const ThemeConfig config{.defaultTheme = "kitchen",
                             .themes = {{.id = "kitchen", .assets = {{"awning", "red"}}},
                                        {.id = "eoc", .priority = 5, .assets = {{"awning", "gold"}}},
                                        {.id = "sidemap", .priority = 10, .assets = {{"awning", "blue"}}},
                                        {.id = "bare", .priority = 10},
                                        {.id = "winter", .assets = {{"isWinter", " True "}}},
                                        {.id = "summer", .priority = 1, .assets = {{"isWinter", "false"}}},
                                        {.id = "odd", .priority = 2, .assets = {{"isWinter", "maybe"}}}}};
    ThemeManager themes{config};
    // The scene's image starts out in the default theme's red, and the tests look at it through
    // this reference.
    Ref<SceneObject> scene;
    Ref<Image> awning;
    bool isChanging = false;
    int changes = 0;
};
}

TEST_F(Themes, TheHighestPriorityOfThoseSetIsWorn) {
    struct {
        void (ThemeManager::*change)(const std::string&);
        const char *id, *worn, *awning;
        int changes;
    } steps[] = {{&ThemeManager::SetTheme, "eoc", "eoc", "gold", 1},
                 {&ThemeManager::SetTheme, "sidemap", "sidemap", "blue", 2},
                 {&ThemeManager::SetTheme, "bare", "sidemap", "blue", 2},  // of equals the first one stays
                 {&ThemeManager::SetTheme, "unknown", "sidemap", "blue", 2},
                 {&ThemeManager::UnsetTheme, "sidemap", "bare", "red", 3},  // what a theme lacks is the default's
                 {&ThemeManager::UnsetTheme, "bare", "eoc", "gold", 4},
                 {&ThemeManager::UnsetTheme, "eoc", "kitchen", "red", 5},
                 {&ThemeManager::UnsetTheme, "eoc", "kitchen", "red", 5}};
    EXPECT_EQ(Awning(), "red");
    // With the curtains off, a change is complete as soon as the call returns, so the steps below
    // need no frames.
    scene->Find("leagueCurtains")->SetActive(false);
    scene->Find("journeyCurtains")->SetActive(false);
    for (const auto& step : steps) {
        (themes.*step.change)(step.id);
        EXPECT_EQ(themes.GetThemeId(), step.worn);
        EXPECT_EQ(Awning(), step.awning);
        EXPECT_EQ(changes, step.changes);
    }
}

TEST_F(Themes, SwitchObjectsAndPicturesByFlags) {
    bool hasSeason = false;
    themes.hasCurrentSeason = [&] { return hasSeason; };
    auto shown = [&] {
        std::string names;
        for (const char* name : {"snow", "icicles", "parasol"})
            if (scene->Find(name)->IsActive()) names += std::string(name) + " ";
        return names + scene->Find("tree")->Get<Image>()->picture;
    };
    EXPECT_EQ(shown(), "snow icicles parasol palm") << "no theme says anything";
    // The flag is written " True " in the config, so blanks and capitals must not matter.
    themes.SetTheme("winter");
    EXPECT_EQ(shown(), "snow icicles fir");
    themes.SetTheme("summer");
    EXPECT_EQ(shown(), "parasol oak");
    // This theme wins by priority 2, but "maybe" is neither true nor false, so the objects and the
    // tree stay as they were.
    themes.SetTheme("odd");
    EXPECT_EQ(shown(), "parasol oak") << "that is no flag";
    hasSeason = true;
    themes.UnsetTheme("odd");
    // Winter was never unset, so it is worn again and brings back snow and icicles. The tree goes
    // by the season instead, and with one running it keeps its oak.
    themes.UnsetTheme("summer");
    EXPECT_EQ(shown(), "snow icicles oak") << "the tree leaves the winter to the season";
}

TEST_F(Themes, ChangeBehindTheCurtainOfWhoeverInsists) {
    EXPECT_EQ(Awning(), "red");
    themes.SetTheme("sidemap");
    themes.SetTheme("eoc");
    // The id changes at once, while the pictures wait for the curtain. The later theme has
    // priority 5 against 10 and stays in the background.
    EXPECT_EQ(themes.GetThemeId(), "sidemap");
    // Fifteen frames of a tenth make 1.5 seconds: the drapes are closed and the old picture is
    // still there. After 4 seconds in all they are open again and the new one shows.
    Frames(15);
    EXPECT_TRUE(IsHiddenBy("journeyDrapes"));
    EXPECT_TRUE(isChanging);
    EXPECT_EQ(Awning(), "red");
    Frames(25);
    EXPECT_TRUE(!IsHiddenBy("journeyDrapes") && !isChanging && Awning() == "blue");
    themes.UnsetTheme("sidemap");  // for the league, but the side map's curtain sees the player off
    Frames(15);
    EXPECT_TRUE(IsHiddenBy("journeyDrapes") && !IsHiddenBy("leagueDrapes") && isChanging);
    Frames(25);
    EXPECT_EQ(Awning(), "gold");
    EXPECT_EQ(changes, 2);
}

TEST_F(Themes, ACurtainThatGoesLeavesNobodyWaiting) {
    themes.SetTheme("eoc");
    Frames(3);
    // Destroying the scene takes the curtain away in the middle of a change. The manager must
    // finish that change rather than wait, and the next one then completes without a frame.
    scene->Destroy();
    EXPECT_FALSE(isChanging);
    themes.UnsetTheme("eoc");
    EXPECT_EQ(changes, 2);
}
