#pragma once
#include "game/RunningGame.h"
#include "game/home/HomeScreen.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/menu/steps/GeneralFlows.h"

// The running game, with a finger for its home screen.  Places are pixels of the screen.
struct HomeBench : RunningGame {
    using RunningGame::RunningGame;

    static constexpr auto mockMedallion = "Prefabs/UI/MainMenuSceneButtons/DebugMockMedallion";
    HomeServices& home = HomeServices::Current();

    static TabMenuScreen& Pager() { return *MainMenu().TabMenuScreen; }
    static HomeScreen& HomePage() { return *MainMenu().HomeScreen; }
    void OpenIdleHome() {
        OpenHome();
        ASSERT_TRUE(BootFlowEnds());
    }
    bool BootFlowEnds() {
        return WaitFor([] { return MainMenu().HomeScreen && HomePage().BootFlowCompleted(); });
    }
    int PageAtRest() {
        EXPECT_TRUE(WaitFor([] { return !Pager().ScrollActive(); }));
        EXPECT_NEAR(Pager().Tabs()[Pager().TabIndex()]->Object().Bounds().x, 0, 0.01f);
        return Pager().TabIndex();
    }

    void Frame(std::vector<Touch> touches) {
        game.engine.input.touches = std::move(touches);
        Step();
        game.engine.input.touches.clear();
    }
    void Finger(TouchPhase phase, Vec2 place) { Frame({{0, phase, place}}); }
    void Drag(Vec2 from, Vec2 by, int frames = 8) {  // without lifting the finger
        Finger(TouchPhase::Began, from);
        for (int i = 1; i <= frames; ++i) Finger(TouchPhase::Moved, from + by * (float(i) / float(frames)));
    }
    void Swipe(Vec2 from, Vec2 by) {
        Drag(from, by);
        Finger(TouchPhase::Ended, from + by);
    }
    static Vec2 PlaceOfButton(const std::string& key) { return ObjectIdentifier::Find(key)->Position(); }
    void PressBack() {
        game.engine.input.keys = {Key::Back};
        Step();
        game.engine.input.keys.clear();
    }
};
