#pragma once
// Parts of the level's interface without a game round them.
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/audio/RegisterAudio.h"
#include "game/framework/RegisterFramework.h"
#include "game/level/LevelContent.h"
#include "game/level/RegisterLevel.h"
#include "game/playback/RegisterPlayback.h"

#include <gtest/gtest.h>
#include <mutex>

struct InterfaceParts : testing::Test {
    InterfaceParts() {
        static std::once_flag once;
        std::call_once(once, [] {
            for (auto add : {RegisterEngineTypes, RegisterFramework, RegisterAudio, RegisterPlayback, RegisterLevel})
                add(Types::All());
        });
        engine.Mount("tests/game/level/data");
        screen = LoadObject("InterfaceParts");
        before = SetLogSink([this](LogLevel, const std::string& text) { logged += text + "\n"; });
    }
    ~InterfaceParts() override { SetLogSink(before); }

    void Wait(float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.0f) engine.Step();
    }
    std::string TextOf(const std::string& name) { return screen->Find(name)->Get<Label>()->text; }
    bool IsShown(const std::string& name) { return screen->Find(name)->IsActive(); }

    Engine engine;
    const LevelContent content{[this](const std::string& name) { return engine.resources.ReadText(name, ".json"); }};
    Ref<SceneObject> screen;
    std::string logged;

private:
    LogSink before;
};
