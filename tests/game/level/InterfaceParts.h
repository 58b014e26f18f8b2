/*
 * Fixture that runs an engine with one loaded screen and gathers log text for the tests to
 * compare. The types are registered and the test data mounted before the screen loads, and the log
 * is emptied after it.
 */
#pragma once
// Parts of the level's interface without a game around them.
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/level/LevelContent.h"
#include "game/settings/TestSettings.h"
#include "game/startup/Game.h"

#include <gtest/gtest.h>

struct InterfaceParts : testing::Test {
    InterfaceParts() {
        Game::RegisterTypesOnce();
        engine.Mount("tests/game/level/data");
        before = SetLogSink([this](LogLevel, const std::string& text) { logged += text + "\n"; });
        screen = LoadObject("InterfaceParts");
        logged.clear();  // the parts miss the rest of their screen
    }
    // The sink holds a pointer to this fixture, so it must be replaced before the fixture is gone.
    ~InterfaceParts() override { SetLogSink(before); }

    void Wait(float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.0f) engine.Step();
    }
    std::string TextOf(const std::string& name) { return screen->Find(name)->Get<Label>()->text; }
    bool IsShown(const std::string& name) { return screen->Find(name)->IsActive(); }

    Engine engine;
    TestSettings settings;
    // Declared after the engine and the settings, because it is built from both.
    const LevelContent content{[this](const std::string& name) { return engine.resources.ReadText(name, ".json"); },
                               settings.provider};
    Ref<SceneObject> screen;
    std::string logged;

private:
    LogSink before;
};
