/*
 * Gives home screen tests their common moves: opening home, waiting until its boot flow is over,
 * and reading the pager. Pager() and HomePage() dereference what is current, so they need a home
 * scene that has already come.
 */
#pragma once
#include "game/RunningGame.h"
#include "game/home/HomeScreen.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/menu/steps/GeneralFlows.h"

// The running game at its home screen.
struct HomeBench : RunningGame {
    using RunningGame::RunningGame;

    static constexpr auto mockMedallion = "Prefabs/UI/MainMenuSceneButtons/DebugMockMedallion";
    HomeServices& home = HomeServices::Current();

    static TabMenuScreen& Pager() { return *MainMenu().TabMenuScreen; }
    static HomeScreen& HomePage() { return *HomeScreen::Current(); }
    void OpenIdleHome() {
        OpenHome();
        ASSERT_TRUE(BootFlowEnds());
    }
    bool BootFlowEnds() {
        // Current() is asked first, because HomePage() dereferences it.
        return WaitFor([] { return HomeScreen::Current() && HomePage().BootFlowCompleted(); });
    }
    int PageAtRest() {
        EXPECT_TRUE(WaitFor([] { return !Pager().ScrollActive(); }));
        // The index could be right while the picture is not, so the tab it names must also lie at
        // x = 0.
        EXPECT_NEAR(Pager().Tabs()[Pager().TabIndex()]->Object().Bounds().x, 0, 0.01f);
        return Pager().TabIndex();
    }

    static Vec2 PlaceOfButton(const std::string& key) { return ObjectIdentifier::Find(key)->Position(); }
};
